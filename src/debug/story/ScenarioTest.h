#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/controls/Dropdown.h"
#include "engine/controls/InputField.h"
#include "engine/draw/Canvas.h"

namespace pemmit::ABControl {
class AssetManager;
}

namespace pemmit::Scenario {

// Plays scripts straight from a developers' bundle, without the game's download and story screens.
class ScenarioTest : public engine::Component {
public:
    static constexpr const char* developmentABName = "scenario_dev";

    engine::Ref<engine::Canvas> loadingCanvas;
    std::string assetName;  // the bundle of the script buttons
    engine::Ref<engine::InputField> idInput;
    engine::Ref<engine::Dropdown> idSelect;
    std::vector<std::string> scenarioIdList;
    MEMBERS(ScenarioTest, Component, required(loadingCanvas, assetName, idInput, idSelect, scenarioIdList))
    ACTIONS(OnTap, OnLoadByIDInput, OnLoadByIDSelect, OnClear)

    void OnTap(const std::string& scriptName);  // ignored while an earlier one loads
    void OnLoadByIDInput();
    void OnLoadByIDSelect();
    void OnClear();

    void ShowScenario(const std::string& id);
    // Ends a story that is still running. A script that can't be loaded is told of in a dialog.
    void ShowScenario(const std::string& assetBundleName, const std::string& scriptName);

    const ABControl::AssetManager* Manager() const { return manager.get(); }  // of the latest load

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Routine LoadAndPlay(std::string bundle, std::string scriptName);
    void ScenarioInitCallback();
    void ScenarioEndCallback();
    void EndLoading();

    bool nowLoading = false;
    std::shared_ptr<ABControl::AssetManager> manager;
};

}  // namespace pemmit::Scenario
