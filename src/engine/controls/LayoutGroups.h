#pragma once

#include <array>

#include "engine/base/Corner.h"
#include "engine/scene/Arranger.h"

namespace engine {

// Text form: one number for all sides, or left, top, right and bottom.
struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr bool operator==(const Padding&) const = default;
};
template <>
struct TextForm<Padding> {
    static std::string Write(const Padding& value);
    static bool Read(Padding& value, std::string_view text);
};

// What a node asks of the group or fitter that it stands in.
class LayoutElement final : public Component {
public:
    bool ignored = false;  // the group leaves the node where it is
    Vec2 size{-1, -1};     // in place of the content's own size; below 0: not given
    Vec2 least;
    float share = 0;  // of the length that is left in a row or column

    MEMBERS(LayoutElement, Component, ignored, size, least, share)
};

// The size that a node's content wants: what its LayoutElement says, else its text, picture or group. The
// node's own size where it has none of these.
Vec2 ContentSize(const Node& node);

// Places the active children of its node. Fields may change at any time; a disabled group leaves its children
// where they are.
class LayoutGroup : public Arranger {
public:
    Padding padding;
    Corner align{{0, 1}};  // where the children stand in a larger node
    bool content = false;  // children get the size of their content; else they keep their own

    // The size in which all children have room.
    Vec2 ContentSize() const;

    // What the places of the children depend on, apart from texts and pictures.
    struct State {
        uint32_t changes = ~0u;
        Vec2 size;
        Padding padding;
        Corner align;
        std::array<float, 6> settings{};
        bool operator==(const State&) const = default;
    };
    State Now() const;

    MEMBERS(LayoutGroup, Arranger, padding, align, content)

    void ArrangeChildren() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual Vec2 Measure() const = 0;
    virtual void Place() = 0;
    // Numbers of the derived class whose change moves children.
    virtual std::array<float, 6> Settings() const = 0;
    std::vector<Node*> Elements() const;
    Vec2 ElementSize(const Node& child) const;
    // The rectangle counts from the upper left corner of the group, y downward.
    static void PlaceChild(Node& child, Vec2 corner, Vec2 size);

private:
    State seen;
    mutable bool busy = false;
};

// Base of the two groups that put one child after the other.
class Line : public LayoutGroup {
public:
    float spacing = 0;     // may be negative: children overlap
    bool stretch = false;  // children get the full size across the line
    bool equal = false;    // children share the length equally
    bool reversed = false;

    MEMBERS(Line, LayoutGroup, spacing, stretch, equal, reversed)

protected:
    explicit Line(bool vertical) : vertical(vertical) {}
    Vec2 Measure() const override;
    void Place() override;
    std::array<float, 6> Settings() const override;

private:
    struct Element {
        Node* node;
        Vec2 size;    // along the line, across it
        float share;  // of the length that is left
    };
    std::vector<Element> MeasureElements() const;
    // Turns sizes so that x runs along the line, and back.
    Vec2 Turned(Vec2 size) const { return vertical ? Vec2{size.y, size.x} : size; }

    bool vertical;
};

class Row : public Line {
public:
    Row() : Line(false) {}
    MEMBERS(Row, Line)
};

class Column : public Line {
public:
    Column() : Line(true) {}
    MEMBERS(Column, Line)
};

// Cells of one size, filled line by line.
class Grid : public LayoutGroup {
public:
    Vec2 cell{100, 100};
    Vec2 spacing;
    int32_t columns = 0;    // 0: as many as fit, or as `rows` asks for
    int32_t rows = 0;       // counts only while columns is 0
    bool downward = false;  // fills column by column

    MEMBERS(Grid, LayoutGroup, cell, spacing, columns, rows, downward)

protected:
    Vec2 Measure() const override;
    void Place() override;
    std::array<float, 6> Settings() const override;

private:
    std::pair<int, int> Shape(int count) const;
};

// Gives its node the size of its content.
class FitContent : public Arranger {
public:
    bool width = true, height = true;

    MEMBERS(FitContent, Arranger, width, height)

    void ArrangeOwn() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    const LayoutGroup* Group();

    LayoutGroup::State seen;
    Ref<LayoutGroup> group;  // of the same node, as of `structure`
    uint32_t structure = ~0u;
    bool busy = false;
};

// Keeps its node within the part of the screen that no notch or rounded corner covers. The parent covers the
// whole screen.
class SafeAreaFit : public Arranger {
public:
    bool sides = true, top = true, bottom = true;

    MEMBERS(SafeAreaFit, Arranger, sides, top, bottom)

    void ArrangeOwn() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    bool busy = false;
};

}  // namespace engine
