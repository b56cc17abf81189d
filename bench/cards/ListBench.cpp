// The list of cards with 2,000 of them beside that with 20: the longest frame while it opens, is sorted and
// scrolls. The goal is a "TimesFew" of at most 2, where no frame is shorter than a display would let it be;
// "WorkTimesFew" compares the bare work, most of which is making cells: 20 cards fill fewer than the list
// keeps. Frames are timed by the drawing thread's own clock, and each figure is the best of some visits, so
// that a busy machine tells little.

#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <map>

#include "data/master/MasterDataStore.h"
#include "engine/draw/Screen.h"
#include "play/Steps.h"

namespace {

using Longest = std::map<std::string, double>;  // milliseconds, by what the player does

constexpr int visits = 5;
constexpr double displayMilliseconds = 1000.0 / 60;
constexpr int64_t rows[] = {100010, 100020, 100040, 100050, 100090, 100100, 100110, 100150, 200030, 200060,
                            200070, 200130, 200140, 300010, 300040, 300080, 300120, 300130, 400020, 400030};

double ThreadMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

void Own(play::Client& client, int count) {
    N7::Data::MasterDataStore::Init(false);
    client.LocalServer()->Change([count](server::Game& game) {
        auto& owned = game.players.begin()->second.cards;
        for (int64_t id = std::ssize(owned) + 1; id <= count; ++id)
            owned[id] = N7::Data::CardData(id, rows[id % std::size(rows)], 1 + static_cast<int>(id % 13));
    });
}

Longest Visit(int count, bool drawn) {
    double start = 0, longest = 0;
    play::Client client({.hidden = true, .content = {BUILT_CONTENT, "content"}, .seed = 1});
    client.Settle();
    Own(client, count);
    play::Steps steps(client);
    steps.GoHome();
    steps.Run("tap Doors/Card");
    steps.Server("GET /my/accessories");
    if (drawn) {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        engine::Screen::Open(1600, 1080, "bench");
    }
    engine::World::Current().On(engine::Stage::EndOfFrame, [&] {
        const double now = ThreadMilliseconds();
        longest = std::max(longest, now - std::exchange(start, now));
    });
    Longest best;
    const auto time = [&](const std::string& what, const std::vector<std::string>& lines) {
        longest = 0;
        start = ThreadMilliseconds();
        for (const std::string& line : lines)
            steps.Run(line);
        best[what] = best.contains(what) ? std::min(best[what], longest) : longest;
    };
    for (int visit = 0; visit < visits; ++visit) {
        steps.Wait(0.5);
        time("open", {"tap Entries/List", "wait 1.5"});
        steps.See(std::to_string(count) + "/");
        time("sort", {"tap Menu/Order", "wait 0.1"});
        time("scroll", {"drag 800 850 800 300 0.15", "wait 0.4"});
        steps.Back();
        steps.Until("Entries/List");
    }
    return best;
}

void CardList(benchmark::State& state, bool drawn) {
    for (auto _ : state) {
        Longest few = Visit(20, drawn);
        for (const auto& [what, many] : Visit(2000, drawn)) {
            state.counters[what + "Ms"] = many;
            state.counters[what + "TimesFew"] =
                std::max(many, displayMilliseconds) / std::max(few[what], displayMilliseconds);
            state.counters[what + "WorkTimesFew"] = many / few[what];
        }
    }
}

BENCHMARK_CAPTURE(CardList, undrawn, false)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(CardList, drawn, true)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
