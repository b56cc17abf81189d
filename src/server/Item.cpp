/*
 * Brings items to the one form in which players hold them, names them, and turns them into text
 * and back. Plain settles categories that mean the same thing, and Name looks up that plain form,
 * so aliases share one name. The text form at the end keeps the category as it was given.
 */
#include "server/Item.h"

#include "data/api/Exchange.h"
#include "data/api/Shop.h"
#include "data/master/MasterDataStore.h"
#include "server/Table.h"

using N7::Data::ConsumptionResourceId;
using N7::Data::MasterDataStore;

namespace server {
namespace {

// Of something that no master table holds.
struct OwnName {
    ItemCategory category{};
    std::optional<int64_t> id;  // none: any
    std::string name;
    RECORD(OwnName, category, id, name)
};
const Table<OwnName> ownNames{"items/names"};

// None of the results is an alias itself, so an item that is already plain passes through Plain
// unchanged.
Item PlainResource(const Item& item) {
    switch (static_cast<ConsumptionResourceId>(item.id)) {
        case ConsumptionResourceId::BillingPoint:
            return {ItemCategory::BillingPoint, 0, item.quantity};
        case ConsumptionResourceId::FriendPoint:
            return {ItemCategory::FriendPoint, 0, item.quantity};
        case ConsumptionResourceId::GameCoinPoint:
            return {ItemCategory::GameCoinPoint, 0, item.quantity};
        case ConsumptionResourceId::BraveCoinPoint:
            return {ItemCategory::BraveCoin, 0, item.quantity};
        case ConsumptionResourceId::ExchangePoint:
            return {ItemCategory::ExchangePoint, 0, item.quantity};
        case ConsumptionResourceId::HyakkaSeed:
            return {ItemCategory::EvolutionItem, N7::ExchangeBooth::SeedItemId, item.quantity};
        // Becomes category None, which Give and Require pass over.
        case ConsumptionResourceId::ConsumptionResource:  // what a free draw costs
            return {};
        // Any other resource keeps its category and id; IsPaidPoint in Items.cpp looks for bought
        // points in that form.
        default:
            return item;
    }
}

}  // namespace

Item Item::Plain() const {
    switch (category) {
        case ItemCategory::ConsumptionResourceItem:
            return PlainResource(*this);
        case ItemCategory::EvolutionItemSmall:
        case ItemCategory::EvolutionItemMiddle:
        case ItemCategory::EvolutionItemBig:
            return {ItemCategory::EvolutionItem, id, quantity};
        case ItemCategory::ClubActivityRequest:
            return {ItemCategory::ClubWoirkingOrder, id, quantity};
        default:
            return *this;
    }
}

std::optional<std::string> Item::Name() const {
    const Item plain = Plain();
    // These names go before those of the master tables, and the first match wins. An entry without
    // an id fits any, as plain.id is then compared with itself.
    for (const OwnName& own : ownNames)
        if (own.category == plain.category && own.id.value_or(plain.id) == plain.id)
            return own.name;
    return MasterDataStore::NameOf(plain.category, plain.id);
}

}  // namespace server

std::string engine::TextForm<server::Item>::Write(const server::Item& item) {
    std::string text(NamesOf(item.category).Name(static_cast<int64_t>(item.category)));
    if (item.id != 0)
        text += ":" + std::to_string(item.id);
    if (item.quantity != 1)
        text += "*" + std::to_string(item.quantity);
    return text;
}

// On failure the item may be left partly filled.
bool engine::TextForm<server::Item>::Read(server::Item& item, std::string_view text) {
    // Cuts the number behind the mark off the end of the text. Without the mark the default stays:
    // id 0, quantity 1.
    const auto takeNumber = [&](char mark, int64_t& number) {
        const size_t at = text.find(mark);
        return at == text.npos || ReadText(number, std::exchange(text, text.substr(0, at)).substr(at + 1));
    };
    item = {};
    // The quantity must go first. "StaminaItem:1*3" gives 3 and leaves "StaminaItem:1", which
    // gives 1 and leaves the category; the other way round, "1*3" would be read as the id.
    return takeNumber('*', item.quantity) && takeNumber(':', item.id) && ReadText(item.category, text) &&
           item.quantity >= 0;
}
