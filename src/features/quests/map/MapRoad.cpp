/*
 * Paints each stretch between two stages as layered lines along a curve: shadow, kerb, sand, then
 * the coloured bands if it is open, and the joints on top. PointOn gives the curve, Beside shifts
 * a point of it sideways, and Lane strings such points into a line. Later layers cover earlier
 * ones, so their order matters.
 */
#include "features/quests/map/MapRoad.h"

#include <cmath>

#include "engine/draw/Painter.h"
#include "engine/motion/Tween.h"

using engine::Vec2;

COMPONENT(MapRoad)

namespace {

constexpr int Steps = 24, StepsPerSlab = 2;
constexpr float KerbWidth = 7, JointWidth = 2.5f;
constexpr engine::Color Shadow{0.1f, 0.1f, 0.2f, 0.2f};

// So far to the left of the road's middle.
Vec2 Beside(const MapRoad::Stretch& stretch, int step, float distance) {
    const auto at = [&](float part) { return MapRoad::PointOn(stretch.from, stretch.to, part); };
    const float part = static_cast<float>(step) / Steps;
    // The direction comes from two points just before and after this one; turned by a quarter, it
    // points to the left. The lower bound on its length avoids a division by zero when both ends
    // coincide.
    const Vec2 way = at(part + 0.01f) - at(part - 0.01f);
    return at(part) + Vec2{-way.y, way.x} * (distance / std::max(std::hypot(way.x, way.y), 0.001f));
}

std::vector<Vec2> Lane(const MapRoad::Stretch& stretch, float distance) {
    std::vector<Vec2> points;
    for (int step = 0; step <= Steps; ++step)
        points.push_back(Beside(stretch, step, distance));
    return points;
}

}  // namespace

Vec2 MapRoad::PointOn(Vec2 from, Vec2 to, float part) {
    // x runs evenly while y eases in and out, so the road leaves and reaches a stage level. At a
    // quarter of the way, y has covered only about 0.16 of its height.
    return {engine::Lerp(from.x, to.x, part), engine::Lerp(from.y, to.y, part * part * (3 - 2 * part))};
}

void MapRoad::Paint(engine::Painter& painter) {
    // Five bands of 12 make 60, so the kerb's line is 74 wide and the shadow's 78.
    const float width = bandWidth * static_cast<float>(bands.size());
    for (const Stretch& stretch : stretches) {
        painter.Line(Lane(stretch, -6), width + 2 * KerbWidth + 4, Shadow);
        painter.Line(Lane(stretch, 0), width + 2 * KerbWidth, kerb);
        painter.Line(Lane(stretch, 0), width, sand);
        if (stretch.isOpen)
            Pave(painter, stretch);
        // Joints lie at steps 2 to 22; both ends are left without one.
        for (int step = StepsPerSlab; step < Steps; step += StepsPerSlab)
            painter.Line(std::array{Beside(stretch, step, -width / 2), Beside(stretch, step, width / 2)},
                         JointWidth, Shadow);
    }
}

void MapRoad::Pave(engine::Painter& painter, const Stretch& stretch) const {
    // The first band lies furthest left: five of 12 have their middles at 24, 12, 0, -12 and -24.
    float distance = bandWidth * static_cast<float>(bands.size() - 1) / 2;
    for (const engine::Color band : bands) {
        painter.Line(Lane(stretch, distance), bandWidth, band);
        distance -= bandWidth;
    }
}

uint64_t MapRoad::Look() const {
    engine::LookHash look;
    for (const Stretch& stretch : stretches)
        look << stretch.from << stretch.to << stretch.isOpen;
    return look;
}
