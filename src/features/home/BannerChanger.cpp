/*
 * Lays out the server's banners, turns them on a timer and leads a tap to its target. Clicks from
 * every picture run through the one subject tapped into OnTap, while the scroll's page changes set
 * index and the header. A banner is judged in a fixed order, for its header and for its tap:
 * topics first, then a web address, then a scene. SetData subscribes and starts the timer, so a
 * second call would double both.
 */
#include "features/home/BannerChanger.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "data/api/Title.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/StoryData.h"
#include "features/home/CampaignLink.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StoryProgress.h"
#include "flow/title/TitleDialogs.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/overlays/FillingPage.h"

namespace N7::Utils {

COMPONENT(BannerChanger)

using Data::MasterDataStore;
using Entities::ObjectType;
using Scene::ScenePathList;
using Scene::SceneTransfer;

namespace {

constexpr double turnSeconds = 5;

// Nobody cares what becomes of it.
void Count(ObjectType what, int64_t image_id) {
    using Entities::ClickCountsEntity;
    const auto ignore = [](const auto&) {};
    ClickCountsEntity::Post(ClickCountsEntity::Request{static_cast<int32_t>(what), {{"image_id", image_id}}},
                            ignore, ignore, ignore);
}

std::pair<std::string, const char*> HeaderOf(const BannerChanger::Banner& banner) {
    if (banner.transition_screen_kind == "topics")
        return {"お知らせ", "#f08300"};
    // An address of nothing but blanks does not make a campaign here; the scene then decides the
    // header.
    if (banner.transition_url.find_first_not_of(" \t\n") != std::string::npos)
        return {"キャンペーン", "#f08300"};
    const std::string scene = ScenePathList::GetSceneInfo(banner.transition_screen_kind).scenePath;
    if (scene == "GachaScene")
        return {TextData::Get(TextData::IDs::Gacha).text, "#82ae46"};
    if (scene == "StoryScene")
        return {"イベント", "#5a79ba"};
    if (scene == "ShopScene")
        return {TextData::Get(TextData::IDs::Shop).text, "#82ae46"};
    return {"", "white"};
}

// The chapter of the episode with that id, else the event with that picture; 0 when there is neither.
std::pair<ChapterType, int64_t> ChapterOf(int64_t image_id) {
    // Episodes are searched first, so a number that fits both an episode and an event's picture
    // leads to the episode.
    for (const auto& stage : MasterDataStore::GetAllStages())
        if (stage->episode_id == image_id)
            return {ChapterType::Scenario, stage->chapter_id};
    // The first chapter with the picture settles it: if that one is no event, the answer is 0 and
    // the search ends.
    for (const auto& chapter : MasterDataStore::GetAllChapterData(true))
        if (chapter->image_id == image_id)
            return {ChapterType::Event, chapter->is_event ? chapter->id : 0};
    return {ChapterType::Event, 0};
}

}  // namespace

void BannerChanger::SetData(const Entities::BannerEntity& data) {
    bannerList = data.banners;
    for (const Banner& banner : bannerList) {
        engine::Image* const picture = Instantiate(bannerTemplate, bannerTemplate->node->Parent());
        picture->sprite = GameResourceManager::Instance()->GetEventBannerImage(banner.image_id);
        picture->node->SetActive(true);
        // The banner is copied into the handler, so a tap needs neither the list nor an index.
        picture->node->Get<engine::Button>()->Clicked().Subscribe(this,
                                                                  [this, banner] { tapped.Send(banner); });
    }
    FillingPage();  // for the first one's picture
    // Throttled behind the shared subject and not at each button, so quick taps on two different
    // banners also open just one.
    tapped.ThrottleFirst(1).Subscribe(this, [this](const Banner& banner) { OnTap(banner); });
    pageScroll->CurrentPage().Subscribe(this, [this](int page) {
        // Keeps the index inside the list: with 3 banners, page -1 gives 0 and page 5 gives 2. On
        // an empty list size() - 1 would wrap around, hence the need for at least one banner.
        index = std::clamp<size_t>(std::max(page, 0), 0, bannerList.size() - 1);
        SetHeader(bannerList[index]);
    });
    Turn();
}

void BannerChanger::Turn() {
    // A single timer that sets itself again, even when the turn is skipped, so turning resumes
    // once the scroll allows it. From index 2 of 3 it goes to (2 + 1) % 3 = 0. The index itself
    // changes only in the subscription to CurrentPage.
    engine::After(turnSeconds, this, [this] {
        if (pageScroll->IsActive() && !pageScroll->UserInteractedFlag())
            pageScroll->SetPage(static_cast<int>((index + 1) % bannerList.size()), false);
        Turn();
    });
}

void BannerChanger::SetHeader(const Banner& data) {
    const auto [label, color] = HeaderOf(data);
    headerText->text = label;
    engine::ReadText(headerFill->color, color);
}

void BannerChanger::OnTap(const Banner& banner) {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    // Has to come before the check for a web address: for topics transition_url is only the last
    // part of one, so "12" opens the topics address with "/12" added.
    if (banner.transition_screen_kind == "topics") {
        TitleDialogs::OpenInformationAt(Entities::ArticleEntity::GetURL("topics") + "/" +
                                        banner.transition_url);
        return;
    }
    if (!banner.transition_url.empty()) {
        Count(ObjectType::CampaignBanner, banner.image_id);
        return Home::OpenWebAddress(banner.transition_url);
    }
    auto where = ScenePathList::GetSceneInfo(banner.transition_screen_kind);
    // A banner without a scene, or with one that the engine cannot find, does nothing beyond the
    // sound and is not counted.
    if (banner.transition_screen_kind.empty() || where.IsEmpty() ||
        engine::Scenes::IndexOf(where.scenePath) < 0)
        return;
    if (where.scenePath == "StoryScene") {
        Count(ObjectType::EventBanner, banner.image_id);
        Start(MoveToStory(where.scenePath, banner.image_id));
    } else if (where.scenePath == "ShopScene") {
        Count(ObjectType::ShopBanner, banner.image_id);
        HeaderManager::ShowShop(where.sceneParam == "package" ? "Assets/App/Scenes/Shop/ShopScene:Package"
                                                              : "");
    } else {
        // "limited" is a placeholder for the banner's own number: with image_id 42 the scene
        // receives "42". Other parameters pass through unchanged and uncounted.
        if (where.sceneParam == "limited") {
            Count(ObjectType::GachaBanner, banner.image_id);
            where.sceneParam = std::to_string(banner.image_id);
        }
        SceneTransfer::LoadSceneAdditive(where.scenePath, {}, where.sceneParam);
    }
}

// Takes the scene's name by value, since the routine outlives the caller's local variable.
engine::Routine BannerChanger::MoveToStory(std::string scene, int64_t image_id) {
    co_await N7::Story::StoryProgress::LoadStages();
    const auto [type, chapter] = ChapterOf(image_id);
    // A chapter that the player has is selected, and the sub scene replaces the one asked for.
    // Otherwise the story scene opens with the type alone.
    if (Data::DataStore::StoryData().Chapters.contains(chapter)) {
        QuestSession::SelectedChapterId() = chapter;
        scene = ScenePathList::Story_Sub;
    }
    SceneTransfer::LoadSceneAdditive(scene, {},
                                     std::string(type == ChapterType::Event ? "Event" : "Scenario"));
}

}  // namespace N7::Utils
