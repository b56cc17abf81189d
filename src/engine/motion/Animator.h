#pragma once

#include <map>

#include "engine/motion/Animation.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays the clips of an animation set on the nodes below its own, state by state. Switched off, it leaves
// everything as it stands; a node that is switched on again begins anew, with its parameters as written.
class Animator : public Component {
public:
    Animation animation;  // another one begins at once
    float speed = 1;
    bool realTime = false;  // also while the game stands still
    MEMBERS(Animator, Component, animation, speed, realTime)
    ACTIONS(SetTrigger, ClearTrigger, BoolOn, BoolOff, Play)

    // --- What the ways between the states ask for; names that the set does not know are ignored.
    void SetBool(std::string_view name, bool on) { Set(name, on); }
    void SetInt(std::string_view name, int value) { Set(name, value); }
    void SetTrigger(const std::string& name) { Set(name, 1); }  // until a way has used it
    void ClearTrigger(const std::string& name) { Set(name, 0); }
    void BoolOn(const std::string& name) { Set(name, 1); }
    void BoolOff(const std::string& name) { Set(name, 0); }
    bool GetBool(std::string_view name) { return GetInt(name) != 0; }
    int GetInt(std::string_view name);

    // --- The present state
    // Goes there whatever the ways say; progress 0.5 begins in the middle, without a blend.
    void Play(const std::string& state) { PlayFrom(state, 0); }
    void PlayFrom(std::string_view state, float progress);
    std::string_view State();
    float Progress();  // 1: the clip has played once; it goes on from there
    bool IsOver() { return Progress() >= 1; }
    float Seconds();  // of the present clip
    std::string ClipName();

    // --- Clips, in the order of the file
    std::vector<std::string> ClipNames();
    // Plays another clip wherever the set names this one. Null brings the own one back.
    void ReplaceClip(std::string_view name, ClipPtr clip);

    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct AnimatorStep;

    // A curve with what it moves. It keeps its clip, which may be replaced meanwhile.
    struct Bound {
        ClipPtr clip;
        const AnimationClip::Curve* curve;
        Ref<Node> node;
        Ref<Component> component;
        std::array<float, 4> numbers;  // before any clip moved it
        std::string text;              // the same; while playing, what was written last
        std::array<float, 4> from;     // as the present state found it
        bool returns = false;          // to its numbers, as no clip moves it any more

        bool IsThere() const;
        void* Address() const;
        std::array<float, 4> Read() const;
        void Write(const std::array<float, 4>& numbers) const;
        std::array<float, 4> Blend(std::array<float, 4> to, float part);
    };

    bool Prepare();
    void Set(std::string_view name, int value);
    void Enter(int state, float progress);
    void Bind();
    void Pose();
    void Advance(float seconds);
    void CallUpTo(double now);
    void Call(const AnimationClip::Call& call);
    bool Leave();
    bool Take(const std::vector<AnimationSet::Way>& ways, bool fromAny);
    void Restore(const AnimationClip* next);
    ClipPtr ClipOf(int state) const;

    std::shared_ptr<const AnimationSet> set;
    std::vector<int> values;
    std::map<std::string, ClipPtr, std::less<>> replaced;
    std::vector<Bound> bound;   // of the present clip
    std::vector<Bound> before;  // everything that clips have moved, as it was
    ClipPtr clip;
    double time = 0;
    double called = 0;  // calls up to here have been made
    float blend = 0;    // seconds in which the present state comes out of the pose before; 0: it has
    float blended = 0;  // those that have passed
    int state = -1;
    uint32_t entries = 0;
    bool rests = false;  // the last pose stands; others may write now
    bool listed = false;
};

}  // namespace engine
