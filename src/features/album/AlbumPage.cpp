/*
 * Waits out a page switch, and fills and empties the rows of a list page, remembering them in
 * items so that they can be destroyed again.
 */
#include "features/album/AlbumPage.h"

namespace N7::StoryAlbum {

engine::Routine AlbumPage::Settle() {
    co_await engine::NextFrame();
    co_await engine::Until([this] { return pageView->baseCanvasGroup->interactable; });
}

void RowsPage::RemoveAllItem() {
    for (const auto& item : std::exchange(items, {}))
        engine::Destroy(item);
    list->Stop();
    list->content->SetAt({});
    emptyNote->SetActive(false);
}

engine::Node& RowsPage::AddItem() {
    engine::Node& item = engine::Instantiate(*itemPrefab, list->content.get());
    // A copy takes over the original's own active flag, so rows from a prefab that is switched off
    // would stay hidden without SetActive.
    item.SetActive(true);
    items.emplace_back(&item);
    return item;
}

UI::BasicItemView& RowsPage::AddRow(const std::string& title, const std::string& number, bool isNew,
                                    const engine::Sprite& picture) {
    auto& row = *AddItem().Get<UI::BasicItemView>();
    row.picture->sprite = picture;
    row.SetParam(title, number, isNew);
    row.SetBadge(false);
    return row;
}

}  // namespace N7::StoryAlbum
