/*
 * Plays the states of an animation set on the nodes below an animator, frame by frame. A single
 * hook on the world's animation stage advances the listed animators: each may first change state,
 * then moves its time, writes its pose, makes the calls that have fallen due, and may change state
 * again. One list holds the curves of the present clip, another what the values were before clips
 * moved them, so that a later state can give them back. Writing a pose or making a call can switch
 * the node off or change the state, so each entry and each switching off raises a counter that the
 * running steps compare.
 */
#include "engine/motion/Animator.h"

#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/motion/UnderWay.h"
#include "engine/scene/WorldData.h"

namespace engine {

using Place = AnimatedValue::Place;
using Numbers = std::array<float, 4>;

// All that are switched on, in the order in which they were.
struct AnimatorStep {
    std::vector<Ref<Animator>> active;
    bool hooked = false;

    // Switched off and on again before the next sweep, an animator is still listed and keeps its
    // old place instead of running twice in a frame.
    void Add(Animator& animator) {
        if (!std::exchange(hooked, true))
            World::Current().On(Stage::Animation, [this] { Run(); });
        if (!std::exchange(animator.listed, true))
            active.push_back(&animator);
    }

    // The count is taken first, so animators added while others run wait for the next frame. The
    // loop goes by index because such an addition may move the list, and the sweep comes last so
    // that the indexes hold.
    void Run() {
        const size_t count = active.size();
        for (size_t i = 0; i < count; ++i)
            if (Animator* animator = active[i].get(); animator && animator->IsActive())
                Guarded(animator->node, "animation", [animator] {
                    animator->Advance(animator->speed * (animator->realTime ? Time::realDelta : Time::delta));
                });
        std::erase_if(active, [](const Ref<Animator>& ref) {
            Animator* animator = ref.get();
            if (animator && animator->IsActive())
                return false;
            // Without this, switching it on later would not list it again.
            if (animator)
                animator->listed = false;
            return true;
        });
    }

    // Only clips that will come to an end by themselves count: not looping ones, not those whose
    // last pose stands, and not those held by a speed or time scale of zero.
    static bool IsUnderWay(const Animator& animator) {
        const bool goesOn =
            animator.IsActive() && animator.speed > 0 && (animator.realTime || Time::scale > 0);
        return goesOn && animator.clip && !animator.clip->loops && !animator.rests;
    }
};

namespace {

Global<AnimatorStep> step;

// In seconds. Ten frames of 0.1 add up to slightly less than 1, and a key or call at 1 would
// otherwise come a frame late.
constexpr double hair = 1e-5;

// What is on or off, and which text or picture it is, changes at once.
bool Blends(const AnimatedValue& value) {
    return value.channels > 0 && value.type != &TypeOf<bool>();
}

// Compared by text, since the two curves mostly belong to different clips.
bool IsSame(const AnimationClip::Curve& a, const AnimationClip::Curve& b) {
    return a.path == b.path && a.name == b.name;
}

// Slots that a place does not use are zero; being active is 1 or 0 in the first slot.
Numbers PlaceOf(const Node& node, Place place) {
    const auto of = [](Vec3 v) { return Numbers{v.x, v.y, v.z}; };
    switch (place) {
        case Place::Position:
            return of(node.Position());
        case Place::Rotation:
            return of(node.Rotation());
        case Place::Scale:
            return of(node.Scale());
        case Place::At:
            return of(node.At());
        case Place::Size:
            return of(node.Size());
        default:
            return {node.IsActive() ? 1.0f : 0.0f};
    }
}

void SetPlace(Node& node, Place place, const Numbers& n) {
    switch (place) {
        case Place::Position:
            return node.SetPosition({n[0], n[1], n[2]});
        case Place::Rotation:
            return node.SetRotation({n[0], n[1], n[2]});
        case Place::Scale:
            return node.SetScale({n[0], n[1], n[2]});
        case Place::At:
            return node.SetAt({n[0], n[1]});
        case Place::Size:
            return node.SetSize({n[0], n[1]});
        default:
            return node.SetActive(n[0] > 0.5f);
    }
}

}  // namespace

COMPONENT(Animator)

// --- What curves move

bool Animator::Bound::IsThere() const {
    // A curve on a component needs that very component; its node alone is not enough.
    return curve->value.component ? static_cast<bool>(component) : static_cast<bool>(node);
}

// Null when a list has become too short.
void* Animator::Bound::Address() const {
    // Starts at the whole object, then follows the steps: for "shades.3" first the member, which
    // gives the list, then place 3, which needs at least four elements. The first step has to be a
    // member, as there is no type to ask before it.
    void* at = dynamic_cast<void*>(component.get());
    const Type* type = nullptr;
    for (const auto& [member, place] : curve->value.steps) {
        if (member)
            at = member->In(at);
        else if (static_cast<size_t>(place) < type->count(at))
            at = type->at(at, place);
        else
            return nullptr;
        type = member ? &member->type() : &type->element();
    }
    return at;
}

// A single channel always lands in the first slot: "scale.y" of a scale (1, 2, 3) reads as {2, 0,
// 0, 0}. Needs IsThere() to hold; text values and lists that are too short read as zeros.
Numbers Animator::Bound::Read() const {
    const AnimatedValue& value = curve->value;
    Numbers all{};
    if (!value.component) {
        all = PlaceOf(*node, value.place);
    } else if (const void* at = value.channels ? Address() : nullptr) {
        // Values of several channels have to lie in memory as floats in a row; Write relies on the
        // same.
        if (value.channels > 1)
            std::memcpy(all.data(), at, sizeof(float) * value.channels);
        else if (value.type->kind == Kind::Real)
            all[0] = static_cast<float>(ReadReal(*value.type, at));
        else
            all[0] = static_cast<float>(ReadInt(*value.type, at));
    }
    return value.channel < 0 ? all : Numbers{all[value.channel]};
}

void Animator::Bound::Write(const Numbers& numbers) const {
    const AnimatedValue& value = curve->value;
    Numbers all = numbers;
    if (!value.component) {
        // Places are set as a whole, so the other channels are read first: 5 for "scale.y" turns
        // (1, 2, 3) into (1, 5, 3).
        if (value.channel >= 0) {
            all = PlaceOf(*node, value.place);
            all[value.channel] = numbers[0];
        }
        return SetPlace(*node, value.place, all);
    }
    void* at = Address();
    if (!at)
        return;
    if (value.channel >= 0)
        static_cast<float*>(at)[value.channel] = numbers[0];
    else if (value.channels > 1)
        std::memcpy(at, all.data(), sizeof(float) * value.channels);
    else if (value.steps.size() == 1 && value.steps[0].first->name == "enabled")
        component->SetEnabled(all[0] > 0.5f);
    else if (value.type->kind == Kind::Real)
        WriteReal(*value.type, at, all[0]);
    else if (value.type->kind == Kind::Bool)
        *static_cast<bool*>(at) = all[0] > 0.5f;
    else
        WriteInt(*value.type, at, std::llround(all[0]));
}

// So far on the way there from where the present state found it. Nodes turn the shorter way round.
Numbers Animator::Bound::Blend(Numbers to, float part) {
    // The end of a blend gives the target exactly, without the rounding of a Lerp.
    if (part == 1 || !Blends(curve->value))
        return to;
    for (size_t i = 0; i < to.size(); ++i) {
        // Done once, at the start, as the shifted angle is kept for the rest of the blend. From
        // 350 to 10: the difference of -340 rounds to -1 turn, so it starts at -10 and turns 20
        // degrees forward.
        if (part == 0 && curve->value.place == Place::Rotation)
            from[i] += 360 * std::round((to[i] - from[i]) / 360);
        to[i] = Lerp(from[i], to[i], part);
    }
    return to;
}

// Pairs each curve of the clip with its target as it stands now. Curves without a target are left
// out with a warning, so the list can be shorter than that of the clip.
void Animator::Bind() {
    bound.clear();
    if (!clip)
        return;
    for (const auto& curve : clip->curves) {
        Node* const target = curve.path.empty() ? node : node->Child(curve.path);
        Bound made{clip, &curve, target, nullptr, {}, {}};
        if (target && curve.value.component)
            for (Component* component : target->Components())
                if (ComponentType::Of(*component) == curve.value.component)
                    made.component = component;
        if (!made.IsThere()) {
            LogWarning(node->Path() + ": the clip " + clip->name + " finds no " + curve.name + " at \"" +
                       curve.path + "\"");
            continue;
        }
        made.numbers = made.from = made.Read();
        if (!curve.value.channels)
            if (const void* at = made.Address())
                made.text = WriteText(*curve.value.type, at);
        // Whoever hides itself is not shown again by its own animator.
        const bool own = target == node && curve.value.place == Place::Active;
        // A value already moved by an earlier state keeps its first record, so the true original
        // is never replaced by an animated one. Its start for the blend was read in Enter, before
        // Restore could write over it.
        const auto old = std::find_if(before.begin(), before.end(),
                                      [&](const Bound& moved) { return IsSame(*moved.curve, curve); });
        if (old != before.end())
            made.from = old->from;
        else if (!own)
            before.push_back(made);
        bound.push_back(std::move(made));
    }
}

void Animator::Pose() {
    double now = time > 0 ? time + hair : 0;  // the sum of many frames may miss a key by rounding
    // With a blend of 0.5 seconds and 0.2 passed, this is 0.4; without a blend it is 1.
    const float part = blended + hair < blend ? blended / blend : 1;
    if (clip && clip->loops && clip->seconds > 0)
        now = std::fmod(now, clip->seconds);
    else if (!clip || now >= clip->seconds)
        rests = part == 1;
    // Values that the present clip does not move travel back to their originals. Once there, their
    // records go; those of values still moved stay for later states.
    if (blend > 0) {
        for (Bound& each : before)
            if (each.returns && each.IsThere())
                each.Write(each.Blend(each.numbers, part));
        if (part == 1) {
            std::erase_if(before, [](const Bound& each) { return each.returns; });
            blend = 0;
        }
    }
    // A write that switches the node off clears this very list through OnDisable, so after each
    // write the counter tells whether going on is possible.
    const uint32_t mine = entries;
    for (size_t i = 0; i < bound.size(); ++i) {
        Bound& each = bound[i];
        if (!each.IsThere())
            continue;
        // Text is written only when it differs from the last one written, so each key is read once
        // and not in every frame.
        if (each.curve->value.channels) {
            each.Write(each.Blend(each.curve->At(static_cast<float>(now)), part));
        } else if (const auto& key = each.curve->KeyAt(static_cast<float>(now)); key.text != each.text) {
            each.text = key.text;
            void* const at = each.Address();
            if (at && key.picture)
                *static_cast<Sprite*>(at) = key.picture;
            else if (at && !ReadText(*each.curve->value.type, at, key.text))
                LogWarning(node->Path() + ": " + each.curve->name + " cannot be \"" + key.text + "\"");
        }
        // It may have switched off its own node.
        if (entries != mine)
            return;
    }
}

// Gives back what the next clip does not move. While the next state blends, each pose leads nearer to there.
void Animator::Restore(const AnimationClip* next) {
    // The list is taken out whole, and only what is still needed goes back in. A null clip means
    // that everything returns. Callers set the blend to 0 first when nothing may linger.
    auto old = std::exchange(before, {});
    for (Bound& each : old) {
        each.returns = !next || std::none_of(next->curves.begin(), next->curves.end(),
                                             [&](const auto& curve) { return IsSame(curve, *each.curve); });
        // Values that can blend are kept for Pose to lead back. They are also written at once
        // below, but the first pose of the state puts them back to where the blend starts.
        if (!each.returns || (blend > 0 && Blends(each.curve->value)))
            before.push_back(each);
        if (!each.returns || !each.IsThere())
            continue;
        if (each.curve->value.channels)
            each.Write(each.numbers);
        else if (void* at = each.Address(); at && !each.text.empty())
            ReadText(*each.curve->value.type, at, each.text);
    }
}

// --- States

// Takes over another set; false while there is nothing to play.
bool Animator::Prepare() {
    // The public member may be assigned at any time; comparing it with the set in play is how the
    // change is noticed. The blend ends first, so that Restore gives everything back at once and
    // keeps no records.
    if (set != animation.set) {
        blend = 0;
        Restore(nullptr);
        set = animation.set;
        replaced.clear();
        bound.clear();
        clip = nullptr;
        state = -1;
        values.clear();
    }
    if (!set)
        return false;
    // Filled even while the node is off, so parameters set then are still there when the first
    // state begins.
    if (values.empty())
        for (const auto& parameter : set->parameters)
            values.push_back(parameter.first);
    if (state < 0 && node->IsActiveInTree())
        Enter(0, 0);
    return state >= 0;
}

ClipPtr Animator::ClipOf(int index) const {
    const int own = set->states[index].clip;
    if (own < 0)
        return nullptr;
    // Looked up by the name that the set gives the clip, so one replacement serves all states that
    // use it.
    const auto other = replaced.find(set->clips[own]->name);
    return other == replaced.end() ? set->clips[own] : other->second;
}

// The order matters: the visible pose is read before Restore changes it, Restore runs before Bind
// so that new records hold restored values, and Pose shows the state in the same frame.
void Animator::Enter(int next, float progress) {
    ++entries;
    // Nothing to blend from in the first state, and a start in the middle is meant to be
    // immediate.
    blend = state < 0 || progress > 0 ? 0 : set->states[next].blend;
    blended = 0;
    state = next;
    const ClipPtr now = ClipOf(next);
    if (blend > 0)
        for (Bound& each : before) {
            each.from = each.IsThere() ? each.Read() : each.numbers;
            each.returns = false;
        }
    if (!set->states[next].keeps)
        Restore(now.get());
    clip = now;
    time = clip ? static_cast<double>(progress) * clip->seconds : 0;
    // Just before the start, so a call at time 0 is still due. Starting halfway through a clip of
    // 2 seconds skips the calls before 1.
    called = time - hair;
    rests = false;
    Bind();
    Pose();
}

void Animator::OnEnable() {
    step->Add(*this);
    Prepare();
}

void Animator::OnDisable() {
    // When only the component is switched off, state, time and pose stay and it can go on later.
    // When the node has gone off, all is reset.
    if (node->IsActiveInTree())
        return;
    ++entries;
    state = -1;
    values.clear();
    bound.clear();
    blend = 0;
    Restore(nullptr);
}

void Animator::Advance(float seconds) {
    if (!Prepare())
        return;
    // Several states may be passed in one frame, but at most four, so that ways leading in a
    // circle cannot hold up the frame.
    for (int ways = 0; ways < 4 && Leave(); ++ways) {
    }
    const uint32_t mine = entries;
    // The speed of the state changes the clip but not the blend: with a speed of 2, a step of 0.1
    // moves the clip by 0.2 and the blend by 0.1.
    time += static_cast<double>(seconds) * set->states[state].speed;
    blended += seconds;
    if (!rests)
        Pose();
    if (clip && entries == mine)
        CallUpTo(time);
    // Asked again, so that a way waiting for the end of the clip is taken in the frame that
    // reaches it.
    if (IsAlive() && entries == mine && IsActive())
        Leave();
}

// The calls since the last step. Each may change the state, switch the node off or destroy it.
void Animator::CallUpTo(double now) {
    // Held here, as a call may replace the clip while its list is being walked.
    const auto playing = clip;
    const uint32_t mine = entries;
    const double length = playing->seconds;
    const bool loops = playing->loops && length > 0;
    // The start of the round in which the last step ended. With a length of 2, from 3.9 to 4.1:
    // the round at 2 makes a call at 1.95, due at 3.95, and the round at 4 makes one at 0.05, due
    // at 4.05.
    double pass = loops ? std::floor(std::max(called, 0.0) / length) * length : 0;
    for (int passes = 0; passes < 100 && pass <= now; ++passes, pass += length) {
        for (const auto& call : playing->calls) {
            const double due = pass + call.at;
            if (due <= called || due > now + hair)
                continue;
            Call(call);
            if (!IsAlive() || entries != mine || !IsActive())
                return;
        }
        if (!loops)
            break;
    }
    // The same limit as in the loop, so no call is made twice or left between two steps. After a
    // step of more than 100 rounds, the calls beyond them are dropped.
    called = now + hair;
}

void Animator::Call(const AnimationClip::Call& call) {
    Node* const target = call.path.empty() ? node : node->Child(call.path);
    // A copy, because an action may add or remove components of this node.
    const std::vector<Component*> components =
        target ? std::vector<Component*>(target->Components().begin(), target->Components().end())
               : std::vector<Component*>();
    const ComponentType* const wanted =
        call.component.empty() ? nullptr : ComponentType::Find(call.component);
    bool taken = false;
    for (Component* component : components) {
        const ComponentType* const type = ComponentType::Of(*component);
        if (!component->IsAlive() || !type || (wanted && type != wanted))
            continue;
        if (const ActionEntry* action = type->info().FindAction(call.method)) {
            taken = true;
            Guarded(target, call.method, [&] { action->call(dynamic_cast<void*>(component), call.value); });
        }
    }
    if (!taken)
        LogWarning((target ? target->Path() : node->Path() + "/" + call.path) + ": nobody takes the call " +
                   call.method);
}

bool Animator::Leave() {
    // Ways from anywhere go first, and at most one way is taken.
    return Take(set->fromAny, true) || Take(set->states[state].ways, false);
}

// The first way in the list that fits wins. One without conditions fits as soon as its time has
// come, at once if it has none.
bool Animator::Take(const std::vector<AnimationSet::Way>& ways, bool fromAny) {
    using Test = AnimationSet::Condition::Test;
    const auto isTrigger = [&](const AnimationSet::Condition& condition) {
        return set->parameters[condition.parameter].kind == AnimationSet::Kind::Trigger;
    };
    const auto holds = [&](const AnimationSet::Condition& condition) {
        const int value = values[condition.parameter];
        switch (condition.test) {
            case Test::Is:
                return value != 0;
            case Test::Not:
                return value == 0;
            case Test::Equal:
                return value == condition.number;
            case Test::Less:
                return value < condition.number;
            default:
                return value > condition.number;
        }
    };
    for (const auto& way : ways) {
        // Progress counts on through the rounds: 1.5 with a clip of 2 seconds means after 3
        // seconds.
        if (way.after > 0 && Progress() < way.after)
            continue;
        if (!std::all_of(way.when.begin(), way.when.end(), holds))
            continue;
        // From anywhere also means from there itself, but only by a new trigger.
        if (fromAny && way.to == state && std::none_of(way.when.begin(), way.when.end(), isTrigger))
            continue;
        // Only the way that is taken uses up its triggers. It happens before Enter, whose pose may
        // switch the node off and clear the values.
        for (const auto& condition : way.when)
            if (isTrigger(condition))
                values[condition.parameter] = 0;
        Enter(way.to, 0);
        // False when the first pose of the new state has switched the node off.
        return state >= 0;
    }
    return false;
}

// --- For others

void Animator::Set(std::string_view name, int value) {
    // Makes sure there is a value for each parameter; it may also enter the first state.
    Prepare();
    const int place = set ? set->ParameterNamed(name) : -1;
    if (place < 0)
        return LogDebug(node->Path() + ": no parameter " + std::string(name));
    values[place] = value;
}

int Animator::GetInt(std::string_view name) {
    Prepare();
    const int place = set ? set->ParameterNamed(name) : -1;
    return place < 0 ? 0 : values[place];
}

void Animator::PlayFrom(std::string_view name, float progress) {
    if (!Prepare())
        return;
    const int next = set->StateNamed(name);
    if (next < 0)
        return LogWarning(node->Path() + ": no state " + std::string(name));
    // The present state is no exception: playing it again starts it anew.
    Enter(next, progress);
}

std::string_view Animator::State() {
    return Prepare() ? std::string_view(set->states[state].name) : std::string_view();
}

float Animator::Progress() {
    // Without a clip or a length it counts as played once, so ways that wait for the end are open
    // at once.
    if (!Prepare() || !clip || clip->seconds <= 0)
        return 1;
    return static_cast<float>((time + hair) / clip->seconds);
}

float Animator::Seconds() {
    return Prepare() && clip ? clip->seconds : 0;
}

std::string Animator::ClipName() {
    return Prepare() && clip ? clip->name : "";
}

std::vector<std::string> Animator::ClipNames() {
    Prepare();
    std::vector<std::string> names;
    // The names in the set, even where a clip is replaced, as these are what ReplaceClip looks
    // for.
    if (set)
        for (const auto& own : set->clips)
            names.push_back(own->name);
    return names;
}

void Animator::ReplaceClip(std::string_view name, ClipPtr other) {
    // Comes first because taking over another set forgets all replacements, which would include
    // this one.
    Prepare();
    if (other)
        replaced[std::string(name)] = std::move(other);
    else if (const auto old = replaced.find(name); old != replaced.end())
        replaced.erase(old);
    // The state starts again only if its own clip has changed; replacements for other states wait
    // until those are entered.
    if (state >= 0 && ClipOf(state) != clip)
        Enter(state, 0);
}

std::vector<const Node*> NodesOfClipsUnderWay() {
    std::vector<const Node*> nodes;
    for (const Ref<Animator>& animator : step->active)
        if (animator && AnimatorStep::IsUnderWay(*animator))
            nodes.push_back(animator->node);
    return nodes;
}

}  // namespace engine
