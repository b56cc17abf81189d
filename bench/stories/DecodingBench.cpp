// Reads every story in a small window, with looks into its backlog, and counts the pictures
// that are decoded after init_end. The goal is a "decoded" of 0.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "assets/GameResourceVersion.h"
#include "bench/Decodes.h"
#include "engine/draw/Screen.h"
#include "play/Steps.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/ScenarioViewSceneController.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace {

using namespace pemmit::Scenario;

// It leaves pictures out of its preload on purpose.
constexpr std::string_view DevelopersStory = "dv001_m001_a";

// On the loading mark, which init_end takes away.
struct CountFromZero : engine::Component {
    void OnDisable() override { decoded = 0; }
};

// Taps through the story, and gives the number of its late pictures.
int Read(const std::string& id, play::Client& client, play::Steps& steps) {
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::ScenarioDownload, {},
                                              DownloadSetting{.ScenarioID = id}, false);
    steps.Press("OK");
    engine::Find<ScenarioViewSceneController>()->loading->Add<CountFromZero>();
    steps.UntilGone("Loading/Mark");
    const engine::Ref<ScenarioController> view = engine::Find<ScenarioController>();
    view->OnOpenMenu();
    int late = 0;
    for (int tap = 1; view; ++tap) {
        if (tap % 20 == 0) {
            view->OnShowLogWindow();
            client.Frame();
            view->messageLogView->OnClose();
        }
        late = decoded;
        view->OnNextAction();
        client.Frame(0.2);
    }
    steps.Scene("HomeScene");
    return late;
}

void LateDecodes(benchmark::State& state) {
    play::Client client({.hidden = true, .content = {BUILT_CONTENT, "content"}, .seed = 1});
    client.Settle();
    play::Steps steps(client);
    steps.GoHome();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::Screen::Open(400, 270, "bench");
    std::string late;  // the stories it happens in
    for (auto _ : state)
        for (const auto& folder : std::filesystem::directory_iterator("content/stories"))
            if (const std::string id = folder.path().filename(); id != DevelopersStory) {
                const int decodes = Read(id, client, steps);
                state.counters["decoded"] += decodes;
                if (decodes > 0)
                    late += id + " ";
                ++state.counters["stories"].value;
            }
    state.SetLabel(late);
}

BENCHMARK(LateDecodes)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
