/*
 * Clears a finished battle away and sends the player on. OnLoaded starts GoOn with the handed
 * destination; after a pause, GoOn either lets the tutorial choose the next scene or unpacks the
 * destination for MoveScene. MoveScene takes over the battle's result, rebuilds the history, frees
 * the battle's resources and then loads the scene. AfterVictory merely works out a destination, so
 * the win screen can call it ahead of the load.
 */
#include "features/quests/result/BattleTerminatorSceneCtlr.h"

#include "app/device/Device.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/GameResourceVersion.h"
#include "assets/ResourceController.h"
#include "assets/SoundUtil.h"
#include "battle/views/widgets/DamageCounter.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Time.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Scene;
using N7::Data::DataStore;
using namespace N7::Sound;
using N7::Tutorial::TutorialRootController;

namespace Battle::BattleResult {

COMPONENT(BattleTerminatorSceneCtlr)

void RestoreSurroundings() {
    SupportSafeArea::SetBackground(false);
    if (const auto* header = HeaderManager::Instance())
        header->GetOutOfView().ToDefault(0);
}

void BattleTerminatorSceneCtlr::OnLoaded(const std::any& data) {
    RestoreSurroundings();
    SceneRootController::OnLoaded(data);
    // Whoever left this screen early would keep the battle's sounds and speed.
    backKeyLock.emplace();
    Start(GoOn(data));
}

// Takes the destination by value: the routine goes on after OnLoaded has returned, when a
// reference might no longer hold. It may also be replaced below.
engine::Routine BattleTerminatorSceneCtlr::GoOn(std::any destination) {
    // Counted in real seconds, because the battle's time scale is reset later, in
    // TernimateBattleResources.
    co_await engine::RealSeconds{3};
    // However a rematch has ended, the victory before it still has its story to tell.
    if (DataStore::StoryResultData())
        if (const auto* path = Handed<std::string, SceneData>(destination))
            destination = AfterVictory(std::string(*path));
    // In the tutorial the handed destination is ignored. MoveScene is not called on this branch,
    // so the resources are freed here.
    if (TutorialRootController::Tutee()) {
        TernimateBattleResources();
        TutorialRootController::Instance()->ProcessUpdateState(
            N7::Tutorial::TutorialState::Battle1_Terminator);
        TutorialRootController::Instance()->MoveTo();
    } else if (const auto* scene = Handed<SceneData, std::string>(destination)) {
        MoveScene(scene->scenePath, scene->data);
    } else {
        const auto* path = Handed<std::string>(destination);
        MoveScene(path ? *path : "", {});
    }
}

// A plain path in the result means that no story comes first, and GoOn may still turn such a path
// into one. Otherwise PrevScene and NextScene both name the path, so the story leads to the same
// screen by either of them.
std::any BattleTerminatorSceneCtlr::AfterVictory(const std::string& path) {
    const auto stage = DataStore::TheBattleData().quest.MasterData();
    const std::string closing = stage ? stage->scenario_id_b.value_or("") : "";
    if (closing.empty() || N7::Data::SortieRecord::Get().skipsStories)
        return path;
    DownloadSetting setting;
    setting.ScenarioID = closing;
    setting.PrevScene = setting.NextScene = path;
    return SceneData{ScenePathList::ScenarioDownload, setting};
}

void BattleTerminatorSceneCtlr::MoveScene(const std::string& path, std::any data) {
    DataStore::UpdateWithBattleResult();  // not every way leads over the story
    // Home goes to the bottom of an emptied history, so the way back cannot lead into the battle.
    SceneTransfer::ClearHistory();
    SceneTransfer::PushHistory(ScenePathList::Home, engine::LoadMode::Single);
    // Has to come before PlayHomeBGM, because it stops the music.
    TernimateBattleResources();
    SoundUtil::PlayHomeBGM();
    // Story is the fallback for a path outside the app's scenes. It is not pushed here, as it is
    // below when it lies behind another scene.
    if (!path.starts_with("Assets/App/Scenes") || path == ScenePathList::Story) {
        SceneTransfer::LoadSceneSingle(ScenePathList::Story);
        return;
    }
    SceneTransfer::PushHistory(ScenePathList::Story, engine::LoadMode::Single);
    // Nobody comes back to a story: the screen behind it is the one to remember.
    const auto* story = std::any_cast<DownloadSetting>(&data);
    // The cast gives null for other data. With a closing story before Story_Sub, the history
    // becomes Home, Story, Story_Sub, and the load of the story itself ends with false. A
    // NextScene of Story is already there and is not pushed twice.
    if (story && story->NextScene != ScenePathList::Story)
        SceneTransfer::PushHistory(story->NextScene, engine::LoadMode::Single);
    SceneTransfer::LoadSceneSingle(path, {}, std::move(data), !story);
}

void BattleTerminatorSceneCtlr::TernimateBattleResources() {
    constexpr int LastCharacter = 99;
    // Playback stops before the sheets that it draws on are removed.
    Conductor::StopBGM(0);
    Conductor::StopAllSE();
    Conductor::StopAllVOICE();
    for (const char* sheet : {"battle_bgm", "battle_se", "adv_bgm"})
        Conductor::RemoveCueSheet(sheet);
    // Tries the names from chara_01 to chara_99, padded to two digits, and removes the sheets that
    // are loaded.
    for (int character = 1; character <= LastCharacter; ++character)
        if (const std::string sheet = Format("chara_{0:00}", character); Conductor::HasCueSheet(sheet))
            Conductor::RemoveCueSheet(sheet);
    // These two are added after the removals, for the scenes that follow.
    SoundUtil::AddCueSheet("common_bgm");
    SoundUtil::AddDlSystemVoiceCueSheet();

    engine::Time::scale = 1;
    DamageCounter::Cleanup();
    ResourceController::ClearAll();
    N7::GameResourceManager::Instance()->CleanSDImages();
    N7::GameResourceManager::Instance()->UnloadAllAssetBundles();

    // These settings live in shared objects and would outlast the battle.
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = false;
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    if (HeaderManager* header = HeaderManager::Instance())
        header->ChangeToBattle(false);
}

}  // namespace Battle::BattleResult
