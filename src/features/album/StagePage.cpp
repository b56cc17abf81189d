/*
 * Builds the banners of one category and leads from a tapped banner to its chapters. Load has two
 * outcomes: with a usable index in the bookmark it goes straight on to the list, otherwise it
 * clears the bookmark and builds the banners. A tap plays a sound, settles the badge, notes the
 * index and moves on. That index counts in the tree's order, not in the order on the screen.
 */
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "features/album/AlbumPage.h"
#include "features/album/Banners.h"
#include "screens/Handed.h"

namespace N7::StoryAlbum {

using engine::Ref;
using engine::Routine;
using engine::Shared;

// The banner of a sub-category.
class ScenarioView : public engine::Component {
public:
    Ref<engine::Button> button;
    Ref<engine::Image> mainImg;
    Ref<engine::Text> title;
    Ref<engine::Node> badge, newImg;
    MEMBERS(ScenarioView, Component, required(button, mainImg, title, badge, newImg))

    void SetData(const ScenarioData& scenario);
    void SetBadge(bool shown) { badge->SetActive(shown); }
    bool IsBadge() const { return badge->IsActive(); }
};

// The banners of the story, of the memories or of the events.
class StagePage : public RowsPage {
public:
    MEMBERS(StagePage, RowsPage)

    void OnAppearWindow(const std::any& data) override;

private:
    Routine Load(Shared<AlbumData> album);
    void CreateStageList(const std::vector<ScenarioData>& scenarios);
    Routine OnTap(Banner banner, Ref<ScenarioView> view);

    Shared<AlbumData> latestData;  // whose banners are built
};

COMPONENT(ScenarioView)
COMPONENT(StagePage)

void ScenarioView::SetData(const ScenarioData& scenario) {
    const auto resources = GameResourceManager::Instance();
    // Event pictures are numbered apart from the others; stories and memories share one set.
    mainImg->sprite = scenario.Is(AdventureCategory::Event)
                          ? resources->GetEventBannerImage(scenario.subCategoryId)
                          : resources->GetStoryBannerImage(scenario.subCategoryId);
    title->text = scenario.subCategory;
    newImg->SetActive(scenario.HasNotYetWatched());
}

void StagePage::OnAppearWindow(const std::any& data) {
    // Compares pointers, not contents. TopPage makes a new AlbumData at each opening and so forces
    // a rebuild, while the same object handed again keeps the banners.
    if (const auto* album = Scene::Handed<Shared<AlbumData>>(data); album && *album != latestData)
        Start(Load(*album));
}

// After a story the remembered banner is passed through. The banners are built on the way back.
Routine StagePage::Load(Shared<AlbumData> album) {
    titleTxt->text = album->title;
    // Stays empty until the banners stand. Passing through leaves it so, and the next appearance
    // loads again.
    latestData = {};
    RemoveAllItem();
    co_await Album().LoadAlbumList();
    const auto scenarios = Album().Tree().GetScenarioTree(album->categoryId);
    // The range check matters, as ListPage stores the list's size for a sub-category it can't
    // find: index 12 of 12 builds the banners instead. ListPage also drops the index when it
    // closes, or the way back would lead forward again.
    if (const auto index = Album().Position().scenarioIndex; index && *index < scenarios.size()) {
        co_await Settle();
        GotoNextPage(ChapterList{album->categoryId, scenarios[*index].subCategoryId});
        co_return;
    }
    Album().ClearIdCache();
    CreateStageList(scenarios);
    latestData = album;
}

void StagePage::CreateStageList(const std::vector<ScenarioData>& scenarios) {
    for (const Banner& banner : BannersOf(scenarios)) {
        auto* view = AddItem().Get<ScenarioView>();
        view->SetData(banner.scenario);
        view->SetBadge(Album().IsNew(banner.scenario));
        // The handler copies the banner, because the list it comes from ends with the loop.
        view->button->Clicked().Subscribe(view, [this, banner, view] { Start(OnTap(banner, view)); });
    }
    ShowEmptyNote();
}

// Takes its arguments by value, since it may wait for the badge call long after the tap's handler
// has returned.
Routine StagePage::OnTap(Banner banner, Ref<ScenarioView> view) {
    if (banner.voice)
        Sound::SoundUtil::PlayChapterSelectVoice(*banner.voice);
    else
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    if (view->IsBadge())
        co_await Album().ShowStoryBadge(banner.scenario.categoryId, banner.scenario.subCategoryId);
    view->SetBadge(false);
    Album().Position().scenarioIndex = banner.index;
    const auto category = static_cast<AdventureCategory>(banner.scenario.categoryId);
    // The banner's own id is that of its picture.
    const auto scenarios = Album().Tree().GetScenarioTree(category);
    // Goes back through the index to the real id: the banner of sub-category 8 carries 9, but its
    // entry in the tree still says 8.
    GotoNextPage(ChapterList{category, scenarios.at(banner.index).subCategoryId});
}

}  // namespace N7::StoryAlbum
