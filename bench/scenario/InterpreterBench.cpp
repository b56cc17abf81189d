#include <benchmark/benchmark.h>

#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "scenario/script/Interpreter.h"

// A story's statement next to the least that any interpreter does for one: a switch over its kind. The goal
// is a million statements a second.
namespace {

void Statements(benchmark::State& state, const char* line) {
    engine::World world;
    engine::Scenes::CreateEmpty("Bench");
    auto& interpreter = engine::CreateNode("Interpreter").Add<Tolvar::Interpreter>();
    interpreter.Init();
    interpreter.LoadText(line);
    Tolvar::Process process(0, "main");
    for (auto _ : state)
        interpreter.Solve(process);
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK_CAPTURE(Statements, Assign, "set\ta=5");
BENCHMARK_CAPTURE(Statements, Count, "set\ta=a+1");
BENCHMARK_CAPTURE(Statements, Compare, "if\t1<2");
BENCHMARK_CAPTURE(Statements, Fraction, "set\ta=1/3");

// A counted loop as the game runs it, processes and frames included: three statements a turn.
void Loop(benchmark::State& state) {
    engine::World world;
    engine::Scenes::CreateEmpty("Bench");
    auto& interpreter = engine::CreateNode("Interpreter").Add<Tolvar::Interpreter>();
    interpreter.Init();
    interpreter.LoadText("set\ta=0\nwhile\t1\nset\ta=a+1\nendwhile");
    interpreter.Run();
    for (auto _ : state)
        world.Frame(0.01);
    state.SetItemsProcessed(static_cast<int64_t>(*interpreter.HeapValue("a")) * 3);
}
BENCHMARK(Loop);

void SwitchLoop(benchmark::State& state) {
    int kinds[] = {0, 1, 2, 0};
    benchmark::DoNotOptimize(kinds);
    float a = 0;
    int at = 0;
    for (auto _ : state) {
        switch (kinds[at]) {
            case 0:
                a = 5;
                break;
            case 1:
                a = a + 1;
                break;
            default:
                a = a < 2;
                break;
        }
        at = (at + 1) % 4;
        benchmark::DoNotOptimize(a);
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(SwitchLoop);

}  // namespace
