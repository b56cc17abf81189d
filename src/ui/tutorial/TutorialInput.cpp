/*
 * Switches the touches through the header's event system and keeps the back key locked for a tutee
 * on the way. Give works for everybody and Take only on a tutee, while Cover lays a node over the
 * screen and leaves the event system as it is.
 */
#include "ui/tutorial/TutorialInput.h"

#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "screens/BackKeyManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {
namespace {

// The terms, which a tutee may leave, unlock it.
void KeepBackKeyLocked() {
    if (TutorialRootController::Tutee())
        Utils::BackKeyManager::Instance()->BlockBackKey = true;
}

void Switch(bool isOn) {
    KeepBackKeyLocked();
    // Without a header there is nothing to switch, and the call only locks a tutee's back key.
    if (HeaderManager* header = HeaderManager::Instance())
        header->EnableEventSystem(isOn);
}

}  // namespace

void TutorialInput::Give() {
    Switch(true);
}

void TutorialInput::Take() {
    if (TutorialRootController::Tutee())
        Switch(false);
}

engine::Node& TutorialInput::Cover(engine::Node& screen) {
    KeepBackKeyLocked();
    return engine::Instantiate(engine::LoadTemplate(TutorialConst::CoverPath), &screen);
}

}  // namespace N7::Tutorial
