/*
 * Stands between the game and the view of a story, with the script, the assets and the callbacks
 * of the latest run in one shared record. ShowScenario fills it, makes the view from its template
 * and has the story run once the view is ready. The controller fetches script and assets from here
 * and reports the end through OnScriptFinish.
 */
#include "scenario/player/ScenarioLoader.h"

#include "engine/scene/Layout.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"

namespace pemmit::Scenario {
namespace {

struct Run {
    std::string script;
    ABControl::AssetManager* assets = nullptr;
    Callback initEnd;
    ScenarioLoader::Ended scriptFinish;
};
engine::Global<Run> run;

}  // namespace

void ScenarioLoader::ShowScenario(std::string scenarioData, ABControl::AssetManager* assetManager,
                                  std::function<void()> initializedCallback, Ended endCallback,
                                  Common::IAudioManager* audio, std::shared_ptr<Common::IDataLoader> loader) {
    run->script = std::move(scenarioData);
    run->assets = assetManager;
    const std::string& path = ScenarioConfig::Instance()->ScenarioViewTemplatePath;
    const engine::Node* original = engine::FindTemplate(path);
    if (!original)
        throw engine::DataError("Not Found ScenarioViewPrefab: " + path);
    const engine::Ref<ScenarioController> view = engine::Instantiate(*original).Get<ScenarioController>();
    // The view is taken down first, so `endCallback` can start another story.
    run->scriptFinish = [view, endCallback = std::move(endCallback)](const std::string& result) {
        view->CleanupScenario();
        if (endCallback)
            endCallback(result);
    };
    run->initEnd = std::move(initializedCallback);
    view->InitializeScenario([view](bool) { view->RunScenario(); }, std::move(loader), audio);
}

const std::string& ScenarioLoader::ScenarioFileData() {
    return run->script;
}

ABControl::AssetManager* ScenarioLoader::AssetManager() {
    return run->assets;
}

void ScenarioLoader::OnInitEnd() {
    Call(run->initEnd);
}

void ScenarioLoader::OnScriptFinish(const std::string& result) {
    // Taken out before the call: a second report finds nothing, and a story started inside the
    // callback keeps its own entry.
    if (const Ended finish = std::exchange(run->scriptFinish, {}))
        finish(result);
}

}  // namespace pemmit::Scenario
