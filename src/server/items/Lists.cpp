/*
 * Answers the requests for the lists of items a player holds, with a handler for each kind,
 * registered in the table at the end. ListOf turns the quantities kept under one category into
 * records, and MapOf keys those records by id for the replies that want a map. Two handlers do
 * more: enhancement items get a value from their master row, and tickets get missing entries
 * written into the player's own items before they are listed.
 */
#include "data/api/Items.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Calls.h"

// What the player has of each kind of item. An item's id is that of its master row; what he has used up stays
// in its list with a quantity of 0.

using namespace N7::Data;
using namespace N7::Entities;

namespace server {
namespace {

template <class Record>
std::vector<engine::Shared<Record>> ListOf(Call& call, ItemCategory category) {
    std::vector<engine::Shared<Record>> list;
    for (const auto& [id, quantity] : call.player->items[category]) {
        // What the master tables lack is left out of the reply but stays with the player.
        // GetEnhancementItems relies on this, as it follows MasterData() without a check.
        if (MasterDataStore::Lacks(category, id))
            continue;
        const auto item = engine::MakeShared<Record>();
        item->id = item->master_id = id;
        item->quantity = quantity;
        list.push_back(item);
    }
    return list;
}

template <class Record>
engine::OrderedMap<int64_t, engine::Shared<Record>> MapOf(Call& call, ItemCategory category) {
    engine::OrderedMap<int64_t, engine::Shared<Record>> byId;
    for (const auto& item : ListOf<Record>(call, category))
        byId[item->id] = item;
    return byId;
}

Reply GetEnhancementItems(Call& call) {
    const auto items = ListOf<EnhancementItemData>(call, ItemCategory::EnhancementItem);
    for (const auto& item : items)
        item->active_skill_level_potential = item->MasterData()->active_skill_level_potential;
    return EnhancementItemsEntity{.enhancement_items = items};
}

Reply GetEvolutionItems(Call& call) {
    return EvolutionItemsEntity{.evolution_items =
                                    MapOf<EvolutionItemData>(call, ItemCategory::EvolutionItem)};
}

Reply GetSnacks(Call& call) {
    return StaminaItemsEntity{.stamina_items = MapOf<StaminaItemData>(call, ItemCategory::StaminaItem)};
}

Reply GetEventItems(Call& call) {
    return EventItemsEntity{.event_items = MapOf<EventItemData>(call, ItemCategory::EventItem)};
}

Reply GetTickets(Call& call) {
    // try_emplace adds a 0 where there is no entry and leaves an existing count alone: a player
    // with 3 Normal tickets and no Premium entry then has 3 and 0.
    for (const auto kind : {AutoClearTicketKind::Normal, AutoClearTicketKind::Premium})
        call.player->items[ItemCategory::AutoClearTicket].try_emplace(static_cast<int64_t>(kind), 0);
    return AutoClearTicketEntity{.tickets = ListOf<AutoClearTicketData>(call, ItemCategory::AutoClearTicket)};
}

const Calls lists{{"GET /my/enhancement_items", GetEnhancementItems},
                  {"GET /my/evolution_items", GetEvolutionItems},
                  {"GET /my/stamina_items/", GetSnacks},
                  {"GET /my/event_items", GetEventItems},
                  {"GET /my/auto_clear_tickets", GetTickets}};

}  // namespace
}  // namespace server
