#include "features/quests/StorySceneController.h"

#include "app/text/EnumUtil.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/GameResourceVersion.h"
#include "assets/SoundUtil.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/api/Quests.h"
#include "data/api/Shop.h"
#include "data/api/StoryDataAPI.h"
#include "data/master/QuestTables.h"
#include "data/player/BattleData.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "features/quests/sortie/GetEventBonusEffectsDialog.h"
#include "features/quests/sortie/SortieParts.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/figures/EffectCreator.h"

using namespace N7::Data;
using namespace N7::Entities;
using N7::Deck::GetEventBonusEffectsDialog;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::BackKeyManager;

COMPONENT(StorySceneController)

namespace {

constexpr int TIME_TO_REFRESH = 3;  // minutes
constexpr int MusicFadeMilliseconds = 400;
constexpr const char* BattleCurtain = "Effects/Prefabs/Edit_Screen_Transition_001";

// `begin` hands what it gets to one of the StoryDataAPI's refreshes.
engine::Routine Refreshed(std::function<void(StoryDataAPI::Callback, StoryDataAPI::Callback)> begin) {
    const Busy busy;
    co_await engine::Callback([&](engine::Resumer resume) { begin(resume, [resume] { resume.Abandon(); }); });
}

engine::Routine ReadChapters() {
    return Refreshed(StoryDataAPI::RefreshChapters);
}

engine::Routine ReadEpisodes(int64_t chapterId, bool ofAllChapters) {
    return Refreshed([=](auto done, auto failed) {
        StoryDataAPI::RefreshEpisodes(done, chapterId, ofAllChapters, false, failed);
    });
}

// From now on the battle and the results know the chosen stage, and the map opens on it, though the player
// may have looked at others since.
void HandOverSelection() {
    const QuestSelection& chosen = QuestSession::Get().BattleData().value();
    QuestSession::SelectedChapterId() = chosen.chapter.master_id;
    QuestSession::Get().parentCache = chosen.position;
    BattleData& battle = DataStore::TheBattleData();
    battle.quest = chosen.stage;
    battle.chapter = chosen.episode;
    battle.stage = chosen.chapter;
    UserManager::Cache().UpdatePosition(chosen.chapter.master_id, chosen.stage.MasterData()->difficulty,
                                        chosen.episode.master_id, chosen.stage.master_id);
    UserManager::SaveCache();
}

void Attack(bool scenarioSkip) {
    UserManager::Cache().LastBattleDeck = DataStore::TheBattleData().deckId;
    HandOverSelection();
    SceneTransfer::PopLast();
    // The player has agreed that a battle which is still open counts as given up.
    Battle::BattleContinueController::RemoveContinueData();
    QuestSession::ShowScenario() = scenarioSkip;
    const std::string opening = DataStore::TheBattleData().quest.MasterData()->scenario_id_a.value_or("");
    if (opening.empty() || scenarioSkip)
        StorySceneController::ChangeToBattle();
    else
        StorySceneController::LoadADVScene(opening, ScenePathList::BattlePrepare);
}

Modal ConfirmSortie(const std::string& question) {
    return Confirm("Stage_Confirm_Title", question, "Stage_Go_Battle", "Cancel");
}

Modal ConfirmEventSortie(const GetEventBonusEffectsDialog::Effects& effects) {
    const auto fill = [effects](GetEventBonusEffectsDialog& panel) {
        panel.SetData(effects, DataStore::TheBattleData().deckId);
    };
    return Dialog<GetEventBonusEffectsDialog>(ModalCreatorTemplatesName::GetEventBonusEffectsDialog, fill);
}

template <class Create, class Update>
engine::Routine BeginWithoutBattle(int64_t stageId) {
    const typename Create::Request request{stageId, {}};
    const auto begun = co_await AskPost<Create>(request);
    const QuestTransactionRequest update{stageId, begun.transaction.id};
    co_await AskPut<Update>(update);
    QuestSession::Get().transactionId = begun.transaction.id;
}

template <class Result>
engine::Routine EndWithoutBattle(int64_t transactionId) {
    QuestResult::Request request;
    request.quest_id = DataStore::TheBattleData().quest.master_id;
    request.transaction_id = transactionId;
    request.battle_result.finished_score_scenario = true;
    const auto reply = co_await AskPut<Result>(request);
    DataStore::SetStoryResultData(
        engine::MakeShared<StoryResultData>(StoryResultData{reply.chapter, reply.episode, reply.stage}));
    DataStore::AddStack(reply.battle_result);
    DataStore::UpdateResetClientFlag();
}

}  // namespace

// --- Progress

engine::Routine StorySceneController::LoadStages() {
    if (std::abs(DateTime::Now().Minute() - QuestSession::Get().lastCheckMinute) >= TIME_TO_REFRESH)
        DataStore::StoryData().ClearAll();
    StoryDataAPI::CheckIfNextDay();
    co_await ReadChapters();
    QuestSession::Get().lastCheckMinute = DateTime::Now().Minute();
}

engine::Routine StorySceneController::LoadChapters(int64_t Id) {
    StoryDataAPI::CheckIfNextDay();
    co_await ReadEpisodes(Id, false);
    co_await LoadWeekdayPrice();
}

engine::Routine StorySceneController::LoadWeekdayPrice() {
    if (DataStore::WeekdayStaminaRecoveryPoint() >= 0)
        co_return;
    const auto shop = co_await Ask<BillingPointShopEntity>();
    DataStore::SetWeekdayStaminaRecoveryPoint(shop.billing_point_shop.weekday_stamina_recovery.point_amount);
}

engine::Routine StorySceneController::LoadStagesOf(engine::Shared<ChapterNode> chapter) {
    return Refreshed(
        [chapter](auto done, auto failed) { StoryDataAPI::RefreshStage(done, chapter, {}, true, failed); });
}

engine::Routine StorySceneController::RefreshStagesAndChapters(std::optional<int64_t> currentEpisodeID,
                                                               bool refreshChapter) {
    StoryDataAPI::CheckIfNextDay();
    if (refreshChapter)
        co_await ReadChapters();
    if (currentEpisodeID)
        co_await ReadEpisodes(*currentEpisodeID, true);
}

// --- Battles

void StorySceneController::OnReadyToAttack(bool scenarioSkip, Action cancel) {
    RunOn(AskToAttack(scenarioSkip, std::move(cancel)));
}

engine::Routine StorySceneController::AskToAttack(bool scenarioSkip, Action cancel) {
    Modal question;
    if (N7::Sortie::IsSpecialEvent()) {
        GetEventBonusEffectsDialog::Effects effects;
        co_await GetEventBonusEffectsDialog::Load(effects);
        question = ConfirmEventSortie(effects);
    } else {
        question = ConfirmSortie("Stage_Party_Msg");
    }
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = true;
    QuestSession::Get().AttackingFlag = true;
    if (co_await question)
        Attack(scenarioSkip);
    else if (cancel)
        cancel();
}

void StorySceneController::OnReadyToOverwrite(Action sucess, Action cancel) {
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = true;
    ConfirmSortie("Stage_Overwrite_Msg")
        ->OnSuccess([sucess = std::move(sucess)](ModalComponents&) { sucess(); })
        ->OnCancel(std::move(cancel));
}

void StorySceneController::ChangeToBattle() {
    DataStore::UpdateWithBattleResult();  // of the one before, when this is a rematch
    BackKeyManager::Instance()->BlockBackKey = true;
    if (HeaderManager* header = HeaderManager::Instance())
        header->ChangeToBattle(true);
    RunOn(BattleTransition());
}

engine::Routine StorySceneController::BattleTransition() {
    N7::Sound::Conductor::StopBGM(MusicFadeMilliseconds);
    const engine::Ref<engine::Animator> curtain =
        N7::EffectCreator::Create(BattleCurtain)->Get<engine::Animator>();
    co_await engine::Until([&] { return !curtain || curtain->IsOver(); });
    SceneTransfer::LoadSceneSingle(ScenePathList::BattlePrepare, {}, {}, false);
}

void StorySceneController::OnReturnFromBattle() {
    N7::Sound::SoundUtil::PlayHomeBGM();
    BackKeyManager::Instance()->BlockBackKey = false;
    DataStore::UpdateWithBattleResult();
    N7::Utils::DataUtil::UpdateKnownItems();
}

// --- Stories

void StorySceneController::LoadADVScene(const std::string& scenarioID, const std::string& prevNextScene) {
    DownloadSetting setting;
    setting.ScenarioID = scenarioID;
    setting.PrevScene = setting.NextScene = prevNextScene;
    LoadSceneSingle(ScenePathList::ScenarioDownload, setting);
}

void StorySceneController::LoadSceneSingle(const std::string& scenePath, std::any param, bool addHistory,
                                           bool isAppendScene) {
    QuestSession::Get().RefreshData = false;
    SceneTransfer::LoadSceneSingle(scenePath, {}, std::move(param), addHistory, isAppendScene);
}

engine::Routine StorySceneController::DailyQuestStart() {
    BattleData& battle = DataStore::TheBattleData();
    battle.deckId = battle.supporterId = 0;
    HandOverSelection();
    DataStore::UpdateWithBattleResult();
    const auto stage = battle.quest.MasterData();
    if (battle.stage.MasterData()->is_event)
        co_await BeginWithoutBattle<EventTransactionCreateEntity, EventTransactionUpdateEntity>(stage->id);
    else
        co_await BeginWithoutBattle<QuestTransactionCreateEntity, QuestTransactionUpdateEntity>(stage->id);
    LoadADVScene(stage->scenario_id_a.value_or(""), ScenePathList::Story_Sub);
}

engine::Routine StorySceneController::DailyEndQuest() {
    const int64_t transactionId = std::exchange(QuestSession::Get().transactionId, 0);
    if (DataStore::TheBattleData().stage.MasterData()->is_event)
        co_await EndWithoutBattle<EventTransactionResultEntity>(transactionId);
    else
        co_await EndWithoutBattle<QuestTransactionResultEntity>(transactionId);
}

// --- The screen

engine::Sprite StorySceneController::GetSprite(int64_t spriteId, bool isEvent) {
    const auto pictures = N7::GameResourceManager::Instance();
    return isEvent ? pictures->GetEventBannerImage(spriteId) : pictures->GetStoryBannerImage(spriteId);
}

std::string StorySceneController::OwnScene() const {
    return ScenePathList::Story;
}

void StorySceneController::OnLoaded(const std::any& data) {
    QuestSession& session = QuestSession::Get();
    if (const auto* name = N7::Scene::Handed<std::string>(data)) {
        session.CurrentChapterType = N7::Utils::ToEnum<ChapterType>(*name);
        session.chapterListAt = {};
    }
    GlobalNavSceneRootController::OnLoaded({});
    session.transactionId = 0;
    OnReturnFromBattle();
    CheckUpdateDate();
}

void StorySceneController::OnStart() {
    GlobalNavSceneRootController::OnStart();
    for (const PlayerList needed : {PlayerList::Cards, PlayerList::Accessories, PlayerList::Decks})
        RunOn(Have(needed));
}

N7::Scene::CacheObject StorySceneController::Cache() {
    return {DateTime::Now(), GetPageStacksAndHistory(), {}};
}

void StorySceneController::OnRestore(const N7::Scene::CacheObject& cache) {
    prevCache = cache;
    if (const auto* pages = N7::Scene::Handed<N7::View::StringCollectionDictionary>(cache.value))
        LoadPageStacksAndHistory(*pages);
}

engine::Routine StorySceneController::SkipBattle(int64_t id) {
    const SkippedBattleRequest stage{id};
    co_await AskPost<BattlePrepareEntity>(stage);
    co_await engine::Seconds(1);
    co_await AskPost<BattleResultEntity>(stage);
    SceneTransfer::LoadSceneSingle(ScenePathList::Home);
}
