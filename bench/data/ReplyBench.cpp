// Maps the reply of 2,000 cards onto its class and parses the same text with nothing done to it, in turns.
// The goal is a "timesFloor" of at most 2.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include <chrono>

#include "data/api/Cards.h"
#include "engine/base/Json.h"

namespace {

using Cards = N7::Entities::CardsEntity;

// Builds the text of 2,000 cards, keyed by their ids. Each card goes through text into a general
// Json value, because only there can its members be listed and put in another order. Reversed, the
// keys arrive against the order in which the class writes them.
std::string LargeReply(bool isReversed) {
    engine::Json reply;
    for (int64_t id = 1'000'000; id < 1'002'000; ++id) {
        N7::Data::CardData card;
        card.id = id;
        // 400 different values, each shared by five cards: id 1,000,399 gives 103,990, and the
        // next id starts again at 100,000.
        card.master_id = 100'000 + id % 400 * 10;
        card.level = 40;
        card.exp = 12345;
        card.hit_point = 5400;
        card.attack = 980;
        const auto written = engine::FromJson<engine::Json>(engine::ToJson(card));
        std::vector members(written.Entries().begin(), written.Entries().end());
        if (isReversed)
            std::ranges::reverse(members);
        for (const auto& [key, value] : members)
            reply["cards"][std::to_string(id)][key] = value;
    }
    return engine::ToJson(reply);
}

void MapReply(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const std::string text = LargeReply(state.range(0));
    Clock::duration ours{}, bare{};
    for (auto _ : state) {
        const auto start = Clock::now();
        auto reply = engine::FromJson<Cards>(text);
        benchmark::DoNotOptimize(reply);
        const auto middle = Clock::now();
        // Kept from turn to turn, so that the floor reuses the parser's buffers and does not pay
        // for them each time.
        static simdjson::dom::parser parser;
        benchmark::DoNotOptimize(parser.parse(text).error());
        ours += middle - start;
        bare += Clock::now() - middle;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["timesFloor"] = static_cast<double>(ours.count()) / static_cast<double>(bare.count());
    // The rate follows from the manual time, so it tells of the mapping alone, though the text is
    // read twice a turn.
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(MapReply)->ArgName("keysReversed")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
