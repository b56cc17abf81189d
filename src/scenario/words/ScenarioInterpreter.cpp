#include "scenario/words/ScenarioInterpreter.h"

#include "scenario/player/AudioManager.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/script/TypeFactory.h"

namespace pemmit::Scenario {

void ScenarioInterpreter::InitExt() {
    if (!_audio)
        ChangeAudioManager(Common::AudioManager::Instance().get());
    Tolvar::TypeFactory::AddTypes<testclass>("testclass");
}

void ScenarioInterpreter::ChangeAudioManager(Common::IAudioManager* dest) {
    _audio = dest;
    _audio->InitializeExt();
}

void ScenarioInterpreter::SetDefaultPane(Common::ScenarioPane* defaultPane) {
    pane[ScenarioConstant::PANE_NAME_DEFAULT] = defaultPane;
    defaultPane->SetupOrder(0);
}

void ScenarioInterpreter::SetCurrentPane(Common::ScenarioPane* chosen) {
    if (currentPane)
        currentPane->Current = false;
    currentPane = chosen;
    currentPane->Current = true;
}

void ScenarioInterpreter::SetUIController(ScenarioController* ctrl) {
    _uiCtrl = ctrl;
    onProcess.Add([this](int ptr) { _uiCtrl->AddDebugLog(ToString(ptr)); });
}

void ScenarioInterpreter::Cleanup() {
    _audio->Cleanup();
    for (const auto& [name, each] : std::exchange(pane, {}))
        if (each)
            each->Delete();
    Tolvar::TypeFactory::ClearTypes();
}

}  // namespace pemmit::Scenario
