/*
 * Offers buttons that send requests through StandaloneSystem and dump the replies. Show sends a
 * request as given, ShowFor first puts in the id of a record the player has, and ShowCanned parses
 * fixed replies without any request. The buttons that need no records appear at once; those for
 * growth follow when the coroutine has renewed the accessories and enhancement items.
 */
#include "debug/offline/OfflineSheet.h"

#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/ClubWorking.h"
#include "data/api/Friends.h"
#include "data/api/Gacha.h"
#include "data/api/Growth.h"
#include "data/api/PlayerLists.h"
#include "data/api/Quests.h"
#include "data/player/DataStore.h"
#include "debug/offline/StandaloneSystem.h"

using namespace N7::Entities;
using N7::Data::DataStore;

COMPONENT(OfflineSheet)

namespace {

// The default request serves the lists, which are asked for without arguments.
template <class T>
void Show(StandaloneSystem::RequestOf<T> request = {}) {
    StandaloneSystem::Invole<T>(request,
                                [](const engine::Shared<T>& reply) { StandaloneSystem::Dump(*reply); });
}

// Asks about the first of the records.
template <class T, class Record>
void ShowFor(const DataStore::List<Record>& records, typename T::Request request) {
    // The list may be null as well as empty; either way there is no first record to take an id
    // from.
    if (!records || records->empty())
        return engine::LogWarning("ひとつも持っていません");
    // The request is a copy, so the id is added while the fields set by the caller stay.
    request.id = records->begin()->first;
    Show<T>(request);
}

// Dumps the replies from left to right, in the order of the template's arguments.
template <class... Replies>
void ShowCanned() {
    (StandaloneSystem::Dump(Replies::FromJson(Replies::Canned)), ...);
}

}  // namespace

void OfflineSheet::OnStart() {
    // Set before any button exists, so no press can come ahead of it.
    StandaloneSystem::EvolvedMasterId() = evolvedCard;
    OfferCannedReplies();
    // The coroutine waits for the records while the buttons offered above can already be used.
    Start(ReadRecordsThenOffer());
}

engine::Routine OfflineSheet::ReadRecordsThenOffer() {
    // Cards are not renewed here: the evolution button works with those already in the store and
    // warns if there are none.
    co_await Renew(N7::Data::PlayerList::Accessories, N7::Data::PlayerList::EnhancementItems);
    OfferGrowth();
}

void OfflineSheet::OfferCannedReplies() {
    using namespace N7::ClubWorking;
    using namespace N7::Gacha;
    using namespace N7::Present;
    Offer("ガチャ一覧", [] { Show<GachaEntity>(); });
    Offer("10連ガチャ", [] { Show<GachaTransactionCreateEntity>({.transaction = {10}}); });
    Offer("ショップ", [] { Show<ShopEntity>(); });
    Offer("助っ人", [] { Show<GuestEntity>(); });
    Offer("フレンド", [] { Show<FriendEntity>(); });
    Offer("プレゼント一覧", [] { Show<PresentsEntity>(); });
    Offer("プレゼント受取", [] { Show<UpdatePresentEntity>({.gift_id = 1}); });
    // Needs no lambda, since the function takes no arguments.
    Offer("部活動", ShowCanned<ClubWorkingSlotEntity, ClubWorkingOrderEntity, ClubWorkingStartEntity,
                               ClubWorkingRewardEntity, ClubWorkingForceCompleteTransactionCreateEntity,
                               ClubWorkingForceCompleteTransactionUpdateEntity>);
}

void OfflineSheet::OfferGrowth() {
    Offer("お守り一覧", [] { Show<AccessoryListEntity>(); });
    // The store is read at the press, not when the button is made, so the first record is the one
    // held at that moment.
    Offer("お守り強化", [] { ShowFor<AccessoryEnhancementResultEntity>(DataStore::AccessoryData(), {}); });
    Offer("旅めん売却", [] {
        ShowFor<EnhancementItemDisposalEntity>(DataStore::EnhancementItemData(), {.enhancement_item = {1}});
    });
    Offer("カード進化",
          [] { ShowFor<N7::Card::EvolutionCardResultEntitiy>(DataStore::CardData(), {.card = {1}}); });
}
