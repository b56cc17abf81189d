/*
 * Lists the birthday sub-categories as rows and leads from a tapped one to its stories in
 * ListPage. The rows are kept while the same AlbumData is handed in, and a new one has them built
 * afresh. Unlike StagePage it notes no index in the bookmark.
 */
#include "features/album/AlbumPage.h"
#include "screens/Handed.h"

namespace N7::StoryAlbum {

using engine::Ref;
using engine::Routine;
using engine::Shared;

// The birthdays, the latest first.
class SubCategoryPage : public RowsPage {
public:
    MEMBERS(SubCategoryPage, RowsPage)

    void OnAppearWindow(const std::any& data) override;

private:
    Routine Load(Shared<AlbumData> album);
    void CreateSubCategoryList(std::vector<ScenarioData> scenarios);
    Routine GotoChapterPage(ScenarioData scenario, Ref<UI::BasicItemView> row);

    Shared<AlbumData> latestData;  // whose rows are built
};

COMPONENT(SubCategoryPage)

void SubCategoryPage::OnAppearWindow(const std::any& data) {
    if (const auto* album = Scene::Handed<Shared<AlbumData>>(data); album && *album != latestData)
        Start(Load(*album));
}

Routine SubCategoryPage::Load(Shared<AlbumData> album) {
    titleTxt->text = album->title;
    RemoveAllItem();
    co_await Album().LoadAlbumList();
    CreateSubCategoryList(Album().Tree().GetScenarioTree(album->categoryId));
    latestData = album;
}

void SubCategoryPage::CreateSubCategoryList(std::vector<ScenarioData> scenarios) {
    // A higher id is taken as later: 3, 12, 7 are shown as 12, 7, 3. The list is a copy, so the
    // tree keeps its order.
    std::ranges::stable_sort(scenarios, std::greater(), &ScenarioData::subCategoryId);
    for (const ScenarioData& scenario : scenarios) {
        // The tree makes a sub-category together with its first chapter, so front() has something
        // to give.
        auto* row = &AddRow(scenario.subCategory, "", false, PictureOf(scenario.chapters.front()));
        row->SetBadge(Album().IsNew(scenario));
        row->button->Clicked().Subscribe(row,
                                         [this, scenario, row] { Start(GotoChapterPage(scenario, row)); });
    }
    ShowEmptyNote();
}

Routine SubCategoryPage::GotoChapterPage(ScenarioData scenario, Ref<UI::BasicItemView> row) {
    if (Album().IsNew(scenario))
        co_await Album().ShowStoryBadge(scenario.categoryId, scenario.subCategoryId);
    // The rows may outlast this visit to the list, so the badge is taken off by hand.
    row->SetBadge(false);
    GotoNextPage(ChapterList{AdventureCategory::Birthday, scenario.subCategoryId});
}

}  // namespace N7::StoryAlbum
