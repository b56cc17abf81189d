/*
 * Plays attacks and cut-ins for a figure on the enemy side, and shows or hides the area of its
 * active skill. Each path of Attack runs the callback: at once when there is no animator or no
 * effect to show, otherwise after `delay`, so the caller's turn goes on in any case.
 */
#include "battle/views/units/EnemyPlayerCharaView.h"

#include "battle/field/SkillSearchAreaController.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/skills/ActiveSkill.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(EnemyPlayerCharaView)

void EnemyPlayerCharaView::Attack(engine::Node& enemyCharaSpriteRenderRoot, std::function<void()> callback) {
    if (!mainAnimator) {
        engine::LogWarning("Missing MainAnimatior");
        return callback();
    }
    // Sets `flip` to true too, so the effect shown next faces right as well.
    Swing(true);
    if (!attack.Show(flip, Feet() + Chest, &enemyCharaSpriteRenderRoot))
        return callback();
    attack.PlayStart();
    engine::After(delay, this, std::move(callback));
}

void EnemyPlayerCharaView::ActiveSkill(PlayerChara& pc, std::function<void()> endCallback) {
    CutIns::Play(pc, std::move(endCallback));
}

void EnemyPlayerCharaView::ShowActiveSkillNotice(PlayerChara& skillUser) {
    const auto& skill = skillUser.activeSkill;
    // A skill without parts has no area to show.
    if (skill && skill->info && !skill->info->parts.empty())
        skillUser.skillSearchAreaCtr->ShowRender(SkillSearchAreaController::SkillType::ACTIVE);
}

void EnemyPlayerCharaView::HideActiveSkillNotice(PlayerChara& skillUser) {
    // Asks less than ShowActiveSkillNotice: a skill without parts is cleared too.
    if (!skillUser.activeSkill)
        return;
    BattleUtil::ClearAllPaints();
    skillUser.skillSearchAreaCtr->HideRender(SkillSearchAreaController::SkillType::ACTIVE);
}

}  // namespace Battle
