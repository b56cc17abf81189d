/*
 * Runs the map of one chapter: it catches up on progress, tells what the last battle brought, lays
 * out the episodes as pages and sends the player on to a battle or a story. OnAppearWindow starts
 * Appear, which starts Load; from there ReturnWith, after a battle in the selected chapter, or
 * Open leads to LoadQuests, which builds the map and sets doneLoading. The position travels
 * through parentCache in QuestSession: page changes and Select write it, TakeOverPosition takes it
 * out again. Enter has to succeed before currentChapter is read.
 */
#include "features/quests/map/SelectStagePage.h"

#include "app/text/Format.h"
#include "app/touch/LongPressTrigger.h"
#include "assets/SoundUtil.h"
#include "battle/testdata/ExternalDataLoader.h"
#include "data/api/Ask.h"
#include "data/api/StoryDataAPI.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "features/quests/StoryReading.h"
#include "features/quests/StorySceneDeckController.h"
#include "features/quests/map/ResultCheck.h"
#include "features/quests/map/SideScreens.h"
#include "features/quests/map/StoryTutorial.h"
#include "features/quests/sortie/Departure.h"
#include "screens/GameDay.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using namespace N7::Story;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;

// The screen that holds the map.
class StageMapScreen : public GlobalNavSceneRootController {
public:
    MEMBERS(StageMapScreen, GlobalNavSceneRootController)
    std::string OwnScene() const override { return ScenePathList::Story_Sub; }
    // Meanwhile the player may have looked at another chapter.
    std::any Place() override { return QuestSession::SelectedChapterId(); }
    void OnLoaded(const std::any& data) override {
        // Puts back the chapter that Place wrote down before the base class goes on with loading.
        // Without a place from before, the selection stays as it is.
        if (const auto* chapterId = PlaceBefore<int64_t>())
            QuestSession::SelectedChapterId() = *chapterId;
        GlobalNavSceneRootController::OnLoaded(data);
    }
};

COMPONENT(StageMapScreen)
COMPONENT(SelectStagePage)

namespace {

void ShowFooter(bool show) {
    if (FooterManager* footer = FooterManager::Instance())
        footer->DoAnimation(show);
}

void BackToChapters() {
    SceneTransfer::PopLast();
    // Who came by a banner at home has not been there yet: the door to home would take him for being at home.
    if (engine::Scenes::IndexOf(SceneTransfer::LatestScenePath()) !=
        engine::Scenes::IndexOf(ScenePathList::Story))
        SceneTransfer::PushHistory(ScenePathList::Story, engine::LoadMode::Single);
    SceneTransfer::LoadSceneSingle(ScenePathList::Story, {}, {}, false);
}

// The progress of yesterday is gone then. With the game's own day over too, the list of chapters leads to the
// title, and says so.
bool LeavesForNewDay() {
    if (!StoryDataAPI::CheckIfNextDay())
        return false;
    if (!N7::Scene::GameDay::HasChanged())
        Notice("Confirm", "Stage_Reload_Story", "Ok");
    // From here a change of scene is under way; true tells the callers to stop and build nothing
    // more.
    BackToChapters();
    return true;
}

void ReloadHeader() {
    if (HeaderManager* header = HeaderManager::Instance())
        header->LoadData();
}

// A stage was played, and no map has been built since: nobody knows yet what it has opened.
bool IsProgressStale() {
    return SortieRecord::Get().isMapOutdated || SortieRecord::Get().unseenVictories > 0;
}

engine::Routine ReadProgressAnew() {
    ReloadHeader();
    // Empty episodes are the sign for "not read yet", by which ReadProgressOf goes as well. Open
    // loads the chapter on show again right after this.
    for (const auto& [id, chapter] : DataStore::StoryData().Chapters)
        chapter->Episodes.clear();
    co_await StoryProgress::RefreshStagesAndChapters({}, true);
}

// Empty when the next episode waits for nothing that has a name.
std::string ConditionOfEpisodeAfter(const AbstractMasterEpisodeData& episode) {
    // Each lookup may come up empty, and then so does the text, which Announce passes over. If the
    // next episode waits for episode 12, the text is the name of 12's chapter, a blank and the
    // name of 12, with the hint on a second line.
    const auto next = MasterDataStore::GetNextEpisode(episode.chapter_id.value_or(0), episode.number);
    const auto release = next ? MasterDataStore::GetEpisodeReleaseCondition(next->id, false) : nullptr;
    if (!release || !release->finish_episode_id)
        return "";
    const auto needed = MasterDataStore::GetEpisodeData(*release->finish_episode_id, false);
    const auto chapter =
        needed ? MasterDataStore::GetChapterData(needed->chapter_id.value_or(0), false) : nullptr;
    return chapter ? chapter->name.value_or("") + " " + needed->name.value_or("") + "\nクリアで解放" : "";
}

// Of the strays on its easiest road.
std::set<int32_t> ElementsIn(const AbstractMasterEpisodeData& episode) {
    std::set<int32_t> found;
    for (const auto& stage : LineOf(episode, 0))
        found.insert({stage->element_1, stage->element_2, stage->element_3});
    // The set holds -1 once however many stages bring it, so one erase is enough. Stages with (2,
    // -1, -1) and (2, 3, -1) leave {2, 3}.
    found.erase(-1);
    return found;
}

// The stages of most events are of a single one.
bool HasDifficulties(const StageMap::Episodes& episodes) {
    // A single episode with a stage of difficulty 1 is enough, as the answer counts for the whole
    // chapter and not for one page.
    return std::ranges::any_of(
        episodes, [](const auto& episode) { return !LineOf(*episode->Data.MasterData(), 1).empty(); });
}

void PrepareAlone(StorySceneDeckController::SceneParam param) {
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Deck, {}, param);
}

}  // namespace

void SelectStagePage::OnStart() {
    N7::Sound::SoundUtil::PlayHomeBGM();
    // Further presses within the second are dropped, so a double tap opens the screen once.
    openStrategyButton->Clicked().ThrottleFirst(1).Subscribe(this,
                                                             [] { OpenOver(ScenePathList::BraveSystem); });
    map->pageScroll->CurrentPage().Subscribe(this, [this](int page) { UpdateViewOnPageChange(page); });
    map->pageScroll->TryToScrollAsObservable().Subscribe(this, [this] { TellWhatOpensNextEpisode(); });
    for (int i = 0; i < MapContentItem::Difficulties; ++i)
        OnLongPointerDownAsObservable(difficultyButton.at(i)->node).Subscribe(this, [this, i] {
            // Before doneLoading the list may still be empty or left from the last visit, so the
            // page number could miss it. Only a locked button has something to explain.
            if (doneLoading && !difficultyButton[i]->interactable)
                Announce(MapContentItem::WhatOpens(*episodeList.at(cache.page)->Data.MasterData(), i));
        });
}

void SelectStagePage::OnDissapearWindow() {
    ShowFooter(true);
    // The pages go here and LoadQuests builds new ones at the next visit. The fields of this page
    // stay, cache among them.
    map->Clear();
}

void SelectStagePage::OnDestroy() {
    ShowFooter(true);
}

// --- Coming to the map

void SelectStagePage::OnAppearWindow(const std::any&) {
    QuestSession::Get().AttackingFlag = false;
    reloadButton->SetActive(false);
    if (TutorialRootController::Tutee()) {
        // The group has to be there before the tutorial is asked, as the callback below fetches it
        // with a plain Get. Appear runs meanwhile and builds the map unseen.
        map->node->GetOrAdd<engine::CanvasGroup>().alpha = 0;  // switched off, it could not be built
        StoryTutorial::UpdateStateStage(engine::WhenAlive(this, [this] {
            map->node->Get<engine::CanvasGroup>()->alpha = 1;
            SceneTransfer::PushHistory(ScenePathList::Story_Sub, engine::LoadMode::Additive);
        }));
    }
    Start(Appear());
}

engine::Routine SelectStagePage::Appear() {
    co_await engine::Until([] { return !SceneTransfer::DoingTransition(); });
    ShowFooter(false);
    doneLoading = false;
    // Load runs as a routine of its own, so a failure in it ends there and the check below still
    // comes. What counts is doneLoading, which stays false after a failure and also when Load has
    // left for the chapters; in the second case the running transfer keeps the button away.
    co_await Start(Load());
    if (!doneLoading && !SceneTransfer::SceneIsTransferring())
        reloadButton->SetActive(true);
}

engine::Routine SelectStagePage::Load() {
    if (QuestSession::Get().transactionId > 0)
        co_await Start(StoryReading::DailyEndQuest());  // the map comes even when this fails

    const auto result = SortieRecord::Tell();
    if (result)
        N7::Sortie::Departure::OnReturnFromBattle();
    // After a restart nobody knows what the stage was like before.
    const bool canTell = result && SortieRecord::Get().position;
    TakeOverPosition();
    if (canTell)
        co_await Start(ReadProgressOf(result->chapter.master_id));  // likewise
    const int64_t wanted = QuestSession::SelectedChapterId();
    // With a battle in chapter 5 and chapter 7 selected since, the news of 5 is told first and
    // then 7 is opened. If 5 is still selected, ReturnWith does both and Load ends there. What
    // Tell returns is not needed here, as Open asks IsProgressStale itself.
    if (canTell && result->chapter.master_id != wanted) {
        Tell(*result);
        co_await AllIsTold();
    } else if (canTell) {
        co_return co_await ReturnWith(*result);
    }
    co_await Open(wanted);
}

// The list of chapters, when it was seen since the battle, may have dropped what lies below it.
engine::Routine SelectStagePage::ReadProgressOf(int64_t chapterId) {
    const auto& chapters = DataStore::StoryData().Chapters;
    if (!chapters.contains(chapterId) || !chapters.at(chapterId)->Episodes.empty())
        co_return;
    // A shared handle of its own keeps the chapter alive over the two waits, whatever happens to
    // the store meanwhile.
    const auto chapter = chapters.at(chapterId);
    co_await StoryProgress::LoadChapters(chapter->Data.id);
    co_await StoryProgress::LoadStagesOf(chapter);
}

// A sortie that was given up leaves its position behind, and a banner at home may open another chapter.
void SelectStagePage::TakeOverPosition() {
    // Taken out and not copied, so one arrival uses it up; the next page change writes a new one.
    loadedCache = std::exchange(QuestSession::Get().parentCache, {});
    const auto stage =
        loadedCache ? MasterDataStore::GetStageData(loadedCache->charaLocQuestId, true) : nullptr;
    // A position on a stage of chapter 5 is dropped when chapter 7 is selected. Then
    // overrideCharPos is -1 and LoadQuests turns to the saved position instead.
    if (!stage || stage->chapter_id != QuestSession::SelectedChapterId())
        loadedCache.reset();
    overrideCharPos = loadedCache ? loadedCache->charaLocQuestId : -1;
}

bool SelectStagePage::Enter(int64_t chapterId) {
    const auto& chapters = DataStore::StoryData().Chapters;
    // False means that the way back has already begun. The caller has to stop, since
    // currentChapter is then empty or still the one from before.
    if (!chapters.contains(chapterId)) {
        BackToChapters();
        return false;
    }
    currentChapter = chapters.at(chapterId);
    // The way back leads to the list that it stands in, whichever door led here.
    QuestSession::Get().CurrentChapterType =
        currentChapter->Data.MasterData()->is_event ? ChapterType::Event : ChapterType::Scenario;
    panels->ExplainOnce(currentChapter->Data);
    return true;
}

engine::Routine SelectStagePage::Open(int64_t chapterId) {
    if (TutorialRootController::Tutee() && StoryDataAPI::CheckIfNextDay())
        co_await StoryProgress::LoadStages();  // nothing leads him back from here
    // The order matters: when Enter fails it has already gone back to the chapters, and the short
    // circuit keeps LeavesForNewDay from doing so a second time.
    if (!Enter(chapterId) || LeavesForNewDay())
        co_return;
    if (IsProgressStale())
        co_await ReadProgressAnew();
    co_await StoryProgress::LoadChapters(currentChapter->Data.id);
    co_await LoadQuests();
}

bool SelectStagePage::Tell(const StoryResultData& result) {
    ResultNews news;
    const auto& chapters = DataStore::StoryData().Chapters;
    // Without the chapter there are no announcements, but the background and the gacha dialog
    // still follow from the result itself.
    if (chapters.contains(result.chapter.master_id))
        news = CheckResult(*chapters.at(result.chapter.master_id), SortieRecord::Get(), result);
    scenery->ChangeBackGround(result.episode.MasterData()->background_id);
    // AllIsTold waits for this flag as well as for the dialogs, so it has to be set before that
    // wait begins.
    QuestSession::Get().RefreshData = true;
    // With an opened stage the dialog speaks of what has opened, without one of what was cleared.
    // This only hands the dialogs over; AllIsTold does the waiting.
    for (const auto& [type, stage, opened] : news.announcements)
        opened ? dialogHlp->ShowStageDialog(stage.MasterData(), opened, type)
               : dialogHlp->ShowClearDialog(stage, type);
    if (result.got_free_rare_gacha_right)
        dialogHlp->ShowFreeGachaDialog();
    return news.refreshChapter;
}

engine::Routine SelectStagePage::AllIsTold() {
    co_await engine::Until([this] { return dialogHlp->IsDone() && QuestSession::Get().RefreshData; });
}

engine::Routine SelectStagePage::ReturnWith(StoryResultData result) {
    if (!Enter(result.chapter.master_id))
        co_return;
    ReloadHeader();
    const bool hasOpened = Tell(result);
    // The news comes before the check for a new day, otherwise the change of scene would cut it
    // off.
    co_await AllIsTold();
    if (LeavesForNewDay())
        co_return;
    // Tell has judged just the latest result. With two unseen victories the first may have opened
    // an episode that nobody asked about, so the chapter is named for the refresh even if Tell
    // returned false. With one victory its word is enough.
    const bool mayHaveOpened = hasOpened || SortieRecord::Get().unseenVictories > 1;
    const auto episodesOf = mayHaveOpened ? std::optional(result.chapter.master_id) : std::nullopt;
    co_await StoryProgress::RefreshStagesAndChapters(episodesOf, true);
    co_await LoadQuests();
}

engine::Routine SelectStagePage::LoadQuests() {
    // Asked again although both callers did so before: they have waited for the server since, and
    // the day may have changed meanwhile.
    if (LeavesForNewDay())
        co_return;
    episodeList.clear();
    for (const auto& [id, episode] : currentChapter->Episodes)
        if (episode->Data.MasterData())
            episodeList.push_back(episode);
    // From here on the place in the list is the page number: episodes numbered 3, 1 and 2 become
    // pages 2, 0 and 1.
    std::ranges::stable_sort(episodeList, {},
                             [](const auto& episode) { return episode->Data.MasterData()->number; });
    panels->UpdateUpdateEnhancementItems(currentChapter->Data.id);
    co_await StoryProgress::LoadStagesOf(currentChapter);

    // The position from before the sortie goes before the saved one. Either has to be in place
    // before ChangeStory, which reads the difficulty and the figure's stage. The saved one is
    // checked against the stages, so they are loaded first.
    if (loadedCache)
        cache = *loadedCache;
    else
        TakeSavedPosition();
    ChangeStory();
    // Comes after the building, so a load that failed earlier leaves the record as it was and the
    // next Open still takes the progress for stale.
    SortieRecord::TellMapIsBuilt();
    // Without a position from before, the page is the one where the figure stands, or the first
    // when its stage is on none.
    ShowPage(loadedCache ? loadedCache->page : map->PageOf(cache.charaLocQuestId).value_or(0));
    co_await engine::Seconds(0.1);  // until the pages are counted
    doneLoading = true;
}

void SelectStagePage::TakeSavedPosition() {
    const auto saved = UserManager::Cache().GetLastPosition(currentChapter->Data.master_id);
    if (!saved)
        return;
    const auto& episodes = currentChapter->Episodes;
    // Despite its name, chapterId is used here as the key of an episode within the chapter. If
    // that episode or its stage is gone, the difficulty and the figure stay as they were.
    if (!episodes.contains(saved->chapterId) ||
        !episodes.at(saved->chapterId)->Stages.contains(saved->questId))
        return engine::LogWarning(
            Format("pref error stage {0} of episode {1}", saved->questId, saved->chapterId));
    // A number outside the range would leave no button marked as chosen.
    cache.difficulty = std::clamp(saved->difficulty, 0, MapContentItem::Difficulties - 1);
    overrideCharPos = saved->questId;
}

// --- Showing it

void SelectStagePage::SetDifficulty(int diff) {
    // Pressing the difficulty already chosen ends here and the map is not rebuilt. Otherwise the
    // map is built for the new one and the same page is shown again.
    if (std::exchange(cache.difficulty, diff) == diff)
        return;
    ChangeStory();
    ShowPage(cache.page);
}

void SelectStagePage::ChangeStory() {
    map->Show(episodeList, cache.difficulty, currentChapter->Data.MasterData()->layout_id.value_or(0),
              [this](const StageData& stage, const EpisodeData& episode) { OnPressStage(stage, episode); });
    // PageOf answers for the map just built, so Show comes first. A wanted stage that is not on it
    // gives way to the newest one, but overrideCharPos is kept: after a switch to another
    // difficulty and back, the figure stands there again.
    cache.charaLocQuestId = map->PageOf(overrideCharPos) ? overrideCharPos : map->NewestStage();
    map->MoveChara(cache.charaLocQuestId);
}

void SelectStagePage::ShowPage(int page) {
    map->pageScroll->SetPage(page, true);
}

void SelectStagePage::UpdateViewOnPageChange(int page) {
    const MapContentItem* shown = map->Page(page);
    episodeBoardView->node->SetActive(shown != nullptr);
    naviChara->node->SetActive(shown != nullptr);
    // Leaves before cache.page is set, so the cache keeps the last page that was really there.
    if (!shown)
        return;
    cache.page = page;
    const auto chapter = currentChapter->Data.MasterData();
    const auto episode = episodeList.at(page)->Data.MasterData();
    episodeBoardView->SetData(chapter->layout_id);
    episodeBoardView->SetEpisodeTitle(chapter->name.value_or(""), episode->name.value_or(""));
    episodeBoardView->SetEnemyElement(episode->element, ElementsIn(*episode));
    const auto [stars, possible] = shown->StaCounter();
    // Two digits on both sides: 4 of 9 stars read as 04/09.
    starCount->text = Format("{0:D2}/{1:D2}", stars, possible);
    scenery->ChangeBackGround(episode->background_id);
    panels->SetupPanels(currentChapter->Data, episodeList.at(page)->Data);
    ShowDifficulties(*shown);
    ShowNavigator(*episode);
    QuestSession::Get().parentCache = cache;  // for whoever comes back from the album or the cards
}

void SelectStagePage::ShowNavigator(const AbstractMasterEpisodeData& episode) {
    // An id of 0 or less leaves the figure as it is; the message changes all the same, and one of
    // blanks alone is hidden.
    if (episode.episode_navi_id > 0)
        naviChara->SetChara(std::array<int64_t, 1>{episode.episode_navi_id});
    const std::string message = episode.navi_message.value_or("");
    naviChara->SetMessageShow(message.find_first_not_of(" \t\r\n") != std::string::npos);
    naviChara->SetMessageText(message);
}

void SelectStagePage::ShowDifficulties(const MapContentItem& page) {
    const StoryEventType kind = currentChapter->Data.MasterData()->EventType();
    difficultyBase->SetActive(kind != StoryEventType::DailyDungeon && kind != StoryEventType::RaidEvent &&
                              HasDifficulties(episodeList));
    for (int i = 0; i < MapContentItem::Difficulties; ++i) {
        engine::Button& button = *difficultyButton.at(i);
        // The chosen difficulty stays pressable even on a page whose flag for it is off. The
        // others go by the flags of the page in view, so this runs at every change of page.
        button.interactable = i == cache.difficulty || page.GetDifficultyFlag()[i];
        button.node->GetInChildren<N7::Utils::ImageSwapper>(true)->SetIndex(i == cache.difficulty ? 1 : 0);
    }
}

void SelectStagePage::TellWhatOpensNextEpisode() {
    // Until loading is done, or with no page in view, there is no episode to look up.
    if (!doneLoading || !map->Page(cache.page))
        return;
    const EpisodeData& episode = episodeList.at(cache.page)->Data;
    if (!episode.clientEventFlag)
        Announce(ConditionOfEpisodeAfter(*episode.MasterData()));
}

void SelectStagePage::Announce(const std::string& condition) {
    // The active node is the sign that an announcement is running. The last step of the sequence
    // switches it off and so makes room for the next.
    if (condition.empty() || clearAlert->node->IsActive())
        return;
    clearAlertText->text = condition;
    // Set before the node is switched on, so the text does not flash up at full strength.
    clearAlert->alpha = 0;
    clearAlert->node->SetActive(true);
    // Takes about 3.6 seconds: 0.3 to fade in, three swings of one second each and 0.3 to fade
    // out.
    engine::Sequence(this)
        .Append(FadeTo(clearAlert, 1, 0.3f))
        .Append(FadeTo(clearAlert, 0.7f, 1).Looped(3, engine::Loop::PingPong))
        .Append(FadeTo(clearAlert, 0, 0.3f))
        .Append([this] { clearAlert->node->SetActive(false); });
}

// --- Leaving it

void SelectStagePage::OnPressStage(const StageData& stage, const EpisodeData& episode) {
    if (!dialogHlp->IsDone() || SceneTransfer::SceneIsTransferring())
        return;
    map->WalkTo(stage.master_id);
    // No stars to win means no battle: PossibleStars gives 0 for a daily stage, which is read as a
    // story, and 3 for the others.
    const bool hasBattle = PossibleStars(*stage.MasterData()) > 0;
    Start(hasBattle ? OfferBattle(stage, episode) : OfferStory(stage, episode));
}

// Stage and episode come by value, because the routine goes on after the dialog, when the
// references of the press may be gone.
engine::Routine SelectStagePage::OfferBattle(StageData stage, EpisodeData episode) {
    const DialogAnswer answer = co_await dialogHlp->ShowUdonFullDialog(stage, currentChapter->Data);
    if (!answer)
        co_return;
    // Asked first, so automatic play goes straight to the deck even where a friend could be taken
    // along.
    if (answer.pressed == SelectStagePageDialogHelper::AutoClearButton)
        BattleAutoPlayConfirmation(stage, episode);
    else if (stage.no_friend)
        NoFriendBattleConfirmation(stage, episode);
    else
        BattleConfirmation(stage, episode);
}

void SelectStagePage::BattleConfirmation(const StageData& stage, const EpisodeData& episode) {
    BattleConfirmationSettings(stage, episode);
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Friend, {}, StorySceneDeckController::SceneParam{});
}

void SelectStagePage::NoFriendBattleConfirmation(const StageData& stage, const EpisodeData& episode) {
    BattleConfirmationSettings(stage, episode);
    PrepareAlone({.AutoPlay = false});
}

void SelectStagePage::BattleAutoPlayConfirmation(const StageData& stage, const EpisodeData& episode) {
    BattleConfirmationSettings(stage, episode);
    PrepareAlone({.AutoPlay = true});
}

void SelectStagePage::BattleConfirmationSettings(const StageData& stage, const EpisodeData& episode) {
    // Has to run before the next screen opens: Select strikes the friend and deck screens from the
    // history and could otherwise strike the new one.
    Select(stage, episode);
    QuestSession::Get().returnToDeck = false;
    // This takes stage.id, while the figure and the position go by master_id; the two must not be
    // swapped.
    Battle::BattleMain::ExternalDataLoader::ServerTestNumber() = std::to_string(stage.id);
}

engine::Routine SelectStagePage::OfferStory(StageData stage, EpisodeData episode) {
    // The choice is recorded only when this runs, so the earlier one stands until then. It holds
    // copies and runs only while the page is alive, as the answer may come late.
    const N7::Sortie::Departure::Action read = engine::WhenAlive(this, [this, stage, episode] {
        Select(stage, episode);
        Start(StoryReading::DailyQuestStart());
    });
    const auto battle = co_await Ask<N7::Entities::CheckBattleTokensEntity>();
    // A battle still open on the server is not simply passed over: the reading is handed on as the
    // action to go on with.
    if (battle.is_token)
        N7::Sortie::Departure::OnReadyToOverwrite(read, {});
    else
        read();
}

// The way back never leads to the sortie of an earlier choice: its pages would show this stage.
void SelectStagePage::Select(const StageData& stage, const EpisodeData& episode) {
    std::erase_if(SceneTransfer::Histories(), [](const auto& screen) {
        return screen.scenePath == ScenePathList::Story_Friend ||
               screen.scenePath == ScenePathList::Story_Deck;
    });
    // Set before the copy below, so TakeOverPosition finds the pressed stage on the way back, not
    // the one where the figure stood before.
    cache.charaLocQuestId = stage.master_id;
    QuestSession::Get().parentCache = cache;
    SortieRecord::Choose(stage, episode, currentChapter->Data, cache);
}
