/*
 * Checks streams: who hears a value and in which order, when subscriptions end, and what the
 * steps, joins and timers make of it. Nearly all tests send numbers by hand and compare what
 * listeners wrote down, with a dot for the end of a stream. Values arrive inside Send itself, so
 * the tests without a clock need no frames. Those about time run frames of a chosen length and may
 * stop or speed up Time::scale to tell game time from real time.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Streams.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

// Collects what a stream tells, with "." for its end.
struct Listener {
    std::string heard;

    template <class S>
    Subscription To(const S& stream, const Owner& owner = nullptr) {
        // The callbacks keep a pointer to this listener, so it must stay where it is for as long
        // as the stream may call them.
        return stream.Subscribe(
            owner, [this](const auto& value) { heard += WriteText(value); }, [this] { heard += "."; });
    }
    std::string Taken() { return std::exchange(heard, ""); }
};

void RunFrames(World& world, int frames, double seconds = 0.02) {
    for (int i = 0; i < frames; ++i)
        world.Frame(seconds);
}

// Takes pointers because the routine lives on after the call, so both objects must outlast it. An
// await yields nothing when the stream ends without a value, which the second line tells apart.
Routine WaitForTwo(Subject<int>* numbers, std::string* log) {
    *log += WriteText(*co_await *numbers);
    *log += co_await *numbers ? "value" : "none";
}

}  // namespace

TEST(Streams, DeliverInsideTheWriteInOrderAndNotToThoseWhoCameMeanwhile) {
    Subject<int> numbers;
    std::string log;
    Subscription second;
    numbers.Subscribe(nullptr, [&](int n) {
        log += "a" + std::to_string(n);
        if (n == 1) {
            numbers.Subscribe(nullptr, [&](int m) { log += "c" + std::to_string(m); });
            numbers.Send(2);
        }
        if (n == 3)
            second.End();
    });
    second = numbers.Subscribe(nullptr, [&](int n) { log += "b" + std::to_string(n); });
    numbers.Send(1);
    // The inner Send(2) runs to its end before b hears the 1. The subscriber c, added during the
    // 1, gets the 2 but not the 1.
    EXPECT_EQ(log, "a1a2b2c2b1");
    log.clear();
    numbers.Send(3);
    // Ending b from within a takes effect at once, in the middle of the same delivery.
    EXPECT_EQ(log, "a3c3");
}

TEST(Streams, EndWithTheirOwnerAndSurviveErrorsAndTheirOwnSubject) {
    World world;
    Node& node = CreateNode("Owner");
    auto numbers = std::make_unique<Subject<int>>();
    Listener owned, free;
    std::string error;
    SetLogSink([&](LogLevel, std::string_view text) { error = text; });
    numbers->Subscribe(&node, [](int) { throw std::runtime_error("broken"); });
    owned.To(*numbers, &node);
    numbers->Subscribe(nullptr, [&](int n) {
        if (n == 2)
            numbers.reset();
    });
    free.To(*numbers);
    numbers->Send(1);
    SetLogSink({});
    // The error of one subscriber is logged with the path of its owner, and those after it are
    // still served.
    EXPECT_EQ(error, "/Owner: subscription: broken");
    node.SetActive(false);
    Destroy(&node);
    numbers->Send(2);
    EXPECT_EQ(owned.heard, "1");
    EXPECT_EQ(free.heard, "12");
}

TEST(Values, TellTheirContentThenRealChanges) {
    Value<int> level = 5;
    Listener all, later;
    all.To(level);
    later.To(level.Later());
    level = 5;
    level = 6;
    level.Tell();
    // The content 5 comes with the subscription, writing the same 5 again tells nothing, and Tell
    // repeats the 6 without a change.
    EXPECT_EQ(all.heard, "566");
    EXPECT_EQ(later.heard, "66");
    // Changed by the very call that tells the first content.
    std::string log;
    level.Subscribe(nullptr, [&](int n) {
        log += std::to_string(n);
        if (n == 6)
            level = 7;
    });
    EXPECT_EQ(log, "67");
    const Value<int> copy = level;
    level = 8;
    // A copy takes the content of that moment and does not follow the original.
    EXPECT_EQ(*copy, 7);
}

TEST(Streams, StepsChooseAndChange) {
    Subject<int> in;
    Subject<> stop;
    Listener odd, doubled, changes, skipped, first, until, small, pairs;
    odd.To(in.Where([](int n) { return n % 2 == 1; }));
    doubled.To(in.Map([](int n) { return n * 2; }));
    changes.To(in.Changes());
    skipped.To(in.Skip(3));
    first.To(in.First([](int n) { return n > 1; }));
    until.To(in.TakeUntil(stop));
    small.To(in.TakeWhile([](int n) { return n < 3; }));
    pairs.To(in.Pairs().Map([](int before, int now) { return before * 10 + now; }));
    for (const int n : {1, 1, 2, 3})
        in.Send(n);
    stop.Send();
    in.Send(4);
    in.Complete();
    EXPECT_EQ(odd.heard, "113.");
    EXPECT_EQ(doubled.heard, "22468.");
    EXPECT_EQ(changes.heard, "1234.");
    EXPECT_EQ(skipped.heard, "34.");
    EXPECT_EQ(first.heard, "2.");
    EXPECT_EQ(until.heard, "1123.");
    // TakeWhile ends at the 3 without passing it on.
    EXPECT_EQ(small.heard, "112.");
    // The pairs are 1 1, 1 2, 2 3 and 3 4. The first value alone makes none.
    EXPECT_EQ(pairs.heard, "11122334.");
    first.To(in);
    // A subscription to a subject that has ended hears just that end, right away.
    EXPECT_EQ(first.heard, "2..");
}

TEST(Streams, Join) {
    Subject<int> a;
    Value<int> b = 1;
    Listener merged, combined, zipped, chained, followed, all, none;
    const auto sum = [](int x, int y) { return x * 10 + y; };
    merged.To(Merge(a, b));
    combined.To(Combine(a, b).Map(sum));
    zipped.To(Zip(a, b).Map(sum));
    chained.To(a.Then(b.First()));
    followed.To(a.Follow([](int n) { return n == 3 ? Stream<int>::Empty() : Stream<int>::Of(n + 5); }));
    all.To(WhenAll(a, Stream<int>::Empty(), b).Map([] { return 9; }));
    none.To(WhenAll(std::vector<Stream<int>>()).Map([] { return 9; }));
    a.Send(2);
    b = 4;
    a.Send(3);
    a.Complete();
    // The empty stream and a have ended, but b has not, and WhenAll waits for the last of them.
    EXPECT_EQ(all.heard, "");
    b.Complete();
    EXPECT_EQ(merged.heard, "1243.");
    // Nothing comes before both sides have a value. Then each change is joined with the latest of
    // the other: 2 1, 2 4, 3 4.
    EXPECT_EQ(combined.heard, "212434.");
    // Here values are matched by rank, first with first and second with second: 2 1, 3 4.
    EXPECT_EQ(zipped.heard, "2134.");
    // After a ends, b is taken up with the content it has by then, which is 4.
    EXPECT_EQ(chained.heard, "234.");
    EXPECT_EQ(followed.heard, "7.");
    EXPECT_EQ(all.heard, "9.");
    // With nothing to wait for, it is done at once.
    EXPECT_EQ(none.heard, "9.");
}

TEST(Streams, KeepTime) {
    World world;
    Subject<int> taps;
    Listener throttled, frames, quiet, late, delayed;
    throttled.To(taps.ThrottleFirst(0.1));
    frames.To(taps.ThrottleFirstFrames(2));
    quiet.To(taps.AfterQuietFrames());
    late.To(taps.AtEndOfFrame());
    delayed.To(taps.Delay(0.05));
    int n = 0;
    world.On(Stage::Input, [&] {
        if (++n > 6)
            return;
        taps.Send(n);
        // Two taps in most frames show which steps merge them, and a single one in the third shows
        // that delays keep the count.
        if (n != 3)
            taps.Send(n);
        // The tap of this frame is told at the frame's end, so only those of earlier frames have
        // come through.
        EXPECT_EQ(late.heard.size(), n - 1u);
    });
    RunFrames(world, 6, 0.03);
    EXPECT_EQ(quiet.heard, "");
    Time::scale = 0;
    RunFrames(world, 5);
    // Frames come every 0.03 seconds, so the first tap after a pause of 0.1 is the fifth, at 0.12.
    EXPECT_EQ(throttled.heard, "15");
    EXPECT_EQ(frames.heard, "135");
    EXPECT_EQ(quiet.heard, "6");
    EXPECT_EQ(late.heard, "123456");
    // Each tap comes two frames later, after 0.06 seconds. Those of frames 5 and 6 were still
    // waiting when the clock stopped, and stopped frames don't release them.
    EXPECT_EQ(delayed.heard, "1122344");
    taps.Complete();
    EXPECT_EQ(quiet.heard, "6.");
}

TEST(Streams, TimersFollowTheirClockAndOwner) {
    World world;
    Node& node = CreateNode("Owner");
    Listener game, real, ticks, frames, next, ended;
    const auto one = [] { return 1; };
    game.To(Timer(0.1).Map(one));
    real.To(RealTimer(0.1).Map(one));
    ticks.To(RealInterval(0.05), &node);
    frames.To(EveryFrame().Map(one).Take(3));
    next.To(AfterFrames().Map(one));
    // The closure is gone right after this line while the routine lives on, so it must not capture
    // anything.
    const auto routine = Start([]() -> Routine { co_await RealSeconds(0.05); }());
    ended.To(EndOf(routine).Map(one));
    Time::scale = 0;
    world.Frame(0.03);
    EXPECT_EQ(next.heard + frames.heard, "1.1");
    RunFrames(world, 7, 0.03);
    EXPECT_EQ(game.heard, "");
    // Eight frames make 0.24 seconds of real time, enough for both waits, though game time stands
    // still.
    EXPECT_EQ(real.heard + ended.heard + frames.heard, "1.1.111.");
    // Ticks at 0.05, 0.1, 0.15 and 0.2 seconds, numbered from 0.
    EXPECT_EQ(ticks.heard, "0123");
    Destroy(&node);
    Time::scale = 3;
    RunFrames(world, 3, 0.03);
    // At threefold speed, three frames of 0.03 make 0.27 seconds of game time.
    EXPECT_EQ(game.heard, "1.");
    // The destroyed owner has silenced the interval, without an end being told.
    EXPECT_EQ(ticks.heard, "0123");
}

TEST(Streams, CanBeAwaited) {
    World world;
    Subject<int> numbers;
    std::string log;
    Start(WaitForTwo(&numbers, &log));
    numbers.Send(4);
    numbers.Complete();
    // No frame has run: the routine reaches its first await within Start, and sending or
    // completing resumes it on the spot.
    EXPECT_EQ(log, "4none");
}
