/*
 * Registers the developers' panels; LoginMenu destroys its own node when it is created.
 */
#include "debug/DeveloperPanels.h"

#include "engine/scene/World.h"

COMPONENT(OutGameDebug)
COMPONENT(SoundDebug)

namespace N7::Devtools {

COMPONENT(LoginMenu)
COMPONENT(APIDevtool)

void LoginMenu::OnCreate() {
    engine::Destroy(node);
}

}  // namespace N7::Devtools
