/*
 * Gives players their first cards and items and fits what they own to the current master tables. A
 * new player either starts the tutorial or gets everything at once; SendFirstPossessions delivers
 * by present instead. The CatchUp functions work on players who exist already, and do nothing
 * while the master tables are absent.
 */
#include "server/account/Beginning.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/cards/Charms.h"
#include "server/growth/Experience.h"
#include "server/presents/Presents.h"
#include "server/tutorial/Tutees.h"

using N7::Data::CardData;

namespace server {
namespace {

struct FirstCard {
    int64_t master_id = 0;
    int32_t level = 1, potential = 0;
    RECORD(FirstCard, master_id, level, potential)

    void Check() const {
        // Runs when the tables are checked, not when they are read for play. With a max_level of
        // 60, levels 1 to 60 pass and 61 throws.
        if (level < 1 || level > N7::Data::MasterDataStore::GetCardData(master_id)->max_level)
            throw engine::DataError("the card has no such level");
    }
};
// Both are handed out by GiveFirstCards, but SendFirstPossessions sends only the first.
const Table<FirstCard> firstCards{"account/first_cards"}, sampleCards{"account/sample_cards"};

struct FirstItem {
    Item item;
    RECORD(FirstItem, item)
};
const Table<FirstItem> firstItems{"account/first_items"};

// A server without master tables still lets players in.
bool HasTables() {
    return static_cast<bool>(N7::Data::MasterDataStore::GetUserLevel(1));
}

void GiveFirstCards(Player& player) {
    for (const auto* table : {&firstCards, &sampleCards})
        for (const FirstCard& first : *table) {
            // Right only while the ids have no gaps: an empty collection gets 1, 2, 3, but one
            // holding 1 and 3 would get 3 again and lose that card.
            const auto id = static_cast<int64_t>(player.cards.size()) + 1;
            player.cards[id] = MakeCard(id, first.master_id, first.level, first.potential);
        }
}

// Any card with the same base_card_id counts, even under another master id.
bool HasLineOf(const Player& player, int64_t masterId) {
    const int64_t line = N7::Data::MasterDataStore::GetCardData(masterId)->base_card_id;
    return std::ranges::any_of(
        player.cards, [&](const auto& owned) { return owned.second.MasterData()->base_card_id == line; });
}

}  // namespace

// The potential is set before UpdateParams so that it sees it, and the experience is set to what
// the level asks for, so the two agree.
CardData MakeCard(int64_t id, int64_t masterId, int32_t level, int32_t potential) {
    CardData card(id, masterId, level);
    card.potential = potential;
    card.UpdateParams();
    card.exp = ExperienceAt(*card.MasterData(), level);
    return card;
}

void SendFirstPossessions(Call& call, const std::string& title) {
    for (const FirstCard& first : firstCards)
        if (!HasLineOf(*call.player, first.master_id))
            SendPresent(call, {ItemCategory::Card, first.master_id, 1}, title);
    // Unlike the cards, items are sent whatever the player has, so a second call sends them again.
    for (const FirstItem& first : firstItems)
        SendPresent(call, first.item, title);
}

void GiveFirstPossessions(Call& call) {
    if (!HasTables())
        return;
    if (call.game.settings.tutorial) {
        BeginAsTutee(call);
    } else {
        GiveFirstCards(*call.player);
        for (const FirstItem& first : firstItems)
            Give(call, first.item);
    }
    OnRegister::Run(call);
}

void CatchUpFirstCards(Player& player) {
    // Cards in unknownCards count as owned too, so a player who has just those gets no second
    // start.
    if (player.cards.empty() && player.unknownCards.empty() && HasTables())
        GiveFirstCards(player);
}

void CatchUpCollection(Player& player) {
    if (!HasTables())
        return;
    for (auto& [id, charm] : player.accessories)
        FollowTables(charm);
    for (auto& [id, card] : player.cards) {
        // Training belongs to the player, not to the tables: both skill levels are put back after
        // Setparams, whatever it writes there.
        const int32_t trained = card.active_skill_level, trainedSupport = card.support_skill_level;
        card.Setparams();
        card.active_skill_level = trained;
        card.support_skill_level = trainedSupport;
        GainExperience(card, 0);
    }
}

}  // namespace server
