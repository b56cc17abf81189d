#pragma once

#include "features/album/StoryAlbumRootController.h"
#include "ui/lists/BaseScrollRect.h"
#include "ui/widgets/BasePage.h"

namespace N7::StoryAlbum {

// What a page of one category is handed, as a Shared: the same one again is a way back to the page.
struct AlbumData {
    std::string title;
    AdventureCategory categoryId = AdventureCategory::None;
};

// What the list page is handed: whose chapters it shows.
struct ChapterList {
    AdventureCategory category = AdventureCategory::None;
    int64_t subCategoryId = 0;
};

// Base of the album's pages.
class AlbumPage : public Card::BasePage {
public:
    MEMBERS(AlbumPage, BasePage)

protected:
    StoryAlbumRootController& Album() const { return *GetSceneRootController<StoryAlbumRootController>(); }
    // Waits for the end of the switch that brought this page: another one would be ignored before.
    engine::Routine Settle();
};

// A page with a title above its rows.
class RowsPage : public AlbumPage {
public:
    engine::Ref<engine::Text> titleTxt;
    engine::Ref<engine::ScrollView> list;
    engine::Ref<engine::Node> itemPrefab, emptyNote;
    MEMBERS(RowsPage, AlbumPage, required(titleTxt, list, itemPrefab, emptyNote))

protected:
    void RemoveAllItem();
    engine::Node& AddItem();
    UI::BasicItemView& AddRow(const std::string& title, const std::string& number, bool isNew,
                              const engine::Sprite& picture);
    // The scene of a story; of a chapter, that of its first one.
    static engine::Sprite PictureOf(const IADVData& adv) {
        return engine::Sprite::Find("album/" + adv.file_id());
    }
    static engine::Sprite PictureOf(const ChapterData& chapter) { return PictureOf(*chapter.advs.front()); }
    void ShowEmptyNote() { emptyNote->SetActive(items.empty()); }

private:
    std::vector<engine::Ref<engine::Node>> items;
};

}  // namespace N7::StoryAlbum
