/*
 * Checks the life of nodes and components: hooks, destruction, copies, routines, layouts and work
 * done on other threads. Most tests build a small tree in a World of their own, run frames of 0.02
 * seconds and compare a log. Components write their hooks into one global string, which Taken()
 * returns and empties; routines write to a string local to the test. Since the global log outlives
 * a test, several tests empty it at their end or start so that nothing spills over.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <future>

#include "engine/base/Content.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Action.h"
#include "engine/scene/Layout.h"
#include "engine/scene/Streams.h"
#include "engine/scene/World.h"
#include "tests/Errors.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"

using namespace engine;

namespace {

std::string hookLog;

// Writes one letter per hook, followed by its mark: c create, e enable, s start, u update, d
// disable, x destroy. Its members cover the kinds that layouts and copies have to wire: single
// references, actions, lists and maps.
class Recorder : public Component {
public:
    std::string mark = "?";
    Ref<Recorder> friendOf;
    Ref<Node> place;
    Action act;
    std::vector<Ref<Recorder>> others;
    OrderedMap<std::string, Ref<Recorder>> named;
    int32_t count = 0;

    void OnCreate() override { hookLog += "c" + mark; }
    void OnEnable() override { hookLog += "e" + mark; }
    void OnStart() override { hookLog += "s" + mark; }
    void OnUpdate() override { hookLog += "u" + mark; }
    void OnDisable() override { hookLog += "d" + mark; }
    void OnDestroy() override { hookLog += "x" + mark; }

    void Add(int32_t more) { count += more; }
    // Touches a member after destroying its own node, so the component's memory has to last beyond
    // the call.
    void Vanish() {
        Destroy(node);
        ++count;
    }
    void Throw() { throw std::runtime_error("no"); }

    MEMBERS(Recorder, Component, mark, friendOf, place, act, others, named, count)
    ACTIONS(Add, Vanish, Throw)
};
COMPONENT(Recorder)

enum class Word { Empty = 0, Hello = 7 };
ENUM_NAMES(Word, Empty, Hello)

class Fussy : public Recorder {
public:
    Ref<Node> needed;
    // Required, but with a default: a layout may leave it out, while writing Empty, the zero
    // value, counts as missing.
    Word word = Word::Hello;
    Template row;
    MEMBERS(Fussy, Recorder, required(needed, word), row)
};
COMPONENT(Fussy)

// Destroys itself, or all from its parent down, in one of its hooks.
class Leaver : public Component {
public:
    // Compared with the hook names as text; a misspelt one would mean that it never leaves.
    std::string leavesIn;
    bool alone = false;
    int ends = 0;
    // Must be set before the component can be destroyed, as OnDestroy writes through it unchecked.
    int* counted = nullptr;

    void OnCreate() override { At("OnCreate"); }
    void OnEnable() override { At("OnEnable"); }
    void OnStart() override { At("OnStart"); }
    void OnUpdate() override { At("OnUpdate"); }
    void OnDisable() override { At("OnDisable"); }
    void OnDestroy() override {
        // Counts before leaving, so a second OnDestroy, set off by destroying itself in this very
        // hook, would show as 2.
        ++*counted;
        At("OnDestroy");
    }

private:
    void At(std::string_view hook) {
        if (hook == leavesIn)
            alone ? Destroy(this) : Destroy(node->Parent());
    }
};

// In each of its hooks, routines, tweens and timers it may do anything to any node.
class Troublemaker : public Component {
public:
    MEMBERS(Troublemaker, Component)

    void OnCreate() override {
        // Enters the node before acting, so that the first act may already hit the node itself. A
        // node with two of these components stands in the list twice and is picked more often.
        nodes.emplace_back(node);
        Act();
    }
    void OnEnable() override { Act(); }
    void OnStart() override { Act(); }
    void OnUpdate() override { Act(); }
    void OnLateUpdate() override { Act(); }
    void OnDisable() override { Act(); }
    void OnDestroy() override { Act(); }

    // Shared by all instances and across worlds, so the test has to clear it. References to
    // destroyed nodes turn null, and Act() sweeps them out before it picks.
    static inline std::vector<Ref<Node>> nodes;

    void Act() {
        std::erase(nodes, nullptr);
        const auto chance = [](int n) { return Random::Range(0, n); };
        // Acts about one time in four; acting in every hook would let one act set off too many
        // others.
        if (nodes.empty() || chance(4))
            return;
        Node* const any = nodes[chance(static_cast<int>(nodes.size()))].get();
        Node* const other = nodes[chance(static_cast<int>(nodes.size()))].get();
        // Handed to tweens, timers and subscriptions that may outlast this component; the wrapper
        // drops the call once it is gone.
        const std::function<void()> again = WhenAlive(this, [this] { Act(); });
        // From 60 entries on, only 0 to 10 are drawn, which leaves out the three cases that make
        // something new: 11, 12 and the default. This bounds the growth of the tree.
        switch (chance(nodes.size() < 60 ? 14 : 11)) {
            case 0:
                return Destroy(any);
            case 1:
                // The node may have lost its component to an earlier act, so this may well pass
                // null.
                return Destroy(any->Get<Troublemaker>());
            case 2:
            case 3:
                return any->SetActive(!any->IsActive());
            case 4:
                // A node that already hangs below the other is taken out instead; hanging the
                // other below it would close a ring.
                return any->IsBelow(other) ? any->SetParent(nullptr) : other->SetParent(any);
            case 5:
                if (auto* component = any->Get<Troublemaker>())
                    component->SetEnabled(!component->IsEnabled());
                return;
            case 6:
                Start(Wander(this));
                return;
            case 7:
                MoveTo(any, {1, 1}, 0.03f).OnComplete(again).OnEnd(again);
                return;
            case 8:
                // The owner is either some node or nobody, so the timer can be cut off by a
                // stranger's end or has to rely on the wrapper alone.
                return After(0.01, chance(2) ? any : nullptr, again);
            case 9:
                EveryFrame().Take(2).Subscribe(any, [again] { again(); });
                return;
            case 10:
                if (chance(10) == 0)
                    Scenes::Unload(any->GetScene());
                return StopAll();
            case 11:
                CreateNode("Made", any).Add<Troublemaker>();
                return;
            case 12:
                any->Add<Troublemaker>();
                return;
            default:
                Instantiate(*any, other);
        }
    }

private:
    // Acts after each kind of wait, and even inside the condition of one. While its Id is odd the
    // condition stays false, so such a routine goes on acting until something stops it.
    static Routine Wander(Troublemaker* self) {
        co_await NextFrame();
        self->Act();
        co_await engine::Until([self] {
            self->Act();
            return self->Id() % 2 == 0;
        });
        co_await Seconds(0.03);
        self->Act();
        co_await EndOfFrame();
        self->Act();
    }
};
COMPONENT(Troublemaker)

std::string Taken() {
    return std::exchange(hookLog, "");
}

// Writes the number of the step before each wait, so "0" appears as soon as it starts and "e"
// after the given number of frames. Step numbers stay single digits up to 10 frames.
Routine Step(std::string* log, int frames) {
    for (int i = 0; i < frames; ++i) {
        *log += static_cast<char>('0' + i);
        co_await NextFrame();
    }
    *log += "e";
}

// Nests a routine, waits for time and then throws, so one run shows how all three end.
Routine Outer(std::string* log) {
    co_await Step(log, 2);
    *log += "o";
    co_await Seconds(0.05);
    *log += "t";
    throw std::runtime_error("ends only this routine");
}

// Waits by reference for a routine that runs on its own, and goes on even if that one ended with
// an exception.
Routine WaitFor(RoutineRef other, std::string* log) {
    co_await other;
    *log += "w";
}

Routine Both(std::string* log, Routine first, Routine second) {
    co_await All(std::move(first), std::move(second));
    *log += "b";
}

Routine StopsItself(RoutineRef* self, std::string* log) {
    // This wait lets Start() return and the caller store the reference before it is read through
    // the pointer.
    co_await NextFrame();
    // Stopping does not cut off code that is running: "a" is still written, and the next wait is
    // where it ends, so "b" never comes.
    Stop(*self);
    *log += "a";
    co_await NextFrame();
    *log += "b";
}

Routine AskFor(Recorder* recorder, int count) {
    // The condition uses a bare pointer, so it must not be asked again once the recorder is
    // destroyed. A negative count makes it throw.
    co_await engine::Until([=] {
        if (recorder->count < 0)
            throw std::runtime_error("no answer");
        return recorder->count == count;
    });
    recorder->mark = "told";
}

Routine ReadyAtOnce(std::string* log) {
    // Resumes from within the call that is meant to arrange the resuming, before there is anything
    // to wait for. The routine has to run straight on.
    co_await Callback([](const Resumer& resume) { resume(); });
    *log += "r";
    int asked = 0;
    co_await engine::Until([&asked] { return ++asked == 3; });
    *log += static_cast<char>('0' + asked);
}

}  // namespace

TEST(World, RunsHooksInOrderAndOnlyWhileActive) {
    World world;
    Node& top = CreateNode("Top");
    // Under an inactive parent no hook runs, not even OnCreate. Activating brings create and
    // enable at once; OnStart waits for the next frame.
    top.SetActive(false);
    CreateNode("Below", &top).Add<Recorder>();
    EXPECT_EQ(Taken(), "");
    top.SetActive(true);
    EXPECT_EQ(Taken(), "c?e?");
    world.Frame(0.02);
    world.Frame(0.02);
    EXPECT_EQ(Taken(), "s?u?u?");
    top.SetActive(false);
    world.Frame(0.02);
    top.SetActive(true);
    world.Frame(0.02);
    // Coming back brings enable and update, but neither create nor start a second time.
    EXPECT_EQ(Taken(), "d?e?u?");
    Destroy(&top);
    EXPECT_EQ(Taken(), "d?x?");
}

TEST(World, ADestroyedNodeIsGoneForAllAndItsMethodRunsOn) {
    World world;
    Node& top = CreateNode("Top");
    Ref<Recorder> recorder = &CreateNode("A", &top).Add<Recorder>();
    Action action;
    // The first call destroys the target of the second before its turn comes.
    action.calls = {{recorder.get(), "Vanish", {}}, {recorder.get(), "Throw", {}}};
    action.Run();
    EXPECT_FALSE(recorder);
    EXPECT_THROW(recorder->Add(1), NullReference);
    EXPECT_TRUE(top.Children().empty());
    EXPECT_EQ(top.GetInChildren<Recorder>(), nullptr);
    world.Frame(0.02);
    Taken();
}

TEST(World, AnyHookMayDestroyItsSurroundings) {
    World world;
    for (const char* hook : {"OnCreate", "OnEnable", "OnStart", "OnUpdate", "OnDisable", "OnDestroy"})
        for (const bool alone : {false, true}) {
            int ends = 0;
            Node& top = CreateNode("Top");
            Node& node = CreateNode("Leaver", &top);
            // Kept inactive until the fields are set, as OnCreate would otherwise run with an
            // empty hook name and a null counter.
            node.SetActive(false);
            auto& leaver = node.Add<Leaver>();
            leaver.leavesIn = hook;
            leaver.alone = alone;
            leaver.counted = &ends;
            node.SetActive(true);
            world.Frame(0.02);
            world.Frame(0.02);
            // The last two hooks need someone to destroy the node from outside. For the others
            // this must not be done, since the node may be gone already and the reference with it.
            if (std::string_view(hook).starts_with("OnD"))
                Destroy(&node);
            world.Frame(0.02);
            EXPECT_EQ(ends, 1) << hook;
        }
}

TEST(World, WhatComesBelowADestroyedNodeGoesWithIt) {
    World world;
    std::string log;
    Node& node = CreateNode("Gone");
    auto& before = node.Add<Recorder>();
    Node& moved = CreateNode("Moved");
    Ref<Recorder> inside = &moved.Add<Recorder>();
    inside->mark = "m";
    Taken();
    Destroy(&node);
    EXPECT_EQ(Taken(), "d?x?");
    // The destroyed node still exists until its frame is over, so adding to it is allowed, but the
    // new component gets no hooks.
    node.Add<Recorder>().Start(Step(&log, 3));
    // This one has been through OnDestroy, so its routine does not even write the first "0".
    before.Start(Step(&log, 3));
    CreateNode("Late", &node).Add<Recorder>();
    moved.SetParent(&node);
    // Moving a living node below a destroyed one disables it at once; OnDestroy follows in the
    // next frame.
    EXPECT_EQ(Taken(), "dm");
    for (int i = 0; i < 3; ++i)
        world.Frame(0.02);
    EXPECT_EQ(Taken(), "xm");
    EXPECT_EQ(log, "01");  // of the new one alone, until the end of its frame
    EXPECT_FALSE(inside);
}

TEST(World, SurvivesAnythingAtAnyMoment) {
    // There is nothing to compare: the test passes if no run crashes or throws. Fixed seeds make a
    // failing run repeatable.
    for (int seed = 1; seed <= 20; ++seed) {
        Troublemaker::nodes.clear();
        World world;
        Random::Seed(seed);
        for (int frame = 0; frame < 100; ++frame) {
            if (Troublemaker::nodes.size() < 5)
                CreateNode("New").Add<Troublemaker>();
            // Works on a copy, because waking a node runs hooks that add to the list or erase from
            // it. The null check is needed for the same reason: an earlier one may have destroyed
            // this one.
            const auto asleep = Troublemaker::nodes;
            for (const auto& node : asleep)
                if (node && Random::Range(0, 5) == 0)
                    node->SetActive(true);
            world.Frame(0.02);
        }
    }
    Troublemaker::nodes.clear();
}

TEST(World, CopiesKeepTheirWiresInside) {
    World world;
    Node& top = CreateNode("Top");
    Node& child = CreateNode("Child", &top);
    auto& outer = top.Add<Recorder>();
    auto& inner = child.Add<Recorder>();
    outer.friendOf = &inner;
    // One reference to the child and one to itself; in the copy both must point to their
    // counterparts there.
    outer.others = {&inner, &outer};
    outer.count = 5;
    inner.act.calls = {{&outer, "Add", "2"}};
    Node& copy = Instantiate(top);
    auto* made = copy.Get<Recorder>();
    EXPECT_EQ(copy.name, "Top(Clone)");
    EXPECT_EQ(made->friendOf->node->Parent(), &copy);
    EXPECT_EQ(made->others[1].get(), made);
    // The copied action calls the copied outer recorder: 5 + 2 = 7, while the original stays at 5.
    made->friendOf->act.Run();
    EXPECT_EQ(made->count, 7);
    EXPECT_EQ(outer.count, 5);
    Taken();
}

TEST(Routines, StepInsideStartAndRunOnInTheFrameInWhichTheInnerOneEnds) {
    ExpectErrors("ends only this routine");
    World world;
    std::string log;
    // Start() runs the routine at once up to its first real wait, down through the nested Step.
    const auto outer = Start(Outer(&log));
    EXPECT_EQ(log, "0");
    Start(WaitFor(outer, &log));
    world.Frame(0.02);
    world.Frame(0.02);
    // The second frame ends the inner routine and lets the outer one run on within it: "e" and "o"
    // together.
    EXPECT_EQ(log, "01eo");
    // 0.05 seconds take three frames of 0.02; the fourth leaves room for the waiting routine to
    // follow.
    for (int i = 0; i < 4; ++i)
        world.Frame(0.02);
    EXPECT_EQ(log, "01eotw");
    EXPECT_FALSE(outer.IsRunning());
}

TEST(Routines, EndWithTheirHostOrThemselves) {
    World world;
    std::string log;
    Node& node = CreateNode("Host");
    auto& host = node.Add<Recorder>();
    host.Start(Step(&log, 9));
    RoutineRef self = Start(StopsItself(&self, &log));
    Start(ReadyAtOnce(&log));
    EXPECT_EQ(log, "0r");
    world.Frame(0.02);
    node.SetActive(false);
    for (int i = 0; i < 4; ++i)
        world.Frame(0.02);
    // The host's routine wrote "1" in the one frame it had and ends when its node goes inactive.
    // The two started without a host go on.
    EXPECT_EQ(log, "0r1a3");
    Taken();
}

TEST(Routines, SideBySideRunOnAfterTheLastAndEndTogether) {
    ExpectErrors("ends only this routine");
    World world;
    std::string log;
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i)
            world.Frame(0.02);
        return std::exchange(log, "");
    };
    Start(Both(&log, Step(&log, 1), Step(&log, 3)));
    // Both start at once, hence "00". The short one ends in the first frame, the long one in the
    // third, and "b" follows in that same frame.
    EXPECT_EQ(frames(3), "00e12eb");
    const auto failing = Start(Both(&log, Step(&log, 1), Outer(&log)));
    // The exception from one side ends the whole, so no "b" follows the "t".
    EXPECT_EQ(frames(9), "00e1eot");
    EXPECT_FALSE(failing.IsRunning());
    const auto stopped = Start(Both(&log, Step(&log, 9), Step(&log, 9)));
    Stop(stopped);
    // Stopping the outer routine stops both inner ones, so nothing follows their first digits.
    EXPECT_EQ(frames(2), "00");
}

TEST(Routines, AskNobodyWhoIsGone) {
    ExpectErrors("no answer");
    World world;
    Node& node = CreateNode("Host");
    Ref<Recorder> host = &node.Add<Recorder>();
    const auto failing = host->Start(AskFor(host.get(), 1));
    host->count = -1;
    world.Frame(0.02);
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_NE(host->mark, "told");

    host->count = 0;
    const auto asking = host->Start(AskFor(host.get(), 1));
    // Runs in every frame, and in the second the host is already gone, hence the check. Should the
    // routine outlive its host, its condition would read a destroyed recorder.
    world.On(Stage::LateUpdate, [&] { Destroy(host ? host->node : nullptr); });
    world.Frame(0.02);
    world.Frame(0.02);
    EXPECT_FALSE(asking.IsRunning());
    Taken();
}

TEST(Layouts, WireNodesComponentsAndActions) {
    Taken();
    World world;
    const auto nodes = Layout::ReadScene(R"(<scene name="S">
  <node name="Home"><Recorder mark="h" friendOf="/Canvas/Panel" place="/Canvas" others="/Canvas/Panel, ."/></node>
  <node name="Canvas" size="800 600">
    <node name="Panel" anchor="right top" at="-40 -30" size="180 72" active="false">
      <Recorder act="/Home Recorder.Add(3); Recorder.Add"/>
      <node name="Label" fill="8"/>
    </node>
  </node>
</scene>)",
                                         "s.xml");
    auto* home = nodes[0]->Get<Recorder>();
    Node* panel = home->friendOf->node;
    EXPECT_EQ(panel->Path(), "/Canvas/Panel");
    EXPECT_EQ(home->others[1].get(), home);
    // The first call has its own argument and adds 3 to Home. The second has none, so it takes the
    // "4" given here, and without a path it means the recorder on the panel's own node.
    home->friendOf->act.Run("4");
    EXPECT_EQ(home->count, 3);
    EXPECT_EQ(home->friendOf->count, 4);
    // A margin of 8 on all sides: 180 - 16 = 164 and 72 - 16 = 56.
    EXPECT_EQ(panel->Child("Label")->Size(), (Vec2{164, 56}));
    // Counted from the centre of the canvas: its right top corner is (400, 300), and the offset of
    // (-40, -30) leads to (360, 270).
    EXPECT_EQ(panel->Position().XY(), (Vec2{360, 270}));
    // Reading a scene builds and wires it but runs no hooks, although Home is active.
    EXPECT_EQ(Taken(), "");
}

TEST(Layouts, NameFileAndLineOfWhatIsWrong) {
    World world;
    const std::pair<const char*, const char*> cases[] = {
        {"<Nobody/>", "no component Nobody"},
        {"<Fussy/>", "needs \"needed\""},
        {"<Fussy needed=\".\" word=\"Empty\"/>", "needs \"word\""},
        {"<Fussy needed=\".\" word=\"8\"/>", "word cannot be 8"},
        {"<Fussy needed=\".\" row=\"None\"/>", "no template \"None\""},
        {"<Recorder wrong=\"1\"/>", "no member \"wrong\""},
        {"<Recorder count=\"x\"/>", "count cannot be \"x\""},
        {"<Recorder friendOf=\"/A/C\"/>", "no node at /A/C"},
        {"<Recorder act=\"Recorder.Fly\"/>", "no action Recorder.Fly"},
        {"<node size=\"1\"/>", "needs a name"},
        {"<node name=\"B\" colour=\"1\"/>", "has no \"colour\""},
        {"<use template=\"None\" name=\"B\"/>", "no template \"None\""},
        {"<Recorder others=\"., /A/C\"/>", "no node at /A/C"},
        {"<Recorder><others><item value=\".\"/><item value=\"/C\"/></others></Recorder>", "no node"},
        {"<Recorder><named><item key=\"a\" value=\"/A/B\"/></named></Recorder>", "no node"},
        {"<Recorder><others><item value=\".\"/></others><others/></Recorder>", "others is set twice"},
        {"<node name=\"B\"/><Recorder friendOf=\"B\"/>", "no component of the type"},
    };
    for (const auto& [line, problem] : cases) {
        try {
            // The tested text lands on the third line, whose number the error must name even for
            // references to nodes found elsewhere in the tree.
            Layout::ReadScene("<scene>\n<node name=\"A\">\n" + std::string(line) + "</node></scene>",
                              "s.xml");
            FAIL() << line;
        } catch (const DataError& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("s.xml:3: ")) << error.what();
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
}

TEST(Layouts, ATemplateCannotHoldItself) {
    World world;
    const TempFolder folder;
    Content::SetRoots({folder.path});
    std::filesystem::create_directories(folder.path / "templates");
    std::ofstream(folder.path / "templates/Loop.xml")
        << "<template><node name=\"A\"><use template=\"Loop\" name=\"B\"/></node></template>";
    EXPECT_THROW(LoadTemplate("Loop"), DataError);
    // Asked twice, since a failed load must not leave something behind that makes the second one
    // succeed.
    EXPECT_THROW(LoadTemplate("Loop"), DataError);
    // The roots are global, and the temporary folder goes away with this test.
    Content::SetRoots({"content"});
}

TEST(Layouts, AUsedTemplateTakesDerivedComponentsAndLosesNodes) {
    World world;
    const TempFolder folder;
    Content::SetRoots({folder.path});
    std::filesystem::create_directories(folder.path / "templates");
    std::ofstream(folder.path / "templates/Card.xml")
        << R"(<template><node name="Card"><Recorder count="3" place="Badge"/>
        <node name="Badge"/><node name="Face"><Fussy needed="../Frame" friendOf=".."/></node><node name="Frame"/></node></template>)";
    const auto use = [](const std::string& changes) {
        return Layout::ReadTemplate(
            "<template><use template='Card' name='Own'>" + changes + "</use></template>", "t.xml");
    };

    // Fussy derives from Recorder, so it takes the place of the card's own one: still a single
    // component, which keeps count 3. References to the old one, such as the face's "..", now lead
    // to it.
    const auto card = use("<Fussy needed='Face'/><remove path='Badge'/>");
    ASSERT_EQ(card->Components().size(), 1u);
    const auto* heir = card->Get<Fussy>();
    EXPECT_EQ(heir->count, 3);
    EXPECT_EQ(card->Child("Face")->Get<Fussy>()->friendOf.get(), heir);
    // The reference to the removed node is emptied, which is allowed as it is not required.
    // Removing Frame fails because a required one points there.
    EXPECT_FALSE(card->Child("Badge") || heir->place);
    EXPECT_THROW(use("<remove path='Frame'/>"), DataError) << "the face needs it";
    Content::SetRoots({"content"});
}

TEST(Owners, NothingRunsForADestroyedOne) {
    World world;
    const Ref<Node> dead = &CreateNode("Dead");
    // The owner is destroyed before anything is made for it, so every maker below has to cope with
    // a node that is already gone.
    Destroy(dead);
    int runs = 0;
    const auto count = [&] { ++runs; };
    MoveTo(dead, {1, 1}, 0).OnComplete(count);
    PunchScale(dead.get(), {1, 1}, 0).OnComplete(count);
    FadeAllTo(dead, 0, 0).OnComplete(count);
    Sequence(dead).Append(count);
    After(0, dead.get(), count);
    Value<int>(1).Subscribe(dead, count);
    // Belongs to nobody and adds 100, which proves that timers did run; a single count from the
    // dead owner would give 101.
    After(0, nullptr, [&] { runs += 100; });
    for (int i = 0; i < 3; ++i)
        world.Frame(0.02);
    EXPECT_EQ(runs, 100);
}

TEST(Workers, NeverReachALaterWorld) {
    std::promise<void> goOn;
    const auto heard = std::make_shared<bool>(false);
    {
        World first;
        // The job cannot finish before the promise is kept, which happens after this world has
        // ended. The world must therefore not wait for its jobs, or the test would hang.
        RunAsync([wait = goOn.get_future().share()] { wait.wait(); }, [heard] { *heard = true; });
    }
    World second;
    goOn.set_value();
    // The result is let go of when its turn has come.
    ::Until([&] { return heard.use_count() == 1; });
    // By now the callback has been destroyed, and with it the second owner of the flag. Still
    // false means it was dropped without being called.
    EXPECT_FALSE(*heard);
}
