/*
 * Prepares one run of a story on its view, starts it and takes the view down at the end.
 * InitializeScenario starts a routine that waits until the canvas has been shown, makes a new
 * interpreter, ties it to audio, pane and script, and reports back; ScenarioLoader answers that
 * report with RunScenario. The end travels from the interpreter's onFinish through
 * ScenarioLoader::OnScriptFinish to CleanupScenario. In between, the reader's buttons act on the
 * interpreter's panes, while the modes in ScenarioConfig outlive the run and are restored at the
 * next start.
 */
#include "scenario/player/ScenarioController.h"

#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/controls/Control.h"
#include "engine/draw/Preload.h"
#include "engine/scene/Layout.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/DefaultDataLoader.h"
#include "scenario/player/MessageView.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/player/WindowTextView.h"
#include "scenario/script/TypeFactory.h"
#include "scenario/words/ScenarioInterpreter.h"

namespace pemmit::Scenario {

using Common::DataLoader;
using Common::ScenarioPane;

namespace {

// The pressed variant is loaded along with each sprite, so that the first touch of a button need
// not wait for it.
void PreloadAllIn(const engine::Node& layout) {
    for (const engine::Sprite& sprite : engine::SpritesIn(layout)) {
        engine::Preload(sprite);
        engine::Preload(engine::VariantOf(sprite, "_pressed"));
    }
}

// Scripts calculate the names of marks and wipes as they run, so all of them are made ready.
void PreloadEffects() {
    const std::filesystem::path templates = "templates";
    // Templates are named without their root and ending: templates/Scenario/A.xml is loaded as
    // Scenario/A.
    for (const std::filesystem::path file : engine::Content::List("templates/Scenario", ".xml"))
        PreloadAllIn(
            engine::LoadTemplate(file.lexically_relative(templates).replace_extension().generic_string()));
}

}  // namespace

// --- One run

void ScenarioController::OnEnable() {
    // The scale is taken once, when the canvas is first active; isShowed then lets Initialize go
    // on.
    if (isShowed || !baseCanvas->IsActive())
        return;
    ScenarioConfig::Instance()->CanvasScale = baseCanvas->node->Scale().x;
    isShowed = true;
}

void ScenarioController::InitializeScenario(std::function<void(bool)> onInitialized,
                                            std::shared_ptr<Common::IDataLoader> loader,
                                            Common::IAudioManager* audio) {
    if (debugLogView)
        engine::Destroy(debugLogView->node);
    if (debugLogButton)
        engine::Destroy(debugLogButton);
    Start(Initialize(std::move(onInitialized), std::move(loader), audio));
}

engine::Routine ScenarioController::Initialize(std::function<void(bool)> onInitialized,
                                               std::shared_ptr<Common::IDataLoader> loader,
                                               Common::IAudioManager* audio) {
    // At least one frame passes even if the view has been shown already.
    do
        co_await engine::NextFrame();
    while (!isShowed);

    RemakeInterpreter().Init();
    ip->SetAssetManager(ScenarioLoader::AssetManager());
    DataLoader::SetLoader(loader ? loader : std::make_shared<Common::DefaultDataLoader>());
    DataLoader::SetAssetManager(ScenarioLoader::AssetManager());
    // Connected before LoadText, so that nothing the interpreter reports while it takes the script
    // in is lost.
    ip->onFinish.Add(engine::WhenAlive(this, &ScenarioLoader::OnScriptFinish));
    ip->onError.Add(&engine::LogError);
    // Must come before SetUpDefaultPane, which hands the interpreter's audio to a newly made pane.
    if (audio)
        ChangeAudioManager(audio);
    SetUpDefaultPane();
    PreloadPictures();
    ip->LoadText(ScenarioLoader::ScenarioFileData());
    ip->SetUIController(this);
    if (IDebugLogView* log = DebugLog()) {
        log->ClearText();
        log->AddLogReceiver();
    }
    RestoreMode();
    // Comes last because the callback may start the script at once, and that needs everything
    // above.
    onInitialized(true);
}

ScenarioInterpreter& ScenarioController::RemakeInterpreter() {
    // A node that is set up again must not keep its former interpreter; `ip` moves on to the new
    // one.
    if (auto* old = node->Get<ScenarioInterpreter>())
        engine::Destroy(old);
    ip = &node->Add<ScenarioInterpreter>();
    return *ip;
}

// Its cameras stay off until the script has arranged the stage.
void ScenarioController::SetUpDefaultPane() {
    ScenarioPane::PaneOriginal() = paneOriginal;
    // A pane that the layout brings is kept; only without one is a pane made.
    if (!defaultPane)
        defaultPane = ScenarioPane::CreatePane(ScenarioConstant::PANE_NAME_DEFAULT, ip->Audio());
    ip->SetDefaultPane(defaultPane.get());
    ip->SetCurrentPane(defaultPane.get());
    defaultPane->SetActiveCamera(false);
}

// While the loading mark still shows: no frame of the story shall wait for a picture.
void ScenarioController::PreloadPictures() {
    // Reads the panels of the default pane further down, so SetUpDefaultPane has to run first.
    PreloadAllIn(*node);
    for (const engine::Sprite& panel : defaultPane->messageView->bgList)
        engine::Preload(panel);
    PreloadEffects();
}

void ScenarioController::RestoreMode() {
    const ScenarioConfig& config = *ScenarioConfig::Instance();
    // Dorama mode wins when both are set, as it switches auto mode on by itself.
    if (config.dorama)
        OnDoramaModeStart();
    else if (config.auto_)
        OnAutoModeStart();
}

void ScenarioController::RunScenario() {
    Pane().SetActive(true);
    ip->Run();
    // A short script can end within Run and take this view down with it; then there is nothing
    // left to wait for.
    if (IsAlive())
        Start(FinishAfterLastProcess());
}

engine::Routine ScenarioController::FinishAfterLastProcess() {
    // Serves the script that simply runs out of statements, with an empty result. If the story has
    // been finished by other means, ScenarioLoader has already given its callback away and ignores
    // this one.
    co_await engine::Until([this] { return !ip->IsRunning(); });
    ip->Finish("");
}

void ScenarioController::CleanupScenario() {
    DataLoader::ClearCache();
    // There is no interpreter yet if the view is closed before Initialize gets that far.
    if (ip)
        ip->Cleanup();
    // Last, because this controller sits on the node.
    engine::Destroy(node);
}

// Also for a story whose screen is left half way.
void ScenarioController::OnDestroy() {
    // The types and the stacked voices are shared beyond this view, so the next story would
    // otherwise start with those of this one.
    Tolvar::TypeFactory::ClearTypes();
    Common::MessageLog::stackVoiceDat().clear();
    if (IDebugLogView* log = DebugLog())
        log->RemoveLogReceiver();
}

void ScenarioController::ChangeAudioManager(Common::IAudioManager* dest) {
    ip->ChangeAudioManager(dest);
}

ScenarioPane& ScenarioController::Pane() const {
    return *ip->CurrentPane();
}

// --- The reader's buttons

void ScenarioController::OnOpenMenu() {
    menuButtons->SetActive(true);
    openMenuButton->SetActive(false);
}

void ScenarioController::OnHideMenu() {
    menuButtons->SetActive(false);
    openMenuButton->SetActive(true);
}

void ScenarioController::OnSkip() {
    if (ip)
        ip->Finish("skip");
}

// The view is there a frame before the script. A line behind a hidden window is never dismissed unread: the
// touch brings the window back.
void ScenarioController::OnNextAction() {
    if (!ip)
        return;
    ScenarioPane& pane = ip->ReadPane();
    if (pane.messageViewText->IsWaiting() && !pane.messageCanvas->IsShow())
        pane.SetActiveMessageWindow(true);
    else
        pane.OnNextAction();
}

void ScenarioController::OnToggleMessageWindow() {
    ip->ReadPane().OnToggleMessageWindow();
}

void ScenarioController::OnAutoModeStart() {
    ip->ReadPane().SetAutoMode(true);
    autoModeFinishButton->SetActive(true);
    // Auto mode is started from the menu, which closes with it.
    OnHideMenu();
}

void ScenarioController::OnAutoModeFinish() {
    ip->ReadPane().SetAutoMode(false);
    autoModeFinishButton->SetActive(false);
}

void ScenarioController::OnDoramaModeStart() {
    ScenarioConfig::Instance()->dorama = true;
    ip->ReadPane().SetActiveMessageWindow(false);
    ip->ReadPane().SetAutoMode(true);
    doramaModeFinishButton->SetActive(true);
    // Of the four buttons only doramaModeFinishButton stays, and IsDoramaMode reads the mode from
    // it.
    for (const auto& control : {autoModeFinishButton, menuButtons, openMenuButton})
        control->SetActive(false);
}

void ScenarioController::OnDoramaModeFinish() {
    ScenarioConfig::Instance()->dorama = false;
    ip->ReadPane().SetAutoMode(false);
    ip->ReadPane().BringBackMessageWindow();
    doramaModeFinishButton->SetActive(false);
    // Also brings openMenuButton back, which the start of the mode had hidden.
    OnHideMenu();
}

void ScenarioController::OnShowLogWindow() {
    ip->PauseProcess();
    // The window is filled anew from the pane's log at each opening; without clearing, earlier
    // lines would appear twice.
    messageLogView->ClearLog();
    for (const Common::MessageLog& line : Pane().messageLog)
        messageLogView->AddMessageLog(line);
    messageLogView->Show(true, [this] { ip->ResumeProcess(); });
}

// --- For developers

IDebugLogView* ScenarioController::DebugLog() const {
    // Null when there is no window or the component is of another kind, so callers test the
    // result.
    return dynamic_cast<IDebugLogView*>(debugLogView.get());
}

void ScenarioController::AddDebugLog(const std::string& text) {
    if (IDebugLogView* log = DebugLog())
        log->AddLineText(text, "white");
}

void ScenarioController::OnShowDebugLogWindow() {
    if (IDebugLogView* log = DebugLog())
        log->OnShow();
}

}  // namespace pemmit::Scenario

COMPONENT(pemmit::Scenario::ScenarioController)
