/*
 * Lists the titles a player holds, lets him wear one and counts the unseen ones for the badge. All
 * of them go through TitlesOf, which calls a title verified when its id is in SeenTitles. Only
 * List adds ids there; the reply of Wear shows the same titles but leaves new ones new.
 */
#include "data/api/Friends.h"
#include "server/Items.h"
#include "server/home/Badge.h"

// The titles that a player has earned, and the one he wears. A title is new until he has seen the list.

using N7::Entities::RecordTitleEntity;

namespace server {
namespace {

struct SeenTitles {
    static constexpr auto key = "seen_titles";
    std::vector<int64_t> ids;
    RECORD(SeenTitles, ids)
};

RecordTitleEntity TitlesOf(Player& player) {
    RecordTitleEntity list;
    for (const auto& [id, count] : player.items[ItemCategory::RecordTitle]) {
        if (count == 0)
            continue;
        auto& title = list.title_items[std::to_string(id)];
        title.id = title.master_id = id;
        title.quantity = count;
        title.verified = std::ranges::count(player.Part<SeenTitles>().ids, id) > 0;
    }
    return list;
}

Reply List(Call& call) {
    // Taken before the ids are marked, so this reply still shows new titles as new and the next
    // one does not.
    const RecordTitleEntity list = TitlesOf(*call.player);
    for (const auto& [key, title] : list.title_items)
        if (!title.verified)
            call.player->Part<SeenTitles>().ids.push_back(title.master_id);
    return list;
}

Reply Wear(Call& call) {
    const auto id = call.Read<RecordTitleEntity::Request>().title_item_id;
    // No id means taking the title off, which needs no title in hand and stores 0.
    if (id && Held(*call.player, {ItemCategory::RecordTitle, *id, 1}) == 0)
        throw Refusal(404, "A0120", "この称号はまだ持っていません。");
    // Sending the title already worn again counts no deed.
    if (id && *id != call.player->titleItem)
        Did(call, Deed::WearTitle, 1, *id);
    call.player->titleItem = static_cast<int32_t>(id.value_or(0));
    return TitlesOf(*call.player);
}

void TellNewTitles(Call& call, Badge& badge) {
    const RecordTitleEntity list = TitlesOf(*call.player);
    for (const auto& [key, title] : list.title_items)
        badge.new_title += !title.verified;
}

const OnBadge badge{TellNewTitles};
const Calls titles{{"GET /my/title_items", List}, {"POST /my/title_items", Wear}};

}  // namespace
}  // namespace server
