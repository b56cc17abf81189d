#pragma once

// Frames beside their bare triangles: the same calls to the renderer, recorded and played again. Needs
// no display. For one source of a program only: it stands before the library's own function.

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include <chrono>
#include <functional>
#include <vector>

namespace {

struct Call {
    SDL_Renderer* renderer;
    SDL_Texture* texture;
    SDL_BlendMode blend;
    std::vector<SDL_Vertex> corners;
    std::vector<int> indices;
};
std::vector<Call>* recorded = nullptr;

}  // namespace

// Stands before the library's own, to see what the engine draws.
extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* corners,
                                  int cornerCount, const int* indices, int indexCount) {
    static const auto draw =
        reinterpret_cast<decltype(&SDL_RenderGeometry)>(dlsym(RTLD_NEXT, "SDL_RenderGeometry"));
    if (recorded) {
        SDL_BlendMode blend;
        SDL_GetTextureBlendMode(texture, &blend);
        recorded->push_back(
            {renderer, texture, blend, {corners, corners + cornerCount}, {indices, indices + indexCount}});
    }
    return draw(renderer, texture, corners, cornerCount, indices, indexCount);
}

// A software renderer puts its work off: a picture is finished when somebody looks at it.
inline void Finish(SDL_Renderer* renderer) {
    const SDL_Rect corner{0, 0, 1, 1};
    uint32_t pixel;
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

// Times a frame and the triangles of the one before it in turns, so that both meet the same machine, and
// reports "timesFloor".
inline void TimeFrames(benchmark::State& state, const std::function<void()>& frame) {
    using Clock = std::chrono::steady_clock;
    for (int i = 0; i < 3; ++i)
        frame();
    std::vector<Call> calls;
    Clock::duration ours{}, bare{};
    for (auto _ : state) {
        calls.clear();
        recorded = &calls;
        frame();
        recorded = nullptr;
        SDL_Renderer* const renderer = calls.front().renderer;
        Finish(renderer);
        const auto start = Clock::now();
        frame();
        Finish(renderer);
        const auto middle = Clock::now();
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (const Call& call : calls) {
            SDL_SetTextureBlendMode(call.texture, call.blend);
            SDL_RenderGeometry(renderer, call.texture, call.corners.data(),
                               static_cast<int>(call.corners.size()), call.indices.data(),
                               static_cast<int>(call.indices.size()));
        }
        SDL_RenderPresent(renderer);
        Finish(renderer);
        ours += middle - start;
        bare += Clock::now() - middle;
        state.SetIterationTime(std::chrono::duration<double>(middle - start).count());
    }
    state.counters["calls"] = static_cast<double>(calls.size());
    state.counters["timesFloor"] = static_cast<double>(ours.count()) / static_cast<double>(bare.count());
}
