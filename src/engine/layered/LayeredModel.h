#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// How a figure is put together: pictures on joints, and how named parameters move and show them. This is the
// form of a model's file (docs/actors.md).
struct LayeredRig {
    struct Parameter {
        std::string name;
        float least = 0, most = 1, initial = 0;
        RECORD(Parameter, name, least, most, initial)
    };
    // What one unit of a parameter does to a joint.
    struct Move {
        std::string parameter;
        float turn = 0;
        Vec2 shift, stretch;
        RECORD(Move, parameter, turn, shift, stretch)
    };
    struct Joint {
        std::string name, parent;  // parents come first
        Vec2 at;
        std::vector<Move> moves;
        RECORD(Joint, name, parent, at, moves)
    };
    // While the parameter is at least `from` and below `to`.
    struct Range {
        std::string parameter;
        float from = 0, to = 0;
        RECORD(Range, parameter, from, to)
    };
    struct Part {
        std::string joint;
        int texture = 0;
        Vec2 cellAt, cellSize;  // shares of the texture, from its upper left
        Vec2 at, size;          // lower left corner and extent in the joint's space
        std::string opacity;    // a parameter; none: opaque
        std::vector<Range> shown;
        RECORD(Part, joint, texture, cellAt, cellSize, at, size, opacity, shown)
    };

    std::vector<Parameter> parameters;
    std::vector<Joint> joints;
    std::vector<Part> parts;  // back to front
    RECORD(LayeredRig, parameters, joints, parts)
};

// A rig with the present values of its parameters. In each frame: Reset, let motions and the like set values,
// Update.
class LayeredModel {
public:
    struct Piece {
        int texture;
        Rect cell;
        Vec2 corners[4];  // clockwise from the upper left
        float opacity;
    };

    LayeredModel() = default;
    // Throws DataError when the rig names a joint or parameter that it does not have.
    explicit LayeredModel(const LayeredRig& rig);

    // Values are kept within the parameter's range. A name that the model lacks reads 0 and takes nothing.
    float Get(std::string_view parameter) const;
    void Set(std::string_view parameter, float value);
    void Add(std::string_view parameter, float value) { Set(parameter, Get(parameter) + value); }
    void Reset();

    // The same by number, for those who ask in every frame; -1 is a parameter that the model lacks.
    int IndexOf(std::string_view parameter) const;
    float Get(int parameter) const { return parameter < 0 ? 0 : values[parameter]; }
    void Set(int parameter, float value);

    void Update();
    std::span<const Piece> Pieces() const { return pieces; }  // those that show, as of the last Update

private:
    struct Move {
        int parameter;
        float turn;
        Vec2 shift, stretch;
    };
    struct Joint {
        int parent;
        Vec2 at;
        std::vector<Move> moves;
        Vec2 x, y, origin;  // where it stands now
    };
    struct Range {
        int parameter;
        float from, to;
    };
    struct Part {
        int joint, texture, opacity;
        Rect cell, place;
        std::vector<Range> shown;
    };

    int Required(const std::string& parameter) const;
    void Stand(Joint& joint) const;
    float OpacityOf(const Part& part) const;

    std::vector<LayeredRig::Parameter> parameters;
    std::map<std::string, int, std::less<>> indices;
    std::vector<float> values;
    std::vector<Joint> joints;
    std::vector<Part> parts;
    std::vector<Piece> pieces;
};

}  // namespace engine
