// Plays scripts in a window, at sixty frames a second, and looks for frames that stall. The goal is an
// "overTwice" of 0: no frame takes over twice the median by the program's own work. That is the processor
// time of the thread that draws and, where there is no graphics card, of those that finish its picture side
// by side. "stalled" counts the frames that took as long without such work. On a busy machine they say
// nothing; on a quiet one somebody waited for a file, a lock or the renderer, and 0 is the goal as well. The
// label names the scene of each frame over twice. "decodedWhileDrawing": pictures that no worker had got to.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <map>
#include <thread>

#include "assets/Reading.h"
#include "bench/Decodes.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "play/Steps.h"

namespace {

using Clock = std::chrono::steady_clock;

constexpr double shortest = 1000.0 / 60;  // milliseconds: no display shows more

double MillisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The processor time, since the last question, of the thread that asks, and the share of each that helps it.
class Work {
public:
    Work() {
        for (const auto& task : std::filesystem::directory_iterator("/proc/self/task")) {
            std::string name;
            std::getline(std::ifstream(task.path() / "comm"), name);
            if (name.find("pipe-") != name.npos)
                helpers[task.path() / "schedstat"] = 0;
        }
    }

    double Milliseconds() {
        double shared = 0;
        for (auto& [file, last] : helpers) {
            double nanoseconds = 0;
            std::ifstream(file) >> nanoseconds;
            shared += (nanoseconds - std::exchange(last, nanoseconds)) / static_cast<double>(helpers.size());
        }
        timespec now;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        const double used = static_cast<double>(now.tv_sec) * 1e9 + static_cast<double>(now.tv_nsec);
        return (used - std::exchange(own, used) + shared) / 1e6;
    }

private:
    double own = 0;
    std::map<std::filesystem::path, double> helpers;
};

struct Frame {
    double whole, work;  // milliseconds
    std::string scene;

    double Made() const { return std::clamp(work, shortest, whole); }
};

void TimeEachFrame(std::vector<Frame>& frames) {
    static Clock::time_point start;
    const auto work = std::make_shared<Work>();
    engine::World::Current().On(engine::Stage::Input, [work] {
        N7::Download::Reading::patience = {};  // a player's game runs on while files are read
        work->Milliseconds();
        start = Clock::now();
    });
    engine::World::Current().On(engine::Stage::EndOfFrame, [&frames, work] {
        engine::Device::Current()->Read({1, 1});  // a frame ends when its picture is finished
        const double whole = std::max(MillisecondsSince(start), shortest);
        frames.push_back({whole, work->Milliseconds(), engine::Scenes::Active()->name});
        std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
    });
}

void Report(benchmark::State& state, const std::vector<Frame>& frames) {
    std::vector<double> made;
    for (const Frame& frame : frames)
        made.push_back(frame.Made());
    std::ranges::sort(made);
    const double median = made[made.size() / 2];
    int over = 0, stalled = 0;
    std::string label;
    for (const Frame& frame : frames)
        if (frame.Made() > 2 * median) {
            ++over;
            label += frame.scene + " " + std::to_string(std::lround(frame.Made())) + " ms  ";
        } else if (frame.whole > 2 * median) {
            ++stalled;
        }
    state.SetLabel(label);
    state.counters["frames"] = static_cast<double>(frames.size());
    state.counters["medianMs"] = median;
    state.counters["longestByMedian"] = made.back() / median;
    state.counters["overTwice"] = over;
    state.counters["stalled"] = stalled;
    state.counters["decodedWhileDrawing"] = decodedWhileDrawing;
}

void Journey(benchmark::State& state, const std::string& script) {
    play::Client client({.hidden = true, .content = {BUILT_CONTENT, "content"}, .seed = 1});
    client.Settle();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Screen::Open(1600, 1080, "bench");
    play::Steps steps(client);
    std::vector<Frame> frames;
    TimeEachFrame(frames);
    client.Open("SplashScene");
    steps.Wait(1);
    frames.clear();  // the first picture has its own goal
    decodedWhileDrawing = 0;
    for (auto _ : state) {
        steps.GoHome();
        if (steps.RunFile(".ci/scripts/" + script + ".txt") != 0)
            return state.SkipWithError("the script failed");
    }
    Report(state, frames);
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
