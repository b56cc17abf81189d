/*
 * Sets the parameters of a layered model over time: queued motions, a pose that picks one of a
 * group, and the blinking of eyes. MotionQueue blends its curves over the values it finds in the
 * model, so the model should be Reset before each Apply. The pose belongs after the motions, since
 * it settles what they have mixed.
 */
#include "engine/layered/LayeredMotion.h"

#include "engine/base/Time.h"

namespace engine {
namespace {

// Level at both ends: 0.25 becomes 0.15625, 0.5 stays 0.5.
float Soft(float part) {
    return part * part * (3 - 2 * part);
}

}  // namespace

float LayeredMotion::Curve::At(float time) const {
    // The first key later than `time`; the one before is not later, so the division below cannot
    // be by zero.
    const auto next = std::find_if(keys.begin(), keys.end(), [&](Vec2 key) { return key.x > time; });
    if (next == keys.begin())
        return keys.empty() ? 0 : next->y;
    const Vec2 last = next[-1];
    return next == keys.end() ? last.y : Lerp(last.y, next->y, Soft((time - last.x) / (next->x - last.x)));
}

// --- Queue

void MotionQueue::Start(const MotionSet& motions, bool loop) {
    // Nobody has seen what came before the first frame: there is nothing to fade from.
    if (!applied)
        entries.clear();
    Entry& entry = entries.emplace_back(Entry{motions, loop});
    for (const auto& motion : motions) {
        entry.seconds = std::max(entry.seconds, motion->seconds);
        entry.fadeIn = applied ? std::max(entry.fadeIn, motion->fadeIn) : 0;
    }
}

bool MotionQueue::IsFinished() const {
    return entries.empty() || (!entries.back().loop && entries.back().time >= entries.back().seconds);
}

// A fade of 0 gives 1 at once and is not divided by.
float MotionQueue::Entry::Weight() const {
    return time >= fadeIn ? 1 : Soft(time / fadeIn);
}

// Looks the names up once, so a queue must stay with its first model. The tracks point into
// motions that the entry itself keeps alive.
void MotionQueue::Entry::Bind(const LayeredModel& model) {
    if (std::exchange(bound, true))
        return;
    for (const auto& motion : motions)
        for (const auto& curve : motion->curves)
            if (const int parameter = model.IndexOf(curve.parameter); parameter >= 0)
                tracks.push_back({parameter, motion.get(), &curve});
}

void MotionQueue::Apply(LayeredModel& model, float seconds) {
    applied = true;
    for (Entry& entry : entries)
        entry.time += seconds;
    const auto whole = std::find_if(entries.rbegin(), entries.rend(),
                                    [](const Entry& entry) { return entry.Weight() >= 1; });
    // What lies under a fully faded-in entry has no share left. base() - 1 is the forward iterator
    // to that same entry, which stays.
    if (whole != entries.rend())
        entries.erase(entries.begin(), whole.base() - 1);

    // The newest takes its share first; each older one takes its own of what is left.
    changes.clear();
    float left = 1;
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
        entry->Bind(model);
        const float share = left * entry->Weight();
        left -= share;
        for (const auto& [parameter, motion, curve] : entry->tracks) {
            const bool wraps = entry->loop && motion->seconds > 0;
            const float value = curve->At(wraps ? std::fmod(entry->time, motion->seconds) : entry->time);
            changes.resize(std::max<size_t>(changes.size(), parameter + 1));
            // Shares are of the distance from the resting value, and the model is untouched until
            // all are summed. Resting at 0, a new 4 at weight 0.25 over an old 8 gives 1 + 6 = 7.
            changes[parameter] += (value - model.Get(parameter)) * share;
        }
    }
    for (int parameter = 0; parameter < std::ssize(changes); ++parameter)
        model.Set(parameter, model.Get(parameter) + changes[parameter]);
}

// --- Pose

void LayeredPose::Apply(LayeredModel& model) const {
    for (const Group& group : groups) {
        int chosen = -1;
        float highest = 0;
        for (const std::string& name : group.parameters) {
            const int parameter = model.IndexOf(name);
            if (chosen < 0 || model.Get(parameter) > highest) {
                chosen = parameter;
                highest = model.Get(parameter);
            }
            model.Set(parameter, 0);
        }
        model.Set(chosen, 1);
    }
}

// --- Blink

float EyeBlink::Advance(float seconds) {
    time += seconds;
    // The wait is a negative time: with an interval of 4, between 2 and 6 seconds.
    if (!std::exchange(planned, true) || time >= closing + closed + opening)
        time = -interval * Random::Range(0.5f, 1.5f);
    if (time < 0)
        return 1;
    if (time < closing)
        return 1 - time / closing;
    return std::max(time - closing - closed, 0.0f) / opening;
}

}  // namespace engine
