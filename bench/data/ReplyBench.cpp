// Maps a large reply onto its class and parses the same text with nothing done to it, in turns. The goal is a
// "timesFloor" of at most 2.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include <chrono>

#include "engine/base/Json.h"

namespace {

struct Card {
    int64_t id = -1, master_id = 0;
    bool is_leader = false;
    int32_t level = 0, exp = 0, potential = 0, hit_point = 0, attack = 0, agility = 0, evasion = 0;
    int64_t leader_skill_id = 0, active_skill_id = 0, support_skill_id = 0;
    int32_t active_skill_level = 0, evolution_level = 0, support_point = 0, cost = 0;
    float exchange_point_rate = 0;
    std::string note;
    RECORD(Card, id, master_id, is_leader, level, exp, potential, hit_point, attack, agility, evasion,
           leader_skill_id, active_skill_id, support_skill_id, active_skill_level, evolution_level,
           support_point, cost, exchange_point_rate, note)
};

struct Cards {
    engine::OrderedMap<std::string, Card> cards;
    RECORD(Cards, cards)
};

std::string LargeReply() {
    Cards reply;
    for (int64_t id = 1'000'000; id < 1'002'000; ++id)
        reply.cards[std::to_string(id)] = {
            id, id % 400 * 10, false,           40, 12345, 2, 5400, 980, 120, 3, 31, 52, 77, 5, 3, 12,
            14, 1.5,           "a line of text"};
    return engine::ToJson(reply);
}

void MapReply(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const std::string text = LargeReply();
    Clock::duration ours{}, bare{};
    for (auto _ : state) {
        const auto start = Clock::now();
        auto reply = engine::FromJson<Cards>(text);
        benchmark::DoNotOptimize(reply);
        const auto middle = Clock::now();
        static simdjson::dom::parser parser;
        benchmark::DoNotOptimize(parser.parse(text).error());
        ours += middle - start;
        bare += Clock::now() - middle;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["timesFloor"] = static_cast<double>(ours.count()) / static_cast<double>(bare.count());
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(MapReply)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
