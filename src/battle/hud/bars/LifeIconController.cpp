/*
 * Keeps a boss's spare lives as a stack of icons: new ones go on the end, and the end is taken off
 * first.
 */
#include "battle/hud/bars/LifeIconController.h"

#include "battle/hud/ByAttribute.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(LifeIcon)
COMPONENT(LifeIconController)

void LifeIcon::ChangeIcon(BattleMain::AttributeType attType) {
    ShowOrHide(*node->Get<engine::Image>(), ByAttribute(icons, attType));
}

void LifeIconController::AddIcon(BattleMain::AttributeType attType) {
    LifeIcon* const icon = engine::Instantiate(iconTemplate, node);
    // The template is inactive, so its copy has to be switched on.
    icon->node->SetActive(true);
    icon->ChangeIcon(attType);
    icons.push_back(icon);
}

void LifeIconController::RemoveIcon() {
    if (icons.empty())
        return;
    engine::Destroy(icons.back()->node);
    icons.pop_back();
}

}  // namespace Battle
