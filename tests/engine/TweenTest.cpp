/*
 * Checks the tween engine by stepping a World in frames of 0.02 seconds and looking at where a
 * node stands. Callbacks append a word to one shared log, so a single string comparison shows
 * which of them ran, how often and in what order. Reading that log also empties it, so an
 * expectation covers just the time since the last reading. Expected positions follow from linear
 * easing: elapsed time over length, times the way.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

struct Tweens : testing::Test {
    World world;
    Node& node = CreateNode("Moved");
    std::string log;

    // The word is copied into the closure, but the log is reached through the fixture, so a
    // callback must not run after the fixture is gone.
    std::function<void()> Say(std::string word) {
        return [this, word] { log += word; };
    }
    // Rounds to whole frames of 0.02 seconds: Pass(0.16) runs 8. Truncating could lose a frame
    // when the product comes out just below a whole number.
    void Pass(double seconds) {
        for (int frames = static_cast<int>(std::lround(seconds * 50)); frames-- > 0;)
            world.Frame(0.02);
    }
    float X() const { return node.Position().x; }
    std::string Taken() { return std::exchange(log, ""); }
};

// The digits show which wait is over. The second tween may end first; "2" still comes after "1".
Routine AwaitAll(Tween first, Tween second, std::string* log) {
    co_await first;
    *log += "1";
    co_await second;
    *log += "2";
}

}  // namespace

TEST(Eases, BeginAt0EndAt1AndDiffer) {
    std::set<std::string> curves;
    for (const auto& [name, value] : NamesOf(Ease()).entries) {
        const auto ease = static_cast<Ease>(value);
        std::string curve;
        // Three samples, written as text, serve as the fingerprint of a curve. The set drops
        // duplicates, so two eases with the same curve would make it smaller than 31.
        for (const float p : {0.2f, 0.6f, 0.85f})
            curve += WriteText(Eased(ease, p)) + " ";
        curves.insert(curve);
        EXPECT_NEAR(Eased(ease, 1e-6f), 0, 0.002) << name;
        EXPECT_NEAR(Eased(ease, 1 - 1e-6f), 1, 0.002) << name;
        // Compares both sides of the middle, where curves joined from two halves could jump.
        EXPECT_NEAR(Eased(ease, 0.4999999f), Eased(ease, 0.5000001f), 1e-3) << name;
    }
    EXPECT_EQ(curves.size(), 31u);
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    // By hand: 0.25 * (2.70158 * 0.5 - 1.70158) = -0.0876975. The curve dips below 0 before it
    // rises.
    EXPECT_FLOAT_EQ(Eased(Ease::InBack, 0.5f), -0.0876975f);
    EXPECT_EQ(EaseOf("outcirc"), Ease::OutCirc);
    // Case is ignored in names, but an underscore is not, and an unknown name gives Linear.
    EXPECT_EQ(EaseOf("out_circ"), Ease::Linear);
}

TEST_F(Tweens, MoveToTheirEndAndTellOnce) {
    const Tween tween = MoveXTo(&node, 100, 0.2f).With(Ease::Linear).Delayed(0.1f);
    MoveYTo(&node, 10, 0.1f);
    tween.OnStart(Say("s")).OnComplete(Say("c")).OnEnd(Say("e"));
    Pass(0.1);
    EXPECT_EQ(X(), 0);
    // The tween reads its start value only after the delay. Half of its 0.2 seconds later it is
    // halfway from 50 to 100, at 75; a start read at creation would give 50.
    node.SetPosition({50, 10});
    Pass(0.1);
    EXPECT_NEAR(X(), 75, 0.01);
    EXPECT_TRUE(tween.IsPlaying());
    Pass(0.1);
    EXPECT_EQ(node.Position(), Vec3(100, 10));
    EXPECT_EQ(Taken(), "sce");
    EXPECT_FALSE(tween.IsActive());
    node.SetPosition({});
    // A tween that has ended can be played again, delay included: 0.1 + 0.2 seconds, with all
    // three callbacks once more.
    tween.Restart();
    Pass(0.3);
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(Taken(), "sce");
}

TEST_F(Tweens, OfNoLengthEndAtTheNextStep) {
    MoveXTo(&node, 5, 0).OnComplete(Say("c"));
    // A loop without length runs once a frame; otherwise it would never get out of the first one.
    Animate(&node, 0, [this](float) { log += "loop"; }).Looped();
    Sequence(&node).Append(Say("call")).Looped();
    EXPECT_EQ(Taken(), "");
    EXPECT_EQ(X(), 0);
    Pass(0.02);
    EXPECT_EQ(X(), 5);
    EXPECT_EQ(Taken(), "cloopcall");
    Pass(0.02);
    EXPECT_EQ(Taken(), "loopcall");
}

TEST_F(Tweens, EndEarlyInFourWays) {
    const auto start = [&] {
        // The target is fixed at creation, 100 to the right of where the node stands then.
        return MoveXTo(&node, X() + 100, 1).With(Ease::Linear).OnComplete(Say("c")).OnEnd(Say("e"));
    };
    Tween tween = start();
    Pass(0.5);
    tween.Kill();
    // Killing leaves the node at 50 and tells OnEnd but not OnComplete. The second call adds no
    // further "e".
    tween.Kill();
    Pass(1);
    EXPECT_NEAR(X(), 50, 0.01);
    EXPECT_EQ(Taken(), "e");
    tween = start();
    tween.Complete();
    EXPECT_NEAR(X(), 150, 0.01);
    EXPECT_EQ(Taken(), "ce");

    SetLogSink([&](LogLevel, std::string_view text) { log += text; });
    // An exception ends this tween with a logged error that names the node's path. OnEnd stays
    // silent, as the missing "e" shows.
    Animate(&node, 1, [](float) { throw std::runtime_error("broken"); }).OnEnd(Say("e"));
    Pass(0.1);
    SetLogSink({});
    EXPECT_EQ(Taken(), "/Moved: tween: broken");

    tween = start();
    Tween other = Animate(nullptr, 0.5f, [](float) {});
    const auto waiting = Start(AwaitAll(tween, other, &log));
    // An inactive node still moves: 150 plus a tenth of 100 is 160. Destroying it ends the tween
    // without callbacks, yet whoever awaits it runs on.
    node.SetActive(false);
    Pass(0.1);
    EXPECT_NEAR(X(), 160, 0.01);
    Destroy(&node);
    Pass(1);
    EXPECT_EQ(Taken(), "12");
    EXPECT_FALSE(tween.IsActive());
    tween.Restart();
}

TEST_F(Tweens, LoopInThreeWays) {
    MoveXTo(&node, 10, 0.1f).With(Ease::Linear).Looped(3, Loop::PingPong).OnComplete(Say("c"));
    const Tween turning = RotateBy(&node, {0, 0, 360}, 1).With(Ease::Linear).Looped(-1, Loop::Incremental);
    RotateBy(&node, {0, 0, 90}, 1).With(Ease::Linear);
    float restarted = 0;
    Animate(&node, 0.0f, 10.0f, 0.1f, [&](float now) { restarted = now; }).With(Ease::Linear).Looped(2);
    // 0.06 seconds into the second run: the ping-pong is on its way back, 10 - 6 = 4, while the
    // restarting loop is at 6 again.
    Pass(0.16);
    EXPECT_NEAR(X(), 4, 0.01);
    EXPECT_NEAR(restarted, 6, 0.01);
    Pass(0.14);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(restarted, 10);
    EXPECT_EQ(Taken(), "c");
    Pass(2.2);
    // 2.5 seconds have passed in all. Both rotations add to the same angle: 900 degrees from the
    // endless one and 90 from the finished one, not wrapped at 360.
    EXPECT_NEAR(node.Rotation().z, 2.5 * 360 + 90, 0.1);
    EXPECT_EQ(turning.Length(), -1);
}

TEST_F(Tweens, FollowTheirClock) {
    MoveXTo(&node, 10, 0.1f);
    MoveYTo(&node, 10, 0.1f).InRealTime();
    Time::scale = 0;
    Pass(0.2);
    EXPECT_EQ(node.Position(), Vec3(0, 10));
    PauseAllTweens();
    Time::scale = 3;
    Pass(0.2);
    EXPECT_EQ(X(), 0);
}

TEST_F(Tweens, SequencesPlayTheirPartsInOrder) {
    Sequence sequence(&node);
    // On the time line: X moves from 0 to 0.1, Y beside it until 0.06, "b" comes at 0.1, the gap
    // lasts until 0.14, X returns until 0.2, then "z". Insert places "i" at 0.04 without
    // lengthening anything.
    sequence.Append(MoveXTo(&node, 10, 0.1f).With(Ease::Linear).OnComplete(Say("a")))
        .Join(MoveYTo(&node, 5, 0.06f))
        .Append(Say("b"))
        .Interval(0.04f)
        .Append(MoveXTo(&node, 0, 0.06f))
        .Insert(0.04f, Say("i"))
        .Append(Say("z"));
    EXPECT_FLOAT_EQ(sequence.Length(), 0.2f);
    sequence.Looped(2).OnComplete(Say("!"));
    Pass(0.06);
    EXPECT_NEAR(X(), 6, 0.01);
    EXPECT_EQ(node.Position().y, 5);
    Pass(0.06);
    EXPECT_EQ(Taken(), "iab");
    EXPECT_EQ(X(), 10);
    Pass(0.1);
    EXPECT_EQ(Taken(), "z");
    EXPECT_NEAR(X(), 2, 0.01);
    EXPECT_LT(node.Position().y, 5);
    // One huge frame finishes the second run. "a" now comes before "i", because the move that
    // began at 0 is carried to its end before the call at 0.04 has its turn.
    world.Frame(5);
    EXPECT_EQ(Taken(), "aibz!");
    EXPECT_EQ(node.Position(), Vec3(0, 5));
}

TEST_F(Tweens, IncrementalSequencesGoOnAndEndlessPartsKeepThemAlive) {
    const Tween stairs = Sequence(&node)
                             .Append(MoveXTo(&node, 10, 0.1f).With(Ease::Linear))
                             .Append(MoveXTo(&node, 30, 0.1f).With(Ease::Linear))
                             .Join(RotateBy(&node, {0, 0, 90}, 0.1f))
                             .Append(Say("c"))
                             .Looped(3, Loop::Incremental);
    // Each run starts where the last one ended, 30 further on: 30 + 6 = 36, and 90 after three.
    Pass(0.26);
    EXPECT_NEAR(X(), 36, 0.01);
    Pass(0.4);
    EXPECT_NEAR(X(), 90, 0.01);
    EXPECT_NEAR(node.Rotation().z, 270, 0.01);
    EXPECT_EQ(Taken(), "ccc");
    stairs.Rewind();
    EXPECT_EQ(X(), 0);

    const Tween swing = Sequence(&node)
                            .Interval(0.1f)
                            .Append(MoveXTo(&node, 10, 0.1f).With(Ease::Linear).Looped(-1, Loop::PingPong))
                            .Append(Say("never"))
                            .Insert(0.5f, Say("i"))
                            .OnEnd(Say("e"));
    EXPECT_EQ(swing.Length(), -1);
    // The endless part has played for 0.92 seconds: nine runs of 0.1, and the tenth leads back, 10
    // - 2 = 8.
    Pass(1.02);
    EXPECT_NEAR(X(), 8, 0.01);
    swing.Complete();
    EXPECT_EQ(Taken(), "ie");
}

TEST_F(Tweens, SequencesRunBackAndBeyondTheirEnds) {
    Sequence(&node)
        .Append(MoveXTo(&node, 10, 0.1f).With(Ease::Linear))
        .Append(MoveXTo(&node, 20, 0.1f).With(Ease::Linear))
        .Append(Say("c"))
        .Looped(2, Loop::PingPong);
    Pass(0.24);
    EXPECT_NEAR(X(), 16, 0.01);
    Pass(0.1);
    EXPECT_NEAR(X(), 6, 0.01);
    Pass(0.1);
    EXPECT_EQ(X(), 0);
    // The call is made on the way forth but not on the way back.
    EXPECT_EQ(Taken(), "c");
    Sequence(&node).Append(MoveXTo(&node, 10, 0.2f).With(Ease::Linear)).Append(Say("c")).With(Ease::OutBack);
    Pass(0.14);
    // OutBack carries the sequence beyond its end, to about 1.08 at 0.7 of the time, and the move
    // follows to about 10.8. The call still waits for the real end.
    EXPECT_GT(X(), 10.5f);
    EXPECT_EQ(Taken(), "");
    Pass(0.06);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(Taken(), "c");
}

TEST_F(Tweens, SequencesPauseInTheirOwnCalls) {
    Sequence sequence(&node);
    sequence.Interval(0.05f)
        .Append([&] { sequence.Pause(); })
        .Append(Say("next"))
        .Interval(0.05f)
        .Append(Say("end"));
    sequence.OnPlay(Say("+")).OnPause(Say("-")).OnEnd(Say("."));
    Pass(0.2);
    EXPECT_EQ(Taken(), "+-");
    sequence.Play();
    // The pause holds at 0.05, the moment of the call, not at the end of its frame. So 0.04 more
    // reaches 0.09, just short of "end" at 0.1.
    Pass(0.04);
    EXPECT_EQ(Taken(), "+next");
    Pass(0.02);
    EXPECT_EQ(Taken(), "end.");
    int runs = 0;
    Sequence again(&node);
    again.Interval(0.02f).Append([&] {
        // The third run does not restart, or the count would go on rising.
        if (++runs < 3)
            again.Restart();
    });
    Pass(0.2);
    EXPECT_EQ(runs, 3);
}

TEST_F(Tweens, JumpsAndPunchesComeBack) {
    JumpTo(&node, {10, 0}, 3, 1, 0.2f).With(Ease::Linear);
    float widest = 0;
    Punch(&node, {4, 0}, 1, 10, 1, [&](Vec3 now) { widest = std::max(widest, std::abs(now.x)); });
    Pass(0.1);
    EXPECT_NEAR(node.Position().x, 5, 0.01);
    EXPECT_NEAR(node.Position().y, 3, 0.01);
    Pass(0.1);
    // Begun after the jump has landed, so the punch swings around (10, 0) and comes back there.
    PunchPosition(&node, {0, 8}, 0.5f);
    Pass(1);
    EXPECT_NEAR(node.Position().x, 10, 0.001);
    EXPECT_NEAR(node.Position().y, 0, 0.001);
    EXPECT_GT(widest, 3);
}

TEST_F(Tweens, FadeWholeTrees) {
    auto& top = node.Add<Image>();
    Node& below = CreateNode("Below", &node);
    auto& inner = below.Add<Image>();
    auto& hidden = CreateNode("Hidden", &node).Add<Image>();
    hidden.node->SetActive(false);
    inner.color = {1, 0, 0, 0.5f};
    FadeAllTo(&node, 0, 0.2f).With(Ease::Linear);
    FadeTo(&hidden, 0.5f, 0.1f);
    Pass(0.1);
    EXPECT_NEAR(top.color.a, 0.5f, 0.01);
    // Every image fades from its own alpha, so half the time halves both: 1 to 0.5 and 0.5 to
    // 0.25.
    EXPECT_NEAR(inner.color.a, 0.25f, 0.01);
    Destroy(&below);
    Pass(0.1);
    EXPECT_EQ(top.color, (Color{1, 1, 1, 0}));
    // The fade of the tree would have reached 0 here, so it passes over inactive nodes; the tween
    // made for this image alone does not.
    EXPECT_EQ(hidden.color.a, 0.5f);
}
