/*
 * Decides which pairs or enemies one skill part hits at this moment, and sets the look of its
 * area. OnCreate gathers the pictures and shapes below the node; the calls for looks change the
 * pictures, and the target queries run a whole registry through Selects. There areaType decides
 * between the owner alone, everybody on the field, and those whose body touches a shape. No result
 * is kept, so an answer holds only for the moment of the call.
 */
#include "battle/field/SkillSearchAreaBase.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldUnits.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillTypes.h"

namespace Battle {
namespace {

// An enemy's column changes before it has walked there; at both ends of the field its place counts too.
bool HasWalkedIn(const Enemy& enemy) {
    // Off the first column the column alone decides. On it, the enemy must have reached the near
    // edge of the cell, half a LineW before its middle.
    if (enemy.currentGameX != FirstColumn)
        return enemy.currentGameX > FirstColumn;
    const float middle = BattleGridManager::GetWorldX(FirstColumn, enemy.currentGameY);
    return enemy.Position().x >= middle - BattleGridManager::LineW / 2;
}

bool HasWalkedOut(const Enemy& enemy) {
    // The mirror of HasWalkedIn: in WaitColumn an enemy is still inside until it passes the far
    // edge of the cell, half a LineW beyond the middle.
    if (enemy.currentGameX != WaitColumn)
        return enemy.currentGameX > WaitColumn;
    const float middle = BattleGridManager::GetWorldX(WaitColumn, enemy.currentGameY);
    return enemy.Position().x >= middle + BattleGridManager::LineW / 2;
}

}  // namespace

// Has to run before SetSize, SetColor or SetDrawn, which loop over renders and would change
// nothing while it is empty.
void SkillSearchAreaBase::OnCreate() {
    for (auto* picture : node->GetAllInChildren<engine::SpriteRenderer>(true))
        renders.push_back(picture);
    for (auto* shape : node->GetAllInChildren<engine::Area>(true))
        shapes.push_back(shape);
}

// --- Looks

void SkillSearchAreaBase::SetSize(float, float, float, float, SpriteType spriteType) {
    // Both tables are indexed by SpriteType and must keep its order: Buff is 2 and so takes
    // buffSprite and buffAlpha.
    const engine::Sprite sprites[] = {activeSprite, enemyActiveSprite, buffSprite, debuffSprite};
    const float alphas[] = {activeAlpha, enemyActiveAlpha, buffAlpha, debuffAlpha};
    for (const auto& picture : renders) {
        picture->sprite = sprites[static_cast<int>(spriteType)];
        picture->color.a = alphas[static_cast<int>(spriteType)];
    }
}

// The angle replaces the old one, but the shift is added to the present place: called twice with
// moveX 2, the node ends up 4 further along. As the shift is along the world's x, the angle
// doesn't turn it.
void SkillSearchAreaBase::TurnAndShift(float angle, float moveX) {
    const engine::Vec3 rotation = node->Rotation();
    node->SetRotation({rotation.x, rotation.y, angle});
    node->SetWorldPosition(node->WorldPosition() + engine::Vec3(moveX, 0));
}

// Replaces the alpha too, so it must follow SetSize to have an effect on that.
void SkillSearchAreaBase::SetColor(engine::Color color) {
    for (const auto& picture : renders)
        picture->color = color;
}

void SkillSearchAreaBase::SetDrawn(bool drawn) {
    for (const auto& picture : renders)
        picture->SetEnabled(drawn);
}

// --- Targets

bool SkillSearchAreaBase::SelectsSelf(SkillAreaType type) {
    using enum SkillAreaType;
    return type == SELF_PAIR || type == SELF_CHARA || type == CHARA_FRONT || type == CHARA_BACK ||
           type == CHARA_ME;
}

bool SkillSearchAreaBase::SelectsAll(SkillAreaType type) {
    using enum SkillAreaType;
    return type == ALL || type == ALL_WITHOUT_SELF_PAIR || type == ALL_WITHOUT_SELF_CHARA || type == ALL_LEFT;
}

std::vector<engine::Ref<BattleObject>> SkillSearchAreaBase::GetTargetPairs() const {
    std::vector<engine::Ref<BattleObject>> targets;
    for (const auto& [id, pair] : PlayerManager::Instance()->Pairs)
        if (Selects(*pair))
            targets.push_back(pair);
    return targets;
}

std::vector<engine::Ref<BattleObject>> SkillSearchAreaBase::GetTargetEnemys() const {
    std::vector<engine::Ref<BattleObject>> targets;
    for (const auto& [id, enemy] : EnemyManager::Instance()->Enemys)
        if (Selects(*enemy))
            targets.push_back(enemy);
    return targets;
}

bool SkillSearchAreaBase::Selects(const PlayerPair& pair) const {
    // Pairs and enemies have ids of their own kind, so the side is compared before the number.
    const bool isOwner = !isEnemy && pair.PairId == ownerId;
    if (SelectsSelf(areaType))
        return isOwner;
    if (!SelectsAll(areaType))
        return IsFightColumn(pair.currentGameX) && Touches(pair);
    // ALL_LEFT is a type for enemies only and selects no pair, not even the owner.
    if (areaType == SkillAreaType::ALL_LEFT || (isOwner && LeavesOwnerOut()))
        return false;
    return pair.CurrentHp() > 0 && pair.currentGameX >= FirstColumn;
}

bool SkillSearchAreaBase::Selects(const Enemy& enemy) const {
    const bool isOwner = isEnemy && enemy.EnemyID() == ownerId;
    if (SelectsSelf(areaType))
        return isOwner;
    // ALL_LEFT also reaches enemies who haven't walked in yet; those who have walked out are
    // beyond every type but the ones for the owner itself.
    if (HasWalkedOut(enemy) || (areaType != SkillAreaType::ALL_LEFT && !HasWalkedIn(enemy)))
        return false;
    if (!SelectsAll(areaType))
        return Touches(enemy);
    return !enemy.IsDead() && !(isOwner && LeavesOwnerOut());
}

bool SkillSearchAreaBase::LeavesOwnerOut() const {
    return areaType == SkillAreaType::ALL_WITHOUT_SELF_PAIR ||
           areaType == SkillAreaType::ALL_WITHOUT_SELF_CHARA;
}

// A unit without an Area on its node is never touched; otherwise one touching shape is enough.
bool SkillSearchAreaBase::Touches(const BattleObject& unit) const {
    const auto* body = unit.node->Get<engine::Area>();
    return body && std::ranges::any_of(shapes, [&](const auto& shape) { return shape->Touches(*body); });
}

}  // namespace Battle
