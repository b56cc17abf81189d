#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/motion/Tween.h"

namespace engine {

class Node;
struct ComponentType;

// What a curve moves: the place of a node ("position", "scale.x", "active"), or a member of a component
// ("Image.color.a", "CardFrame.shades.3").
struct AnimatedValue {
    enum class Place : uint8_t { Member, Position, Rotation, Scale, At, Size, Active };

    Place place = Place::Member;
    const ComponentType* component = nullptr;
    std::vector<std::pair<const Member*, int>> steps;  // members, or places in lists
    const Type* type = nullptr;                        // of the whole value
    int channel = -1;                                  // x, y, z or r, g, b, a; -1: all
    int channels = 0;                                  // 0: jumps from text to text

    // Throws DataError when there is no such value.
    static AnimatedValue Of(std::string_view name);
};

// Movements of the nodes below an animator, and calls at their time: read from a file, never changed.
struct AnimationClip {
    struct Key {
        float at = 0;
        Ease ease = Ease::Linear;  // on the way here from the key before
        bool jumps = false;
        std::array<float, 4> numbers{};
        std::string text;
        Sprite picture;  // the one that the text names, held as long as the clip
    };
    struct Curve {
        std::string path, name;
        AnimatedValue value;
        std::vector<Key> keys;

        std::array<float, 4> At(float time) const;
        const Key& KeyAt(float time) const;  // for values that jump
    };
    // To the component that is named, or to all of the node that know the action.
    struct Call {
        float at = 0;
        std::string path, component, method, value;
    };

    std::string name;
    float seconds = 0;
    bool loops = false;
    std::vector<Curve> curves;
    std::vector<Call> calls;  // by time

    // A file of one <clip>. Throws DataError with file and line.
    static std::shared_ptr<const AnimationClip> Read(std::string_view text, std::string_view fileName);
    // By the path below content/animations/, without ending; null when there is none.
    static std::shared_ptr<const AnimationClip> Find(std::string_view path);
};
using ClipPtr = std::shared_ptr<const AnimationClip>;

// States with the clips they play and the ways between them (docs/animations.md).
struct AnimationSet {
    enum class Kind : uint8_t { Bool, Int, Trigger };
    struct Parameter {
        std::string name;
        Kind kind = Kind::Bool;
        int first = 0;
    };
    struct Condition {
        enum class Test : uint8_t { Is, Not, Equal, Less, More };
        int parameter = 0;
        Test test = Test::Is;
        int number = 0;
    };
    struct Way {
        int to = 0;
        std::vector<Condition> when;
        float after = 0;  // so many times the length of the clip
    };
    struct State {
        std::string name;
        int clip = -1;
        float speed = 1;
        float blend = 0;     // so many seconds it takes out of the pose before it
        bool keeps = false;  // what its clip does not move stays as the state before left it
        std::vector<Way> ways;
    };

    std::string name;
    std::vector<Parameter> parameters;
    std::vector<State> states;  // the first one is where it begins
    std::vector<Way> fromAny;
    std::vector<ClipPtr> clips;

    int StateNamed(std::string_view name) const;  // -1 when there is none
    int ParameterNamed(std::string_view name) const;

    static std::shared_ptr<const AnimationSet> Read(std::string_view text, std::string_view fileName);
    static std::shared_ptr<const AnimationSet> Find(std::string_view path);
};

// An animation set as a member: animation="Battle/Unit". Read once, shared by all who use it.
struct Animation {
    std::shared_ptr<const AnimationSet> set;

    explicit operator bool() const { return set != nullptr; }
    const AnimationSet* operator->() const { return set.get(); }
    bool operator==(const Animation&) const = default;

    // Frees the built-in sets and clips that nobody plays, and their pictures with them.
    static void ForgetUnused();
};
template <>
struct TextForm<Animation> {
    static std::string Write(const Animation& value) { return value ? value->name : ""; }
    static bool Read(Animation& value, std::string_view text);
};

}  // namespace engine
