/*
 * Asks the server again for the player's lists after something has changed, and keeps one flag
 * that tells whether they are stale. RenewKnown takes whole groups of lists, while
 * UpdateDataByItemCategory picks single ones by the kinds of the rewards and hands most replies to
 * DataStore.
 */
#include "data/api/DataUtil.h"

#include "data/api/Cards.h"
#include "data/api/Items.h"
#include "data/api/PlayerLists.h"
#include "data/api/ScreenServices.h"
#include "engine/scene/World.h"
#include "network/N7GK.h"

namespace N7::Utils {

using Data::DataStore;
using Data::ItemCategory;
using Data::PlayerList;
using Data::RenewKnown;
using namespace Entities;

namespace {

engine::Global<bool> isStale;

void ReadKnownLists() {
    RenewKnown(PlayerList::Cards, PlayerList::Decks, PlayerList::Familiarities);
    DataUtil::UpdateKnownItems();
}

}  // namespace

void DataUtil::UpdatePossessions() {
    if (!N7GK::Instance()->HasSessionKey())  // at the title: home reads them
        return MarkStale();
    // The header is asked for on its own, since ReadKnownLists doesn't include it.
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
    // The flag is cleared before these calls go out, so that a failure which comes back later can
    // set it again.
    ReadKnownLists();
}

void DataUtil::UpdateKnownItems() {
    using enum PlayerList;
    RenewKnown(Accessories, EvolutionItems, StaminaItems, EnhancementItems, AutoClearTickets,
               ClubWorkingOrders);
}

void DataUtil::UpdateDataByItemCategory(std::span<const ItemCategory> items, bool updateHeader,
                                        bool updateCard, const APIClient::Failed& errorCallback,
                                        const APIClient::Timeout& timeoutCallback) {
    // Tells whether at least one item is of one of these kinds, so ten rewards of one kind still
    // cause a single read.
    const auto got = [&](auto... kinds) {
        return std::ranges::any_of(items, [=](ItemCategory item) { return ((item == kinds) || ...); });
    };
    using enum ItemCategory;
    if (updateHeader && got(GameCoinPoint, FriendPoint, BillingPoint, BraveCoin))
        ScreenServices::Current().reloadHeader();
    if (got(Accessory) || (updateCard && got(Card)))  // an evolved card's duplicate brings its charm
        AccessoryListEntity::Get(&DataStore::UpdateAccessoryData, errorCallback, timeoutCallback);
    if (got(EvolutionItem))
        EvolutionItemsEntity::Get(&DataStore::UpdateEvolutionItems, errorCallback, timeoutCallback);
    if (got(StaminaItem))
        StaminaItemsEntity::Get(&DataStore::UpdateStaminaItemData, errorCallback, timeoutCallback);
    if (got(EnhancementItem))
        EnhancementItemsEntity::Get(&DataStore::UpdateEnhancementItems, errorCallback, timeoutCallback);
    // A Card with updateCard set leads to two reads, this one and that of the accessories above.
    if (updateCard && got(Card))
        CardsEntity::Get(&DataStore::UpdateMarkedCardData, errorCallback, timeoutCallback);
    // The callbacks aren't handed on for the last two kinds, so the caller doesn't hear how these
    // reads end.
    if (got(AutoClearTicket))
        RenewKnown(PlayerList::AutoClearTickets);
    if (got(ClubWoirkingOrder))
        RenewKnown(PlayerList::ClubWorkingOrders);
}

}  // namespace N7::Utils
