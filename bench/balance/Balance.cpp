// Fights every stage ten times with each of four parties on auto (tests/play/battle/AutoFight.h), and by
// hand: well over two thousand battles. "wins" is the share that was won, "seconds" and "tree" are the mean
// length of those and what they left of the tree. A battle that does not end, logs an error, leaves telegrams
// behind or in which somebody stands idle is reported. Some of them: build/play/bench/bench_balance
// --benchmark_filter='^101.*/First'
#include <benchmark/benchmark.h>

#include "engine/base/Log.h"
#include "tests/battle/Hand.h"
#include "tests/battle/Idlers.h"
#include "tests/play/battle/AutoFight.h"
#include "tests/play/battle/Referee.h"

namespace {

constexpr int Battles = 10;

std::string fault;

AutoFight::Outcome Fight(AutoFight fight) {
    try {
        Referee referee(3, Battle::Idlers());
        fight.watch = std::ref(referee);
        const auto outcome = fight.Run();
        if (outcome.stuckTelegrams > 0)
            fault = "telegrams are left";
        for (const std::string& idler : referee.faults)
            fault += idler + "; ";
        return outcome;
    } catch (const std::exception& error) {
        fault = error.what();
        return {};
    }
}

void FightStage(benchmark::State& state, int64_t stage, Party party, bool isByHand) {
    double wins = 0, seconds = 0, tree = 0;
    uint64_t seed = stage * Battles;
    for (auto _ : state) {
        fault.clear();
        ++seed;
        AutoFight fight{.stage = stage, .party = party, .seed = seed, .speed = seed % 2 ? 0 : 2};
        if (isByHand)
            fight.orders = Hand(seed);
        const auto outcome = Fight(fight);
        if (!fault.empty())
            state.SetLabel("seed " + std::to_string(seed) + ": " + fault);
        if (!outcome.won)
            continue;
        ++wins;
        seconds += outcome.seconds;
        tree += outcome.treeHp;
    }
    state.counters["wins"] = wins / Battles;
    state.counters["seconds"] = std::round(seconds / std::max(wins, 1.0));
    state.counters["tree"] = tree / std::max(wins, 1.0);
}

}  // namespace

int main(int argc, char** argv) {
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    engine::SetLogSink([](engine::LogLevel level, std::string_view text) {
        if (level == engine::LogLevel::Error)
            fault = text;
    });
    const std::tuple<const char*, Party, bool> parties[] = {{"/First", Party::First, false},
                                                            {"/Evolved", Party::Evolved, false},
                                                            {"/Grown", Party::Grown, false},
                                                            {"/Random", Party::Random, false},
                                                            {"/ByHand", Party::Random, true}};
    for (const int64_t stage : server::Stages::All())
        for (const auto& [name, party, isByHand] : parties)
            benchmark::RegisterBenchmark((std::to_string(stage) + name).c_str(), FightStage, stage, party,
                                         isByHand)
                ->Iterations(Battles)
                ->Unit(benchmark::kMillisecond);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
