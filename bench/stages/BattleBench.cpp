// Whole battles without pictures, at 60 frames a second. The goal is a "timesRealTime" of at least 200.
#include <benchmark/benchmark.h>

#include "tests/play/battle/AutoFight.h"

namespace {

void HeadlessBattle(benchmark::State& state, int64_t stage, Party party) {
    double seconds = 0;
    uint64_t seed = 0;
    for (auto _ : state)
        seconds += AutoFight{.stage = stage, .party = party, .seed = ++seed}.Run().seconds;
    state.counters["timesRealTime"] = {seconds, benchmark::Counter::kIsRate};
}

BENCHMARK_CAPTURE(HeadlessBattle, FirstStage, 10101, Party::First)
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HeadlessBattle, HardestStage, 20123, Party::Random)
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);

}  // namespace
