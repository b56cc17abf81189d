#include "server/Item.h"

#include "data/api/Exchange.h"
#include "data/api/Shop.h"
#include "data/master/AdventureTables.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/CartoonTables.h"
#include "data/master/ClubTables.h"
#include "data/master/GachaTables.h"
#include "data/master/ItemTables.h"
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

template <class Row>
std::optional<std::string> NameIn(const Row& row) {
    return row ? std::optional(N7::Data::OrEmpty(row->name)) : std::nullopt;
}

std::optional<std::string> LookUpName(ItemCategory category, int64_t id) {
    switch (category) {
        case ItemCategory::Card:
            return NameIn(MasterDataStore::GetCardData(id));
        case ItemCategory::Accessory:
            return NameIn(MasterDataStore::GetAccessoryData(id));
        case ItemCategory::EnhancementItem:
            return NameIn(MasterDataStore::GetEnhancementItemData(id));
        case ItemCategory::EvolutionItem:
            return NameIn(MasterDataStore::GetEvolutionItemData(id));
        case ItemCategory::StaminaItem:
            return NameIn(MasterDataStore::GetStaminaItemData(id));
        case ItemCategory::GachaTicket:
            return NameIn(MasterDataStore::GetGachaTicketData(id));
        case ItemCategory::AdventureBook:
            return NameIn(MasterDataStore::GetAdventureData(id));
        case ItemCategory::BraveSystem:
            return NameIn(MasterDataStore::GetBraveSystemComponent(id));
        case ItemCategory::BundleAdventureBook:
            return NameIn(MasterDataStore::GetBundleAdventureData(id));
        case ItemCategory::ClubWoirkingOrder:
            return NameIn(MasterDataStore::GetClubWorkingOrder(id));
        case ItemCategory::AutoClearTicket:
            return NameIn(MasterDataStore::GetAutoClearTicketData(id));
        case ItemCategory::BuffItem:
            return NameIn(MasterDataStore::GetBuffItemData(id));
        case ItemCategory::InstantStaminaItem:
            return NameIn(MasterDataStore::GetInstantStaminaItemData(id));
        case ItemCategory::PackageItem:
            return NameIn(MasterDataStore::GetPackageItemData(id));
        case ItemCategory::BingoOpenItem:
            return NameIn(MasterDataStore::GetBingoOpenItemData(id));
        case ItemCategory::EventItem:
            return NameIn(MasterDataStore::GetEventItemData(id));
        case ItemCategory::RecordTitle:
            return NameIn(MasterDataStore::GetRecordTitleData(id));
        default:
            for (const OwnName& own : ownNames)
                if (own.category == category && own.id.value_or(id) == id)
                    return own.name;
            return {};
    }
}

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
        case ConsumptionResourceId::ConsumptionResource:  // what a free draw costs
            return {};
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
    if (MasterDataStore::Lacks(plain.category, plain.id))
        return {};
    try {
        return LookUpName(plain.category, plain.id);
    } catch (const std::logic_error&) {  // some lookups throw for a missing row
        return {};
    }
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

bool engine::TextForm<server::Item>::Read(server::Item& item, std::string_view text) {
    const auto takeNumber = [&](char mark, int64_t& number) {
        const size_t at = text.find(mark);
        return at == text.npos || ReadText(number, std::exchange(text, text.substr(0, at)).substr(at + 1));
    };
    item = {};
    return takeNumber('*', item.quantity) && takeNumber(':', item.id) && ReadText(item.category, text) &&
           item.quantity >= 0;
}
