/*
 * Turns a click that is no drag, or a call of Press, into the sound, then the `click` action, then
 * the message to Clicked.
 */
#include "engine/controls/Button.h"

namespace engine {

COMPONENT(Button)

void Button::Press() {
    if (!IsActive() || !CanInteract())
        return;
    const Ref<Button> self = this;
    PlaySound();
    click.Run();
    // The first listener may have destroyed it.
    if (self)
        clicked->Send();
}

void Button::ForgetListeners() {
    clicked = std::make_unique<Subject<>>();
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (!event.dragging)
        Press();
}

}  // namespace engine
