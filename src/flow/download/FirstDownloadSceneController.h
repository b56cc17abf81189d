#pragma once

#include <map>

#include "assets/GameResourceVersion.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "screens/SceneRootController.h"

// The screen that brings both shared sets up to date: asks first, shows how far it is, and goes on into the
// game. Every failure offers another try or the way back.
class FirstDownloadSceneController : public N7::Scene::SceneRootController {
public:
    engine::Ref<engine::Image> dataCountBar;  // files done
    engine::Ref<engine::Text> dataCountText;
    engine::Ref<engine::Image> progressBar;  // the file on its way
    engine::Ref<engine::Text> progressText;
    MEMBERS(FirstDownloadSceneController, SceneRootController, dataCountBar, dataCountText, progressBar,
            progressText)

    void OnCreate() override;
    void OnDestroy() override;
    void OnLoaded(const std::any& data) override;  // a DownloadSetting

    // As players read it: in megabytes, cut off after hundredths, and never nothing.
    static std::string SizeText(int64_t bytes);

private:
    // The files of one set.
    struct DonlowadState {
        int downloadTargetNum = 0, downloadEndNum = 0;
    };

    void InitializeProgress();
    engine::Routine CalcFileSizeProgressDownload();
    engine::Routine ProgressDownload();
    // After a failure these two open its dialog and never end: a retry stops them.
    engine::Routine ResourceVersionCheck();
    engine::Routine DownLoadResource();
    int64_t NeededMB();
    void CheckSet(ResourceType set, const engine::Resumer& checked);
    void OnVersionFailed(const ErrorInfo& error);
    void DownloadSet(ResourceType set, const engine::Resumer& complete);
    void CancelDownloads();
    void UpdateProgress();
    void ProgressCallback(float progress);
    void DownloadComplete();
    void ProgressLoginBonusEntity();
    static void ChangeScene(const std::string& scene, bool addHistory);

    void DisconnectHandler();
    void OpenErrorPopup();
    void OpenIOErrorPopup();
    void AskForRetry(const char* title, const char* message, const char* yes, const char* no);
    void ReDownload();
    void ReturnSplash();

    DownloadSetting downloadSetting;
    engine::RoutineRef downlowdRoutine;
    std::map<ResourceType, DonlowadState> states;
};
