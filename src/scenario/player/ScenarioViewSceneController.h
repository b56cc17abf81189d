#pragma once

#include "assets/GameResourceVersion.h"
#include "screens/BackKeyLock.h"
#include "screens/SceneRootController.h"

// The screen of every story. It is handed a DownloadSetting: fetches the story's own files after asking,
// plays it, and goes on to the battle, to the next story of the album, or to the scene that the setting
// names.
class ScenarioViewSceneController : public N7::Scene::SceneRootController {
public:
    static constexpr const char* Opening = "ss001_m001_a";

    engine::Ref<engine::Node> loading;
    MEMBERS(ScenarioViewSceneController, SceneRootController, required(loading))

    void OnCreate() override;
    // Opened by itself, it plays the opening.
    void OnLoaded(const std::any& data) override;
    void OnDestroy() override;

private:
    using Version = GameResourceVersion::Entity;
    using Step = void (ScenarioViewSceneController::*)();

    // The album's record of the story; null when another screen asked for it.
    const std::shared_ptr<IADVData>& Book() const {
        return nextScenarioData ? nextScenarioData : downloadSetting.Book;
    }
    void SetSettingData();
    void CheckVersion();
    void VersionCheckEnd(const Version& local, const Version& server);
    void ListCheckEnd(int dlNum);
    float CalcDownloadSize() const;
    void DownloadDialog();
    void NextScenarioPlayDialog(Step callBack);
    void ExecuteDownload();
    void DownloadComplete();

    void ShowScenario();
    void SendWatchedAdv() const;
    void ScenarioInitCallback();
    void ScenarioEndCallback();
    void ReleaseScenario();

    void GoOn();
    void CheckNext();
    void ChangeToBattle();
    engine::Routine BattleTransition();
    void GotoNextScene();
    void ReturnPrevScene();
    void GoTo(const std::string& scene);
    void Leave(const std::string& scene);
    void CloseScenarioViewScene();

    void OnCallFailed(const ErrorInfo& error);
    void ListErrorDialog();
    void DisconnectHandler();
    void StorageErrorDialog();
    void LoadErrorDialog();
    void Choose(const std::string& title, const std::string& text, const char* yes, Step onYes,
                const char* no, Step onNo);
    std::function<void()> Later(Step step);

    DownloadSetting downloadSetting;             // its ScenarioID follows the chain
    std::shared_ptr<IADVData> nextScenarioData;  // null for the first story of the visit
    size_t nextScenarioIndex = 0;
    bool isPlaying = false;
    std::optional<N7::Utils::BackKeyLock> backKeyLock;
};
