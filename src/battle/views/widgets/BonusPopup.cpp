/*
 * Makes a bonus number from a template under the HUD's boss anchor, places it and writes its
 * value. Nothing here keeps hold of it: it lives until its clip calls Destroy, which removes the
 * whole node.
 */
#include "battle/views/widgets/BonusPopup.h"

#include "battle/flow/BattleMainSceneController.h"
#include "battle/views/IHudView.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(CriticalBonusController)
COMPONENT(ExtBonusController)

void BonusPopup::Show(const char* templatePath, engine::Vec2 place, int value) {
    engine::Node* anchor = BattleMainSceneController::GameController()->battleUI->BossPopAnchor();
    // Below a hidden HUD its clip would never end it.
    if (!anchor || !anchor->IsActiveInTree())
        return;
    engine::Node& popup = engine::Instantiate(engine::LoadTemplate(templatePath), anchor);
    popup.SetPosition(place);
    popup.Get<BonusPopup>()->Initialize(value);
}

void BonusPopup::Destroy() {
    engine::Destroy(node);
}

}  // namespace Battle
