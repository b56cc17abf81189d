/*
 * Times frames of a world that holds many idle nodes, waiting routines, running tweens or touching
 * areas. The first two measure an empty world, fill it and divide the mean frame by the empty one;
 * the tweens are set against a plain loop over the same nodes, run after each frame. The areas
 * have no floor, only a time. A World is made before any node or routine, and what fills it is
 * meant to outlast the run.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Areas.h"
#include "engine/scene/World.h"

// What 10,000 of something add to a frame, each beside its floor in the same run: "ofFloor" is our time as a
// multiple of it.
namespace {

using namespace engine;
using Clock = std::chrono::steady_clock;

constexpr int many = 10'000;

struct Idle : Component {
    MEMBERS(Idle, Component)
};

double FrameSeconds(World& world, int frames) {
    const auto start = Clock::now();
    for (int i = 0; i < frames; ++i)
        world.Frame(1e-4);
    return std::chrono::duration<double>(Clock::now() - start).count() / frames;
}

// The floor is a frame without them.
template <class Fill>
void CompareWithEmpty(benchmark::State& state, Fill fill) {
    // The order matters: 100 frames to warm up, then the empty world is measured, then it is
    // filled, and ten more frames keep the cost of starting out of the figure. A filled frame of
    // 30 microseconds beside an empty one of 2 gives 15.
    World world;
    FrameSeconds(world, 100);
    const double empty = FrameSeconds(world, 10'000);
    fill();
    FrameSeconds(world, 10);
    double ours = 0;
    for (auto _ : state) {
        const double seconds = FrameSeconds(world, 1);
        ours += seconds;
        state.SetIterationTime(seconds);
    }
    state.counters["ofFloor"] = ours / static_cast<double>(state.iterations()) / empty;
}

void IdleNodes(benchmark::State& state) {
    CompareWithEmpty(state, [] {
        Node& top = CreateNode("Top");
        for (int i = 0; i < many; ++i)
            CreateNode("Idle", &top).Add<Idle>();
    });
}
BENCHMARK(IdleNodes)->UseManualTime();

// At 0.0001 seconds a frame this would take ten trillion frames to wake, so all of them are still
// waiting while the clock runs.
Routine Sleep() {
    co_await Seconds(1e9);
}

void WaitingRoutines(benchmark::State& state) {
    CompareWithEmpty(state, [] {
        for (int i = 0; i < many; ++i)
            Start(Sleep());
    });
}
BENCHMARK(WaitingRoutines)->UseManualTime();

// The floor moves the same nodes by bare arithmetic.
void RunningTweens(benchmark::State& state) {
    World world;
    Node& top = CreateNode("Top");
    std::vector<Node*> nodes;
    for (int i = 0; i < many; ++i) {
        nodes.push_back(&CreateNode("Moved", &top));
        MoveTo(nodes.back(), {100, 50}, 1e9f);
    }
    double ours = 0, bare = 0, elapsed = 0;
    for (auto _ : state) {
        const double seconds = FrameSeconds(world, 1);
        const auto start = Clock::now();
        // Read after the frame, so that the floor's time advances by the same step as the world's.
        elapsed += Time::delta;
        for (Node* node : nodes) {
            const auto part = static_cast<float>(elapsed / 1e9);
            // Fast at first and slow at the end: at half the time the part is 0.75, which gives
            // 75, 37.5.
            node->SetPosition(Lerp(Vec3(), Vec3(100, 50), 1 - (1 - part) * (1 - part)));
        }
        bare += std::chrono::duration<double>(Clock::now() - start).count();
        ours += seconds;
        state.SetIterationTime(seconds);
    }
    state.counters["ofFloor"] = ours / bare;
}
BENCHMARK(RunningTweens)->UseManualTime();

struct Watcher : Component, IAreaContact {
    int contacts = 0;
    void OnAreaStay(Node&) override { ++contacts; }
    MEMBERS(Watcher, Component)
};

// One fixed step of a full battlefield: 24 units with six areas each on 39 cells, all units on their way.
void BattleContacts(benchmark::State& state) {
    World world;
    // One size serves both shapes: 2.4 gives a radius of 1.2 and a box of 2.4 by 2.4.
    const auto add = [](Node* parent, Vec3 at, float size, AreaShape shape) -> Area& {
        Node& node = CreateNode("Area", parent);
        node.SetPosition(at);
        auto& area = node.Add<Area>();
        area.shape = shape;
        area.radius = size / 2;
        area.size = {size, size};
        return area;
    };
    for (int i = 0; i < 39; ++i)
        add(nullptr, Vec3(static_cast<float>(i % 13) * 2.4f, static_cast<float>(i / 13) * 1.44f), 2.4f,
            AreaShape::Box);
    std::vector<Node*> units;
    for (int i = 0; i < 24; ++i) {
        Area& unit = add(nullptr, Vec3(static_cast<float>(i), static_cast<float>(i % 3) * 1.44f), 0.2f,
                         AreaShape::Circle);
        unit.body = true;
        unit.node->Add<Watcher>();
        units.push_back(unit.node);
        // Odd sizes are boxes and even ones circles, centred on the unit as its children, so that
        // moving the unit moves all six.
        for (int k = 1; k <= 6; ++k)
            add(unit.node, {}, static_cast<float>(k), k % 2 ? AreaShape::Box : AreaShape::Circle)
                .node->Add<Watcher>();
    }
    for (auto _ : state) {
        for (Node* unit : units)
            unit->SetPosition(unit->Position() + Vec3(0.001f, 0));
        world.Frame(Time::fixedStep);
    }
}
BENCHMARK(BattleContacts);

}  // namespace
