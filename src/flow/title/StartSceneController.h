#pragma once

#include "data/api/Account.h"
#include "data/api/Title.h"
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
    engine::Ref<engine::Node> cooperationButton;  // hidden until the server allows linking
    engine::Ref<engine::Node> uiloading;
    engine::Ref<engine::CanvasGroup> tapToStart;
    MEMBERS(StartSceneController, SceneRootController, applicationVersion, userIdArea, scaleDuration, subMenu,
            inheritedMenu, cooperationMenu, cooperationButton, uiloading, tapToStart)
    ACTIONS(OnPress, OpenSubMenu, OpenInheritedDialog, OpenCooperationDialog, OpenTermOfUse,
            GetUserGameDataFromJS)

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

private:
    using Failed = std::function<void(const ErrorInfo&)>;
    using Timeout = std::function<void(const std::function<void()>&)>;

    // --- Getting ready, and the session
    void PlayTitleSound();
    void ProcessRequirementVersion();
    void OnRequirementVersion(const N7::Entities::RequirementVersionEntity& reply);
    void LoadArticle();
    engine::Routine PushInit();
    engine::Routine OnGetIDFA();
    void IdentifyPlayer();
    void ProcessRegistrationsEntity();
    void ProcessSessionsEntity();
    void OnSession(const N7::Entities::SessionsEntity& session);
    void PrepareUserGameDataForVELK();
    void OnBackKey();

    // --- Terms, name, and into the game
    void ProgressTutorialProgressEntity();
    void ProgressRegulationEntity();
    void RegulationInfoSuccess(const N7::Entities::RegulationEntity& reply);
    void ShowAgreePopup();
    void OnAgreed();
    void ShowInputNamePopup();
    void CheckName(const std::string& inputText, Modal dialog);
    void ProcessProfileEntity(const std::string& nicname, Modal dialog);
    void ProfileUpdateSuccess();
    void GotoLogin();
    void EnterGame();

    // --- Menus
    void WireMenus();
    void Toggle(TitleMenu& menu);
    void Close(TitleMenu& menu);
    bool CloseOpenMenu();
    void OpenInformation();
    void OpenInquiry();
    void OpenCacheDeleteDialog();
    void InheritedCheck(const std::string& id, const std::string& pass);
    void InheritedRequest(const std::string& id, const std::string& pass);
    void OpenCooperationIssue();
    void OpenCooperationConfirm();
    void CooperationConfirm(const std::string& id, const std::string& pass);
    void CooperationExecute(const std::string& id, const std::string& pass);
    // The answer to a failed request of a menu: a box with the server's message, whose button closes the
    // menu.
    Failed FailureBox(std::string title, TitleMenu& menu);

    // Another account from now on.
    void TakeIdentity(const std::string& uuid, const std::string& userCode);

    // What follows a reply: only while the title is there, and an exception counts as a failure.
    template <class Next>
    auto Then(Next next) {
        return engine::WhenAlive(this,
                                 [this, next = std::move(next)](auto& reply) { Try([&] { next(reply); }); });
    }
    void Try(const std::function<void()>& step);
    static Modal CreateDialog(const std::string& templatePath);
    Failed OnError();
    Timeout OnTimeout();

    bool isWorking = false;
    bool prepareLoaded = false;
    int32_t currentRegulationVersion = 0;
};
