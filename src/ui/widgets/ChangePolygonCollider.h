#pragma once

#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Areas.h"

// An area that follows the outline of the picture that its node shows. Each picture is traced once.
// On no screen yet.
class ChangePolygonCollider : public engine::Component {
public:
    MEMBERS(ChangePolygonCollider, Component)

    // Whose outline the area has: the pictures count in the order in which they were first shown; -1 before
    // any. One that is set holds until the frame's late update; an unknown one stands for the picture shown.
    int Frame() const { return frame; }
    void SetFrame(int value);

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct Outline {
        engine::Sprite sprite;
        std::vector<engine::Vec2> corners;  // in shares of the picture, from its lower left
    };
    int FrameOf(const engine::Sprite& sprite);

    engine::Ref<engine::SpriteRenderer> spriteRenderer;
    engine::Ref<engine::Area> area;
    std::vector<Outline> outlines;
    int frame = -1;
};
