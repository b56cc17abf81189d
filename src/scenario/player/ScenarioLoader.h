#pragma once

#include <functional>
#include <memory>
#include <string>

namespace pemmit::ABControl {
class AssetManager;
}

namespace pemmit::Scenario {

namespace Common {
class IAudioManager;
class IDataLoader;
}  // namespace Common

// Plays one story at a time, in the active scene.
struct ScenarioLoader {
    using Ended = std::function<void(const std::string& result)>;

    // `initializedCallback` runs at the word init_end. `endCallback` runs once, when the view is gone, with
    // the word behind `end` or "skip". Without `audio` and `loader` the built-in ones serve; `audio` and
    // `assetManager` must outlive the story. Throws DataError when the view's template is missing.
    static void ShowScenario(std::string scenarioData, ABControl::AssetManager* assetManager,
                             std::function<void()> initializedCallback, Ended endCallback,
                             Common::IAudioManager* audio, std::shared_ptr<Common::IDataLoader> loader);

    // What the latest ShowScenario was given.
    static const std::string& ScenarioFileData();
    static ABControl::AssetManager* AssetManager();
    // These call whoever waits, if anybody does.
    static void OnInitEnd();
    static void OnScriptFinish(const std::string& result);
};

}  // namespace pemmit::Scenario
