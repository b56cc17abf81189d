#pragma once

#include <array>

#include "engine/controls/Pointer.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

// Petals that fall across the node's rectangle, also while the game stands still. No touch gets past it.
class LoadingEffect : public engine::Graphic,
                      public engine::IPointerDown,
                      public engine::IPointerClick,
                      public engine::IDrag,
                      public engine::IScroll {
public:
    LoadingEffect() { touchTarget = true; }

    engine::Sprite atlas;  // the petals, side by side in cells of one size
    engine::Vec2 textureAtlasSize{4, 4};
    int startAtlasId = 0, endAtlasId = 3;  // the cells to choose from, the last one excluded
    float relativeSize = 70;               // of a petal
    MEMBERS(LoadingEffect, Graphic, atlas, textureAtlasSize, startAtlasId, endAtlasId, relativeSize)

    // Places are shares of the rectangle, from its lower left.
    struct Petal {
        engine::Vec2 at, speed;
        bool mirrored = false;
        int cell = 0;
    };
    const std::array<Petal, 10>& Petals() const { return petals; }

    void OnStart() override;
    void OnUpdate() override;
    void Paint(engine::Painter& painter) override;

    void OnPointerDown(const engine::PointerEvent&) override {}
    void OnPointerClick(const engine::PointerEvent&) override {}
    void OnDrag(const engine::PointerEvent&) override {}
    void OnScroll(const engine::PointerEvent&) override {}

private:
    std::array<Petal, 10> petals;
};
