#pragma once

#include <vector>

#include "engine/draw/Image.h"

// Shows one picture after the other, twelve and a half a second, each at its own size.
class SpriteAnimator : public engine::Component {
public:
    engine::Ref<engine::Image> image;  // none: the node's own
    std::vector<engine::Sprite> spriteAnimation;
    MEMBERS(SpriteAnimator, Component, image, spriteAnimation)
    ACTIONS(StartAnimation, EndAnimation)

    void StartAnimation();
    void EndAnimation() { playing = false; }  // the last picture stays

    void OnCreate() override;
    void OnFixedUpdate() override;

private:
    void ShowNext();

    size_t index = 0;
    int steps = 0;
    bool playing = false;
};
