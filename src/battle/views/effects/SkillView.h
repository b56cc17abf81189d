/*
 * Adds pictures to a view that works without them. What it doesn't override stays with
 * PlainSkillView, which also takes over the end callback of each cut-in.
 */
#pragma once

#include "battle/views/plain/PlainSkillView.h"

namespace Battle {

// The effects of skills, and the bonuses that they earn.
class SkillView : public PlainSkillView {
public:
    MEMBERS(SkillView, PlainSkillView)

    void ShowEffect(BattleObject& user, const ActiveSkillInfo& skill) override;
    void ShowEffect(BattleObject& user, const PassiveSkillInfo& skill) override;
    // Gives null if the skill draws no area, names no template or names one that isn't found.
    engine::Node* Cover(engine::Node& ground, const FieldSkillInfo& skill) override;
    void ShowCutin(PlayerChara& user, const PassiveSkillInfo& skill) override;
    void PlayCutin(BattleObject& user, const SkillCutin& cutin, std::function<void()> end) override;
    void ShowKillingBonus(int killCount, float expFactor) override;
    void ShowBossBonus(int downCount) override;
};

}  // namespace Battle
