/*
 * Checks the player's side of the data: replies given as JSON go into the static caches of
 * DataStore and UserManager, and cards, items, decks and stages work out their values from them
 * together with the master tables. The fixture supplies three card rows, and a test adds the
 * tables it needs before it asks. The caches, the tutorial hooks and the virtual clock are static,
 * so the order of updates, Purge and resets within a test matters.
 */
#include <gtest/gtest.h>

#include "Master.h"
#include "data/api/Cards.h"
#include "data/api/Decks.h"
#include "data/api/Gacha.h"
#include "data/api/Home.h"
#include "data/api/Items.h"
#include "data/api/Quests.h"
#include "data/api/ScreenServices.h"
#include "data/api/UnknownEntries.h"
#include "data/player/BingoData.h"
#include "data/player/ClubWorkingData.h"
#include "data/player/ContinueData.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"
#include "data/player/FamiliarData.h"
#include "data/player/QuestTransactionBattleInfo.h"
#include "data/player/StoryData.h"
#include "data/player/UserManager.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "data/rules/RandomUtil.h"
#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "tests/Errors.h"

using namespace N7::Data;
using N7::Utils::LogicUtil;
using Container = MasterDataContainer;

namespace {

// Two cards of one chain, character 3, and a card of character 5.
MasterCardData Row(int64_t id, int character, int evolution) {
    MasterCardData row;
    row.id = id;
    // Integer division drops the last digit: 110 and 111 share base 110, and 250 is its own base.
    row.base_card_id = id / 10 * 10;
    row.character_id = character;
    row.evolution_level = evolution;
    row.growth_kind = 3;
    // From level 1 to 50 there are 49 steps, the divisor in the worked numbers of the tests.
    row.min_level = 1;
    row.max_level = 50;
    row.rarity = 300;
    row.min_hit_point = 100 * evolution;
    row.max_hit_point = 1000 * evolution;
    row.min_attack = 10;
    row.max_attack = 99;
    // 49 points over 49 steps, so these three rise by exactly one per level.
    row.min_weight = row.min_agility = row.min_critical = 5;
    row.max_weight = row.max_agility = row.max_critical = 54;
    row.potential_hit_point_argument = 0.5f;
    row.potential_attack_argument = 1;
    row.level_max_hit_point_bonus = 50;
    row.support_point = 10 * evolution;
    row.support_skill_id = 77;
    return row;
}

struct PlayerTest : testing::Test {
    // Runs after world and master have been built, in that order; the master must exist before it
    // can take rows.
    PlayerTest() { master.Set(&Container::cards, {Row(110, 3, 1), Row(111, 3, 2), Row(250, 5, 1)}); }

    // The reply to a call, as the server would write it.
    template <class T>
    static T Reply(std::string_view json) {
        // Starts from a default object, so whatever the JSON leaves out keeps its default.
        T reply;
        engine::FromJson(json, reply);
        return reply;
    }

    engine::World world;
    Master master;
};

TEST_F(PlayerTest, StatsFollowLevelAndPotential) {
    ExpectErrors("Not Found MasterCardData 999");
    EXPECT_EQ(CardData(110).hit_point, 100);
    EXPECT_EQ(CardData(7, 110, -1).level, 1);
    // Level 25 is 24 steps up: life is 100 + 900 * 24 / 49, or 540.8, cut to 540.
    const CardData grown(7, 110, 25);
    EXPECT_EQ(grown.hit_point, 540);
    EXPECT_EQ(grown.attack, 53) << "89 * 24 / 49 is 43.6, cut";
    EXPECT_EQ(grown.agility, 29);
    EXPECT_EQ(CardData(7, 110, 50).hit_point, 1050) << "the highest level has a bonus";

    CardData strong(110);
    strong.potential = 1;
    // The stats are stored, not computed on access, so they have to be renewed after potential
    // changes. Two to the power of the row's argument is the factor: 0.5 for life gives 141.4,
    // rounded up to 142, and 1 for attack gives 20. Critical has no such argument and stays at 5.
    strong.Setparams();
    EXPECT_EQ(strong.hit_point, 142) << "100 times the root of 2, rounded up";
    EXPECT_EQ(strong.attack, 20);
    EXPECT_EQ(strong.critical, 5);
    EXPECT_EQ(strong.support_skill_id, 77);
    EXPECT_EQ(strong.PotentialDisplayName(), " +1");
    EXPECT_THROW(CardData(999), std::invalid_argument);
}

TEST_F(PlayerTest, PreviewsLeaveTheCardAlone) {
    const CardData card(7, 110, 25);
    // Returns a changed copy; the last check of the card shows that the original still has 540.
    const CardData later = LogicUtil::CalcParamByLevel(50, card);
    EXPECT_EQ(later.hit_point, 1050);
    EXPECT_EQ(later.agility, card.agility) << "the enhancement screen compares life and attack only";
    const CardData evolved =
        LogicUtil::GetStatusAfterEvolution(card, *N7::Data::MasterDataStore::GetCardData(111));
    // The level is kept and the new row applies: 200 + 1800 * 24 / 49 is 1081.6, cut.
    EXPECT_EQ(evolved.hit_point, 1081);
    EXPECT_EQ(evolved.evolution_level, 2);
    EXPECT_EQ(evolved.support_point, 20);
    EXPECT_EQ(card.hit_point, 540);

    auto ring = With<MasterAccessoryData>([](auto& row) {
        row.id = 4;
        row.rarity = AccessoryRarity::SR;
        row.max_level = 5;
        row.max_hit_point = 100;
    });
    auto second = With<MasterAccessoryLevelData>([](auto& row) {
        row.rarity = 300;
        row.level = 2;
        row.need_amount = 3;
    });
    master.Set(&Container::accessories, {ring});
    master.Set(&Container::accessoryLevels, {second});
    AccessoryData accessory(4);
    // A new accessory is at level 1, so the amount comes from the row for level 2 of its rarity.
    EXPECT_EQ(accessory.next_quantity, 3);
    EXPECT_FALSE(accessory.IsLevelMax() || accessory.CanEnhancement());
    // Level 4 of 5 is three of four steps, so 75 of 100.
    EXPECT_EQ(LogicUtil::CalcAccessoryParamByLevel(4, accessory).hit_point, 75);
}

TEST_F(PlayerTest, RepliesFillTheCache) {
    ExpectErrors("AccessoryDataがヌル");
    // Before the first reply the cache is null, which differs from a cache without cards.
    EXPECT_FALSE(DataStore::CardData());
    EXPECT_FALSE(DataStore::GetCardData(7));
    DataStore::UpdateCardData(Reply<N7::Entities::CardsEntity>(
        R"({"cards": {"7": {"id": 7, "master_id": 111, "weight": 12, "effect_rate": 0.5},
                      "9": {"id": 9, "master_id": 250, "level": 3}}})"));
    // The weight of the reply ends up in footing_point.
    EXPECT_EQ(DataStore::GetCardData(7)->footing_point, 12);
    EXPECT_FALSE(DataStore::GetCardData(8));
    EXPECT_FALSE(DataStore::GetCardData({}));
    using Battle::BattleMain::PlayerCharaType;
    EXPECT_TRUE(ConstsSettings::IsContainCharacter(PlayerCharaType::CAST_05));
    EXPECT_FALSE(ConstsSettings::IsContainCharacter(PlayerCharaType::CAST_04));
    // The draw is random, but 3 and 5 are the only characters in this test.
    const int64_t drawn = N7::Utils::RandomUtil::CharacterID();
    EXPECT_TRUE(drawn == 3 || drawn == 5);

    DataStore::UpdateEnhancementItems(Reply<N7::Entities::EnhancementItemsEntity>(
        R"({"enhancement_items": [{"id": 1, "quantity": 700}, {"id": 2, "quantity": 500}]})"));
    // The sum is 1200; only the displayed number is capped.
    EXPECT_EQ(DataStore::DisplaySumEnhancementItem(), 999);
    // Taken before the next reply to show that a record is updated in place. Item 2 is missing
    // from that reply, and its record goes to 0 instead of keeping a stale amount.
    const auto held = DataStore::EnhancementItemData()->at(1), used = DataStore::EnhancementItemData()->at(2);
    DataStore::UpdateEnhancementItems(Reply<N7::Entities::EnhancementItemsEntity>(
        R"({"enhancement_items": [{"id": 1, "quantity": 30}, {"id": 1, "quantity": 4}]})"));
    EXPECT_EQ(DataStore::SumEnhancementItem(), 30) << "of two records with one id the first counts";
    EXPECT_EQ(held->quantity, 30) << "whoever shows the record sees what has become of it";
    EXPECT_EQ(used->quantity, 0);

    // Together 4000000000, more than a 32-bit int holds. A sum that wrapped would be negative and
    // the store would not look full.
    DataStore::UpdateEnhancementItems(Reply<N7::Entities::EnhancementItemsEntity>(
        R"({"enhancement_items": [{"id": 1, "quantity": 2000000000}, {"id": 2, "quantity": 2000000000}]})"));
    EXPECT_TRUE(DataStore::IsFullEnhancementItem());

    DataStore::UpdateEvolutionItems({});
    EXPECT_THROW(DataStore::GetAccessoryData(1), std::invalid_argument);
    // Cards and enhancement items are null again after this, while the evolution items set just
    // before remain.
    DataStore::Purge();
    EXPECT_FALSE(DataStore::CardData() || DataStore::EnhancementItemData());
    EXPECT_TRUE(DataStore::EvolutionItemData());
}

// What is left of a reply after a server that is newer than the tables.
TEST_F(PlayerTest, WhatTheTablesLackIsLeftOutOfReplies) {
    // The entity only supplies the type. The reply is parsed once, checked against its own text,
    // and parsed again from the shortened text if something had to go; without a shortened text
    // the first result stands.
    const auto known = [](const auto& entity, std::string_view json) {
        auto reply = entity;
        engine::FromJson(json, reply);
        const auto part = N7::Entities::WithoutUnknown(engine::TypeOf<decltype(reply)>(), &reply, json);
        return part ? engine::FromJson<decltype(reply)>(*part) : reply;
    };
    // Master id 999 is not in the table. As a support it is removed from a card that stays, as a
    // card it drops out of the list, and as a leader it takes the whole supporter along.
    const auto won = known(N7::Entities::QuestResult(), R"({"battle_result": {
        "deck": {"cards": [{"id": 1, "master_id": 110, "support": {"master_id": 999}},
                           {"id": 2, "master_id": 999}, {"id": 3, "master_id": 250}]},
        "supporters": [{"user_id": "5", "leader_card": {"master_id": 999}}]}})");
    ASSERT_EQ(won.battle_result->deck->cards.size(), 2u);
    EXPECT_FALSE(won.battle_result->deck->cards[0].support);
    EXPECT_EQ(won.battle_result->deck->cards[1].id, 3);
    EXPECT_TRUE(won.battle_result->supporters.empty());

    // In a saved deck the index is the position, so an unknown card is emptied instead of removed.
    // It keeps its id and leader mark but loses its master id, user card and support. An unknown
    // support likewise loses its user card.
    const auto decks = known(N7::Deck::DeckEntity(), R"({"decks": [{"id": 1, "cards": [
        {"id": 30, "master_id": 999, "user_card_id": 7, "is_leader": true, "support": {"master_id": 110}},
        {"id": 31, "master_id": 110, "user_card_id": 8, "support": {"id": 0, "master_id": 999, "user_card_id": 9}},
        {"id": 32, "master_id": 0, "user_card_id": null}]}]})")
                           .decks;
    ASSERT_EQ(decks.at(0).cards.size(), 3u) << "places count";
    const CardDataWithSupport& emptied = *decks[0].cards[0];
    EXPECT_TRUE(emptied.id == 30 && emptied.is_leader && emptied.master_id == 0);
    EXPECT_FALSE(emptied.user_card_id || emptied.support);
    EXPECT_FALSE(decks[0].cards[1]->support->user_card_id);

    const auto draws =
        known(N7::Gacha::GachaEntity(), R"({"gachas": [{"id": 1, "kind": 9}, {"id": 2, "kind": 2}]})");
    ASSERT_EQ(draws.gachas.size(), 1u) << "nobody knows how to show such a kind";
    EXPECT_EQ(draws.gachas[0].id, 2);

    const auto cards =
        known(N7::Entities::CardsEntity(),
              R"({"cards": {"7": {"id": 7, "master_id": 110}, "8": {"id": 8, "master_id": 999}}})")
            .cards;
    EXPECT_TRUE(cards.size() == 1 && cards.contains(7));

    // Of those the master tables of this test have none at all, which is not the same.
    const auto charms =
        known(N7::Entities::AccessoryListEntity(), R"({"accessories": {"1": {"id": 1, "master_id": 4}}})");
    EXPECT_EQ(charms.accessories.size(), 1u);
}

TEST_F(PlayerTest, EventsMarkTheCardsTheyFavour) {
    const auto cards = Reply<N7::Entities::CardsEntity>(
        R"({"cards": {"7": {"id": 7, "master_id": 111}, "9": {"id": 9, "master_id": 250, "effect_rate": 1}}})");
    // The bonus names 110 and the player holds 111, which is matched through the common chain. The
    // null entry has to be passed over.
    const auto byCard = Reply<EventBonusCardsEntity>(
        R"({"event_bonus_cards": [{"master_id": 110, "effect_rate": 1.5}, null]})");
    const auto byCharacter = Reply<EventBonusCharacterCardsEntity>(
        R"({"event_bonus_cards": [{"card": [110], "effect_rate": 2}]})");
    DataStore::UpdateCardData(cards, &byCard, nullptr);
    EXPECT_EQ(DataStore::GetCardData(7)->effect_rate, 1.5f);
    // With both lists the rate is 2, that of the character list; the rates are neither added nor
    // multiplied.
    DataStore::UpdateCardData(cards, &byCard, &byCharacter);
    EXPECT_EQ(DataStore::GetCardData(7)->effect_rate, 2);
    // Neither list names this card, so it keeps the rate from the reply.
    EXPECT_EQ(DataStore::GetCardData(9)->effect_rate, 1);
    EXPECT_TRUE(DataStore::IsExistsEventBonusCard());
    // Without lists the mark from the previous update has to be cleared.
    DataStore::UpdateCardData(cards, nullptr, nullptr);
    EXPECT_FALSE(DataStore::IsExistsEventBonusCard());
}

TEST_F(PlayerTest, FriendsInAPairMakeEachOtherStronger) {
    std::vector<MasterFamiliarityLevelsData> levels(2);
    for (int i = 0; i < 2; ++i) {
        levels[i].id = levels[i].level = i + 1;
        levels[i].max_exp = 100 * (i + 1);
        levels[i].hit_point_coefficient = 1.25;
        levels[i].support_point_bonus = 4;
    }
    master.Set(&Container::familiarityLevels, levels);
    DataStore::UpdateCardData(
        Reply<N7::Entities::CardsEntity>(R"({"cards": {"9": {"id": 9, "master_id": 250}}})"));
    CardData card(110);
    EXPECT_EQ(card.ApplyFriendshipBonus(9).FamiliarRank, 0);
    // Storing into a list that has not been loaded does nothing and does not create it.
    DataStore::SetFamiliarData(3, 5, engine::MakeShared<FamiliarData>());
    EXPECT_FALSE(DataStore::GetFamiliarData(3, 5)) << "there is no list yet";

    // A group that names one character is no pair and is skipped. For 5-3 both orders of the
    // arguments lead to the same record.
    DataStore::UpdateFamiliarData(Reply<N7::Deck::CharacterFamiliarityEntity>(
        R"({"character_familiarities": {"w": {"character_group": "5"},
                                        "x": {"character_group": "5-3", "rank": 2, "familiarity": 150,
                                              "assist_level": 1}}})"));
    EXPECT_EQ(DataStore::GetFamiliarData(3, 5), DataStore::GetFamiliarData(5, 3));
    card.ApplyFriendshipBonus(9);
    EXPECT_EQ(card.additional_hit_point, 1.25);
    EXPECT_EQ(card.additional_support_point, 4);
    EXPECT_EQ(card.bonus_hit_point, 202);
    // Level 1 ends at 100 and level 2 at 200, so 150 is halfway through rank 2.
    EXPECT_EQ(card.CurrentFamiliarityPercentage, 0.5);
    DataStore::GetFamiliarData(3, 5)->rank = 3;
    EXPECT_EQ(card.ApplyFriendshipBonus(9).additional_hit_point, 1) << "the tables lack this level";
    // The rank is valid again and the bonus applied, so that the next call has something to undo:
    // without a partner the coefficient returns to 1.
    DataStore::GetFamiliarData(3, 5)->rank = 2;
    card.ApplyFriendshipBonus(9);
    EXPECT_EQ(card.ApplyFriendshipBonus({}).additional_hit_point, 1);
}

TEST_F(PlayerTest, CardsEvolveOnceLevelAndItemsSuffice) {
    auto recipe = With<MasterEvolutionRecipe>([](auto& row) {
        row.id = 6;
        row.resource_1_id = 40;
        row.resource_1_amount = 2;
    });
    MasterCardData row = Row(110, 3, 1);
    row.evolution_recipe_id = 6;
    master.Set(&Container::evolutinRecipes, {recipe});
    // Replaces the table of the fixture, because the row for 110 now has to name the recipe.
    master.Set(&Container::cards, {row, Row(111, 3, 2)});
    const auto stock = [](int quantity) {
        DataStore::UpdateEvolutionItems(Reply<N7::Entities::EvolutionItemsEntity>(
            R"({"evolution_items": {"9": {"id": 9, "master_id": 40, "quantity": )" +
            std::to_string(quantity) + "}}}"));
    };
    EXPECT_EQ(CardData(1, 110, 50).GetEvolutionState(), EvolutionState::Available) << "none at all";
    stock(1);
    EXPECT_EQ(CardData(1, 110, 50).GetEvolutionState(), EvolutionState::Available);
    stock(2);
    // The items suffice here, but the card is one level short of its highest. Both conditions are
    // needed for AvailableAttention; a recipe alone gives Available.
    EXPECT_EQ(CardData(1, 110, 49).GetEvolutionState(), EvolutionState::Available);
    EXPECT_EQ(CardData(1, 110, 50).GetEvolutionState(), EvolutionState::AvailableAttention);
    EXPECT_EQ(CardData(1, 111, 50).GetEvolutionState(), EvolutionState::Unavailable) << "no recipe";
}

TEST_F(PlayerTest, BattleResultsReachCardsAndPurseInTheirOrder) {
    DataStore::UpdateCardData(Reply<N7::Entities::CardsEntity>(
        R"({"cards": {"7": {"id": 7, "master_id": 110}, "9": {"id": 9, "master_id": 250}}})"));
    // Two results wait with levels 24 and 25. They must be applied oldest first, or level 24 and
    // 2400 coins would be left at the end. User card 8 is not in the cache and is passed over.
    for (const int level : {24, 25})
        DataStore::AddStack(engine::MakeShared<QuestTransactionBattleInfo>(Reply<QuestTransactionBattleInfo>(
            R"({"deck": {"cards": [{"user_card_id": 7, "level": )" + std::to_string(level) +
            R"(, "support": {"user_card_id": 9, "level": 2}}, {"user_card_id": 8, "support": null}]},
                "familiarities": [{"rank": 2}], "user": {"money": )" +
            std::to_string(level * 100) + "}}")));
    DataStore::UpdateWithBattleResult();
    // The life for level 25, so the stats are worked out anew and not only the level copied.
    EXPECT_EQ(DataStore::GetCardData(7)->hit_point, 540);
    EXPECT_EQ(DataStore::GetCardData(9)->level, 2);
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 2500);
}

TEST_F(PlayerTest, AResultFromBeforeTheLoginUndoesNothing) {
    DataStore::AddStack(engine::MakeShared<QuestTransactionBattleInfo>(Reply<QuestTransactionBattleInfo>(
        R"({"deck": {"cards": [{"user_card_id": 7, "level": 5}]}, "user": {"money": 900}})")));
    // Purge also drops the waiting results. Otherwise the update below would set the fresh card
    // back to level 5 and the coins to 900.
    DataStore::Purge();
    DataStore::UpdateCardData(
        Reply<N7::Entities::CardsEntity>(R"({"cards": {"7": {"id": 7, "master_id": 110, "level": 20}}})"));
    UserManager::IData().GameCoinPoint = 100;
    DataStore::UpdateWithBattleResult();
    EXPECT_EQ(DataStore::GetCardData(7)->level, 20);
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 100);
}

TEST_F(PlayerTest, ACardTellsDevelopersWhatItIs) {
    const CardData card(7, 111, -1);
    // Level -1 counts as 1, so these are the lowest values of the row for 111. The text is
    // compared exactly, including the space before Sp.
    EXPECT_EQ(card.ToStringN(), "id:7\nLv:1\nHp:200\nAtk:10\nWeight:5\nSpd:5\nCrt:5\nExp:0\n Sp:20");
    EXPECT_EQ(card.ToStringEvoDebug(), "id:7, master_id:111, evolution_level:2, character_id:3");
}

TEST_F(PlayerTest, ASavedBattleKeepsItsBossesAndNotTheFriend) {
    ContinueData battle;
    for (const int boss : {2, 5, 2})
        battle.AddDestroyBoss(boss);
    // Boss 7 is not in the list, and removing it changes nothing. Removing 2 takes out the first
    // match only, so 2, 5, 2 becomes 5, 2.
    battle.RemoveDestroyBoss(7);
    battle.RemoveDestroyBoss(2);
    battle.supporter = engine::MakeShared<FriendPropertyData>();
    battle.battleLog.pairLog[2].cardsLog[1].maxDamage = 70;

    const auto read = Reply<ContinueData>(engine::ToJson(battle));
    EXPECT_EQ(read.destroy_boss, (std::vector{5, 2}));
    EXPECT_FALSE(read.supporter);
    EXPECT_EQ(read.battleLog.pairLog[2].cardsLog[1].maxDamage, 70);
    // An entry nobody touched comes back with its default of -1, not 0.
    EXPECT_EQ(read.battleLog.pairLog[3].skillId, -1);
}

TEST_F(PlayerTest, TheTutorialHasCardsOfItsOwn) {
    bool tutee = true;
    // The hook refers to a local variable and the services outlive the test, so it has to be taken
    // out at the end, as does the tutorial source.
    N7::Utils::ScreenServices::Current().isTutee = [&] { return tutee; };
    const auto canned = engine::MakeShared<DataStore::Records<CardData>>();
    DataStore::tutorial.cards = [=] { return canned; };
    // Fills the ordinary cache while the tutorial is on. It stays hidden behind the canned cards
    // until tutee turns false.
    DataStore::UpdateCardData({});
    EXPECT_EQ(DataStore::CardData(), canned);
    tutee = false;
    EXPECT_NE(DataStore::CardData(), canned);
    EXPECT_TRUE(DataStore::CardData());
    DataStore::tutorial = {};
    N7::Utils::ScreenServices::Current().isTutee = nullptr;
}

TEST_F(PlayerTest, PairItemsNameTheChosenCharacterFirst) {
    std::vector<MasterCharacterData> characters(2);
    characters[0].id = 3;
    // The names have a space between their parts, which the text for the pair leaves out.
    characters[0].name = "陽坂 トトカ";
    characters[1].id = 5;
    characters[1].name = "緋縄 カガネ";
    master.Set(&Container::characters, characters);
    auto row = With<MasterEnhancementItemData>([](auto& row) {
        row.id = 1;
        row.available_character_id_1 = 3;
        row.available_character_id_2 = 5;
    });
    master.Set(&Container::enhancementItems, {row});
    EnhancementItemData item;
    item.master_id = 1;
    item.quantity = 1500;
    // 1500 are held: shown as 999, or cut to the limit that is passed in.
    EXPECT_EQ(item.GetDisplayQuantity(), 999);
    EXPECT_EQ(item.GetDisplayQuantity(5), 5);
    EXPECT_TRUE(item.Available(5));
    EXPECT_FALSE(item.Available(4));
    item.SetChangeAvailableId(5);
    EXPECT_EQ(item.GetCharacterNameByAvailableId(), "緋縄カガネ & 陽坂トトカ");
    item.SetChangeAvailableId(3);
    EXPECT_EQ(item.PrimaryAvailableId(), 3);
}

TEST_F(PlayerTest, DecksGoBackAsIds) {
    const auto deck = Reply<DeckData>(
        R"({"id": 1, "name": null, "cards": [{"id": 30, "master_id": 110, "user_card_id": 7, "assist": null,
            "support": {"id": 0, "user_card_id": 9}, "accessories": [{"id": 5}, null]}]})");
    // Cards, support and accessories are reduced to ids. An empty accessory place stays as null,
    // so the one behind it would not move up, and missing partners are written as null too.
    EXPECT_EQ(engine::ToJson(DeckCardData(*deck.cards[0])),
              R"({"setId":0,"deckId":0,"deck_card_id":30,"user_card_id":7,"support_user_card_id":9,)"
              R"("accessory_ids":[5,null],"assist_user_card_id":null,"support_user_card_2_id":null})");
}

TEST_F(PlayerTest, ErrandsEndAndExpire) {
    std::vector<MasterClubWorkingOrderData> orders(3);
    const char* ends[] = {"", "2020-01-01", "2999-12-31 23:59:59"};
    for (int i = 0; i < 3; ++i) {
        orders[i].id = i;
        orders[i].expired_at = ends[i];
    }
    master.Set(&Container::clubWorkingOrders, orders);
    ClubWorkingOrderData order;
    const bool available[] = {true, false, true};
    // One object serves all orders, with its master id as the loop counter, so each answer must
    // come from the row of the current id.
    for (order.master_id = 0; order.master_id < 3; ++order.master_id)
        EXPECT_EQ(order.IsAvailable(), available[order.master_id]) << ends[order.master_id];

    DataStore::UpdateCardData(
        Reply<N7::Entities::CardsEntity>(R"({"cards": {"9": {"id": 9, "master_id": 250}}})"));
    auto slot = Reply<ClubWorkingSlotData>(R"({"primary_user_card_id": 9, "finishment_time": 5})");
    // The first question finds character 5 through the cached card and has to come before Purge;
    // afterwards only the slot itself can know it.
    EXPECT_EQ(slot.GetPrimaryCharaId(), 5);
    EXPECT_EQ(slot.GetSecondaryCharaId(), 0);
    DataStore::Purge();
    EXPECT_EQ(slot.GetPrimaryCharaId(), 5) << "the slot remembers";
    EXPECT_TRUE(slot.IsCompleted());
    EXPECT_FALSE(ClubWorkingSlotData().IsCompleted());
}

TEST_F(PlayerTest, StagesCostLessWhileACampaignRuns) {
    auto row = With<MasterStageData>([](auto& row) {
        row.id = 8;
        row.stamina_usage = 15;
        row.exchange_point_rate = 1.5f;
    });
    master.Set(&Container::stages, {row});
    StageData stage;
    stage.master_id = 8;
    stage.campaign_stamina_rate = 0.5f;
    stage.campaign_exchange_point_rate = 0.8f;
    // The campaign has a rate but no end yet, so the full price applies.
    EXPECT_EQ(stage.StaminaUsage(), 15);
    stage.end_at_stamina_campaign = 2'000'000'000;
    // Half of 15 is 7.5, rounded up.
    EXPECT_EQ(stage.StaminaUsage(), 8);
    // 15 * 1.5 is 22.5, rounded up. It is based on the full stamina, not the reduced 8, and the
    // rate of 0.8 has no effect because only the stamina campaign was given an end.
    EXPECT_EQ(stage.ExchangePoint(), 23);
}

TEST_F(PlayerTest, WeekdayStaminaComesBackByTheClock) {
    master.Set(&Container::userLevels, {With<MasterUserLevelData>([](auto& row) {
        row.level = 1;
        row.max_fellow = 20;
    })});
    constexpr int64_t now = 1'700'000'000;
    // The wall clock takes milliseconds, while the times in the reply are in seconds.
    engine::Time::SetVirtualWall(now * 1000);
    N7::Entities::HeaderEntity reply;
    reply.header.level = 1;
    reply.header.money = 1'234'567'890;
    reply.header.max_weekday_stamina = 5;
    reply.header.weekday_stamina = 3;
    reply.header.weekday_stamina_recovery_second = 1800;
    // Two of five points are missing and the last takes 1800 seconds, so the first is due after
    // 2701 - 1800 = 901 seconds, shown as 15:01.
    reply.header.weekday_stamina_full_recover_at = now + 2701;
    reply.is_tobble = true;
    UserManager::Instance()->UpdateData(reply);
    const UserManager::UserData& user = UserManager::IData();
    EXPECT_TRUE(LogicUtil::IsTobbleDay());
    EXPECT_EQ(*user.MaxFriend, 20);
    EXPECT_EQ(user.GetDisplayGameCoinPoint(), 999'999'999);
    EXPECT_EQ(user.WeekdayStamina.TimeLeft(), "15:01");
    // Lets time pass in frames of one second, so the recovery is followed step by step instead of
    // in one jump.
    const auto pass = [&](int seconds) {
        for (int i = 0; i < seconds; ++i)
            world.Frame(1);
    };
    engine::Time::SetVirtualWall((now - 86'400) * 1000);
    pass(2);
    EXPECT_EQ(*user.WeekdayStamina.CurrentWeekdayStamina, 3) << "the clock was set back";
    engine::Time::SetVirtualWall(now * 1000);
    // One second more than the 901 needed for the next point.
    pass(902);
    EXPECT_EQ(*user.WeekdayStamina.CurrentWeekdayStamina, 4);
    // Another full 1800 seconds and a little more reach the maximum of 5, after which no time is
    // left to show.
    pass(1802);
    EXPECT_EQ(*user.WeekdayStamina.CurrentWeekdayStamina, 5);
    EXPECT_EQ(user.WeekdayStamina.TimeLeft(), "00:00");
    // The virtual clock is static, so the time set here must not stay behind for later tests.
    engine::Time::SetVirtualWall(0);
}

}  // namespace
