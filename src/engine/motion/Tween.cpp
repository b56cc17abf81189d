/*
 * Moves values over time: the builders at the end make a shared TweenState with a setter, and the
 * Tween handles change or steer it. In the world's Motion stage the Runner adds the frame's time
 * to those that run and calls Seek(), which turns time into a pass and a part of it, eases that
 * and gives it to the setter. A sequence has entries instead of a setter and passes the time on to
 * them; its tweens leave the Runner. Setters and hooks may pause, kill or rewind the tween that
 * calls them, so code that goes on afterwards compares `run` with the count it took before.
 */
#include "engine/motion/Tween.h"

#include <limits>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/motion/UnderWay.h"
#include "engine/scene/World.h"

namespace engine {

// --- One tween

namespace {

constexpr double endless = std::numeric_limits<double>::infinity();
constexpr double hair = 1e-4;  // the sum of many frames may miss the end by rounding

// Runs a hook that may replace itself.
void Run(std::function<void()>& hook) {
    if (!hook)
        return;
    // Moved out first, so that a call which sets the hook anew does not destroy the function it is
    // running in.
    auto call = std::move(hook);
    hook = nullptr;
    call();
    // Still empty means that nobody set a new one: the old one comes back for the next time.
    if (!hook)
        hook = std::move(call);
}

// Chains calls in the order they were added: after OnEnd(a) and OnEnd(b), a runs before b.
void Add(std::function<void()>& hook, std::function<void()> call) {
    if (hook)
        hook = [first = std::move(hook), second = std::move(call)] {
            first();
            second();
        };
    else
        hook = std::move(call);
}

}  // namespace

// What all handles of one tween share. With `set` it is a plain tween, without it a sequence that
// plays its entries. Times are doubles in seconds, so that long runs keep their small steps.
struct TweenState : std::enable_shared_from_this<TweenState> {
    struct Hooks {
        std::function<void()> start, play, pause, complete, end;
    };
    // Something on a sequence's time line: a tween or a call.
    struct Entry {
        double at;
        std::shared_ptr<TweenState> tween;
        std::function<void()> call;
        bool called = false;
    };

    Owner owner;
    std::function<void(float)> set;
    // Counts the delay too: with a delay of 1, the movement begins when this is 1.
    double elapsed = 0;
    double seconds = 0;  // of one pass
    double delay = 0;
    int passes = 1;
    Loop way = Loop::Restart;
    Ease ease = Ease::OutQuad;
    bool real = false;
    bool paused = false;
    bool started = false;  // since the last beginning
    bool touched = false;  // has written its value, so that going back must write it again
    bool completed = false;
    bool ended = false;
    bool inside = false;  // of a sequence
    bool listed = false;  // among those that run
    uint32_t run = 0;     // counts interruptions, for calls that look after a hook whether to go on
    std::unique_ptr<Hooks> hooks;
    std::vector<Resumer> waiting;

    std::vector<Entry> entries;  // of a sequence, by time
    double lastAt = 0;
    // Where the time line was last, which tells PlayInside() whether it now goes forward or back.
    double place = 0;
    // The pass that the entries are in, which PlayTo() brings up to the one that the time asks
    // for.
    int64_t pass = 0;

    int64_t round = 0;        // so often an incremental sequence around it has gone on
    bool readsStart = false;  // finds by itself where each round begins

    bool IsGone() const { return owner.IsGone(); }
    bool IsActive() const { return !ended && !IsGone(); }
    // Passes without end win over everything else: even with no seconds the length is then
    // endless, and the end is not reached by itself.
    double Length() const { return passes < 0 ? endless : delay + seconds * passes; }

    // Goes to a time since the beginning.
    void Seek(double time) {
        if (IsGone())
            return;
        const double length = Length();
        elapsed = time;
        time -= delay;
        // Still in the delay: nothing is written and no hook runs. An entry without a delay goes
        // on with a time below 0, which it gets when the sequence's ease leads before the
        // beginning.
        if (time < 0 && !(inside && delay == 0))
            return;
        const uint32_t mine = run;
        // Set before the hooks run, so that they find the tween started. Start comes before play,
        // and both before the first value is written.
        if (!std::exchange(started, true) && hooks) {
            Run(hooks->start);
            Run(hooks->play);
        }
        int64_t number = 0;
        double part = 1;
        // A sequence around an endless tween has no end to measure a part against. Its time line
        // is played by plain seconds, without an ease.
        if (seconds == endless) {
            part = 0;
        } else if (seconds > 0) {
            // With 0.5 seconds and 3 passes, a time of 1.2 gives 2.4: pass 2, part 0.4. At 1.5 it
            // gives 3, and the limit below makes that pass 2, part 1, not the start of a fourth.
            const double all = time / seconds;
            number = std::max<int64_t>(0, static_cast<int64_t>(all));
            if (passes >= 0)
                number = std::min<int64_t>(number, passes - 1);
            part = all - static_cast<double>(number);
        } else {
            // Nothing hangs on endless passes without length: there is one in each step.
            number = passes < 0 ? 0 : passes - 1;
        }
        // A start or play hook may have killed or rewound the tween; writing now would undo that.
        if (run != mine || IsGone())
            return;
        // Measured with the delay, as Length() includes it. A part just short of 1 is lifted to 1,
        // so that setters get the exact goal; one beyond 1 stays, for a sequence whose ease
        // overshoots.
        const bool isEnd = elapsed >= length - hair;
        if (isEnd && part < 1)
            part = 1;
        touched = true;
        if (set)
            set(ValueAt(number, static_cast<float>(part)) + Covered());
        else if (seconds == endless)
            PlayInside(time, false);
        else
            PlayTo(number, part);
        if (run != mine || IsGone())
            return;
        // Leaving the end again clears the flag, so a tween in a sequence that plays to and fro
        // completes anew at the next arrival.
        if (!isEnd)
            completed = false;
        else if (!std::exchange(completed, true) && hooks)
            Run(hooks->complete);
    }

    // The eased part of the way for one pass. Odd PingPong passes run the same curve backwards;
    // Incremental ones add the passes before: pass 2 at half time with Linear gives 2.5.
    float ValueAt(int64_t number, float part) const {
        if (way == Loop::PingPong && number % 2)
            return Eased(ease, 1 - part);
        return (way == Loop::Incremental ? static_cast<float>(number) : 0) + Eased(ease, part);
    }

    // The way that earlier rounds have gone.
    float Covered() const {
        // One round covers what its last pass ends with: 3 Incremental passes end at 3, so in
        // round 2 the values begin at 6. Setters that read their own start need no such offset.
        return round == 0 || readsStart ? 0 : static_cast<float>(round) * ValueAt(passes - 1, 1);
    }

    // --- Sequences

    void PlayTo(int64_t number, double part) {
        const uint32_t mine = run;
        // Such a pass is over within one step, so the entries are put back before they play again.
        if (seconds <= 0 && passes < 0)
            RewindEntries();
        // Passes that ended since the last step are played out first, so that their calls and last
        // values are not skipped: going from pass 0 to 2 finishes 0 and 1, then plays into 2.
        for (int rounds = 0; pass < number; ++pass) {
            // After a long halt the many passes in between are not caught up with.
            if (++rounds > 100) {
                pass = number;
                break;
            }
            // A way back ends at 0 and does not count as an end, so PlayInside() runs no calls on
            // it.
            const bool back = way == Loop::PingPong && pass % 2;
            PlayInside(back ? 0 : seconds, !back);
            if (run != mine || IsGone())
                return;
            // Makes the entries ready for the next pass. After a PingPong pass forward nothing is
            // reset, as the way back starts from there; after the way back the calls may run
            // again.
            if (way == Loop::Incremental)
                GoOnWithEntries();
            else if (way == Loop::Restart)
                RewindEntries();
            else if (back)
                for (auto& entry : entries)
                    entry.called = false;
        }
        const bool back = way == Loop::PingPong && pass % 2;
        const double reached = Eased(ease, static_cast<float>(back ? 1 - part : part));
        // A finished pass forward goes to exactly `seconds`, so that entries and calls at the very
        // end are reached without rounding.
        PlayInside(part >= 1 && !back ? seconds : reached * seconds, part >= 1 && !back);
    }

    // To a place on the time line, in either direction.
    void PlayInside(double to, bool isEnd) {
        // An ease that came from beyond the end still arrives there.
        const bool forward = to >= std::exchange(place, to) || isEnd;
        const uint32_t mine = run;
        // Backwards the last entry goes first: where two tweens write the same value, the earlier
        // one then has the last word, as it had at that time. A call at the very end waits for
        // isEnd, even if the ease gets there sooner.
        for (size_t i = 0; i < entries.size(); ++i) {
            Entry& entry = entries[forward ? i : entries.size() - 1 - i];
            if (entry.tween)
                PlayEntry(entry, to);
            else if (forward && !entry.called && entry.at <= to && (isEnd || entry.at < seconds))
                CallEntry(entry);
            if (run != mine || IsGone())
                return;
        }
    }

    // Brings one tween to the sequence's time, less its own place. Before its place, a tween that
    // has started goes back to its beginning; one that has not is left alone.
    void PlayEntry(Entry& entry, double to) {
        TweenState& tween = *entry.tween;
        // Killed on its own: the rest of the sequence plays on without it, until a rewind or a new
        // round clears the flag.
        if (tween.ended)
            return;
        // The whole's own ease may lead beyond its ends: what touches them goes along.
        const bool before = to < 0 && entry.at <= 0;
        if (to < entry.at && !before) {
            if (tween.started)
                tween.GoToBeginning();
            return;
        }
        const double length = tween.Length();
        // With an end at 2 and `to` at 2.1, a tween from 1 to 2 gets the time 1.1 and overshoots
        // too, while one from 0 to 1 stays at 1.
        const bool beyond = to > seconds && entry.at + length >= seconds - hair;
        const double time = beyond ? to - entry.at : std::min(to - entry.at, length);
        // A tween that rests at its end is not written again, so later entries and other code may
        // move the same value.
        if (!tween.started || time != tween.elapsed)
            tween.Seek(time);
    }

    // Marks the call before running it, so that it is not made again when the sequence goes on
    // from this very place.
    void CallEntry(Entry& entry) {
        const uint32_t mine = run;
        const bool wasPaused = paused;
        entry.called = true;
        Run(entry.call);
        // Paused by its own call: what follows waits until it goes on.
        if (run == mine && paused && !wasPaused && ease == Ease::Linear && way != Loop::PingPong) {
            // The step may have gone past the call, so time is set back to it: in pass 1 of 2
            // seconds, a call at 0.5 leaves 2.5 elapsed. This sum holds only where time and place
            // run evenly, hence the test for Linear without PingPong.
            place = entry.at;
            elapsed = delay + seconds * static_cast<double>(pass) + entry.at;
            // Makes the loops in PlayInside(), PlayTo() and Seek() stop here, before any later
            // entry plays.
            ++run;
        }
    }

    // Puts back every value that was written, the last one first.
    void RewindEntries() {
        place = 0;
        // Backwards, because of two tweens on one value the first to run found the oldest state,
        // and that must be what remains.
        for (size_t i = entries.size(); i-- > 0;) {
            entries[i].called = false;
            if (entries[i].tween) {
                entries[i].tween->ended = false;
                entries[i].tween->GoToBeginning();
            }
        }
    }

    // Everything plays again, from the values that it has left.
    void GoOnWithEntries() {
        // Unlike RewindEntries() this writes no values. It clears the progress and counts `round`
        // up, from which the setters learn that they go on from the place reached; sequences
        // inside do the same with theirs.
        place = 0;
        for (Entry& entry : entries) {
            entry.called = false;
            if (TweenState* const tween = entry.tween.get()) {
                tween->elapsed = 0;
                tween->pass = 0;
                tween->started = tween->completed = tween->ended = false;
                ++tween->round;
                tween->GoOnWithEntries();
            }
        }
    }

    void GoToBeginning() {
        // Round and flags are reset before the setter is called: it reads the round, and only in
        // round 0 does part 0 mean the first start.
        elapsed = 0;
        pass = round = 0;
        started = completed = false;
        if (IsGone())
            return;
        // A tween that has not written yet has nothing to put back, and its setter may not have
        // read a start.
        if (touched && set)
            set(0);
        RewindEntries();
    }

    void Add(double at, std::shared_ptr<TweenState> tween, std::function<void()> call) {
        // Started lasts from the first step after the delay until a return to the beginning.
        // Meanwhile `seconds` must hold still, as Seek() works out the pass from it.
        if (started)
            throw std::logic_error("a sequence cannot grow once it runs");
        lastAt = at;
        if (tween) {
            // From now on the Runner passes over it and drops it from its list. Its length is read
            // here once: delays or loops set on it later do not lengthen the sequence.
            tween->inside = true;
            seconds = std::max(seconds, at + tween->Length());
        }
        seconds = std::max(seconds, at);
        // Behind entries of the same time, so that those play in the order they were added.
        const auto place = std::upper_bound(entries.begin(), entries.end(), at,
                                            [](double time, const Entry& entry) { return time < entry.at; });
        entries.insert(place, {at, std::move(tween), std::move(call)});
    }

    // --- The end

    void End() {
        // Set before any hook runs: a Kill() from an end hook then does nothing instead of ending
        // twice.
        if (std::exchange(ended, true))
            return;
        ++run;
        // With the owner gone no hooks run, but the routines that wait are still resumed below.
        if (!IsGone()) {
            for (size_t i = 0; i < entries.size(); ++i)
                if (entries[i].tween)
                    entries[i].tween->End();
            if (hooks)
                Run(hooks->end);
        }
        Release();
    }

    void Release() {
        // The list is emptied before the first call, so a routine that waits here again joins a
        // new list and not the one being walked.
        for (const auto& resume : std::exchange(waiting, {}))
            resume();
    }

    const Node* OwnNode() const {
        // An owner may be a component, which stands for its node, or a node itself.
        const auto* component = dynamic_cast<const Component*>(owner.get());
        return component ? component->node : dynamic_cast<const Node*>(owner.get());
    }
    std::string Place() const { return OwnNode() ? OwnNode()->Path() : "no node"; }

    // Errors of setters and hooks end the tween, not the frame.
    template <class Function>
    void Guard(Function function) {
        try {
            function();
        } catch (const std::exception& error) {
            LogError(Place() + ": tween: " + error.what());
            // Entries are played under the guard of their sequence, so an error in one of them
            // ends the whole sequence.
            ended = true;
            // Stops a Seek() that is still under way further up, as when a setter calls Pause()
            // and the pause hook throws.
            ++run;
            Release();
        }
    }
};

namespace {

using StatePtr = std::shared_ptr<TweenState>;

// Holds the tweens that run, and steps them. It keeps them alive even when nobody holds a handle;
// `listed` keeps a tween from being entered twice.
struct Runner {
    std::vector<StatePtr> running;
    bool hooked = false;

    void Add(const StatePtr& tween) {
        // The first tween hooks the step into the world; later ones use the same hook.
        if (!std::exchange(hooked, true))
            World::Current().On(Stage::Motion, [this] { Step(); });
        if (!std::exchange(tween->listed, true))
            running.push_back(tween);
    }

    void Step() {
        // Those that begin in a callback wait for the next step.
        const size_t count = running.size();
        bool stale = false;
        for (size_t i = 0; i < count; ++i) {
            // A plain pointer will do: entries leave the list only after the loop, so a tween
            // outlives its own callbacks.
            TweenState* const tween = running[i].get();
            if (!tween->paused && !tween->inside && tween->IsActive())
                tween->Guard([tween] {
                    // Time is cut off at the length, so a long frame does not overshoot the end.
                    tween->Seek(std::min(tween->elapsed + (tween->real ? Time::realDelta : Time::delta),
                                         tween->Length()));
                    // Asked again after Seek(): a complete hook that restarts the tween has
                    // cleared the flag, and the tween goes on instead of ending.
                    if (tween->completed)
                        tween->End();
                });
            stale |= tween->inside || !tween->IsActive();
        }
        if (stale)
            std::erase_if(running, [](const StatePtr& tween) {
                if (!tween->inside && tween->IsActive())
                    return false;
                tween->listed = false;
                // The owner went away without End() being called, so waiting routines are resumed
                // here.
                if (tween->IsGone())
                    tween->Release();
                return true;
            });
    }
};
Global<Runner> runner;

StatePtr MakeState(const Owner& owner, double seconds) {
    const auto state = std::make_shared<TweenState>();
    state->owner = owner;
    // Negative times count as 0: such a tween goes to its end in its first step after the delay.
    state->seconds = std::max(seconds, 0.0);
    runner->Add(state);
    return state;
}

Tween Make(const Owner& owner, double seconds, std::function<void(float)> set) {
    const StatePtr state = MakeState(owner, seconds);
    state->set = std::move(set);
    return Tween(state);
}

}  // namespace

// --- Handles

Tween Tween::With(Ease ease) const {
    if (state)
        state->ease = ease;
    return *this;
}

Tween Tween::Delayed(float seconds) const {
    if (state)
        state->delay = std::max(seconds, 0.0f);
    return *this;
}

Tween Tween::Looped(int passes, Loop way) const {
    if (state) {
        // Anything below 0 means endless, and 0 becomes 1, so that a tween with an end has a last
        // pass, passes - 1, of at least 0.
        state->passes = passes < 0 ? -1 : std::max(passes, 1);
        state->way = way;
    }
    return *this;
}

Tween Tween::InRealTime() const {
    if (state)
        state->real = true;
    return *this;
}

namespace {

void AddHook(const StatePtr& state, std::function<void()> TweenState::Hooks::*hook,
             std::function<void()> call) {
    if (!state)
        return;
    if (!state->hooks)
        state->hooks = std::make_unique<TweenState::Hooks>();
    Add((*state->hooks).*hook, std::move(call));
}

}  // namespace

Tween Tween::OnStart(std::function<void()> call) const {
    AddHook(state, &TweenState::Hooks::start, std::move(call));
    return *this;
}
Tween Tween::OnPlay(std::function<void()> call) const {
    AddHook(state, &TweenState::Hooks::play, std::move(call));
    return *this;
}
Tween Tween::OnPause(std::function<void()> call) const {
    AddHook(state, &TweenState::Hooks::pause, std::move(call));
    return *this;
}
Tween Tween::OnComplete(std::function<void()> call) const {
    AddHook(state, &TweenState::Hooks::complete, std::move(call));
    return *this;
}
Tween Tween::OnEnd(std::function<void()> call) const {
    AddHook(state, &TweenState::Hooks::end, std::move(call));
    return *this;
}

void Tween::Pause() const {
    // Pausing twice, or before the start, runs no hook. The flag is set even before the start, and
    // then holds back the delay as well.
    if (!state || !state->IsActive() || std::exchange(state->paused, true) || !state->started ||
        !state->hooks)
        return;
    // The hook may drop or overwrite the handle this was called on; the copy keeps the state until
    // the hook is done.
    const auto kept = state;
    kept->Guard([&] { Run(kept->hooks->pause); });
}

void Tween::Play() const {
    if (!state || !state->IsActive() || !std::exchange(state->paused, false) || !state->started ||
        !state->hooks)
        return;
    const auto kept = state;
    kept->Guard([&] { Run(kept->hooks->play); });
}

void Tween::Restart() const {
    Rewind();
    // No play hook here: `started` was cleared, so Seek() runs start and play when the movement
    // begins again.
    if (state)
        state->paused = false;
}

void Tween::Rewind() const {
    if (!state || state->IsGone())
        return;
    // Counted up first, so that a Seek() which called this stops when it gets control back and
    // does not write over the beginning.
    ++state->run;
    state->ended = false;
    state->paused = true;
    state->Guard([this] { state->GoToBeginning(); });
    // An ended tween may have left the list and must be entered again. One inside a sequence gets
    // its time from there.
    if (!state->inside)
        runner->Add(state);
}

void Tween::Kill() const {
    if (!state || !state->IsActive())
        return;
    const auto kept = state;
    kept->Guard([&] { kept->End(); });
}

void Tween::Complete() const {
    if (!state || !state->IsActive())
        return;
    const auto kept = state;
    kept->Guard([&] {
        // Unpaused first, so that CallEntry() notices when a call on the way pauses the sequence.
        // It then stops there, not completed, and is not ended below.
        kept->paused = false;
        if (kept->seconds == endless)
            return kept->End();
        // An endless one goes to the end of its present pass.
        const int passes = kept->passes;
        // With passes of 1 second and 2.5 elapsed this sets 3 for the moment, so Length() is 3 and
        // Seek() has an end to go to. The endless count is put back afterwards.
        if (passes < 0)
            kept->passes =
                1 + static_cast<int>(
                        kept->seconds > 0 ? std::max(kept->elapsed - kept->delay, 0.0) / kept->seconds : 0);
        kept->Seek(kept->Length());
        kept->passes = passes;
        if (kept->completed)
            kept->End();
    });
}

bool Tween::IsActive() const {
    return state && state->IsActive();
}

bool Tween::IsPlaying() const {
    return IsActive() && !state->paused;
}

float Tween::Length() const {
    if (!state)
        return 0;
    return state->Length() == endless ? -1 : static_cast<float>(state->Length());
}

bool Tween::Wait::await_ready() const {
    // An empty handle counts as done, so Suspend() may rely on a state being there.
    return !state || !state->IsActive();
}

void Tween::Wait::Suspend(Resumer resume) {
    state->waiting.push_back(std::move(resume));
}

void PauseAllTweens() {
    // Goes through a copy, since a pause hook may start tweens and so change the list. Those
    // inside a sequence stand still with it.
    for (const auto& tween : std::vector<StatePtr>(runner->running))
        if (!tween->inside)
            Tween(tween).Pause();
}

std::vector<const Node*> NodesOfTweensUnderWay() {
    std::vector<const Node*> nodes;
    for (const auto& tween : runner->running) {
        // Finds the tweens that will still come to an end by themselves. While the time scale is
        // 0, only those in real time go on; endless ones are left out below.
        const bool goesOn = tween->IsActive() && !tween->paused && (tween->real || Time::scale > 0);
        if (goesOn && !tween->inside && tween->Length() != endless)
            nodes.push_back(tween->OwnNode());
    }
    return nodes;
}

void KillTweens(const Owner& owner) {
    if (owner.IsGone())
        return;
    // Compares the very object: killing a node's tweens leaves those made for one of its
    // components. The list is copied because end hooks may start new ones.
    for (const auto& tween : std::vector<StatePtr>(runner->running))
        if (tween->owner.get() == owner.get() && !tween->inside)
            Tween(tween).Kill();
}

// --- Sequences

Sequence::Sequence(const Owner& owner) : Tween(Make(owner, 0, nullptr)) {
    // Keeps the time line even, so that places on it are seconds. CallEntry() also needs this to
    // halt at a call.
    state->ease = Ease::Linear;
}

Sequence& Sequence::Append(const Tween& tween) {
    // `seconds` is the end of the longest entry so far, which need not be the one added last.
    return Insert(static_cast<float>(state->seconds), tween);
}

Sequence& Sequence::Append(std::function<void()> call) {
    state->Add(state->seconds, nullptr, std::move(call));
    return *this;
}

Sequence& Sequence::Join(const Tween& tween) {
    // After tweens of 1 and 2 seconds were appended, lastAt is 1, so this one begins together with
    // the second.
    return Insert(static_cast<float>(state->lastAt), tween);
}

Sequence& Sequence::Insert(float at, const Tween& tween) {
    if (tween.state)
        state->Add(at, tween.state, nullptr);
    return *this;
}

Sequence& Sequence::Insert(float at, std::function<void()> call) {
    state->Add(at, nullptr, std::move(call));
    return *this;
}

Sequence& Sequence::Interval(float seconds) {
    // A Join() after an interval therefore starts where the interval begins, while an Append()
    // starts where it ends.
    state->lastAt = state->seconds;
    state->seconds += seconds;
    return *this;
}

// --- What moves

Tween Animate(const Owner& owner, float seconds, std::function<void(float)> set) {
    return Make(owner, seconds, std::move(set));
}

namespace {

// From where it is at the first step to a goal.
template <class T, class Get, class Set>
Tween Towards(const Ref<Node>& node, T to, float seconds, Get get, Set set) {
    const StatePtr state = MakeState(node, seconds);
    state->readsStart = true;
    // `round` is taken by reference, as the state owns this function; holding the state itself
    // would keep it alive for ever. `from` stays empty until the first write, so the start is read
    // after any delay.
    state->set = [=, &round = state->round, seen = int64_t(0), from = std::optional<T>(),
                  start = T()](float part) mutable {
        if (!from)
            from = get(*node);
        // A new round begins wherever the node is by now, which includes what others have done to
        // it.
        if (std::exchange(seen, round) != round)
            start = get(*node);
        // Later rounds repeat the distance, not the goal: from 0 to 10 at first, then from 10 to
        // 20. In round 0 a part of 1 writes the goal itself, free of rounding.
        if (round > 0)
            set(*node, start + (to - *from) * part);
        else
            set(*node, part == 1 ? to : Lerp(*from, to, part));
    };
    return Tween(state);
}

// Adds to a value in steps, so that others may do the same.
template <class T, class Add>
Tween Along(const Owner& owner, float seconds, std::function<T(float)> path, Add add) {
    // Adds just the difference to the last step: with an offset of 10, the parts 0.2 and 0.5 add 2
    // and then 3. A rewind sends part 0, which takes back the sum of what was added and leaves the
    // rest.
    return Make(owner, seconds, [=, last = T()](float part) mutable {
        const T now = path(part);
        add(now - last);
        last = now;
    });
}

// A sine under a straight fade, where `swings` counts half waves a second. With 0.5 seconds and 10
// swings, part 0.5 is at 2.5 pi, so the sine is 1 and the result half the strength.
Vec3 PunchAt(Vec3 strength, float part, float seconds, float swings, float elasticity) {
    const float swing = std::sin(std::numbers::pi_v<float> * part * seconds * swings);
    return strength * ((1 - part) * (swing < 0 ? swing * elasticity : swing));
}

}  // namespace

Tween MoveTo(const Ref<Node>& node, Vec3 position, float seconds) {
    return Towards(
        node, position, seconds, [](Node& n) { return n.Position(); },
        [](Node& n, Vec3 now) { n.SetPosition(now); });
}

Tween MoveXTo(const Ref<Node>& node, float x, float seconds) {
    return Towards(
        node, x, seconds, [](Node& n) { return n.Position().x; },
        [](Node& n, float now) {
            // The other two are read anew at each write, so a tween on y can run at the same time.
            n.SetPosition({now, n.Position().y, n.Position().z});
        });
}

Tween MoveYTo(const Ref<Node>& node, float y, float seconds) {
    return Towards(
        node, y, seconds, [](Node& n) { return n.Position().y; },
        [](Node& n, float now) {
            n.SetPosition({n.Position().x, now, n.Position().z});
        });
}

Tween MoveWorldTo(const Ref<Node>& node, Vec3 position, float seconds) {
    return Towards(
        node, position, seconds, [](Node& n) { return n.WorldPosition(); },
        [](Node& n, Vec3 now) { n.SetWorldPosition(now); });
}

Tween SlideXTo(const Ref<Node>& node, float x, float seconds) {
    return Towards(
        node, x, seconds, [](Node& n) { return n.At().x; },
        [](Node& n, float now) {
            n.SetAt({now, n.At().y});
        });
}

Tween SlideYTo(const Ref<Node>& node, float y, float seconds) {
    return Towards(
        node, y, seconds, [](Node& n) { return n.At().y; },
        [](Node& n, float now) {
            n.SetAt({n.At().x, now});
        });
}

Tween ScaleTo(const Ref<Node>& node, Vec3 factors, float seconds) {
    return Towards(
        node, factors, seconds, [](Node& n) { return n.Scale(); },
        [](Node& n, Vec3 now) { n.SetScale(now); });
}

Tween ScaleTo(const Ref<Node>& node, float factor, float seconds) {
    return ScaleTo(node, {factor, factor, factor}, seconds);
}

Tween SizeTo(const Ref<Node>& node, Vec2 size, float seconds) {
    return Towards(
        node, size, seconds, [](Node& n) { return n.Size(); }, [](Node& n, Vec2 now) { n.SetSize(now); });
}

// Blends the angles as plain numbers: from 350 to 10 it turns back by 340 degrees, not on by 20.
Tween RotateTo(const Ref<Node>& node, Vec3 degrees, float seconds) {
    return Towards(
        node, degrees, seconds, [](Node& n) { return n.Rotation(); },
        [](Node& n, Vec3 now) { n.SetRotation(now); });
}

Tween MoveBy(const Ref<Node>& node, Vec3 offset, float seconds) {
    return Along<Vec3>(
        node, seconds, [=](float part) { return offset * part; },
        [node](Vec3 more) { node->SetPosition(node->Position() + more); });
}

Tween RotateBy(const Ref<Node>& node, Vec3 degrees, float seconds) {
    return Along<Vec3>(
        node, seconds, [=](float part) { return degrees * part; },
        [node](Vec3 more) { node->SetRotation(node->Rotation() + more); });
}

Tween JumpTo(const Ref<Node>& node, Vec3 position, float height, int jumps, float seconds) {
    return Towards(
        node, 1.0f, seconds, [](Node&) { return 0.0f; },
        [=, from = std::optional<Vec3>()](Node& n, float part) mutable {
            if (!from)
                from = n.Position();
            // Each jump is the parabola 4a(1 - a), highest in its middle: with 2 jumps, part 0.25
            // gives a = 0.5 and the full height. From part 1 on there is no arc, even if the ease
            // overshoots.
            const float arc = part < 1 ? std::fmod(part * static_cast<float>(jumps), 1.0f) : 0;
            n.SetPosition(Lerp(*from, position, part) + Vec3(0, height * 4 * arc * (1 - arc)));
        });
}

Tween Punch(const Owner& owner, Vec3 strength, float seconds, float swings, float elasticity,
            std::function<void(Vec3)> set) {
    // Linear, because the swing already has its own shape and an ease would bend its rhythm. The
    // end sends an exact zero.
    return Make(owner, seconds,
                [=](float part) {
                    set(part < 1 ? PunchAt(strength, part, seconds, swings, elasticity) : Vec3());
                })
        .With(Ease::Linear);
}

Tween PunchPosition(const Ref<Node>& node, Vec3 strength, float seconds, float swings, float elasticity) {
    return Along<Vec3>(
               node, seconds,
               [=](float part) {
                   // Past 1 the fade would turn negative and swing again. Held at 1 the path is
                   // zero, so all that was added has been taken back.
                   return PunchAt(strength, std::min(part, 1.0f), seconds, swings, elasticity);
               },
               [node](Vec3 more) { node->SetPosition(node->Position() + more); })
        .With(Ease::Linear);
}

Tween PunchScale(const Ref<Node>& node, Vec3 strength, float seconds, float swings, float elasticity) {
    return Along<Vec3>(
               node, seconds,
               [=](float part) {
                   return PunchAt(strength, std::min(part, 1.0f), seconds, swings, elasticity);
               },
               [node](Vec3 more) { node->SetScale(node->Scale() + more); })
        .With(Ease::Linear);
}

}  // namespace engine
