/*
 * Runs a picture through a list of sprites, with the toggles as the one way to change it. A toggle
 * that goes on, by touch or by the timer, calls ValueChange, which keeps the index and swaps the
 * sprite, and ChangeTargetImage then starts the timer anew. ImageSwapper has no timer and shows
 * one sprite of its set by index.
 */
#include "ui/widgets/BaseImageChanger.h"

#include "engine/scene/World.h"

COMPONENT(ArrowImageHelper)

namespace N7::Utils {

COMPONENT(BaseImageChanger)
COMPONENT(ImageSwapper)

void BaseImageChanger::SetTemplateName(const std::string& path) {
    if (!toggle)
        toggle.path = path;
}

void BaseImageChanger::SetImageList(Sprites list) {
    sprites = std::move(list);
    StopAutoChangeImage();
    toggles.clear();
    // The loop ends only because Destroy takes the child out of Children() at once.
    while (!toggleContainer->node->Children().empty())
        engine::Destroy(toggleContainer->node->Children().back());
    if (sprites.size() < 2)
        return;
    for (int i = 0; i < static_cast<int>(sprites.size()); ++i) {
        auto* made = engine::Instantiate(*toggle, toggleContainer->node).Get<engine::Toggle>();
        made->SetGroup(toggleContainer.get());
        made->SetOn(i == 0);
        toggles.push_back(made);
    }
    // Subscribed after the whole row has its first state, so that SetOn above does not reach
    // ValueChange while toggles are still being added.
    for (int i = 0; i < static_cast<int>(toggles.size()); ++i)
        toggles[static_cast<size_t>(i)]->Changed().Subscribe(this, [this, i](bool on) {
            if (on)
                ValueChange(i);
        });
}

void BaseImageChanger::ValueChange(int index) {
    currentIndex = index;
    ChangeTargetImage(sprites.at(static_cast<size_t>(index)));
}

void BaseImageChanger::ChangeTargetImage(const engine::Sprite& sprite) {
    targetImage->sprite = sprite;
    StartAutoChangeImage();
}

void BaseImageChanger::StartAutoChangeImage() {
    StopAutoChangeImage();
    if (toggles.empty())
        return;
    // The remainder leads from the last toggle to the first: with three toggles and index 2, (2 +
    // 1) % 3 is 0.
    autoRoutine = engine::Timer(interval).Subscribe(
        this, [this] { toggles[static_cast<size_t>(currentIndex + 1) % toggles.size()]->SetOn(true); });
}

engine::Image& ImageSwapper::Target() {
    if (!target)
        target = node->Get<engine::Image>();
    return *target;
}

void ImageSwapper::SetIndex(int idx) {
    if (idx < 0 || idx >= std::ssize(spriteContainer))
        return;
    currentIndex = idx;
    Target().sprite = spriteContainer[static_cast<size_t>(idx)];
}

void ImageSwapper::Flip() {
    // An empty set is ruled out first, since a remainder by zero is undefined.
    if (interactable && !spriteContainer.empty())
        SetIndex((currentIndex + 1) % static_cast<int>(spriteContainer.size()));
}

}  // namespace N7::Utils
