/*
 * The player's items say which books he has, and two lists of ids say which he watched in the
 * album and which he has seen as new. The lists are independent: watching does not clear the
 * badge, and seeing does not count as watching. NewBooks takes the owned books without the seen
 * ones; the badge shows that rest, and See makes it smaller.
 */
#include "data/api/Album.h"
#include "data/master/AdventureTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/home/Badge.h"
#include "server/quests/Progress.h"

// The stories in a player's album. He has a book once at most, so its id is that of its master row.

using namespace N7::Entities;
using N7::Data::MasterDataStore;

namespace server {
namespace {

// Watch looks here before it adds an id, so none comes twice.
struct WatchedBooks {
    static constexpr auto key = "watched_books";
    std::vector<int64_t> ids;
    RECORD(WatchedBooks, ids)
};

struct SeenBooks {
    static constexpr auto key = "seen_books";
    std::vector<int64_t> ids;
    RECORD(SeenBooks, ids)
};

bool WasWatchedInTheAlbum(Player& player, int64_t id) {
    return std::ranges::count(player.Part<WatchedBooks>().ids, id) > 0;
}

// The tutorial begins with a story; the others play before and after their stages.
bool WasWatchedOnTheWay(const Call& call, int64_t id) {
    constexpr const char* Opening = "ss001_m001_a";
    const auto book = MasterDataStore::GetAdventureData(id);
    if (!book || !book->file_id)
        return false;
    if (call.game.settings.tutorial && book->file_id == Opening)
        return true;
    // The keys of `stars` are stage ids. A stage that is no longer in the tables vouches for no
    // story, and either of a stage's two scenarios is enough.
    return std::ranges::any_of(call.player->Part<Progress>().stars, [&](const auto& cleared) {
        const auto stage = MasterDataStore::GetStageData(cleared.first, true);
        return stage && (stage->scenario_id_a == book->file_id || stage->scenario_id_b == book->file_id);
    });
}

BookData BookOf(const Call& call, int64_t id) {
    return {.id = id,
            .master_id = id,
            .watched = WasWatchedInTheAlbum(*call.player, id) || WasWatchedOnTheWay(call, id)};
}

Reply ListBooks(Call& call) {
    AlbumListEntity list;
    // An entry with a count of 0 is not a book that he has.
    for (const auto& [id, count] : call.player->items[ItemCategory::AdventureBook])
        if (count > 0)
            list.adventure_books[std::to_string(id)] = BookOf(call, id);
    return list;
}

Reply Watch(Call& call) {
    const int64_t id = call.Id();
    if (Held(*call.player, {ItemCategory::AdventureBook, id, 1}) == 0)
        throw Refusal(404, "A0120", "このストーリーはまだアルバムにありません。");
    // Only the album's own list is asked, so a story known from its stage still counts as read at
    // its first watching here. Later calls get the same answer and report no deed.
    if (!WasWatchedInTheAlbum(*call.player, id)) {
        call.player->Part<WatchedBooks>().ids.push_back(id);
        Did(call, Deed::ReadStory, 1, id);
    }
    return AlbumReadEntity{.adventure_book = BookOf(call, id)};
}

// Those that came since the player last opened their sub-category.
N7::Data::Rows<N7::Data::MasterAdventureData> NewBooks(Player& player) {
    N7::Data::Rows<N7::Data::MasterAdventureData> books;
    for (const auto& [id, count] : player.items[ItemCategory::AdventureBook])
        if (const auto book = MasterDataStore::GetAdventureData(id))
            if (count > 0 && std::ranges::count(player.Part<SeenBooks>().ids, id) == 0)
                books.push_back(book);
    return books;
}

Reply See(Call& call) {
    const auto seen = call.Read<AlbumBadgeShowEntity::Request>();
    // NewBooks returns a list of its own, so adding to SeenBooks does not disturb the loop. A
    // sub-category of -1 marks the whole category as seen.
    for (const auto& book : NewBooks(*call.player))
        if (book->category_id == seen.category_id &&
            (seen.sub_category_id == -1 || book->sub_category_id == seen.sub_category_id))
            call.player->Part<SeenBooks>().ids.push_back(book->id);
    return engine::Json::Object({});
}

void TellNewBooks(Call& call, Badge& badge) {
    for (const auto& book : NewBooks(*call.player)) {
        // Each sub-category is named once: two new books in category 2, sub-category 5, give "2"
        // with a single 5.
        auto& subCategories = badge.new_album_categories[std::to_string(book->category_id)];
        if (std::ranges::count(subCategories, book->sub_category_id) == 0)
            subCategories.push_back(static_cast<int32_t>(book->sub_category_id));
    }
}

const OnBadge badge{TellNewBooks};
const Calls books{
    {"GET /my/adventure_books", ListBooks}, {"PUT /my/adventure_books/{id}", Watch}, {"PUT /my/badge", See}};

}  // namespace
}  // namespace server
