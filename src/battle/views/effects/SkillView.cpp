/*
 * Turns skill data into copies of effect templates, and passes cut-ins and bonuses on to their own
 * displays. An active skill's effect stays on the field where it was put, while a passive one is a
 * child of its user and moves with it. Both go through Finish, which tints them, sorts them and
 * sets their end. A missing template is logged and the battle goes on without the picture.
 */
#include "battle/views/effects/SkillView.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/BattleGridManager.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/kernel/BattleResource.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/views/effects/Effects.h"
#include "battle/views/effects/GroundCover.h"
#include "battle/views/widgets/AttributeColors.h"
#include "battle/views/widgets/BonusPopup.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(SkillView)

namespace {

Node* FindEffect(const std::string& name) {
    return N7::GameResourceManager::Instance()->GetBattleAttackCommonEffect(Lowered(name));
}

// Whoever isn't an Enemy must stand below a PlayerPair, since the result of that search is used
// unchecked.
AttributeType AttributeOf(BattleObject& user) {
    if (const auto* enemy = dynamic_cast<Enemy*>(&user))
        return enemy->attributeType;
    return user.node->GetInParents<PlayerPair>()->AttributeType;
}

// The tint comes from the user and not from the skill. The given seconds set the end, whatever the
// template holds.
void Finish(Node& effect, BattleObject& user, float seconds) {
    for (SkillTint* tint : effect.GetAllInChildren<SkillTint>(true))
        tint->Show(AttributeOf(user));
    Effects::Sort(effect, SortingLayer::CharaFront);
    Destroy(&effect, seconds);
}

}  // namespace

void SkillView::ShowEffect(BattleObject& user, const ActiveSkillInfo& skill) {
    const Node* original = skill.templateName.empty() ? nullptr : FindEffect(skill.templateName);
    if (!original)
        return LogWarning(
            Format("Not found skill effect. skill_id:{0} prefab:{1}", skill.skillId, skill.templateName));
    // Enemies have their front towards greater x and players towards smaller x: a templateMoveX of
    // 2 puts a player's effect two LineW to the left.
    const float front = dynamic_cast<Enemy*>(&user) ? 1 : -1;
    const Vec2 place = user.Position() + Vec2{front * skill.templateMoveX * BattleGridManager::LineW, 0};
    Finish(Effects::Show(*original, place), user, skill.deleteDuration);
}

void SkillView::ShowEffect(BattleObject& user, const PassiveSkillInfo& skill) {
    const Node* original = FindEffect(skill.templateName);
    if (!original)
        return LogWarning(Format("Not found skill effect. [passive_skill_id: {0}]", skill.passiveSkillId));
    const auto* chara = dynamic_cast<PlayerChara*>(&user);
    // For one of a pair the effect starts at the pair's position, though it hangs on the
    // character's own node.
    Node& effect = Effects::Show(*original, chara ? chara->Pair->Position() : user.Position(), user.node);
    // A size of 0 counts as not set and becomes 1.
    const float size = skill.templateSize != 0 ? skill.templateSize : 1;
    effect.SetScale({size, size, 1});
    Finish(effect, user, skill.deleteDuration);
}

Node* SkillView::Cover(Node& ground, const FieldSkillInfo& skill) {
    if (!skill.isAreaRender || skill.templateName.empty())
        return nullptr;
    // The copy must be a child of the ground, because GroundCover measures its parent.
    if (const Node* original = FindTemplate(GroundCover::Folder + skill.templateName))
        return &Instantiate(*original, &ground);
    LogError("there is no ground cover " + skill.templateName);
    return nullptr;
}

void SkillView::ShowCutin(PlayerChara& user, const PassiveSkillInfo& skill) {
    CutIns::ShowInline(user, skill);
}

void SkillView::PlayCutin(BattleObject& user, const SkillCutin& cutin, std::function<void()> end) {
    CutIns::Play(user, cutin);
    // CutIns::Play isn't given the callback, so the base class has to receive it.
    PlainSkillView::PlayCutin(user, cutin, std::move(end));
}

void SkillView::ShowKillingBonus(int killCount, float expFactor) {
    CutIns::ShowKillingBonus(killCount, expFactor);
}

void SkillView::ShowBossBonus(int downCount) {
    // The count is passed as a negative number: 3 fallen bosses give -3.
    BonusPopup::Show(BattleResource::TEMPLATE_EXTBONUS_DEAD, {30, -160}, -downCount);
}

}  // namespace Battle
