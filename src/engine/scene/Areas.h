#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Hears of contacts: a component of a node that has an Area. In each fixed step those that end come first,
// then the others in the order in which their nodes were made. Nothing is said of a node that was destroyed.
struct IAreaContact {
    virtual ~IAreaContact() = default;
    virtual void OnAreaEnter(Node&) {}
    virtual void OnAreaStay(Node&) {}  // in every further step
    virtual void OnAreaExit(Node&) {}  // also when one of both is switched off
};

enum class AreaShape : uint8_t { Circle, Box, Polygon };
ENUM_NAMES(AreaShape, Circle, Box, Polygon)

// A part of the world that notices who comes into it. It pushes nobody. Contacts arise between bodies (units)
// and all other areas; two areas without a body don't notice each other. Several areas of one node count as
// one shape. Only components of the area's own node hear of a contact, not those above or below.
class Area : public Component {
public:
    AreaShape shape = AreaShape::Circle;
    bool body = false;
    Vec2 offset;
    float radius = 0.5f;       // Circle
    Vec2 size{1, 1};           // Box
    std::vector<Vec2> points;  // Polygon: its corners in a row, dents allowed
    MEMBERS(Area, Component, shape, body, offset, radius, size, points)

    bool Contains(Vec2 worldPoint) const;
    bool Touches(const Area& other) const { return Place().Touches(other.Place()); }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class AreaWorld;

    // As it lies in the world: a circle, or corners when there are any.
    struct Placed {
        Vec2 center;
        float radius = 0;
        std::vector<Vec2> corners;
        Rect bounds;

        bool Touches(const Placed& other) const;
    };
    const Placed& Place() const;
    const std::vector<std::pair<Component*, IAreaContact*>>& Listeners() const;

    mutable Placed placed;
    mutable uint64_t placedFor = 0;
    mutable std::vector<std::pair<Component*, IAreaContact*>> listeners;
    mutable uint32_t listenersFor = 0;
};

// The areas at a point, those nearest to the camera first; only of nodes in that layer, if one is named.
std::vector<Area*> AreasAt(Vec2 worldPoint, std::string_view layer = "");

}  // namespace engine
