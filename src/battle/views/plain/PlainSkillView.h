/*
 * Declares a skill view whose display calls do nothing; PlayCutin alone has work to do, as its
 * callback must still come.
 */
#pragma once

#include "battle/views/ISkillView.h"
#include "engine/scene/Component.h"

namespace Battle {

// Shows nothing, and lets a cut-in take its time.
class PlainSkillView : public engine::Component, public ISkillView {
public:
    // PlainPlayerCharaView::ActiveSkill waits for this time too, so a change here alters both.
    static constexpr float CutinSeconds = 1.5f;

    void ShowEffect(BattleObject&, const ActiveSkillInfo&) override {}
    void ShowEffect(BattleObject&, const PassiveSkillInfo&) override {}
    // Null, since no node is made to cover with.
    engine::Node* Cover(engine::Node&, const FieldSkillInfo&) override { return nullptr; }
    void ShowCutin(PlayerChara&, const PassiveSkillInfo&) override {}
    void PlayCutin(BattleObject& user, const SkillCutin& cutin, std::function<void()> end) override;
    void ShowKillingBonus(int, float) override {}
    void ShowBossBonus(int) override {}

    MEMBERS(PlainSkillView, Component)
};

}  // namespace Battle
