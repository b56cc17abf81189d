#pragma once

#include "scenario/script/Interpreter.h"
#include "scenario/stage/ScenarioPane.h"

namespace pemmit::ABControl {
class AssetManager;
}

namespace pemmit::Scenario {

class ScenarioController;

// Runs a story: the language, with the panes, the sound and the view that its words act on. The host calls,
// in this order: Init, SetAssetManager, ChangeAudioManager, SetDefaultPane, SetCurrentPane, LoadText,
// SetUIController, Run, Cleanup.
class ScenarioInterpreter : public Tolvar::Interpreter {
public:
    void InitExt() override;
    void SetAssetManager(ABControl::AssetManager* manager) { _assetManager = manager; }
    void ChangeAudioManager(Common::IAudioManager* dest);
    void SetDefaultPane(Common::ScenarioPane* defaultPane);
    void SetCurrentPane(Common::ScenarioPane* chosen);
    void SetUIController(ScenarioController* ctrl);
    // Silences the story and deletes its panes.
    void Cleanup();

    Common::IAudioManager* Audio() const { return _audio; }
    const engine::Ref<Common::ScenarioPane>& CurrentPane() const { return currentPane; }

private:
    engine::Ref<Common::ScenarioPane> currentPane;
    std::map<std::string, engine::Ref<Common::ScenarioPane>> pane;
    Common::IAudioManager* _audio = nullptr;
    ABControl::AssetManager* _assetManager = nullptr;
    engine::Ref<ScenarioController> _uiCtrl;
};

}  // namespace pemmit::Scenario
