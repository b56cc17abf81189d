/*
 * Keeps one area for each skill part, under the part's id, and passes requests on to it. Add picks
 * a template by the area type, creates the area below this node, places it and gives it its size;
 * GetTarget and AreaColorChange then find it through AreaOf, while the render calls go through all
 * areas of one skill type. A part without an area gives no targets and ignores a change of colour.
 * RemoveAll ends every area, after which the same ids can be added again.
 */
#include "battle/field/SkillSearchAreaController.h"

#include "battle/field/BattleGridManager.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillPartInfo.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(SkillSearchAreaController)

namespace {

using SpriteType = SkillSearchAreaBase::SpriteType;

// Active parts go by the owner's side alone; buffStatus and attack matter only for the rest.
SpriteType SpriteTypeOf(SkillSearchAreaBase::SkillType skillType, const SkillPartInfo& part, bool enemy) {
    if (skillType == SkillSearchAreaBase::SkillType::ACTIVE)
        return enemy ? SpriteType::EnemyActive : SpriteType::PlayerActive;
    return part.buffStatus == BuffStatus::None || part.attack > 0 ? SpriteType::Buff : SpriteType::Debuff;
}

}  // namespace

void SkillSearchAreaController::Add(SkillType skillType, const SkillPartInfo& part, int ownerId,
                                    engine::Color color, bool enemy) {
    const engine::Template* shape = ShapeOf(part.targetAreaType);
    if (!shape || AreaOf(part.id))
        return;
    auto& area = *Instantiate(**shape, node).Get<SkillSearchAreaBase>();
    // Must come before SetSize, which adds its shift to the place the area has by then. An enemy's
    // area, or that of a pair not found, stays where it was created.
    if (const PlayerPair* pair = enemy ? nullptr : PlayerManager::Instance()->FindPair(ownerId))
        area.node->SetWorldPosition(pair->node->WorldPosition());
    area.areaType = part.targetAreaType;
    area.skillType = skillType;
    area.ownerId = ownerId;
    area.isEnemy = enemy;
    area.isSame = part.targetSameSide;

    // Forward is towards smaller x for pairs and larger x for enemies. A part with moveX 2 is thus
    // shifted by -2 LineW for a pair and by +2 LineW for an enemy.
    const float forward = enemy ? BattleGridManager::LineW : -BattleGridManager::LineW;
    area.SetSize(part.width, part.height, part.angle, part.moveX * forward,
                 SpriteTypeOf(skillType, part, enemy));
    // Comes after SetSize, which has just written an alpha that would show the picture again.
    if (color == Clear)
        area.SetColor(Clear);
    skillPartAreas[part.id] = &area;
}

const engine::Template* SkillSearchAreaController::ShapeOf(SkillAreaType type) const {
    if (SkillSearchAreaBase::SelectsSelf(type))
        return &same;
    if (SkillSearchAreaBase::SelectsAll(type))
        return &all;
    switch (type) {
        case SkillAreaType::CIRCLE:
            return &circle;
        case SkillAreaType::RECTANGLE:
            return &line;
        case SkillAreaType::RECTANGLE_LEFT:
            return &lineLeft;
        case SkillAreaType::RECTANGLE_RIGHT:
            return &lineRight;
        case SkillAreaType::RECTANGLE_VERTICAL:
            return &col;
        // Both crosses share a template; what slants one is the part's angle, which SetSize
        // applies.
        case SkillAreaType::CROSS_STRAIGHT:
        case SkillAreaType::CROSS_SLANT:
            return &cross;
        default:
            return nullptr;
    }
}

SkillSearchAreaBase* SkillSearchAreaController::AreaOf(int64_t partId) const {
    const auto entry = skillPartAreas.find(partId);
    return entry != skillPartAreas.end() ? entry->second.get() : nullptr;
}

void SkillSearchAreaController::RemoveAll() {
    for (const auto& [id, area] : skillPartAreas)
        if (area)
            Destroy(area->node);
    skillPartAreas.clear();
}

std::vector<engine::Ref<BattleObject>> SkillSearchAreaController::GetTarget(int64_t partId) const {
    const SkillSearchAreaBase* area = AreaOf(partId);
    if (!area)
        return {};
    // Pairs are the targets when an enemy aims at the other side (true, false) or a pair at its
    // own (false, true). When both flags are equal, the targets are enemies.
    return area->isEnemy != area->isSame ? area->GetTargetPairs() : area->GetTargetEnemys();
}

void SkillSearchAreaController::ShowRender(SkillType skillType) {
    for (const auto& [id, area] : skillPartAreas)
        if (area->skillType == skillType && !SkillSearchAreaBase::SelectsAll(area->areaType))
            area->SetDrawn(true);
}

// Makes no exception for areas that reach everybody, so once hidden here they aren't drawn again
// by ShowRender.
void SkillSearchAreaController::HideRender(SkillType skillType) {
    for (const auto& [id, area] : skillPartAreas)
        if (area->skillType == skillType)
            area->SetDrawn(false);
}

void SkillSearchAreaController::AreaColorChange(int64_t skillPartId, engine::Color color) {
    if (SkillSearchAreaBase* area = AreaOf(skillPartId))
        area->SetColor(color);
}

}  // namespace Battle
