#pragma once

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"

namespace N7::Gacha {

// The two halves of the show's curtain. They close when they are switched on.
class CurtainManager : public engine::Component {
public:
    engine::Ref<engine::Animator> leftAnimator, rightAnimator;
    engine::Ref<engine::Image> left, right;  // the right one is mirrored
    std::vector<engine::Sprite> textures;    // normal, special
    MEMBERS(CurtainManager, Component, required(leftAnimator, rightAnimator, left, right, textures))

    void SetTexturesFor(bool special) { left->sprite = right->sprite = textures.at(special); }
    void Open() {
        leftAnimator->SetTrigger("open");
        rightAnimator->SetTrigger("open");
    }
};

}  // namespace N7::Gacha
