#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/Canvas.h"
#include "scenario/player/MessageLogView.h"
#include "scenario/stage/ScenarioPane.h"

namespace pemmit::Scenario {

class ScenarioInterpreter;
namespace Common {
class IDataLoader;
}

// A window that shows the statements as they run; the developers' tools bring one.
struct IDebugLogView {
    virtual ~IDebugLogView() = default;
    virtual void ClearText() = 0;
    virtual void OnShow() = 0;
    virtual void AddLineText(const std::string& text, const std::string& color) = 0;
    // Between these two the warnings and errors of the game's own log come into it too.
    virtual void AddLogReceiver() = 0;
    virtual void RemoveLogReceiver() = 0;
};

// The root of the view in which a story plays: sets one run up, takes it down, and serves the reader's
// buttons. ScenarioLoader makes it.
class ScenarioController : public engine::Component {
public:
    engine::Ref<engine::Node> uiView, openMenuButton, menuButtons;
    engine::Ref<Common::ScenarioPane> paneOriginal, defaultPane;
    engine::Ref<UI::MessageLogView> messageLogView;
    engine::Ref<engine::Node> autoModeFinishButton, doramaModeFinishButton;
    engine::Ref<engine::Canvas> baseCanvas;
    engine::Ref<engine::Component> debugLogView;  // an IDebugLogView
    engine::Ref<engine::Node> debugLogButton;
    MEMBERS(ScenarioController, Component,
            required(uiView, openMenuButton, menuButtons, paneOriginal, messageLogView, autoModeFinishButton,
                     doramaModeFinishButton, baseCanvas),
            defaultPane, debugLogView, debugLogButton)
    ACTIONS(OnOpenMenu, OnHideMenu, OnSkip, OnAutoModeStart, OnAutoModeFinish, OnToggleMessageWindow,
            OnShowLogWindow, OnNextAction, OnDoramaModeStart, OnDoramaModeFinish, OnShowDebugLogWindow)

    void InitializeScenario(std::function<void(bool)> onInitialized,
                            std::shared_ptr<Common::IDataLoader> loader, Common::IAudioManager* audio);
    void RunScenario();
    // Ends the view.
    void CleanupScenario();
    void ChangeAudioManager(Common::IAudioManager* dest);

    void SetActiveUIMenu(bool flg) { uiView->SetActive(flg); }
    bool IsDoramaMode() const { return doramaModeFinishButton->IsActive(); }
    void AddDebugLog(const std::string& text);
    void OnShowDebugLogWindow();

    void OnOpenMenu();
    void OnHideMenu();
    void OnSkip();
    void OnAutoModeStart();
    void OnAutoModeFinish();
    void OnToggleMessageWindow();
    void OnShowLogWindow();
    void OnNextAction();
    void OnDoramaModeStart();
    void OnDoramaModeFinish();

    void OnEnable() override;
    void OnDestroy() override;

private:
    engine::Routine Initialize(std::function<void(bool)> onInitialized,
                               std::shared_ptr<Common::IDataLoader> loader, Common::IAudioManager* audio);
    engine::Routine FinishAfterLastProcess();
    ScenarioInterpreter& RemakeInterpreter();
    void SetUpDefaultPane();
    void PreloadPictures();
    void RestoreMode();
    Common::ScenarioPane& Pane() const;
    IDebugLogView* DebugLog() const;

    engine::Ref<ScenarioInterpreter> ip;
    bool isShowed = false;
};

}  // namespace pemmit::Scenario
