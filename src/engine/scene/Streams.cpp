/*
 * Runs streams as plain calls: a Source is called for each subscription with a Link, which tells
 * whether it is still wanted, and a Listener to send to. An operator wraps the Listener and calls
 * the Source before it, so connecting runs from the receiver up to a Hub or a timer, and values
 * run back down. Steps that join sources or may end early give them a link of their own below the
 * subscription's. Ending is just a flag, which hubs and timers check before they call. A value's
 * address holds only during the call, so what must wait is copied with a Keep first.
 */
#include "engine/scene/Streams.h"

#include <deque>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace engine {
namespace detail {
namespace {

// Names the subscriber for the log. Links made by Below carry no owner, so it climbs to the
// outermost one first. With a null owner both casts give null.
std::string PlaceOf(const Link& link) {
    const Link* whole = &link;
    while (whole->outer)
        whole = whole->outer.get();
    const Object* owner = whole->owner.get();
    if (const auto* component = dynamic_cast<const Component*>(owner))
        return component->node->Path();
    if (const auto* node = dynamic_cast<const Node*>(owner))
        return node->Path();
    return "no node";
}

// Keeps an exception from one receiver away from the caller, so that a delivery goes on to the
// next listener. The subscription stays as it was.
template <class Function>
void Guard(const Link& link, Function function) {
    try {
        function();
    } catch (const std::exception& error) {
        LogError(PlaceOf(link) + ": subscription: " + error.what());
    }
}

LinkPtr Below(const LinkPtr& outer) {
    auto link = std::make_shared<Link>();
    link->outer = outer;
    return link;
}

// What several sources send to. Ends once: by the last of them, or by whoever calls Finish first.
struct Joint {
    Joint(const LinkPtr& outer, Listener to, size_t open)
        : link(Below(outer)), to(std::move(to)), open(open) {}

    void Close() {
        // Expects one call for each source counted in open.
        if (--open == 0)
            Finish();
    }
    void Finish() {
        // The flag is set before done runs, so a Finish or Close that comes back from inside done
        // does nothing more.
        if (!std::exchange(link->ended, true))
            to.done();
    }

    // Ending this link silences the sources below it, while the outer one stays wanted for the
    // steps that follow.
    LinkPtr link;
    Listener to;
    // Sources that have yet to complete. Steps that end by a rule of their own start with 1 and
    // call Finish.
    size_t open;
};

// One subject for each stage of the frame that somebody listens to.
struct FrameHubs {
    std::map<Stage, std::shared_ptr<Hub>> hubs;

    // The first listener of a stage registers one handler with the world, and later ones share its
    // hub. The handler holds the hub too.
    Hub& At(Stage stage) {
        auto& hub = hubs[stage];
        if (!hub) {
            hub = std::make_shared<Hub>();
            World::Current().On(stage, [hub = hub] {
                const Unit now;
                hub->Send(&now);
            });
        }
        return *hub;
    }
};
Global<FrameHubs> frames;

// Asks step in each frame until it says that it is done.
void EachFrame(const LinkPtr& outer, Stage stage, std::function<bool()> step) {
    // With a link of its own, a finished step ends alone and the subscription goes on. A step
    // added while the stage's hub is delivering is first asked at the next delivery.
    const auto link = Below(outer);
    frames->At(stage).Add(link,
                          {[link, step = std::move(step)](const void*) { link->ended = step(); }, [] {}});
}

// The due frame is fixed at the call: 2 frames from frame 10 makes 12, and the call runs in the
// Update of frame 12.
void InFrames(const LinkPtr& link, int count, std::function<void()> call) {
    EachFrame(link, Stage::Update, [due = Time::frame + count, call = std::move(call)] {
        if (Time::frame < due)
            return false;
        call();
        return true;
    });
}

void SendNow(const Listener& to) {
    const Unit now;
    to.next(&now);
}

// The wait begins when somebody subscribes. It gets no owner, so the link is asked when the time
// is up, and again before the end, as the receiver may have ended it meanwhile.
Source TimerOf(double seconds, void (*after)(double, const Owner&, std::function<void()>)) {
    return [=](const LinkPtr& link, const Listener& to) {
        after(seconds, nullptr, [link, to] {
            if (link->IsWanted())
                SendNow(to);
            if (link->IsWanted())
                to.done();
        });
    };
}

// One running interval. The pending callback is what keeps it alive, so it goes away once a
// callback finds the link unwanted and sets up no other.
struct Ticker {
    LinkPtr link;
    Listener to;
    double period, due;
    // A reference, so that each round reads the present time.
    const double& clock;
    void (*after)(double, const Owner&, std::function<void()>);
    int64_t count = 0;

    static void Wait(const std::shared_ptr<Ticker>& self) {
        // From due time to due time, so that the frames' length does not add up.
        self->due = std::max(self->due + self->period, self->clock);
        // With period 1, a tick due at 5.0 that runs at 5.02 waits 0.98, until 6.0. After a stall
        // until 9.3 the due time becomes 9.3: missed ticks are dropped, not made up.
        self->after(self->due - self->clock, nullptr, [self] {
            if (!self->link->IsWanted())
                return;
            const int64_t now = self->count++;
            // The next round is set up before sending, so an exception further down cannot stop
            // the interval.
            Wait(self);
            self->to.next(&now);
        });
    }
};

// The clock must be the one that the given function waits by, and must outlive the stream, since
// it is kept by reference. Due starts as the time of subscription, which puts the first tick one
// period later.
Source IntervalOf(double period, const double& clock,
                  void (*after)(double, const Owner&, std::function<void()>)) {
    return [=, &clock](const LinkPtr& link, Listener to) {
        Ticker::Wait(std::make_shared<Ticker>(Ticker{link, std::move(to), period, clock, clock, after}));
    };
}

// Takes its parameters by value: they must live in the coroutine while it waits, long after the
// caller's own are gone.
Routine TellEnd(RoutineRef routine, LinkPtr link, Listener to) {
    co_await routine;
    if (link->IsWanted())
        SendNow(to);
    if (link->IsWanted())
        to.done();
}

}  // namespace

// Has its own flag for the end because one link may be in several hubs. When two subjects are
// merged, the end of one must not silence the other.
struct Hub::Entry {
    LinkPtr link;
    Listener to;
    bool over = false;  // has been told the end

    bool IsWanted() const { return !over && link->IsWanted(); }
};

void Hub::Add(const LinkPtr& link, Listener listener, const void* first) {
    const auto entry = std::make_shared<Entry>(Entry{link, std::move(listener)});
    if (!completed) {
        // Clears ended entries as the list grows. The limit is then twice what is left, at least
        // 8: 20 wanted entries make it 40, so sweeps stay rare. During a delivery nothing may be
        // erased, as Deliver goes by index.
        if (entries.size() >= sweepAt && !delivering) {
            std::erase_if(entries, [](const auto& old) { return !old->IsWanted(); });
            sweepAt = std::max<size_t>(8, entries.size() * 2);
        }
        entries.push_back(entry);
    }
    // A completed hub still hands over the first value, and then the end.
    if (first)
        Guard(*link, [&] { entry->to.next(first); });
    // If the receiver completed the hub during the first value, the entry has been told already,
    // and its flag prevents a second end.
    if (completed && entry->IsWanted())
        entry->to.done();
}

template <class Call>
void Hub::Deliver(Call call) {
    // A receiver may destroy the subject that is sending; this keeps the hub until the loop is
    // through.
    const auto self = shared_from_this();
    // Fixed before the loop, so that entries added by receivers don't see this delivery.
    const size_t count = entries.size();
    bool stale = false;
    ++delivering;
    for (size_t i = 0; i < count; ++i) {
        // A copy of the pointer, since an Add from inside the call may move the vector's storage.
        const auto entry = entries[i];
        if (entry->IsWanted())
            Guard(*entry->link, [&] { call(*entry); });
        stale |= !entry->IsWanted();
    }
    // Deliveries can nest when a receiver sends again. Only the outermost may erase, or the
    // indices of those around it would shift.
    if (--delivering == 0 && stale)
        std::erase_if(entries, [](const auto& entry) { return !entry->IsWanted(); });
}

void Hub::Send(const void* value) {
    if (!completed)
        Deliver([value](Entry& entry) { entry.to.next(value); });
}

void Hub::Complete() {
    // Set before anyone is told, so that a Send or Complete from inside a done does nothing.
    if (!std::exchange(completed, true))
        Deliver([](Entry& entry) {
            entry.over = true;
            entry.to.done();
        });
}

bool Hub::IsHeard() const {
    return std::any_of(entries.begin(), entries.end(), [](const auto& entry) { return entry->IsWanted(); });
}

// The last step before the receiver. The guard sits here, so the steps above carry on when a
// receiver throws: Take(1) still ends after its value.
void Connect(const Source& source, const LinkPtr& link, Listener listener) {
    source(link, {[link, next = std::move(listener.next)](const void* value) {
                      if (link->IsWanted())
                          Guard(*link, [&] { next(value); });
                  },
                  [link, done = std::move(listener.done)] {
                      if (!link->IsWanted())
                          return;
                      // Subscribe without a done passes an empty function.
                      if (done)
                          Guard(*link, done);
                      // Reached even when done has thrown. From here on everything connected under
                      // this link is unwanted.
                      link->ended = true;
                  }});
}

// The test is copied for each subscription, and its state with it, so counters and remembered
// values in it are not shared between subscribers.
Source Where(Source from, Test test) {
    return [=](const LinkPtr& link, Listener to) {
        from(link, {[test, next = std::move(to.next)](const void* value) {
                        if (test(value))
                            next(value);
                    },
                    std::move(to.done)});
    };
}

Source Skip(Source from, int count) {
    // With a count of 2, left goes from 2 to 1 to 0 while two values are dropped; the third
    // passes, and left stays at 0.
    return Where(std::move(from), [left = count](const void*) mutable { return left <= 0 || left-- <= 0; });
}

Source Take(Source from, int count) {
    return [=](const LinkPtr& outer, Listener to) {
        // Nothing to take: tells the end without connecting the source.
        if (count <= 0)
            return to.done();
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        from(joint->link, {[joint, left = count](const void* value) mutable {
                               // Counted before sending, because the receiver may cause another
                               // value. With Take(1) the inner value finds left at -1 and is
                               // dropped.
                               const bool last = --left == 0;
                               if (left < 0)
                                   return;
                               joint->to.next(value);
                               if (last)
                                   joint->Finish();
                           },
                           [joint] { joint->Finish(); }});
    };
}

// The first value that fails the test is not passed on; it ends the stream.
Source TakeWhile(Source from, Test test) {
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        from(joint->link, {[joint, test](const void* value) {
                               if (test(value))
                                   joint->to.next(value);
                               else
                                   joint->Finish();
                           },
                           [joint] { joint->Finish(); }});
    };
}

Source TakeUntil(Source from, Source end) {
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        // Connected first, so that it also comes first when both listen to one subject: the value
        // that ends the stream is then not passed on. Completing without a value ends nothing.
        end(joint->link, {[joint](const void*) { joint->Finish(); }, [] {}});
        // The end may have come at once, as from a Value; then the source is not connected at all.
        if (joint->link->IsWanted())
            from(joint->link,
                 {[joint](const void* value) { joint->to.next(value); }, [joint] { joint->Finish(); }});
    };
}

Source Merge(std::vector<Source> all) {
    return [=](const LinkPtr& outer, Listener to) {
        // All are counted before the first is connected, so one that completes at once cannot end
        // the rest. There must be at least one source, as only their ends close the joint.
        const auto joint = std::make_shared<Joint>(outer, std::move(to), all.size());
        for (const auto& source : all)
            source(joint->link,
                   {[joint](const void* value) { joint->to.next(value); }, [joint] { joint->Close(); }});
    };
}

Source Concat(std::vector<Source> all) {
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        struct Chain {
            static void Run(const std::shared_ptr<Joint>& joint, const std::vector<Source>& all, size_t at) {
                if (at == all.size())
                    return joint->Finish();
                // The next source is connected when this one completes, so a timer in it starts
                // only then. The list is copied into the callback, which may run long after this
                // call.
                all[at](joint->link, {[joint](const void* value) { joint->to.next(value); },
                                      [=] { Run(joint, all, at + 1); }});
            }
        };
        Chain::Run(joint, all, 0);
    };
}

Source Follow(Source from, std::function<Source(const void*)> function) {
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        from(joint->link, {[joint, function](const void* value) {
                               // The outer source counts as one, and each inner stream is added
                               // before it is connected. Two values and then the outer end give 2,
                               // 3, 2: the end waits for both inner streams.
                               ++joint->open;
                               function(value)(joint->link,
                                               {[joint](const void* inner) { joint->to.next(inner); },
                                                [joint] { joint->Close(); }});
                           },
                           [joint] { joint->Close(); }});
    };
}

Source ThrottleFirst(Source from, double seconds, int frames) {
    // The starting values let the first one through. With 3 frames, a value passed in frame 10
    // blocks until frame 13; dropped values don't prolong that.
    return Where(std::move(from), [=, time = -1e9, frame = int64_t{-1}](const void*) mutable {
        if (Time::frame < frame || Time::real < time)
            return false;
        frame = Time::frame + frames;
        time = Time::real + seconds;
        return true;
    });
}

Source Delay(Source from, Keep keep, double seconds) {
    return [=](const LinkPtr& outer, Listener listener) {
        // Shared by all pending calls. Copies would each carry their own state of later steps,
        // such as the count in Take.
        const auto to = std::make_shared<Listener>(std::move(listener));
        const auto later = [=](std::function<void()> call) {
            After(seconds, nullptr, [outer, call = std::move(call)] {
                if (outer->IsWanted())
                    call();
            });
        };
        from(outer, {[=](const void* value) { later([to, kept = keep(value)] { to->next(kept.get()); }); },
                     [=] { later([to] { to->done(); }); }});
    };
}

Source DelayFrames(Source from, Keep keep, int count) {
    return [=](const LinkPtr& outer, Listener listener) {
        const auto to = std::make_shared<Listener>(std::move(listener));
        // Each value waits in its own entry of the Update hub. Entries are called in the order
        // they were added, so values of one frame stay in order and the end follows them.
        from(outer, {[=](const void* value) {
                         InFrames(outer, count, [to, kept = keep(value)] { to->next(kept.get()); });
                     },
                     [=] { InFrames(outer, count, [to] { to->done(); }); }});
    };
}

namespace {

// The last value, sent when `isDue` says so of the frame in which it came. The end waits for it.
Source Last(Source from, Keep keep, Stage stage, std::function<bool(int64_t frame)> isDue) {
    struct State {
        Listener to;
        Kept value;
        int64_t frame = 0;
        bool waiting = false, completed = false;
    };
    return [=](const LinkPtr& link, Listener to) {
        const auto state = std::make_shared<State>(State{std::move(to)});
        const auto check = [=] {
            if (!isDue(state->frame))
                return false;
            // Cleared before sending, so that a value which the receiver causes starts a new wait
            // instead of being lost.
            state->waiting = false;
            const auto value = std::exchange(state->value, nullptr);
            state->to.next(value.get());
            if (state->completed && !state->waiting)
                state->to.done();
            return true;
        };
        from(link, {[=](const void* value) {
                        state->value = keep(value);
                        state->frame = Time::frame;
                        // One wait at a time: later values replace the kept one and move its
                        // frame, but add no second check.
                        if (!std::exchange(state->waiting, true))
                            EachFrame(link, stage, check);
                    },
                    [=] {
                        state->completed = true;
                        if (!state->waiting)
                            state->to.done();
                    }});
    };
}

}  // namespace

Source AfterQuietFrames(Source from, Keep keep, int frames) {
    // With 3 frames, values in frames 10 and 12 give only the second, in frame 15.
    return Last(std::move(from), keep, Stage::Update,
                [=](int64_t frame) { return Time::frame >= frame + frames; });
}

Source AtEndOfFrame(Source from, Keep keep) {
    // Due at the first check. A value that comes while the hub of this stage is delivering waits
    // for the end of the next frame.
    return Last(std::move(from), keep, Stage::EndOfFrame, [](int64_t) { return true; });
}

Source Combine(std::vector<Source> all, std::vector<Keep> keeps, JoinParts join) {
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), all.size());
        const auto latest = std::make_shared<std::vector<Kept>>(all.size());
        for (size_t i = 0; i < all.size(); ++i)
            all[i](joint->link, {[=, keep = keeps[i]](const void* value) {
                                     (*latest)[i] = keep(value);
                                     // Null marks a source that has sent nothing yet. Level 3
                                     // alone gives nothing, then stamina 10 gives (3, 10), then
                                     // level 4 gives (4, 10).
                                     if (std::find(latest->begin(), latest->end(), nullptr) == latest->end())
                                         join(*latest, joint->to);
                                 },
                                 [joint] { joint->Close(); }});
    };
}

Source Zip(std::vector<Source> all, std::vector<Keep> keeps, JoinParts join) {
    struct Queue {
        std::deque<Kept> values;
        bool completed = false;
    };
    return [=](const LinkPtr& outer, Listener to) {
        const auto joint = std::make_shared<Joint>(outer, std::move(to), 1);
        const auto queues = std::make_shared<std::vector<Queue>>(all.size());
        // No further row can come once one side has completed and is used up.
        const auto endIfDry = [=] {
            // A completed side with values left can still fill rows, so it ends the stream only
            // when its queue is empty.
            for (const auto& queue : *queues)
                if (queue.completed && queue.values.empty())
                    return joint->Finish();
        };
        for (size_t i = 0; i < all.size(); ++i)
            all[i](joint->link, {[=, keep = keeps[i]](const void* value) {
                                     (*queues)[i].values.push_back(keep(value));
                                     // Between values at least one queue is empty, so a value
                                     // completes one row at most. After 1 and 2 on the left, an A
                                     // on the right gives (1, A), and 2 stays queued.
                                     std::vector<Kept> row;
                                     for (const auto& queue : *queues)
                                         if (!queue.values.empty())
                                             row.push_back(queue.values.front());
                                     if (row.size() < queues->size())
                                         return;
                                     // Taken off before sending, so that a receiver which sends
                                     // again finds the queues already moved on.
                                     for (auto& queue : *queues)
                                         queue.values.pop_front();
                                     join(row, joint->to);
                                     endIfDry();
                                 },
                                 [=] {
                                     (*queues)[i].completed = true;
                                     endIfDry();
                                 }});
    };
}

Source WhenAll(std::vector<Source> all) {
    return [=](const LinkPtr& outer, Listener to) {
        // One more than there are, so that it ends only after the last one is connected.
        const auto joint = std::make_shared<Joint>(outer,
                                                   Listener{{},
                                                            [outer, to = std::move(to)] {
                                                                SendNow(to);
                                                                // Asks the outer link, because the joint's own has
                                                                // already ended by the time this runs.
                                                                if (outer->IsWanted())
                                                                    to.done();
                                                            }},
                                                   all.size() + 1);
        for (const auto& source : all)
            source(joint->link, {[](const void*) {}, [joint] { joint->Close(); }});
        // Gives back the extra one. With no sources it brings the count from 1 to 0, and the
        // stream says "now" at once.
        joint->Close();
    };
}

void AwaitFirst(const Source& source, Keep keep, std::shared_ptr<Kept> result, Resumer resume) {
    const auto link = std::make_shared<Link>();
    source(link, {[=](const void* value) {
                      // Value and end both set the flag, so the routine is resumed once, by
                      // whichever comes first.
                      if (std::exchange(link->ended, true))
                          return;
                      *result = keep(value);
                      // The result must be in place before this, since the resumed routine reads
                      // it.
                      resume();
                  },
                  [=] {
                      if (!std::exchange(link->ended, true))
                          resume();
                  }});
}

}  // namespace detail

Stream<> Timer(double seconds) {
    return Stream<>(detail::TimerOf(seconds, &After));
}
Stream<> RealTimer(double seconds) {
    return Stream<>(detail::TimerOf(seconds, &AfterReal));
}
Stream<int64_t> Interval(double seconds) {
    return Stream<int64_t>(detail::IntervalOf(seconds, Time::now, &After));
}
Stream<int64_t> RealInterval(double seconds) {
    return Stream<int64_t>(detail::IntervalOf(seconds, Time::real, &AfterReal));
}

namespace {

// The listener goes straight into the stage's hub, which is never completed here, so such a stream
// lasts until its subscription ends.
Stream<> EachFrameAt(Stage stage) {
    return Stream<>([stage](const detail::LinkPtr& link, detail::Listener to) {
        detail::frames->At(stage).Add(link, std::move(to));
    });
}

}  // namespace

Stream<> EveryFrame() {
    return EachFrameAt(Stage::Update);
}

Stream<> AfterFrames(int frames) {
    return Stream<>([frames](const detail::LinkPtr& link, const detail::Listener& to) {
        detail::InFrames(link, frames, [link, to] {
            // Needs no check before it, as the hub calls only wanted entries. The receiver may end
            // the subscription, hence the one after it.
            detail::SendNow(to);
            if (link->IsWanted())
                to.done();
        });
    });
}

Stream<> EndOf(const RoutineRef& routine) {
    return Stream<>([routine](const detail::LinkPtr& link, const detail::Listener& to) {
        // Each subscription starts a routine that waits. Ending the subscription does not stop it;
        // it then finds the link unwanted and sends nothing.
        Start(detail::TellEnd(routine, link, to));
    });
}

}  // namespace engine
