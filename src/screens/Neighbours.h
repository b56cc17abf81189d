#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/World.h"

namespace engine {
class Camera;
}

namespace N7::Scene {

class SceneRootController;

// What every screen asks of the parts that stand around it all the time. They live in higher rooms and
// register themselves here when they are made; a screen works without any of them.

// The bar at the top, whose camera and input all screens below it share.
struct IHeader {
    virtual ~IHeader() = default;
    virtual engine::Camera* MainCamera() = 0;
    virtual void Show(bool shown) = 0;  // header and footer
    virtual float Height() const = 0;   // so much of a screen it covers, in canvas units
    virtual SceneRootController& Root() = 0;
};

// The row of doors at the bottom.
struct IFooter {
    virtual ~IFooter() = default;
    virtual void SetButtonInteractable(std::string_view sceneName) = 0;  // that screen has come
    virtual float Height() const = 0;
    virtual SceneRootController& Root() = 0;
};

// The cover that blocks the screen while something is on its way.
struct ILoading {
    virtual ~ILoading() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual bool IsShown() const = 0;
};

struct IDialogs {
    virtual ~IDialogs() = default;
    virtual bool IsEmpty() const = 0;  // none shown, queued or on its way
    // The frame in which the one on top came, 0 without one. What is urgent is later than everything.
    virtual int64_t TopShownAt() const { return 0; }
};

struct Neighbours {
    engine::Ref<IHeader> header;
    engine::Ref<IFooter> footer;
    engine::Ref<ILoading> loading;
    engine::Ref<IDialogs> dialogs;

    static Neighbours& Instance();
    bool HasDialog() const { return dialogs && !dialogs->IsEmpty(); }
    // A Busy guard is held, and no dialog has come since.
    bool IsBusy() const;

    // Makes the loading cover, which nobody needs before the first screen waits for something.
    static inline std::function<ILoading*()> makeLoading;
};

}  // namespace N7::Scene
