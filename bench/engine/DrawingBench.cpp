// A frame of 2,000 interface nodes and 300 sprites. The goal is a "timesFloor" of at most 1.3.

#include "bench/Frames.h"
#include "engine/base/Content.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"

namespace {

using namespace engine;

// The scene: 1,000 buttons with a label each make the 2,000 interface nodes. The world is a
// member, so it exists before the constructor's body creates nodes.
struct Crowd {
    explicit Crowd(int height) {
        Content::SetRoots({BUILT_CONTENT, "content"});
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        // Multiplied before it is divided, to stay in whole numbers: height 108 gives a width of
        // 160.
        Screen::Open(height * 1600 / 1080, height, "bench");
        CreateNode("Camera").Add<Camera>();
        Node& canvas = CreateNode("Canvas");
        canvas.Add<Canvas>();
        for (int i = 0; i < 1000; ++i) {
            Node& button = CreateNode("Button", &canvas);
            // 40 columns and 25 rows: button 999 stands at 1560, 1032. At 38 by 30 they do not
            // overlap.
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
            // 30 columns and 10 rows about the middle: sprite 299 stands at 7.5, 4.
            sprites.back()->SetPosition(Vec3(i % 30 * 0.5f - 7, i / 30 - 5));
            sprites.back()->Add<SpriteRenderer>().sprite = Sprite::Find("ui/coin");
        }
    }
    World world;
    std::vector<Node*> sprites;
};

void Frame(benchmark::State& state) {
    Crowd crowd(static_cast<int>(state.range(0)));
    const bool moves = state.range(1);
    TimeFrames(state, [&] {
        // A tiny step changes every position in each frame, yet leaves the picture nearly the
        // same: 10,000 frames move a sprite by about one unit.
        if (moves)
            for (Node* sprite : crowd.sprites)
                sprite->SetPosition(sprite->Position() + Vec3(0.0001f, 0));
        crowd.world.Frame(0.02);
    });
    Screen::Close();
}

}  // namespace

// On the small screen the renderer has little to fill, so that the engine's own share shows.
BENCHMARK(Frame)
    ->ArgNames({"height", "moving"})
    ->ArgsProduct({{1080, 108}, {0, 1}})
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime();
