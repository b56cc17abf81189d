/*
 * Two helpers for buttons. One runs the animator only while it is enabled and puts back the colour
 * that the image had at creation; the other copies two button templates into its node and ties
 * each copy to a callback.
 */
#include "ui/widgets/ButtonHelpers.h"

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/World.h"

namespace N7::Utils {

COMPONENT(CommonButtonHelper)

void CommonButtonHelper::OnCreate() {
    animator = node->Get<engine::Animator>();
    if (const auto* image = node->Get<engine::Image>())
        defaultColor = image->color;
}

void CommonButtonHelper::OnEnable() {
    if (animator)
        animator->SetEnabled(true);
}

void CommonButtonHelper::OnDisable() {
    if (animator)
        animator->SetEnabled(false);
    // The colour comes after the animator is switched off, so that the animation cannot change it
    // again.
    if (auto* image = node->Get<engine::Image>())
        image->color = defaultColor;
}

}  // namespace N7::Utils

COMPONENT(YesNoButtonAttacher)

void YesNoButtonAttacher::OnStart() {
    const auto attach = [this](const engine::Ref<engine::Button>& original, const DelegateFunction& call) {
        auto* button = engine::Instantiate(original, node);
        button->node->SetActive(true);
        // The callback is copied here, so a later change has no effect. Without one the button
        // still appears.
        if (call)
            button->Clicked().Subscribe(button, [call] { call(); });
    };
    attach(noButton, CallBackTapNoButton);
    attach(yesButton, CallBackTapYesButton);
}
