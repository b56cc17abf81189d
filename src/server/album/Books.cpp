#include "data/api/Album.h"
#include "server/Hooks.h"
#include "server/Items.h"

// The stories in a player's album. He has a book once at most, so its id is that of its master row.

using namespace N7::Entities;

namespace server {
namespace {

struct WatchedBooks {
    static constexpr auto key = "watched_books";
    std::vector<int64_t> ids;
    RECORD(WatchedBooks, ids)
};

BookData BookOf(Player& player, int64_t id) {
    return {
        .id = id, .master_id = id, .watched = std::ranges::count(player.Part<WatchedBooks>().ids, id) > 0};
}

Reply ListBooks(Call& call) {
    AlbumListEntity list;
    for (const auto& [id, count] : call.player->items[ItemCategory::AdventureBook])
        if (count > 0)
            list.adventure_books[std::to_string(id)] = BookOf(*call.player, id);
    return list;
}

Reply Watch(Call& call) {
    const int64_t id = call.Id();
    if (Held(*call.player, {ItemCategory::AdventureBook, id, 1}) == 0)
        throw Refusal(404, "A0120", "このストーリーはまだアルバムにありません。");
    if (!BookOf(*call.player, id).watched) {
        call.player->Part<WatchedBooks>().ids.push_back(id);
        Did(call, Deed::ReadStory, 1, id);
    }
    return AlbumReadEntity{.adventure_book = BookOf(*call.player, id)};
}

const Calls books{{"GET /my/adventure_books", ListBooks}, {"PUT /my/adventure_books/{id}", Watch}};

}  // namespace
}  // namespace server
