// A frame of 2,000 interface nodes and 300 sprites beside its bare triangles: the same calls to the renderer,
// recorded once and played again. Needs no display.

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include "engine/base/Content.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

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

namespace {

using namespace engine;

struct Crowd {
    explicit Crowd(int height) {
        Content::SetRoots({"build/content", "content"});
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        Screen::Open(height * 1600 / 1080, height, "bench");
        CreateNode("Camera").Add<Camera>();
        Node& canvas = CreateNode("Canvas");
        canvas.Add<Canvas>();
        for (int i = 0; i < 1000; ++i) {
            Node& button = CreateNode("Button", &canvas);
            button.SetAnchoring({{0, 0}, {0, 0}, {0, 0}, Vec2(i % 40 * 40, i / 40 * 43), {38, 30}});
            button.Add<Image>().sprite = Sprite::Find("ui/button_small_blue");
            Node& label = CreateNode("Label", &button);
            label.FillParent();
            Text& text = label.Add<Text>();
            text.text = std::to_string(i);
            text.size = 14;
        }
        for (int i = 0; i < 300; ++i) {
            sprites.push_back(&CreateNode("Sprite"));
            sprites.back()->SetPosition(Vec3(i % 30 * 0.5f - 7, i / 30 - 5));
            sprites.back()->Add<SpriteRenderer>().sprite = Sprite::Find("ui/coin");
        }
    }
    World world;
    std::vector<Node*> sprites;
};

void Frame(benchmark::State& state) {
    Crowd crowd(static_cast<int>(state.range(0)));
    for (int i = 0; i < 3; ++i)
        crowd.world.Frame(0.02);
    const bool moves = state.range(1);
    for (auto _ : state) {
        if (moves)
            for (Node* sprite : crowd.sprites)
                sprite->SetPosition(sprite->Position() + Vec3(0.0001f, 0));
        crowd.world.Frame(0.02);
    }
    Screen::Close();
}

void BareTriangles(benchmark::State& state) {
    Crowd crowd(static_cast<int>(state.range(0)));
    for (int i = 0; i < 3; ++i)
        crowd.world.Frame(0.02);
    std::vector<Call> calls;
    recorded = &calls;
    crowd.world.Frame(0.02);
    recorded = nullptr;
    for (auto _ : state) {
        SDL_SetRenderDrawColor(calls.front().renderer, 0, 0, 0, 255);
        SDL_RenderClear(calls.front().renderer);
        for (const Call& call : calls) {
            SDL_SetTextureBlendMode(call.texture, call.blend);
            SDL_RenderGeometry(call.renderer, call.texture, call.corners.data(),
                               static_cast<int>(call.corners.size()), call.indices.data(),
                               static_cast<int>(call.indices.size()));
        }
        SDL_RenderPresent(calls.front().renderer);
    }
    state.counters["calls"] = static_cast<double>(calls.size());
    Screen::Close();
}

}  // namespace

// On the small screen the renderer has little to fill, so that the engine's own share shows.
BENCHMARK(BareTriangles)->ArgName("height")->Arg(1080)->Arg(108)->Unit(benchmark::kMicrosecond);
BENCHMARK(Frame)
    ->ArgNames({"height", "moving"})
    ->ArgsProduct({{1080, 108}, {0, 1}})
    ->Unit(benchmark::kMicrosecond);
