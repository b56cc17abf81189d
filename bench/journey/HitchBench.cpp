// Plays scripts in a window, at sixty frames a second, and looks for frames that stall. The goal is a
// "longestByMedian" of at most 2. "ownByMedian" leaves out the wait for the renderer to finish the picture,
// which without a graphics card is long and uneven. "decodedWhileDrawing": pictures that no worker had got
// to.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "bench/Decodes.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "play/Steps.h"

namespace {

using Clock = std::chrono::steady_clock;

struct Frames {
    std::vector<double> whole;  // milliseconds, none shorter than a display would let it be
    double longestOwn = 0;
};

void TimeEachFrame(Frames& frames) {
    static Clock::time_point start;
    const auto passed = [] {
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    };
    engine::World::Current().On(engine::Stage::Input, [] { start = Clock::now(); });
    engine::World::Current().On(engine::Stage::EndOfFrame, [&frames, passed] {
        frames.longestOwn = std::max(frames.longestOwn, passed());
        engine::Device::Current()->Read({1, 1});  // a frame ends when its picture is finished
        std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
        frames.whole.push_back(passed());
    });
}

void Journey(benchmark::State& state, const std::string& script) {
    play::Client client({.hidden = true, .content = {BUILT_CONTENT, "content"}, .seed = 1});
    client.Settle();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Screen::Open(1600, 1080, "bench");
    play::Steps steps(client);
    Frames timed;
    TimeEachFrame(timed);
    client.Open("SplashScene");
    steps.Wait(1);
    timed = {};  // the first picture has its own goal
    decodedWhileDrawing = 0;
    for (auto _ : state) {
        steps.GoHome();
        if (steps.RunFile(".ci/scripts/" + script + ".txt") != 0)
            return state.SkipWithError("the script failed");
    }
    std::vector<double>& frames = timed.whole;
    std::ranges::sort(frames);
    const double median = frames[frames.size() / 2];
    state.counters["frames"] = static_cast<double>(frames.size());
    state.counters["medianMs"] = median;
    state.counters["longestByMedian"] = frames.back() / median;
    state.counters["ownByMedian"] = timed.longestOwn / median;
    state.counters["overTwice"] =
        static_cast<double>(frames.end() - std::ranges::upper_bound(frames, 2 * median));
    state.counters["decodedWhileDrawing"] = decodedWhileDrawing;
}

// The goal: half a second from the start, local server included, to the first picture in a window.
void FirstPicture(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    for (auto _ : state) {
        const auto start = Clock::now();
        play::Client client({.hidden = true, .content = {BUILT_CONTENT, "content"}, .seed = 1});
        engine::Screen::Open(1600, 1080, "bench");
        client.Open("SplashScene");
        client.Frame();
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
    }
}

BENCHMARK(FirstPicture)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Journey, map, "map")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Journey, growth, "growth")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Journey, gacha, "gacha")->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
