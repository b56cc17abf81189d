#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

namespace N7::Utils {

// For buttons with an animation of their own: it plays while they are shown, and leaves no colour behind.
// On no screen yet.
class CommonButtonHelper : public engine::Component {
public:
    MEMBERS(CommonButtonHelper, Component)

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Ref<engine::Animator> animator;
    engine::Color defaultColor;
};

}  // namespace N7::Utils

// Puts a no and a yes button from templates into its node. On no screen yet.
class YesNoButtonAttacher : public engine::Component {
public:
    using DelegateFunction = std::function<void()>;

    DelegateFunction CallBackTapYesButton, CallBackTapNoButton;  // set before the first frame
    engine::Ref<engine::Button> yesButton, noButton;
    MEMBERS(YesNoButtonAttacher, Component, yesButton, noButton)

    void OnStart() override;
};
