/*
 * Picks a colour by attribute and lays it on graphics: for a boss in every update, for a skill's
 * effect once per call of Show.
 */
#include "battle/views/widgets/AttributeColors.h"

#include "battle/enemies/Enemy.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(BossAttributeColorChange)
COMPONENT(SkillTint)

engine::Color AttributeColors::ColorOf(AttributeType attribute, engine::Color without) const {
    switch (attribute) {
        case AttributeType::RED:
            return red;
        case AttributeType::BLUE:
            return blue;
        case AttributeType::GREEN:
            return green;
        case AttributeType::YELLOW:
            return yellow;
        case AttributeType::PURPLE:
            return purple;
        default:
            // An attribute without a colour of its own gives back what the caller passed in.
            return without;
    }
}

void BossAttributeColorChange::OnStart() {
    enemy = node->GetInParents<Enemy>();
    render = node->Get<engine::Graphic>();
}

void BossAttributeColorChange::OnUpdate() {
    // The present colour is passed as the fallback, so an attribute outside the five leaves the
    // sprite as it is.
    if (enemy)
        render->color = ColorOf(enemy->attributeType, render->color);
}

void SkillTint::Show(AttributeType attribute) {
    for (engine::Graphic* graphic : node->GetAllInChildren<engine::Graphic>(true))
        graphic->color = ColorOf(attribute, graphic->color);
}

}  // namespace Battle
