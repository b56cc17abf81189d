/*
 * Makes up server replies in memory, from a table of functions keyed by entity name. Invole in the
 * header passes the entity's full name and an untyped request to Fabricate, which looks up the
 * function, runs it and hands the result back for the callback. Replies about the player's cards,
 * charms and food are built on copies of the records, while canned JSON is read once and kept in
 * the shared state. That state also carries what one call leaves for the next: the lot count of
 * the last draw, the present box and the master id that evolution uses.
 */
#include "debug/offline/StandaloneSystem.h"

#include <map>

#include "data/api/Cards.h"
#include "data/api/Decks.h"
#include "data/api/Friends.h"
#include "data/api/Gacha.h"
#include "data/api/Growth.h"
#include "data/api/Quests.h"
#include "data/api/Story.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "engine/base/Content.h"
#include "engine/scene/World.h"

using namespace N7::Card;
using namespace N7::Data;
using namespace N7::Entities;
using namespace N7::Gacha;
using namespace N7::Present;
using engine::MakeShared;
using engine::Shared;

namespace {

constexpr int moneyForEachLevel = 10;
constexpr int receivedBeforeItsEnd = 10000;  // seconds

struct State {
    Shared<GachaEntity> gachaEntity;
    Shared<ShopEntity> shopData;
    Shared<GuestEntity> guestData;
    Shared<PresentsEntity> presentData;
    Shared<FriendEntity> friendData;
    int32_t lot_count = 0;
    int64_t evolvedMasterId = 201;
};
engine::Global<State> state;

// --- Canned replies

template <class T>
Shared<T> Canned(Shared<T>& kept, const std::string& path) {
    // The file is read and parsed on the first call only. Later calls hand out the kept object, so
    // a change made to it lasts.
    if (!kept)
        kept = MakeShared<T>(engine::FromJson<T>(engine::Content::Read("resources/" + path + ".json")));
    return kept;
}

Shared<GachaEntity> ListGachas(std::string&) {
    return Canned(state->gachaEntity, "Json/Gacha/top");
}

Shared<ShopEntity> ListShops(std::string&) {
    return Canned(state->shopData, "Json/Shop/shop");
}

Shared<GuestEntity> ListGuests(std::string&) {
    return Canned(state->guestData, "Json/Story/guest");
}

Shared<FriendEntity> ListFriends(std::string&) {
    return Canned(state->friendData, "Json/Friend/friend");
}

// The reference stays valid after the temporary pointer is gone, because the state also holds the
// entity.
Presents& PresentBox() {
    return Canned(state->presentData, "Json/Present/presents")->gifts;
}

// The reply gets a list of its own, so a caller who adds or removes gifts there does not alter the
// box. Presents put in by AddPresentData show up at the next call.
Shared<PresentsEntity> ListPresents(std::string&) {
    PresentsEntity reply;
    reply.gifts = PresentBox();
    return MakeShared<PresentsEntity>(reply);
}

// Answers with a copy marked as received; the gift itself stays in the box unmarked, so it can be
// received again. With a receivable_at of 50000 the copy's received_at is 40000.
Shared<UpdatePresentEntity> ReceivePresent(UpdatePresentEntity::Request& request) {
    const auto found = std::ranges::find(PresentBox(), request.gift_id, &PresentData::id);
    if (found == PresentBox().end())
        throw std::out_of_range("there is no present " + std::to_string(request.gift_id));
    const auto reply = MakeShared<UpdatePresentEntity>();
    reply->gift = *found;
    reply->gift.received_at = found->receivable_at - receivedBeforeItsEnd;
    return reply;
}

// --- From the player's records

template <class T>
Shared<T> CopyOf(const DataStore::List<T>& records, int64_t id) {
    // The list must be loaded already, since it is dereferenced unchecked. An id that is not in it
    // makes at() throw.
    return MakeShared<T>(*records->at(id));
}

Shared<AccessoryListEntity> ListAccessories(std::string&) {
    const auto reply = MakeShared<AccessoryListEntity>();
    // The trip through JSON builds separate objects, so changes to the reply do not reach the
    // store's records.
    engine::FromJson(engine::ToJson(*DataStore::AccessoryData()), reply->accessories);
    return reply;
}

Shared<AccessoryEnhancementResultEntity> EnhanceAccessory(
    AccessoryEnhancementResultEntity::Request& request) {
    StandaloneSystem::Dump(request);
    const auto reply = MakeShared<AccessoryEnhancementResultEntity>();
    AccessoryData& accessory = *(reply->accessory = CopyOf(DataStore::AccessoryData(), request.id));
    ++accessory.level;
    accessory.quantity = 0;
    // Counts with the level already raised: an accessory at level 4 comes back at level 5 with
    // money 50.
    accessory.money = accessory.level * moneyForEachLevel;
    return reply;
}

Shared<EnhancementItemDisposalEntity> SellFood(EnhancementItemDisposalEntity::Request& request) {
    const auto reply = MakeShared<EnhancementItemDisposalEntity>();
    reply->enhancement_item = CopyOf(DataStore::EnhancementItemData(), request.id);
    // The request carries the amount to take away, not the amount left: 10 held and 3 in the
    // request give 7 in the reply, while the store still says 10.
    reply->enhancement_item->quantity -= request.enhancement_item.quantity;
    return reply;
}

Shared<EvolutionCardResultEntitiy> EvolveCard(EvolutionCardResultEntitiy::Request& request) {
    const auto reply = MakeShared<EvolutionCardResultEntitiy>();
    CardData& card = *(reply->card = CopyOf(DataStore::CardData(), request.id));
    // The id must change before MasterData() is called, so that the minimums added below are those
    // of the evolved card. They come on top of the card's own values: attack 300 with a min_attack
    // of 50 gives 350.
    card.master_id = state->evolvedMasterId;
    const auto evolved = card.MasterData();
    card.hit_point += evolved->min_hit_point;
    card.attack += evolved->min_attack;
    card.critical += evolved->min_critical;
    card.agility += evolved->min_agility;
    card.evasion += evolved->min_evasion;
    card.level += evolved->min_level;
    card.evolution_level = request.card.evolution_level++;
    return reply;
}

// --- The rest

Shared<GachaTransactionCreateEntity> BeginDraw(GachaTransactionCreateEntity::Request& request) {
    // Kept for GetPlayCount, which is asked later without this request. The next draw overwrites
    // it.
    state->lot_count = request.transaction.lot_count;
    const auto reply = MakeShared<GachaTransactionCreateEntity>();
    reply->transaction.id = 1;
    return reply;
}

Shared<EnhancementResultTransactionUpdateEntity> FeedCard(
    EnhancementResultTransactionUpdateEntity::Request&) {
    engine::LogError("id is must long");
    return MakeShared<EnhancementResultTransactionUpdateEntity>();
}

template <class T>
Shared<T> Empty(StandaloneSystem::RequestOf<T>&) {
    return MakeShared<T>();
}

// The null reply makes Invole skip the callback.
template <class T>
Shared<T> Never(StandaloneSystem::RequestOf<T>&) {
    return nullptr;
}

using Fabricators = std::map<std::string_view, std::function<std::shared_ptr<void>(void* request)>>;

// Under the name of the entity that it answers.
template <class T>
Fabricators::value_type Answer(Shared<T> (*fabricate)(StandaloneSystem::RequestOf<T>&)) {
    // The cast is unchecked: the request must really be a RequestOf<T>. Invole ensures that by
    // taking both the name and the request type from the same T.
    return {engine::FullNameOf<T>(), [fabricate](void* request) {
                return fabricate(*static_cast<StandaloneSystem::RequestOf<T>*>(request));
            }};
}

// T is deduced from the return type alone, and the parameter must then match RequestOf<T>: an
// entity without a nested Request needs a function that takes std::string&. An entity not listed
// here makes Fabricate throw.
const Fabricators fabricators{
    Answer(ListAccessories),
    Answer(EnhanceAccessory),
    Answer(SellFood),
    Answer(FeedCard),
    Answer(EvolveCard),
    Answer(ListGachas),
    Answer(BeginDraw),
    Answer(Empty<GachaTransactionUpdateEntity>),
    Answer(ListShops),
    Answer(Empty<ChapterEntity>),
    Answer(Empty<EpisodeEntity>),
    Answer(Empty<StageEntity>),
    Answer(ListGuests),
    Answer(ListPresents),
    Answer(ReceivePresent),
    Answer(ListFriends),
    Answer(Empty<SendFellowRequestEntity>),
    Answer(Empty<UpdateFellowRequestEntity>),
    Answer(Empty<DeleteFriendEntity>),
    Answer(Never<N7::Deck::DeckUpdateEntity>),
};

}  // namespace

std::shared_ptr<void> StandaloneSystem::Fabricate(std::string_view entity, void* request) {
    // Comes before the lookup because fabricators such as EvolveCard read master data.
    MasterDataStore::Init(false);
    const auto found = fabricators.find(entity);
    if (found == fabricators.end())
        throw std::invalid_argument("there is no made-up reply for " + std::string(entity));
    return found->second(request);
}

int64_t& StandaloneSystem::EvolvedMasterId() {
    return state->evolvedMasterId;
}

int StandaloneSystem::GetPlayCount(int64_t) {
    return state->lot_count;
}

// Neither card passed in is altered, as the potential is raised on a copy. Passing the last result
// as `after` adds up: 1, 2, 3. Without `after`, `before` must not be null.
CompositionCardData StandaloneSystem::AutoComposition(const Shared<CardData>& before,
                                                      const Shared<CardData>& after) {
    const auto combined = MakeShared<CardData>(after ? *after : *before);
    ++combined->potential;
    return {before, combined};
}

void StandaloneSystem::AddPresentData(PresentData data) {
    Presents& box = PresentBox();
    // Overwrites the id that the caller set. Ids 3 and 7 in the box give 8, and an empty box gives
    // 1; it is tested first because max needs at least one element.
    data.id = 1 + (box.empty() ? 0 : std::ranges::max(box, {}, &PresentData::id).id);
    box.push_back(std::move(data));
}
