#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/layered/LayeredModel.h"

// What sets the parameters of a layered model over time.

namespace engine {

// Curves over parameters: a gesture, or an expression when they are level.
struct LayeredMotion {
    struct Curve {
        std::string parameter;
        std::vector<Vec2> keys;  // time and value, by time; the way between two is soft at both ends
        RECORD(Curve, parameter, keys)

        float At(float time) const;
    };

    float seconds = 0;
    float fadeIn = 0.3f;  // from what played before
    std::vector<Curve> curves;
    RECORD(LayeredMotion, seconds, fadeIn, curves)
};

using MotionSet = std::vector<std::shared_ptr<const LayeredMotion>>;

// Plays one set of motions after the other on one model. Each fades in over the one before, whose other
// parameters go back to rest meanwhile; one that is over holds its last values until the next.
class MotionQueue {
public:
    void Start(const MotionSet& motions, bool loop);
    bool IsFinished() const;
    void Apply(LayeredModel& model, float seconds);

private:
    struct Track {
        int parameter;
        const LayeredMotion* motion;
        const LayeredMotion::Curve* curve;
    };
    struct Entry {
        MotionSet motions;
        bool loop = false;
        float seconds = 0, fadeIn = 0, time = 0;
        std::vector<Track> tracks;
        bool bound = false;

        float Weight() const;
        void Bind(const LayeredModel& model);
    };

    std::vector<Entry> entries;  // oldest first
    std::vector<float> changes;  // by parameter; kept for its memory
    bool applied = false;
};

// Groups of parts of which one shows at a time, like the shapes of a hand: of each group's parameters the
// highest becomes 1 and the others 0, however motions have mixed them.
struct LayeredPose {
    struct Group {
        std::vector<std::string> parameters;  // of equal ones the first wins
        RECORD(Group, parameters)
    };

    std::vector<Group> groups;
    RECORD(LayeredPose, groups)

    void Apply(LayeredModel& model) const;
};

// Closes the eyes now and then.
class EyeBlink {
public:
    float closing = 0.1f, closed = 0.05f, opening = 0.1f;
    float interval = 4;  // from one blink to the next, on average

    // How far the eyes are open after so many more seconds: 0 to 1.
    float Advance(float seconds);

private:
    float time = 0;  // since the blink began; below 0 while waiting for it
    bool planned = false;
};

}  // namespace engine
