/*
 * Lists the bingo sheets as rows and opens the cartoon scene at the one that is tapped. The rows
 * are rebuilt at each appearance from the sheets that the album's controller keeps.
 */
#include "assets/GameResourceManager.h"
#include "data/master/CartoonTables.h"
#include "features/album/AlbumPage.h"
#include "screens/ScenePathList.h"

namespace N7::StoryAlbum {

// One row for each bingo sheet.
class CartoonChapterPage : public RowsPage {
public:
    MEMBERS(CartoonChapterPage, RowsPage)

    void OnAppearWindow(const std::any&) override { Start(Load()); }

private:
    engine::Routine Load();
    void AddSheet(const engine::Shared<Data::BingoSheetData>& sheet);
};

COMPONENT(CartoonChapterPage)

namespace {

// Passes over stories without frames, and gives an empty sprite when no story has one.
engine::Sprite FirstFrameOf(const Data::MasterCartoonChapterData& chapter) {
    for (const auto& story : chapter.GetCartoonStories())
        for (const auto& frame : story->GetCartoonFrameData())
            return GameResourceManager::Instance()->GetCartoonFrameThumbImage(chapter.id, frame->id);
    return {};
}

}  // namespace

engine::Routine CartoonChapterPage::Load() {
    RemoveAllItem();
    // Must finish before BingoSheets() is called, which dereferences an optional that this load
    // fills.
    co_await Album().LoadBingoSheets();
    for (const auto& sheet : Album().BingoSheets())
        AddSheet(sheet);
    ShowEmptyNote();
}

void CartoonChapterPage::AddSheet(const engine::Shared<Data::BingoSheetData>& sheet) {
    const auto chapter = sheet->GetCartoonChapter();
    if (!chapter)
        return;
    auto& row = AddRow(Data::OrEmpty(chapter->title), "#" + std::to_string(chapter->chapter_num), false,
                       FirstFrameOf(*chapter));
    row.SetBadge(sheet->IsUpdateAvailable());
    // Hands over the whole list with the tapped sheet. Both share the same objects, and
    // BingoPageView finds its starting page by comparing those pointers.
    row.button->Clicked().Subscribe(
        &row, [data = Data::BingoSceneTransferData{Album().BingoSheets(), sheet}] {
            Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::Cartoon, {}, data);
        });
}

}  // namespace N7::StoryAlbum
