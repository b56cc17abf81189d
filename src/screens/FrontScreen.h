#pragma once

#include "screens/SceneRootController.h"

namespace N7::Scene {

// The screen on which the player is now. An answer that is to open something there may come when he has left:
//
//     [asked = FrontScreen()](const Reply& reply) { if (asked.IsStillInFront()) ... }
class FrontScreen {
public:
    FrontScreen();
    bool IsStillInFront() const;
    bool IsGone() const { return !scene; }  // else he may come back to it

private:
    engine::Ref<SceneRootController> screen;  // some scenes have none
    engine::Ref<engine::Scene> scene;
};

}  // namespace N7::Scene
