#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Fades everything below its node and decides whether touches reach it.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool blocksTouches = true;  // false: touches go through to what lies behind
    bool interactable = true;   // false: controls below look and act switched off
    bool ignoresParents = false;
    MEMBERS(CanvasGroup, Component, alpha, blocksTouches, interactable, ignoresParents)

    // What all groups above a node say together.
    static float AlphaAt(const Node& node);
    static bool IsInteractable(const Node& node);
};

}  // namespace engine
