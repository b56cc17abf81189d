// Whole battles without pictures, at 60 frames a second. The goal is a "timesRealTime" of at least 200.
#include <benchmark/benchmark.h>

#include <iostream>

#include "engine/base/Log.h"
#include "tests/play/battle/AutoFight.h"

namespace {

void HeadlessBattle(benchmark::State& state, int64_t stage, Party party) {
    // Without sound banks every cue is warned of, which would bury the figures.
    engine::SetLogSink([](engine::LogLevel level, std::string_view text) {
        if (level == engine::LogLevel::Error)
            std::cerr << text << '\n';
    });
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
