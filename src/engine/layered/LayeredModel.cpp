/*
 * Turns a rig into a model that works with numbers instead of names, and poses it. The constructor
 * resolves each joint and parameter name once, so that a wrong one fails there and not while
 * drawing. After that the values are the only input: Update places the joints from them, parents
 * first, then rebuilds the list of visible pieces in the order of the parts.
 */
#include "engine/layered/LayeredModel.h"

#include <numbers>

namespace engine {
namespace {

// Among those before `end`.
int JointOf(const LayeredRig& rig, const std::string& name, size_t end) {
    // For a parent, `end` is the number of joints added so far. That rules out cycles and lets
    // Update place the joints in one pass.
    for (size_t i = 0; i < end; ++i)
        if (rig.joints[i].name == name)
            return static_cast<int>(i);
    throw DataError("a layered model has no joint " + name);
}

}  // namespace

LayeredModel::LayeredModel(const LayeredRig& rig) : parameters(rig.parameters) {
    for (const auto& parameter : parameters) {
        // Written this way round it refuses NaN as well; std::clamp in Set needs ordered limits.
        if (!(parameter.least <= parameter.most))
            throw DataError("the parameter " + parameter.name + " has no range");
        indices.emplace(parameter.name, static_cast<int>(values.size()));
        values.push_back(parameter.initial);
    }
    for (const auto& joint : rig.joints) {
        const int parent = joint.parent.empty() ? -1 : JointOf(rig, joint.parent, joints.size());
        Joint& added = joints.emplace_back(Joint{parent, joint.at});
        for (const auto& move : joint.moves)
            added.moves.push_back({Required(move.parameter), move.turn, move.shift, move.stretch});
    }
    for (const auto& part : rig.parts) {
        Part& added = parts.emplace_back(Part{JointOf(rig, part.joint, joints.size()),
                                              part.texture,
                                              part.opacity.empty() ? -1 : Required(part.opacity),
                                              {part.cellAt, part.cellSize},
                                              {part.at, part.size}});
        for (const auto& range : part.shown)
            added.shown.push_back({Required(range.parameter), range.from, range.to});
    }
}

int LayeredModel::IndexOf(std::string_view parameter) const {
    const auto found = indices.find(parameter);
    return found == indices.end() ? -1 : found->second;
}

int LayeredModel::Required(const std::string& parameter) const {
    const int index = IndexOf(parameter);
    if (index < 0)
        throw DataError("a layered model has no parameter " + parameter);
    return index;
}

float LayeredModel::Get(std::string_view parameter) const {
    return Get(IndexOf(parameter));
}

void LayeredModel::Set(std::string_view parameter, float value) {
    Set(IndexOf(parameter), value);
}

void LayeredModel::Set(int parameter, float value) {
    if (parameter >= 0)
        values[parameter] = std::clamp(value, parameters[parameter].least, parameters[parameter].most);
}

void LayeredModel::Reset() {
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = parameters[i].initial;
}

// Sums the moves, then expresses the joint's axes and origin in those of its parent, which must
// have been placed already in this Update. A turn of 90 at a value of 0.5 gives 45 degrees; a
// stretch of 0.2 at 1 gives a scale of 1.2.
void LayeredModel::Stand(Joint& joint) const {
    float degrees = 0;
    Vec2 at = joint.at, scale{1, 1};
    for (const Move& move : joint.moves) {
        const float value = values[move.parameter];
        degrees += move.turn * value;
        at += move.shift * value;
        scale += move.stretch * value;
    }
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const Vec2 x = Vec2(std::cos(angle), std::sin(angle)) * scale.x;
    const Vec2 y = Vec2(-std::sin(angle), std::cos(angle)) * scale.y;
    static const Joint ground{-1, {}, {}, {1, 0}, {0, 1}, {}};
    const Joint& parent = joint.parent < 0 ? ground : joints[joint.parent];
    joint.x = parent.x * x.x + parent.y * x.y;
    joint.y = parent.x * y.x + parent.y * y.y;
    joint.origin = parent.x * at.x + parent.y * at.y + parent.origin;
}

// The ranges must all hold, or the part is hidden. A parameter may range beyond 1, hence the cap;
// Update drops what is 0 or less.
float LayeredModel::OpacityOf(const Part& part) const {
    for (const Range& range : part.shown)
        if (values[range.parameter] < range.from || values[range.parameter] >= range.to)
            return 0;
    return part.opacity < 0 ? 1 : std::min(values[part.opacity], 1.0f);
}

void LayeredModel::Update() {
    for (Joint& joint : joints)
        Stand(joint);
    // This ends the use of any span that Pieces gave out before.
    pieces.clear();
    for (const Part& part : parts) {
        const float opacity = OpacityOf(part);
        if (opacity <= 0)
            continue;
        const Joint& joint = joints[part.joint];
        const auto at = [&](float x, float y) { return joint.x * x + joint.y * y + joint.origin; };
        const Vec2 min = part.place.min, max = part.place.Max();
        // In a joint's space y points up, so max.y makes the upper corners.
        pieces.push_back({part.texture,
                          part.cell,
                          {at(min.x, max.y), at(max.x, max.y), at(max.x, min.y), at(min.x, min.y)},
                          opacity});
    }
}

}  // namespace engine
