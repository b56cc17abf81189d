/*
 * Turns what a player owns into one flat map of numbers, from the server's record or from the
 * client's cache, so that two states can be compared name by name. Both sources pass through the
 * same Note overloads, which makes their keys meet. OnServer gathers what both uses need;
 * HoldingsOf adds further values stored on the server, while CacheDifferences adds the header and
 * the parties and then drops the lists that the cache has not loaded. Differences merges two maps
 * and writes a line for each mismatch.
 */
#include "play/Holdings.h"

#include <set>

#include "data/player/ClubWorkingData.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"
#include "server/presents/Presents.h"

using namespace N7::Data;

namespace play {
namespace {

using std::to_string;

// Holdings while they are noted, with the lists that were looked at.
struct Inventory {
    Holdings numbers;
    // A list is entered even when it is empty or holds nothing but zeros. That tells a loaded,
    // empty list, which must be compared, from one that was not loaded.
    std::set<std::string> lists;

    // Adds up instead of overwriting: two records of one item with 3 and 4 give 7. A zero makes no
    // entry, so a thing that is absent and one counted as 0 compare as equal.
    void Note(const std::string& list, const std::string& name, int64_t number) {
        lists.insert(list);
        if (number != 0)
            numbers[list + "/" + name] += number;
    }

    void Note(const CardData& card) {
        const std::string id = to_string(card.id);
        Note("cards", id + "/master", card.master_id);
        Note("cards", id + "/level", card.level);
        Note("cards", id + "/exp", card.exp);
        Note("cards", id + "/potential", card.potential);
        Note("cards", id + "/skill", card.active_skill_level);
    }

    void Note(const AccessoryData& charm) {
        const std::string id = to_string(charm.id);
        Note("charms", id + "/master", charm.master_id);
        Note("charms", id + "/level", charm.level);
        Note("charms", id + "/copies", charm.quantity);
    }

    // Keys name the party and the place in it. An empty place gives 0 and so no entry. A charm's
    // id is part of its key and its number is 1, so the order of the charms within a place makes
    // no difference. The pair itself must not be null.
    void Note(const DeckData& deck) {
        const auto idOf = [](const auto& card) { return card ? card->user_card_id.value_or(0) : 0; };
        for (const auto& pair : deck.cards) {
            const std::string place = to_string(deck.id) + "/" + to_string(pair->id);
            Note("parties", place + "/card", idOf(pair));
            Note("parties", place + "/supporter", idOf(pair->support));
            Note("parties", place + "/assist", idOf(pair->assist));
            for (const auto& charm : pair->accessories)
                Note("parties", place + "/charm " + to_string(charm ? charm->id : 0), charm ? 1 : 0);
        }
    }

    void Note(const std::string& group, const FamiliarData& familiarity) {
        Note("familiarity", group, familiarity.familiarity);
    }

    // A null list is passed over without being entered in lists, and CacheDifferences then leaves
    // it out. Items go by their master id, because the server counts them by that; other records
    // pick their own Note overload.
    template <class Record>
    void NoteAll(const std::string& list, const DataStore::List<Record>& records) {
        if (!records)
            return;
        lists.insert(list);
        for (const auto& [id, record] : *records)
            if constexpr (std::is_base_of_v<BaseItemData, Record>)
                Note(list, to_string(record->master_id), record->quantity);
            else
                Note(*record);
    }
};

// Both sides name their item lists through this, or the same item would appear under two keys.
std::string ListOf(ItemCategory category) {
    return engine::WriteText(category);
}

// A number added here needs its like in InCache under the same name, unless the cache lacks the
// whole list; otherwise CacheDifferences would report it whenever it is not 0.
Inventory OnServer(const server::Player& player) {
    Inventory inventory;
    inventory.Note("purse", "coins", player.money);
    inventory.Note("purse", "drops", player.billingPoint);
    inventory.Note("purse", "cords", player.friendPoint);
    inventory.Note("purse", "bells", player.braveCoin);
    inventory.Note("purse", "tickets", player.exchangePoint);
    for (const auto& [id, card] : player.cards)
        inventory.Note(card);
    for (const auto& [id, charm] : player.accessories)
        inventory.Note(charm);
    for (const auto& [category, items] : player.items)
        for (const auto& [id, quantity] : items)
            inventory.Note(ListOf(category), to_string(id), quantity);
    for (const auto& [group, familiarity] : player.Part<server::Familiarities>().groups)
        inventory.Note(group, familiarity);
    return inventory;
}

// The five purse names must be spelled as in OnServer.
void NoteHeader(Inventory& inventory) {
    const auto& user = UserManager::IData();
    inventory.Note("purse", "coins", *user.GameCoinPoint);
    inventory.Note("purse", "drops", *user.BillingPoint);
    inventory.Note("purse", "cords", *user.FriendPoint);
    inventory.Note("purse", "bells", *user.BraveCoinPoint);
    inventory.Note("purse", "tickets", *user.ExchangePoint);
    inventory.Note("header", "level", *user.PlayerLevel);
    inventory.Note("header", "stamina", *user.CurrentStamina);
    inventory.Note("header", "most stamina", *user.MaxStamina);
    inventory.Note("header", "capacity", *user.BoxCapacity);
    inventory.Note("header", "title", *user.RecordTitleNo);
}

Inventory InCache() {
    Inventory inventory;
    NoteHeader(inventory);
    inventory.NoteAll("cards", DataStore::CardData());
    inventory.NoteAll("charms", DataStore::AccessoryData());
    inventory.NoteAll("parties", DataStore::DeckData());
    inventory.NoteAll(ListOf(ItemCategory::EnhancementItem), DataStore::EnhancementItemData());
    inventory.NoteAll(ListOf(ItemCategory::EvolutionItem), DataStore::EvolutionItemData());
    inventory.NoteAll(ListOf(ItemCategory::StaminaItem), DataStore::StaminaItemData());
    inventory.NoteAll(ListOf(ItemCategory::AutoClearTicket), DataStore::AutoClearTicketData());
    inventory.NoteAll(ListOf(ItemCategory::ClubWoirkingOrder), DataStore::ClubWorkingOrderData());
    // Note adds up, so a familiarity kept under both (3, 5) and (5, 3) would count double. Taking
    // the ascending pair alone counts it once.
    if (const auto familiarities = DataStore::Familiarity())
        for (const auto& [pair, familiarity] : *familiarities)
            if (pair.first <= pair.second)
                inventory.Note(server::Familiarities::GroupOf(pair.first, pair.second), *familiarity);
    return inventory;
}

}  // namespace

// Takes stamina as it is stored, with no moment given, so the result depends on the player's
// record and not on the clock.
Holdings HoldingsOf(const server::Player& player) {
    Inventory inventory = OnServer(player);
    inventory.Note("player", "exp", player.exp);
    inventory.Note("player", "stamina", player.stamina.points);
    inventory.Note("player", "weekday stamina", player.weekdayStamina.points);
    inventory.Note("player", "capacity", player.extraCapacity);
    for (const server::Present& present : player.Part<server::Presents>().waiting)
        inventory.Note("presents", to_string(present.id), present.quantity);
    return inventory.numbers;
}

// A name that one side lacks reads as 0, since a new pair in the map starts with zeros:
// "purse/coins" at 5 against an empty map gives "purse/coins: 5, 0".
std::string Differences(const Holdings& first, const Holdings& second) {
    std::map<std::string, std::pair<int64_t, int64_t>> both;
    for (const auto& [name, number] : first)
        both[name].first = number;
    for (const auto& [name, number] : second)
        both[name].second = number;
    std::string lines;
    for (const auto& [name, numbers] : both)
        if (numbers.first != numbers.second)
            lines += "\n    " + name + ": " + to_string(numbers.first) + ", " + to_string(numbers.second);
    return lines;
}

// In each line the cache's number stands first and the server's second. The moment matters for
// stamina alone, which the server works out for it.
std::string CacheDifferences(const server::Player& player, int64_t now) {
    Inventory truth = OnServer(player);
    truth.Note("header", "level", player.Level().level);
    truth.Note("header", "stamina", player.StaminaAt(now));
    truth.Note("header", "most stamina", player.MaxStamina());
    truth.Note("header", "capacity", player.Capacity());
    truth.Note("header", "title", player.titleItem);
    // Describe gives the deck in the form the client keeps, so the same Note serves both sides.
    for (const server::Deck& deck : player.Part<server::Decks>().all)
        truth.Note(server::Describe(player, deck));
    const Inventory cache = InCache();
    // The list is what stands before the first slash: "cards/7/level" belongs to "cards". Only the
    // server's side is thinned out, so a number that the cache alone has still shows as a
    // difference.
    std::erase_if(truth.numbers, [&](const auto& entry) {
        return !cache.lists.contains(entry.first.substr(0, entry.first.find('/')));
    });
    return Differences(cache.numbers, truth.numbers);
}

}  // namespace play
