#include "server/account/Beginning.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/Table.h"

using N7::Data::CardData;

namespace server {
namespace {

struct FirstCard {
    int64_t master_id = 0;
    int32_t level = 1, potential = 0;
    RECORD(FirstCard, master_id, level, potential)

    void Check() const {
        if (level < 1 || level > N7::Data::MasterDataStore::GetCardData(master_id)->max_level)
            throw engine::DataError("the card has no such level");
    }
};
const Table<FirstCard> firstCards{"account/first_cards"};

struct FirstItem {
    Item item;
    RECORD(FirstItem, item)
};
const Table<FirstItem> firstItems{"account/first_items"};

CardData MakeCard(int64_t id, const FirstCard& first) {
    CardData card(id, first.master_id, first.level);
    card.potential = first.potential;
    card.UpdateParams();
    const auto master = card.MasterData();
    const int complete = first.level < master->max_level ? first.level - 1 : first.level;
    if (const auto level = N7::Utils::LogicUtil::GetExpFromLevel(master->level_category, complete))
        card.exp = level->max_exp;
    return card;
}

// A server without master tables still lets players in.
bool HasTables() {
    return static_cast<bool>(N7::Data::MasterDataStore::GetUserLevel(1));
}

void GiveFirstCards(Player& player) {
    for (const FirstCard& first : firstCards) {
        const auto id = static_cast<int64_t>(player.cards.size()) + 1;
        player.cards[id] = MakeCard(id, first);
    }
}

}  // namespace

void GiveFirstPossessions(Call& call) {
    if (!HasTables())
        return;
    GiveFirstCards(*call.player);
    for (const FirstItem& first : firstItems)
        Give(call, first.item);
}

void CatchUpFirstCards(Player& player) {
    if (player.cards.empty() && HasTables())
        GiveFirstCards(player);
}

}  // namespace server
