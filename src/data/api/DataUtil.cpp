#include "data/api/DataUtil.h"

#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/ClubWorking.h"
#include "data/api/Decks.h"
#include "data/api/Items.h"
#include "data/api/ScreenServices.h"
#include "data/player/DataStore.h"
#include "engine/scene/World.h"

namespace N7::Utils {

using Data::DataStore;
using Data::ItemCategory;
using namespace Entities;

namespace {

engine::Global<bool> isStale;

template <class Entity>
engine::Routine ReadAnew(bool isKnown, void (*keep)(const Entity&)) {
    if (!isKnown)
        co_return;
    if (const auto reply = co_await Ask<Entity>().Quietly().Try())
        keep(*reply);
}

void UpdateKnownTickets() {
    RunOn(ReadAnew(bool(DataStore::AutoClearTicketData()), &DataStore::UpdateAutoClearTicketData));
}

void UpdateKnownOrders() {
    RunOn(ReadAnew(bool(DataStore::ClubWorkingOrderData()), &DataStore::UpdateClubWorkingOrderData));
}

void KeepCards(const CardsEntity& reply) {
    DataStore::UpdateCardData(reply);
}

void KeepDecks(const Deck::DeckEntity& reply) {
    const auto decks = engine::MakeShared<DataStore::Records<Data::DeckData>>();
    for (const Data::DeckData& deck : reply.decks)
        (*decks)[deck.id] = engine::MakeShared<Data::DeckData>(deck);
    DataStore::SetDeckData(decks);
}

void ReadKnownLists() {
    RunOn(ReadAnew(bool(DataStore::CardData()), KeepCards));
    RunOn(ReadAnew(bool(DataStore::DeckData()), KeepDecks));
    RunOn(ReadAnew(bool(DataStore::Familiarity()), &DataStore::UpdateFamiliarData));
    DataUtil::UpdateKnownItems();
}

}  // namespace

void DataUtil::UpdatePossessions() {
    ScreenServices::Current().reloadHeader();
    ReadKnownLists();
}

void DataUtil::MarkStale() {
    *isStale = true;
}

bool DataUtil::IsStale() {
    return *isStale;
}

void DataUtil::UpdateKnownLists() {
    *isStale = false;
    ReadKnownLists();
}

void DataUtil::UpdateKnownItems() {
    RunOn(ReadAnew(bool(DataStore::AccessoryData()), &DataStore::UpdateAccessoryData));
    RunOn(ReadAnew(bool(DataStore::EvolutionItemData()), &DataStore::UpdateEvolutionItems));
    RunOn(ReadAnew(bool(DataStore::StaminaItemData()), &DataStore::UpdateStaminaItemData));
    RunOn(ReadAnew(bool(DataStore::EnhancementItemData()), &DataStore::UpdateEnhancementItems));
    UpdateKnownTickets();
    UpdateKnownOrders();
}

void DataUtil::UpdateDataByItemCategory(std::span<const ItemCategory> items, bool updateHeader,
                                        bool updateCard, const APIClient::Failed& errorCallback,
                                        const APIClient::Timeout& timeoutCallback) {
    const auto got = [&](auto... kinds) {
        return std::ranges::any_of(items, [=](ItemCategory item) { return ((item == kinds) || ...); });
    };
    using enum ItemCategory;
    if (updateHeader && got(GameCoinPoint, FriendPoint, BillingPoint, BraveCoin))
        ScreenServices::Current().reloadHeader();
    if (got(Accessory))
        AccessoryListEntity::Get(&DataStore::UpdateAccessoryData, errorCallback, timeoutCallback);
    if (got(EvolutionItem))
        EvolutionItemsEntity::Get(&DataStore::UpdateEvolutionItems, errorCallback, timeoutCallback);
    if (got(StaminaItem))
        StaminaItemsEntity::Get(&DataStore::UpdateStaminaItemData, errorCallback, timeoutCallback);
    if (got(EnhancementItem))
        EnhancementItemsEntity::Get(&DataStore::UpdateEnhancementItems, errorCallback, timeoutCallback);
    if (updateCard && got(Card))
        CardsEntity::Get(KeepCards, errorCallback, timeoutCallback);
    if (got(AutoClearTicket))
        UpdateKnownTickets();
    if (got(ClubWoirkingOrder))
        UpdateKnownOrders();
}

}  // namespace N7::Utils
