#pragma once

#include "engine/draw/Text.h"
#include "flow/title/TitleMenus.h"
#include "screens/SceneRootController.h"
#include "ui/dialogs/ModalObject.h"

// The title: makes the game ready, lets the player in, and offers what must work before that. The whole way
// from a tap to the game is one piece of work; while it lasts, the tap prompt is gone and taps do nothing.
class StartSceneController : public N7::Scene::SceneRootController {
public:
    engine::Ref<engine::Text> applicationVersion;
    engine::Ref<engine::Text> userIdArea;  // the player's public code
    float scaleDuration = 0.2f;            // seconds in which a menu unfolds
    engine::Ref<TitleSubMenu> subMenu;
    engine::Ref<InheritedMenu> inheritedMenu;
    engine::Ref<CooperationMenu> cooperationMenu;
    engine::Ref<engine::Node> cooperationButton;        // hidden until the server allows linking
    engine::Ref<engine::Node> androidAchivementButton;  // only on devices with game services
    engine::Ref<engine::Node> uiloading;
    engine::Ref<engine::CanvasGroup> tapToStart;
    MEMBERS(StartSceneController, SceneRootController, scaleDuration, cooperationButton,
            androidAchivementButton,
            required(applicationVersion, userIdArea, subMenu, inheritedMenu, cooperationMenu, uiloading,
                     tapToStart))
    ACTIONS(OnPress, OpenSubMenu, OpenInheritedDialog, OpenCooperationDialog, OpenTermOfUse,
            OnClickAchivement, GetUserGameDataFromJS)

    // The home screen greets a player who comes from the title, and sets it back.
    static bool& IsFirst();

    void OnCreate() override;
    void OnStart() override;
    void ShowLoading() override;
    void HideLoding() override;

    void OnPress();
    // The hosting page's answer: "uuid,user code".
    void GetUserGameDataFromJS(const std::string& data);

    void OpenSubMenu() { Toggle(*subMenu); }
    void OpenInheritedDialog() { Toggle(*inheritedMenu); }
    void OpenCooperationDialog() { Toggle(*cooperationMenu); }
    void OpenTermOfUse();
    void OnClickAchivement();  // signs in to the device's game services, or out

private:
    // One stretch of the way into the game, under the title's own sign of waiting. An exception ends it like
    // a failed call.
    engine::Routine Work(engine::Routine steps);

    // --- Getting ready, and the session
    void PlayTitleSound();
    engine::Routine ProcessRequirementVersion();
    engine::Routine LoadArticle();
    engine::Routine PushInit();
    engine::Routine OnGetIDFA();
    engine::Routine ProcessRegistrationsEntity();
    engine::Routine StartAnew(std::string reason);  // if the player agrees
    engine::Routine Register();
    engine::Routine FinishMove();
    pemmit::Network::APIClient::Failed OnRefusedLogin(std::function<engine::Routine()> ifUnknown);
    engine::Routine ProcessSessionsEntity();
    engine::Routine LogInAs(std::string uuid, std::string userCode);
    void PrepareUserGameDataForVELK();
    void OnBackKey();

    // --- Terms, name, and into the game
    engine::Routine ProgressTutorialProgressEntity();
    engine::Routine ProgressRegulationEntity();
    engine::Routine ShowAgreePopup(int32_t version);
    engine::Routine ShowInputNamePopup();
    engine::Routine CheckName(std::string inputText, Modal dialog);
    engine::Routine ProcessProfileEntity(std::string nicname, Modal dialog);
    engine::Routine ProfileUpdateSuccess();
    engine::Routine GotoLogin();
    void EnterGame();

    // --- Menus
    void WireMenus();
    void Toggle(TitleMenu& menu);
    bool CloseOpenMenus();

    // For operations that answer by callbacks.
    pemmit::Network::APIClient::Failed OnError();

    bool isWorking = false;
    bool prepareLoaded = false;
};
