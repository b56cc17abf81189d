#pragma once

namespace engine {
class Scene;
}

namespace N7::Scene {

// The screen that lies over the one before it, which waits below as the player left it; null when there is
// none. A load that is both appended and added to the history brings such a screen, and SceneTransfer::Back
// takes it away again.
engine::Scene* ScreenOver();

}  // namespace N7::Scene
