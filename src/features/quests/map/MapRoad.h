#pragma once

#include "engine/draw/Graphic.h"

// The road of five colours, winding from stage to stage.
class MapRoad : public engine::Graphic {
public:
    struct Stretch {
        engine::Vec2 from, to;  // in the node's own space
        bool isOpen = false;    // else it is not paved yet
    };

    std::vector<engine::Color> bands;
    engine::Color kerb, sand;
    float bandWidth = 12;
    MEMBERS(MapRoad, Graphic, required(bands), kerb, sand, bandWidth)

    std::vector<Stretch> stretches;

    // Where a walker is after that part (0 to 1) of the way.
    static engine::Vec2 PointOn(engine::Vec2 from, engine::Vec2 to, float part);

    void Paint(engine::Painter& painter) override;
    uint64_t Look() const override;

private:
    void Pave(engine::Painter& painter, const Stretch& stretch) const;
};
