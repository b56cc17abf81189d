#pragma once

#include <algorithm>
#include <cstring>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/SortingLayer.h"
#include "engine/scene/Component.h"

namespace engine {

class Painter;
struct DrawnGraphic;

enum class Blend : uint8_t { Normal, Additive, Multiply };
ENUM_NAMES(Blend, Normal, Additive, Multiply)

// Base of everything that can be seen. A derived class paints itself when its look, size or scale changed;
// where and in what order it appears is not its concern.
class Graphic : public Component {
public:
    Graphic();
    ~Graphic() override;

    Color color;
    Blend blend = Blend::Normal;
    bool touchTarget = false;  // stops touches that hit it
    MEMBERS(Graphic, Component, color, blend, touchTarget)

    virtual void Paint(Painter& painter) = 0;
    // Two equal numbers mean that Paint would draw the same. The default repaints in every frame.
    virtual uint64_t Look() const;
    // The size at which it looks best; layouts that fit to their content ask for it.
    virtual Vec2 PreferredSize() const;
    // Whether a touch at this point (own space) meets it.
    virtual bool Contains(Vec2 point) const;

private:
    friend class DrawList;
    std::unique_ptr<DrawnGraphic> drawn;
};

// Graphics that stand in the world with an order of their own: sprites, lines, particles. Of the same layer
// and order, the one farther from the camera is drawn first.
class WorldGraphic : public Graphic {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;
    MEMBERS(WorldGraphic, Graphic, sortingLayer, order)
};

// What stands at a point of the screen and takes touches, the topmost first. It honours the order of drawing,
// masks, CanvasGroup::blocksTouches and the graphics' own shapes.
std::vector<Graphic*> GraphicsAt(Vec2 screenPoint);

// Sums up the members on which a look depends.
class LookHash {
public:
    template <class T>
    LookHash& operator<<(const T& value) {
        static_assert(std::has_unique_object_representations_v<T> || std::is_floating_point_v<T>);
        static_assert(sizeof value <= 8);
        return Add(&value, sizeof value);
    }
    LookHash& operator<<(const std::string& value) {
        for (size_t at = 0; at < value.size(); at += 8)
            Add(value.data() + at, std::min<size_t>(value.size() - at, 8));
        return *this << value.size();
    }
    LookHash& operator<<(Vec2 v) { return Add(&v, sizeof v); }
    LookHash& operator<<(Color c) { return *this << Vec2(c.r, c.g) << Vec2(c.b, c.a); }
    operator uint64_t() const { return hash; }

private:
    // At most eight bytes. Inline, for it runs for each graphic in each frame.
    LookHash& Add(const void* bytes, size_t count) {
        uint64_t part = 0;
        std::memcpy(&part, bytes, count);
        hash = (hash ^ part) * 0xD6E8FEB86659FD93;
        hash ^= hash >> 32;
        return *this;
    }
    uint64_t hash = 0x9E3779B97F4A7C15;
};

}  // namespace engine
