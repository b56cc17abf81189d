/*
 * Lists the chapters of the story or of the events and opens the map of the one that is pressed.
 * Each appearance loads the progress and then the pictures, and only then sets isRead, without
 * which UpdatePage builds nothing. The chosen tab and the place of the list live in the
 * QuestSession, so they outlast the page. Banners lead to event maps by the same OpenMap and turn
 * in a routine that starts once and waits while there are none. A player in the tutorial gets a
 * locked list instead of banners.
 */
#include "features/quests/map/SelectChapterPage.h"

#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "data/rules/ConstsSettings.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/World.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "features/quests/map/SideScreens.h"
#include "features/quests/map/StoryTutorial.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;

COMPONENT(SelectChapterPage)

namespace {

constexpr double SecondsPerBanner = 5;

// Where the list begins below the top of its board, and its first tile below that.
struct ListTop {
    float offset, padding;
};
constexpr ListTop BelowBeginnerBanner{220, 5}, BelowTabs{100, 50};

void PlayButtonSE() {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_button);
}

bool HasBeginnerCampaign() {
    return !TutorialRootController::Tutee() &&
           ConstsSettings::CheckBeginnerCampaign(*UserManager::IData().IsLevelEffect, nullptr, nullptr);
}

const ChapterNode* ProgressIn(int64_t chapterId) {
    const auto& chapters = DataStore::StoryData().Chapters;
    // Null means that the player has no progress there, which hides an event but not a story
    // chapter.
    return chapters.contains(chapterId) ? &*chapters.at(chapterId) : nullptr;
}

// Tiles and banners: some of them open with the page.
std::vector<N7::ArtId> Pictures() {
    std::vector<N7::ArtId> all;
    for (const bool isEvent : {false, true})
        for (const auto& master : MasterDataStore::GetAllChapterData(isEvent))
            if (!isEvent || ProgressIn(master->id))
                std::ranges::copy(ChapterView::PicturesOf(*master), std::back_inserter(all));
    return all;
}

std::vector<engine::Sprite> BackgroundsOf(const MasterChapterData& chapter) {
    std::vector<engine::Sprite> all;
    auto episode = MasterDataStore::GetEpisodeDataByChapter(chapter.id, chapter.is_event);
    while (episode) {
        all.push_back(N7::GameResourceManager::Instance()->GetStoryBackgroundImage(episode->background_id));
        // An event gives the picture of one episode only; a story chapter is followed by episode
        // number until there is no next one.
        episode = chapter.is_event ? nullptr : MasterDataStore::GetNextEpisode(chapter.id, episode->number);
    }
    return all;
}

}  // namespace

void SelectChapterPage::OnStart() {
    if (!DataStore::StoryResultData())  // its map has yet to tell of it
        QuestSession::Get().parentCache.reset();
    openStrategyButton->Clicked().ThrottleFirst(1).Subscribe(
        this, [] { N7::Story::OpenOver(ScenePathList::BraveSystem); });
    Start(RotateBanners());
}

void SelectChapterPage::OnAppearWindow(const std::any&) {
    if (FooterManager* footer = FooterManager::Instance())
        footer->DoAnimation(true);
    openStrategyButton->node->SetActive(!TutorialRootController::Tutee());
    // Switching the tab on may call its handler, which does nothing because the type is already
    // the current one.
    buttons.at(static_cast<size_t>(QuestSession::Get().CurrentChapterType))->SetOn(true);
    Start(Appear());
}

engine::Routine SelectChapterPage::Appear() {
    // Blocks UpdatePage while the data is being replaced. If loading ends without setting it
    // again, the reload button appears.
    isRead = false;
    reloadButton->SetActive(false);
    co_await Start(Load());
    reloadButton->SetActive(!isRead);
}

engine::Routine SelectChapterPage::Load() {
    // Has to come before the pictures, since which events need one depends on the progress.
    co_await N7::Story::StoryProgress::LoadStages();
    {
        // Lives for this block only, so the overlay ends with the reading and doesn't cover what
        // follows.
        const FillingPage filling;
        co_await N7::GameResourceManager::Instance()->ReadAhead(Pictures());
    }
    // Must be set before the call below, which else returns at once.
    isRead = true;
    UpdatePage(QuestSession::Get().CurrentChapterType);
    if (TutorialRootController::Tutee()) {
        co_await SetupTutorial();
        co_return;
    }
    SetupBanner();
}

// --- The list

void SelectChapterPage::OnChangeToScenario(bool isActive) {
    if (isActive)
        ChangeTo(ChapterType::Scenario);
}

void SelectChapterPage::OnChangeToEvent(bool isActive) {
    if (isActive)
        ChangeTo(ChapterType::Event);
}

// The tab that is on when the page appears makes no sound.
void SelectChapterPage::ChangeTo(ChapterType type) {
    if (type == QuestSession::Get().CurrentChapterType)
        return;
    QuestSession::Get().CurrentChapterType = type;
    // The stored place belongs to the other tab's list, so the new one begins at its top.
    QuestSession::Get().chapterListAt = {};
    UpdatePage(type);
    PlayButtonSE();
}

void SelectChapterPage::UpdatePage(ChapterType type) {
    // A tab can be pressed while loading; the type is kept then, and Load builds the page for it
    // at the end.
    if (!isRead || DataStore::StoryData().Empty())
        return;
    // The list is emptied before its tiles are destroyed, so it never holds a dead one.
    for (const auto& tile : std::exchange(childList, {}))
        Destroy(tile->node);
    const bool isEvent = type == ChapterType::Event;
    for (const auto& master : MasterDataStore::GetAllChapterData(isEvent)) {
        const ChapterNode* progress = ProgressIn(master->id);
        if (master->is_event != isEvent || (isEvent && !progress))
            continue;
        StageComponent& tile = StageComponent::CreateItem(*gridLayout->node, progress, *master);
        // The subscription is tied to the tile itself, so the captured reference isn't used after
        // the tile is gone.
        tile.button->Clicked().Subscribe(&tile, [this, &tile] { OnPressItem(tile); });
        childList.emplace_back(&tile);
    }
    if (!isEvent)
        PutStoryInOrder();
    // Returns the list to where it was when a map was opened, or to the top after a change of tab.
    gridLayout->node->SetAt(QuestSession::Get().chapterListAt);
    DisplayBeginnerBanner(!isEvent && HasBeginnerCampaign());
}

// Chapter 9 is read right after the first one, and chapter 8 after all others.
void SelectChapterPage::PutStoryInOrder() {
    constexpr int First = 0, Last = 1 << 30;
    // The order of the pairs matters: 9 goes to the front, then 1 goes before it, which gives 1,
    // 9, the others, and 8 at the end.
    for (const auto& [chapterId, place] : {std::pair{9, First}, {1, First}, {8, Last}})
        for (const auto& tile : childList)
            if (tile->Id() == chapterId)
                tile->node->SetSiblingIndex(place);
}

void SelectChapterPage::OpenMap(int64_t chapterId) {
    // A second press during a change of scene must not swap the chosen chapter under the map that
    // is loading.
    if (SceneTransfer::SceneIsTransferring())
        return;
    QuestSession::SelectedChapterId() = chapterId;
    QuestSession::Get().chapterListAt = gridLayout->node->At();
    // Fetches the map's backgrounds ahead and holds on to them while its scene loads. A chapter
    // without progress has none fetched.
    if (const ChapterNode* const progress = ProgressIn(chapterId))
        comingBackgrounds = BackgroundsOf(*progress->Data.MasterData());
    SceneTransfer::LoadSceneAdditive(ScenePathList::Story_Sub);
}

void SelectChapterPage::OnPressItem(StageComponent& tile) {
    // A closed chapter still answers a press: it shows what it requires and opens nothing.
    if (tile.IsDisable()) {
        tile.ShowRequirementText(true);
        return PlayButtonSE();
    }
    OpenMap(tile.Id());
    N7::Sound::SoundUtil::PlayChapterSelectVoice(tile.Id());
}

void SelectChapterPage::DisplayBeginnerBanner(bool isActive) {
    const ListTop top = isActive ? BelowBeginnerBanner : BelowTabs;
    beginnerBanner->SetActive(isActive);
    engine::Anchoring frame = listFrame->GetAnchoring();
    // Moves the top edge and leaves the bottom where it is: from 100 below to 220 below, the
    // height shrinks by 120. Calling it again with the same offset adds 0, so repeated updates
    // don't add up.
    frame.size.y += frame.at.y * -1 - top.offset;
    frame.at.y = -top.offset;
    listFrame->SetAnchoring(frame);
    gridLayout->padding.top = top.padding;
}

// --- Banners

void SelectChapterPage::SetupBanner() {
    // The page can appear more than once, so the banners of the last time go first.
    for (const auto& banner : std::exchange(bannerList, {}))
        Destroy(banner->node);
    for (const auto& master : MasterDataStore::GetAllChapterData(true)) {
        const ChapterNode* progress = ProgressIn(master->id);
        if (!progress || !master->is_event)
            continue;
        // The template stays in place as the model, and each copy is switched on by itself.
        BannerComponent* banner = Instantiate(bannerTemplate, bannerTemplate->node->Parent());
        banner->node->SetActive(true);
        banner->Setup(progress->Data);
        // Takes the id by value, because the loop's row is gone by the time of a press.
        banner->button->Clicked().Subscribe(banner, [this, id = master->id] {
            OpenMap(id);
            PlayButtonSE();
        });
        bannerList.emplace_back(banner);
    }
    bannerObject->SetActive(!bannerList.empty());
}

engine::Routine SelectChapterPage::RotateBanners() {
    while (true) {
        co_await engine::Seconds(SecondsPerBanner);
        // Skips a turn when there is nothing to show or the player has touched the banners; the
        // waiting goes on all the same.
        if (!bannerList.empty() && pageScroll->IsActive() && !pageScroll->UserInteractedFlag())
            pageScroll->SetPage((*pageScroll->CurrentPage() + 1) % static_cast<int>(bannerList.size()),
                                false);
    }
}

// --- The tutorial

engine::Routine SelectChapterPage::SetupTutorial() {
    buttons.front()->SetOn(true);
    // The tabs are locked so that the player can't leave the list that the tutorial points at.
    for (const auto& tab : buttons)
        tab->interactable = false;
    // Leaves the layout one frame to place the new tiles. After that it is switched off together
    // with the fitting, so that they stay where they are.
    co_await engine::NextFrame();
    gridLayout->SetEnabled(false);
    gridLayout->node->Get<engine::FitContent>()->SetEnabled(false);
    // The first tile that can be pressed is the one to point at, and the routine ends there. If
    // all are disabled, no pointer is shown.
    for (StageComponent* tile : gridLayout->node->GetAllInChildren<StageComponent>())
        if (!tile->IsDisable())
            co_return N7::Story::StoryTutorial::ShowUI(*tile->node);
}
