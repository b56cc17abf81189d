/*
 * Shows whom and where a skill or an attack would hit, by tinting sprites and by laying area
 * shapes on the field. UpdateSkillView joins the two for a skill: it repaints the targets, then
 * creates the area. No record of painted nodes is kept; clearing instead goes through every enemy
 * and character that the managers list.
 */
#include <algorithm>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/FieldManager.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/SkillPartInfo.h"
#include "engine/draw/Image.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Color;
using engine::Node;
using engine::Vec2;

namespace {

constexpr Color white;
constexpr float Lightness = 0.5f;  // a full tint would look like a blow

// Names are compared whole, so a node called Slash3 would take the tint.
bool KeepsItsColor(std::string_view name) {
    constexpr std::string_view names[] = {"Shadow", "whiteShine", "Slash", "Slash1", "Slash2", "spr_shot_1"};
    return std::find(std::begin(names), std::end(names), name) != std::end(names);
}

// Only characters and enemies can name targets here. For another kind of skill user the list is
// empty, and nobody is painted.
SkillTargets TargetsOf(BattleObject& skillUser, int64_t partId) {
    if (auto* chara = dynamic_cast<PlayerChara*>(&skillUser))
        return chara->GetSkillPartTarget(partId);
    if (auto* enemy = dynamic_cast<Enemy*>(&skillUser))
        return enemy->GetSkillPartTarget(partId);
    return {};
}

// Needs a living field and a template whose root carries an Image, since neither is tested.
Node* MakeAreaView(const char* shape, Vec2 size, Vec2 pivot, Color color) {
    Node& view = Instantiate(engine::LoadTemplate(shape), FieldManager::Instance()->backCanvas.get());
    view.SetAnchoring({.pivot = pivot, .size = size});
    view.Get<engine::Image>()->color = color;
    return &view;
}

}  // namespace

void BattleUtil::Paint(Node* obj, Color color) {
    if (!obj)
        return;
    // The tint is mixed from white and not from the present tint, so painting twice does not
    // deepen it and painting white restores it. A red of 0.8, 0, 0 becomes 0.9, 0.5, 0.5.
    for (auto* sprite : obj->GetAllInChildren<engine::SpriteRenderer>(true))
        if (!KeepsItsColor(sprite->node->name))
            sprite->tint = Lerp(white, color, Lightness);
}

void BattleUtil::Paint(PlayerPair& pair, Color color) {
    for (const auto& chara : pair.Charas())
        Paint(chara->CharaSpriteRenderRoot.get(), color);
}

void BattleUtil::PaintSkillTargets(BattleObject& skillUser, const SkillPartInfo& part, Color color) {
    // Takes the tint off earlier targets that the new part no longer reaches.
    ClearAllPaints();
    for (const auto& target : TargetsOf(skillUser, part.id)) {
        // A target is either a whole pair or an enemy. An empty reference fails both casts and is
        // passed over.
        if (auto* pair = dynamic_cast<PlayerPair*>(target.get()))
            Paint(*pair, color);
        else if (auto* enemy = dynamic_cast<Enemy*>(target.get()))
            Paint(enemy->EnemySpriteRenderRoot.get(), color);
    }
}

void BattleUtil::ClearAllPaints() {
    for (const auto& [id, enemy] : EnemyManager::Instance()->Enemys)
        Paint(enemy->EnemySpriteRenderRoot.get(), white);
    for (const auto& [id, chara] : PlayerManager::Instance()->Charas)
        Paint(chara->CharaSpriteRenderRoot.get(), white);
}

Node* BattleUtil::CreateSkillAreaView(const SkillPartInfo& part, Color areaColor) {
    const char* const circle = BattleResource::TEMPLATE_SKILL_AREA_CIRCLE;
    const char* const rectangle = BattleResource::TEMPLATE_SKILL_AREA_RECT;
    const float w = part.width, h = part.height;
    // Width and height are measured from the user outwards, so centred shapes double them: width 3
    // and height 1 give a circle of 6 by 6 or a rectangle of 6 by 2. The one-sided rectangles keep
    // the single width, here 3 by 2.
    switch (part.targetAreaType) {
        case SkillAreaType::CIRCLE:
            return MakeAreaView(circle, {2 * w, 2 * w}, {0.5f, 0.5f}, areaColor);
        case SkillAreaType::RECTANGLE:
            return MakeAreaView(rectangle, {2 * w, 2 * h}, {0.5f, 0.5f}, areaColor);
        case SkillAreaType::RECTANGLE_LEFT:
            // The pivot on the right edge makes the area reach out to the left; the next case
            // mirrors it.
            return MakeAreaView(rectangle, {w, 2 * h}, {1, 0.5f}, areaColor);
        case SkillAreaType::RECTANGLE_RIGHT:
            return MakeAreaView(rectangle, {w, 2 * h}, {0, 0.5f}, areaColor);
        default:
            return nullptr;
    }
}

Node* BattleUtil::UpdateSkillView(BattleObject& skillUser, const ActiveSkillInfo& info, Color areaColor,
                                  Color targetColor) {
    // Returns before any painting, so a skill without parts leaves the present tints alone.
    if (info.parts.empty())
        return nullptr;
    // Only the first part is shown, however many the skill has.
    PaintSkillTargets(skillUser, *info.parts.front(), targetColor);
    return CreateSkillAreaView(*info.parts.front(), areaColor);
}

Node& BattleUtil::CreateAttackAreaView(float attackRadius, bool areaAttack, Node& dragChara) {
    const char* const shape =
        areaAttack ? BattleResource::TEMPLATE_ATTACK_AREA_CIRCLE : BattleResource::TEMPLATE_ATTACK_AREA_RECT;
    // As a child of the dragged character the view follows it.
    Node& view = Instantiate(engine::LoadTemplate(shape), &dragChara);
    // A radius of 1.5 gives a circle scaled 3 by 3, or a rectangle scaled 3 by 2, whose height
    // does not depend on the radius.
    view.SetScale({2 * attackRadius, areaAttack ? 2 * attackRadius : 2, 0});
    return view;
}

}  // namespace Battle
