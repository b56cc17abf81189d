// A frame of a story in which three actors speak. The goal is a "timesFloor" of at most 1.3.

#include "bench/Frames.h"
#include "engine/draw/Screen.h"
#include "tests/scenario/Stage.h"

namespace {

void ThreeActorsSpeak(benchmark::State& state) {
    BareStage stage;
    const int height = static_cast<int>(state.range(0));
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Screen::Open(height * 1600 / 1080, height, "bench");
    stage.pane->OnBGHandle("bg/home", "place", 0, 0, 0, 1);
    float x = -480;
    for (const std::string name : {"chara01", "chara02", "chara03"}) {
        stage.pane->OnActorHandle(name, name, 0, std::exchange(x, x + 480), 0, 1, "");
        auto* const actor =
            dynamic_cast<pemmit::Scenario::Entity::ActorEntity*>(stage.pane->FindEntity(name));
        actor->Voice->Setup(name, 1, 0, false);
        actor->Voice->SetStopOtherPlay(false);
        stage.pane->OnMessageHandle(actor, "みんな", "道しるべに、もういちど灯をともしに行こう！", nullptr,
                                    nullptr);
    }
    stage.Pass(2);
    TimeFrames(state, [&] {
        stage.audio.loudness = std::fmod(stage.audio.loudness + 0.13f, 1.0f);
        stage.world.Frame(0.02);
    });
    engine::Screen::Close();
}

}  // namespace

// On the small screen the renderer has little to fill, so that the engine's own share shows.
BENCHMARK(ThreeActorsSpeak)
    ->ArgName("height")
    ->Arg(1080)
    ->Arg(108)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime();
