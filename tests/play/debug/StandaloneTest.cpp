/*
 * Asks StandaloneSystem, which answers requests without a server, for one kind of entity after
 * another and compares the replies with the records put into DataStore. The replies about the
 * player's records must be copies, so that a canned answer never alters what the player owns.
 * Requests for unknown ids, and for an entity it has no answer for, end in exceptions that pass
 * through to the caller.
 */
#include <gtest/gtest.h>

#include "data/api/Cards.h"
#include "data/api/Decks.h"
#include "data/api/Gacha.h"
#include "data/api/Growth.h"
#include "data/api/Story.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "debug/offline/StandaloneSystem.h"
#include "tests/play/Play.h"

using namespace N7::Data;
using namespace N7::Entities;
using namespace N7::Present;
using engine::MakeShared;
using engine::Shared;

namespace {

// The callback writes to a local, so this works only because Invole calls it before returning. An
// answer without an entity comes back as null.
template <class T>
Shared<T> ReplyTo(StandaloneSystem::RequestOf<T> request = {}) {
    Shared<T> reply;
    StandaloneSystem::Invole<T>(request, [&](const Shared<T>& made) { reply = made; });
    return reply;
}

// Sets the record's id to match its key. The store shares the record with the caller, so a test
// can see whether it was altered.
template <class T>
DataStore::List<T> Only(int64_t id, const Shared<T>& record) {
    record->id = id;
    return MakeShared<DataStore::Records<T>>(DataStore::Records<T>{{id, record}});
}

TEST(Standalone, AnswersWithCopiesOfThePlayersRecords) {
    Play play;
    const auto charm = MakeShared<AccessoryData>();
    charm->level = 4;
    charm->quantity = 3;
    DataStore::SetAccessoryData(Only(7, charm));
    const auto enhanced = ReplyTo<AccessoryEnhancementResultEntity>({.id = 7})->accessory;
    // The level goes from 4 to 5 and the quantity from 3 to 0 in the reply alone; the stored charm
    // keeps its level of 4.
    EXPECT_EQ(std::tuple(enhanced->level, enhanced->quantity, enhanced->money), std::tuple(5, 0, 50));
    EXPECT_EQ(charm->level, 4);
    const auto listed = ReplyTo<AccessoryListEntity>()->accessories.at(7);
    EXPECT_NE(listed, charm);
    EXPECT_EQ(listed->level, 4);
    EXPECT_THROW(ReplyTo<AccessoryEnhancementResultEntity>({.id = 8}), std::out_of_range);

    const auto food = MakeShared<EnhancementItemData>();
    food->quantity = 9;
    DataStore::SetEnhancementItemData(Only(2, food));
    // Disposes of 4 of item 2: the reply says 9 - 4 = 5, while the stored quantity stays 9.
    EXPECT_EQ(ReplyTo<EnhancementItemDisposalEntity>({{4}, 2})->enhancement_item->quantity, 5);
    EXPECT_EQ(food->quantity, 9);
}

TEST(Standalone, EvolvesAndCombinesCards) {
    using Evolution = N7::Card::EvolutionCardResultEntitiy;
    Play play;
    MasterDataStore::Init(false);
    const auto card = MakeShared<CardData>(100010);
    DataStore::SetCardData(Only(3, card));
    // This is shared state that names the card to evolve into, so it must be set before the
    // request is made.
    StandaloneSystem::EvolvedMasterId() = 100011;
    Evolution::Request request{{2}, 3};
    Shared<CardData> evolved;
    // Called directly instead of through ReplyTo, which would hand over its own copy of the
    // request: the level in the request is raised from 2 to 3, while the reply carries the 2 that
    // was sent.
    StandaloneSystem::Invole<Evolution>(request, [&](const auto& reply) { evolved = reply->card; });
    const auto row = MasterDataStore::GetCardData(100011);
    EXPECT_EQ(evolved->attack, card->attack + row->min_attack);
    EXPECT_EQ(evolved->level, card->level + row->min_level);
    EXPECT_EQ(evolved->evolution_level, 2);
    EXPECT_EQ(request.card.evolution_level, 3);
    EXPECT_EQ(card->master_id, 100010);

    const auto first = StandaloneSystem::AutoComposition(card, nullptr);
    // Fed with the first result, the potential climbs from 0 to 1 to 2 and the original card stays
    // the one before.
    const auto second = StandaloneSystem::AutoComposition(first.before, first.after);
    EXPECT_EQ(second.before, card);
    EXPECT_EQ(std::tuple(card->potential, first.after->potential, second.after->potential),
              std::tuple(0, 1, 2));
}

TEST(Standalone, FindsPresentsByTheirIds) {
    Play play;
    // The id given here is not kept: the present gets 4, the next after the canned ones, and goes
    // to the end of the list.
    StandaloneSystem::AddPresentData({.id = 99, .name = "added", .receivable_at = 25000});
    const PresentData added = ReplyTo<PresentsEntity>()->gifts.back();
    EXPECT_EQ(added.id, 4);  // the canned ones are 3, 2 and 1
    const PresentData received = ReplyTo<UpdatePresentEntity>({4})->gift;
    EXPECT_EQ(received.name, "added");
    EXPECT_EQ(received.received_at, 15000);
    EXPECT_THROW(ReplyTo<UpdatePresentEntity>({0}), std::out_of_range);
}

TEST(Standalone, EachEntityGetsItsOwnKindOfAnswer) {
    using namespace N7::Gacha;
    Play play;
    EXPECT_FALSE(ReplyTo<GachaEntity>()->gachas.empty());
    // This compares pointers: both requests must get the very same object.
    EXPECT_EQ(ReplyTo<GachaEntity>(), ReplyTo<GachaEntity>());
    EXPECT_EQ(ReplyTo<GachaTransactionCreateEntity>({.transaction = {10}})->transaction.id, 1);
    EXPECT_EQ(StandaloneSystem::GetPlayCount(77), 10);
    EXPECT_TRUE(ReplyTo<EpisodeEntity>()->episodes.empty());
    EXPECT_TRUE(ReplyTo<StageEntity>()->stages.empty());
    // A deck update is answered with null, whereas CardsEntity below has no answer at all and
    // throws.
    EXPECT_FALSE(ReplyTo<N7::Deck::DeckUpdateEntity>());
    EXPECT_THROW(ReplyTo<CardsEntity>(), std::invalid_argument);
}

}  // namespace
