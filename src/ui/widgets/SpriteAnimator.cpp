/*
 * Steps through a list of sprites on fixed updates and wraps round at its end. Starting resets the
 * step count but not the index, so it goes on with the picture after the last one shown.
 */
#include "ui/widgets/SpriteAnimator.h"

#include "engine/scene/Node.h"

namespace {
constexpr int stepsPerPicture = 4;
}

COMPONENT(SpriteAnimator)

void SpriteAnimator::OnCreate() {
    if (!image)
        image = node->Get<engine::Image>();
}

void SpriteAnimator::StartAnimation() {
    playing = true;
    steps = 0;
}

void SpriteAnimator::OnFixedUpdate() {
    // An empty list must not reach ShowNext, which divides by its size.
    if (playing && !spriteAnimation.empty() && ++steps % stepsPerPicture == 0)
        ShowNext();
}

void SpriteAnimator::ShowNext() {
    const engine::Sprite& sprite = spriteAnimation[index];
    index = (index + 1) % spriteAnimation.size();
    image->sprite = sprite;
    image->SetNativeSize();
    if (!sprite)
        return;
    engine::Anchoring place = image->node->GetAnchoring();
    place.pivot = sprite->pivot;
    image->node->SetAnchoring(place);
}
