/*
 * Plays battles through the server's calls and checks what each step takes and gives. A POST to a
 * stage opens a transaction, the first PUT to its address pays the stamina and sets the battle up,
 * and a result, a defeat or a retreat ends it. The fixture keeps the id of the last transaction
 * and the last set-up, which its helpers read, so a test with two battles must hold on to the
 * address of the first. Act works on the player's data directly, and errorCode tells refusals
 * apart.
 */
#include "data/api/Quests.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/Transaction.h"
#include "server/account/Beginning.h"
#include "server/battle/Sortie.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"
#include "server/friends/People.h"
#include "tests/server/Served.h"

using namespace N7::Data;
using SetUpReply = N7::Entities::ITransactionUpdate;

namespace {

const std::string Story = "/stages/10101/transactions", Event = "/special/stages/9010101/transactions";

// The hook lives as long as the test program and counts the enemies of other tests' victories too,
// so whoever reads the sum has to set it to zero first.
std::atomic<int64_t> defeated;
const server::OnDeed counting{[](server::Call&, const server::Done& done) {
    if (done.deed == server::Deed::DefeatEnemy)
        defeated += done.count;
}};

struct Battles : Served {
    // The address of the new transaction.
    std::string Create(const std::string& stage = Story, int64_t deck = 1) {
        // Each creation replaces id, and with it the battle that Named and IsOpen speak of. An
        // earlier one can still be reached by the address that was returned for it.
        const Json reply = Ask("POST " + stage, Object({{"transaction", Object({{"using_deck_id", deck}})}}));
        id = reply["transaction"]["id"].Int();
        return stage + "/" + std::to_string(id);
    }
    // The one PUT here is the step that pays. The enemies' ids in setUp are what Win takes as
    // destroyed.
    std::string Begin(const std::string& stage = Story, int64_t deck = 1) {
        const std::string battle = Create(stage, deck);
        setUp = engine::FromJson<SetUpReply>(engine::ToJson(Ask("PUT " + battle)));
        return battle;
    }
    Json Win(const std::string& battle, std::vector<std::string> destroyed = {}) {
        const N7::Entities::QuestResult::Request report{.battle_result = {std::move(destroyed)}};
        return Ask("PUT " + battle + "/result", engine::FromJson<Json>(engine::ToJson(report)));
    }
    // Of one more victory, without boxes.
    QuestTransactionBattleInfo Rewards() {
        // Reads the result without a look for a refusal, so it serves where the victory is sure to
        // be accepted.
        return *engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(Win(Begin()))).battle_result;
    }
    Json Named(const std::string& type = "story") const {
        return Object({{"type", type}, {"stage_transaction_id", id}});
    }
    bool IsOpen() { return Ask("POST /battle/transaction/validate", Named())["validate"].Bool(); }
    int64_t Has(const std::string& key) { return Ask("GET /my/header")["header"][key].Int(); }

    const Account me = Enter();
    int64_t id = 0;
    SetUpReply setUp;
};

}  // namespace

TEST_F(Battles, StaminaIsPaidOnceHoweverOftenTheSetUpIsAskedFor) {
    const int64_t full = Has("stamina");
    const std::string lost = Create();
    // To open a transaction costs nothing; the stamina is taken with the first PUT.
    EXPECT_EQ(Has("stamina"), full);
    const Json first = Ask("PUT " + lost);
    EXPECT_EQ(engine::ToJson(Ask("PUT " + lost)), engine::ToJson(first));
    // The stage is begun again while lost is unfinished. The new battle takes over the payment and
    // the wave timelines of the old one, so three set-ups cost 5 in all.
    const std::string second = Begin();
    EXPECT_EQ(Has("stamina"), full - 5);
    EXPECT_EQ(engine::ToJson(setUp.wave_timelines), engine::ToJson(first["wave_timelines"])) << "the boxes";

    // The battle that was replaced is closed, for another set-up as well as for a result.
    for (const std::string& call : {lost, lost + "/result"}) {
        EXPECT_TRUE(Ask("PUT " + call).IsNull());
        EXPECT_EQ(error.errorCode, "A1224");
    }
    // A retreat ends the battle, and nothing passes on to the next. The story and the event are
    // both paid, together 10 more, which makes 15.
    Ask("PUT " + second + "/retire");
    Begin();
    Begin(Event);
    EXPECT_EQ(Has("stamina"), full - 15);
}

TEST_F(Battles, WhatCannotBeFoughtIsRefused) {
    // Each row has one thing wrong: the stage number 7, an event stage at the story's address, a
    // story stage at the event's address, and deck 99.
    for (const auto& [stage, deck] : {std::pair<std::string, int>{"/stages/7/transactions", 1},
                                      {"/stages/9010101/transactions", 1},
                                      {"/special/stages/10101/transactions", 1},
                                      {Story, 99}}) {
        Create(stage, deck);
        EXPECT_EQ(error.errorCode, "A0120") << stage;
    }
    const std::string unpaid = Create();
    // The set-up was not asked for, so there is no battle yet that could be won.
    EXPECT_TRUE(Win(unpaid).IsNull());
    // Leaves exactly 4, one short of what the story stage costs. The open transaction gets no
    // set-up, a new one is not even opened, and the 4 stay untouched.
    Act([](server::Call& call) { server::PayStamina(call, call.player->StaminaAt(call.now) - 4); });
    EXPECT_TRUE(Ask("PUT " + unpaid).IsNull());
    Create();
    EXPECT_EQ(error.errorCode, "A0120");
    EXPECT_EQ(Has("stamina"), 4);
}

TEST_F(Battles, AVictoryBringsTheBoxesOfTheDefeatedOnce) {
    const int64_t coins = Has("money");
    const std::string battle = Begin();
    const auto empty =
        std::ranges::find_if(setUp.wave_timelines, [](const auto& entry) { return !entry.drop_box_type; });
    const std::string boss = setUp.multiple_bosses.at(0)->id;
    // The id is right but the stage is another, and a transaction answers only under its own. This
    // must not close the battle, which is really won below.
    EXPECT_TRUE(Win("/stages/10123/transactions/" + std::to_string(id)).IsNull());

    // Four names, one box: the boss counts once though he is told twice, empty carries nothing,
    // and nobody is not among the enemies.
    const Json won = Win(battle, {boss, boss, empty->id, "nobody"});
    const auto result = engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(won)).battle_result;
    ASSERT_EQ(result->drop_rewards.size(), 1);
    const BattleResultDropRewards& box = result->drop_rewards[0];
    EXPECT_EQ(box.drop_box_type, DropBoxType::Gold);
    EXPECT_EQ(result->user->before_money, coins);
    EXPECT_GT(result->user->money, coins);
    EXPECT_GT(result->deck->cards.at(0).exp, result->deck->cards.at(0).before_exp);

    // A repeated report gets the first reply word for word, even with another list of the
    // destroyed, and neither coins nor experience are added again.
    EXPECT_EQ(engine::ToJson(Win(battle, {boss})), engine::ToJson(won));
    EXPECT_EQ(Has("money"), result->user->money);
    EXPECT_EQ(Has("exp"), result->user->exp);
    // The reply alone would not prove that he has received the item, so it is looked up among what
    // he owns.
    Act([&](server::Call& call) {
        const auto isTheCharm = [&](const auto& owned) {
            return owned.second.master_id == box.item_master_id;
        };
        EXPECT_TRUE(box.item_category == ItemCategory::Accessory  // Held counts only its spare copies
                        ? std::ranges::any_of(call.player->accessories, isTheCharm)
                        : server::Held(*call.player, {box.item_category, box.item_master_id}) >= 1)
            << engine::ToJson(box);
    });
    Ask("PUT " + battle + "/defeat");
    EXPECT_EQ(error.errorCode, "A1224");
}

TEST_F(Battles, WhatTheTablesLoseDuringABattleCostsNothingElse) {
    ExpectErrors("Not Found Master");
    // Changes the battle as the server keeps it: it is fetched, altered and handed back under the
    // same id. It needs the last transaction to be open still, so it has to run before the result.
    const auto update = [this](const std::function<void(server::Sortie&)>& change) {
        Act([&](server::Call& call) {
            auto sortie = server::Sorties::FindOpen(call, id);
            change(*sortie);
            server::Sorties::Amend(call, id, *sortie);
        });
    };
    const std::string battle = Begin();
    const std::string boss = setUp.multiple_bosses.at(0)->id;
    update([&](server::Sortie& sortie) {
        // The boss's box now holds an item that the tables do not know. The victory must be
        // accepted all the same and pay its experience.
        sortie.encounter.drops.at(boss).item = {ItemCategory::EvolutionItem, 999999};
    });
    const int64_t exp = Has("exp");
    EXPECT_FALSE(Win(battle, {boss}).IsNull());
    EXPECT_GT(Has("exp"), exp);

    Begin();
    update([](server::Sortie& sortie) { sortie.choice.stage_id = 999999; });
    EXPECT_FALSE(Ask("GET /check_battle_tokens")["is_token"].Bool()) << "nobody can go back to it";
    // The report goes to the address of the altered stage, so it is refused because the tables
    // lack that stage and not because the address fails to match.
    Win("/stages/999999/transactions/" + std::to_string(id));
    EXPECT_EQ(error.errorCode, "A1224");
}

TEST_F(Battles, ABonusCardAddsThePointsThatItShows) {
    const auto earned = [&] {
        const int64_t before = Has("exchange_point");
        Rewards();
        return Has("exchange_point") - before;
    };
    const int64_t plain = earned();
    int64_t card = 0;
    Act([&](server::Call& call) {
        card = server::Give(call, server::Item{ItemCategory::Card, 400030, 1}).cards.at(0).after.id;
        server::Decks::Of(*call.player).Find(1)->pairs[2].card = card;
    });
    // The rate of 5 is worth 5 points on top of a plain victory, and the same number must stand on
    // the card in his list.
    EXPECT_EQ(earned(), plain + 5);
    const Json cards = Ask("GET /my/cards")["cards"];
    EXPECT_EQ(engine::FromJson<CardData>(engine::ToJson(cards[std::to_string(card)])).exchange_point_rate, 5);
}

TEST_F(Battles, EachEnemyOfTheStageCountsOnceAsDefeated) {
    defeated = 0;
    const std::string battle = Begin();
    const std::string boss = setUp.multiple_bosses.at(0)->id;
    Win(battle, {boss, boss, setUp.wave_timelines.at(0).id, "nobody"});
    Win(battle, {boss});
    // The boss is one and the first enemy of the waves the other. The name told twice, the unknown
    // name and the second report add nothing.
    EXPECT_EQ(defeated, 2);
}

TEST_F(Battles, APairGrowsFamiliarFromRankToRank) {
    Act([](server::Call& call) {
        auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
        // The third card becomes the supporter of the first, and its own place is emptied. The
        // second pair has no supporter, so exactly one pair is left that can grow.
        pairs[0].supporter = std::exchange(pairs[2].card, 0);
    });
    std::vector<std::tuple<int32_t, int32_t, int32_t>> told;
    for (int wins = 0; wins < 4; ++wins) {
        const auto pairs = Rewards().familiarities;
        ASSERT_EQ(pairs.size(), 1);
        told.emplace_back(pairs[0].before_familiarity, pairs[0].familiarity, pairs[0].rank);
    }
    // Each victory adds 20 and starts where the last one ended. At 60 the pair is still of rank 1;
    // the step from 60 to 80 brings rank 2.
    EXPECT_EQ(told, (decltype(told){{0, 20, 1}, {20, 40, 1}, {40, 60, 1}, {60, 80, 2}}));
}

TEST_F(Battles, TwoWhoStandInTwoPairsAreToldOfOnceWithAllTheyGained) {
    Act([](server::Call& call) {
        auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
        const int64_t cards[] = {300010, 100020, 400020, 100010};  // Miori and Sorane, then Sorane and Miori
        // All four are of level 1, because a card at its highest level would raise the gain that
        // is compared below.
        for (int id = 0; id < 4; ++id)
            call.player->cards[901 + id] = server::MakeCard(901 + id, cards[id], 1);
        pairs[0].card = 901;
        pairs[0].supporter = 902;
        pairs[1].card = 903;
        pairs[1].supporter = 904;
        pairs[2].card = 0;
    });
    const auto told = Rewards().familiarities;
    // Both pairs join the same two characters with the places exchanged, and familiarity belongs
    // to the characters, not to their cards. Twice 20 is told as one entry of 40.
    ASSERT_EQ(told.size(), 1);
    EXPECT_EQ(told[0].familiarity - told[0].before_familiarity, 40);
}

TEST_F(Battles, ACardAtItsHighestLevelTeachesItsPartnerAndMakesFriendsSooner) {
    // Wins once with card 1 in front and card 2 behind it. Both are made anew for each call, at
    // level 1 or at their highest, so that the experience of one victory does not reach the next.
    const auto win = [this](bool isFrontGrown, bool isBackGrown) {
        Act([&](server::Call& call) {
            auto& [id, front] = *call.player->cards.find(1);
            auto& back = call.player->cards.at(2);
            front = server::MakeCard(id, front.master_id, isFrontGrown ? front.MasterData()->max_level : 1);
            back = server::MakeCard(2, back.master_id, isBackGrown ? back.MasterData()->max_level : 1);
            auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
            pairs[0].supporter = 2;
            // Card 2 has moved into the first pair, so the place that it held before is emptied.
            pairs[1].card = 0;
        });
        const auto won = Rewards();
        const BattleResultCard& card = won.deck->cards.at(0);
        // A grown card gains nothing itself, so the larger number is what its partner has learned.
        return std::pair{std::max(card.exp - card.before_exp, card.support->exp - card.support->before_exp),
                         won.familiarities.at(0).familiarity - won.familiarities.at(0).before_familiarity};
    };
    const int32_t plain = win(false, false).first;
    EXPECT_EQ(win(false, false), std::pair(plain, 20));
    // One grown card gives its partner half as much again and doubles the familiarity from 20 to
    // 40. Two of them double it twice, to 80, but then nobody is left to learn and the experience
    // is 0.
    EXPECT_EQ(win(true, false), std::pair(plain * 3 / 2, 40));
    EXPECT_EQ(win(false, true), std::pair(plain * 3 / 2, 40));
    EXPECT_EQ(win(true, true), std::pair(0, 80));
}

TEST_F(Battles, ABuffMultipliesOnlyItsOwnKindOfWages) {
    // The order matters: the places 0, 1 and 2 of the array belong to the buffs 1, 2 and 3.
    const auto earn = [this] {
        const auto won = Rewards();
        const BattleResultCard& card = won.deck->cards.at(0);
        return std::array{won.user->money - won.user->before_money, won.user->exp - won.user->before_exp,
                          card.exp - card.before_exp};
    };
    earn();  // the first victory brings gifts
    auto expected = earn();
    for (size_t kind = 0; kind < expected.size(); ++kind) {
        const server::Item buff{ItemCategory::BuffItem, static_cast<int64_t>(kind) + 1, 1};
        Act([&](server::Call& call) { server::Give(call, buff); });
        // Buffs given earlier stay in force, so expected keeps each raise. With buff 2 the coins
        // and the player's experience are both at one and a half, while the card's is still plain.
        expected[kind] = expected[kind] * 3 / 2;
        EXPECT_EQ(earn(), expected) << "with buff " << buff.id;
    }
}

// The clock's stages pay mostly in these.
TEST_F(Battles, LessonsAndBuffsRaiseTheCoinsInBoxesToo) {
    constexpr int64_t Trade = 201, Coins = 1;
    Act([](server::Call& call) {
        server::Give(call, {server::Item{ItemCategory::BraveSystem, Trade},
                            server::Item{ItemCategory::BuffItem, Coins}});
    });
    const std::string battle = Begin("/special/stages/9040101/transactions");
    std::vector<std::string> carriers;
    // Reports each enemy that carries a box, so that the reply holds them all.
    for (const auto& entry : setUp.wave_timelines)
        if (entry.drop_box_type)
            carriers.push_back(entry.id);
    const auto won = engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(Win(battle, carriers)));
    ASSERT_FALSE(won.battle_result->drop_rewards.empty());
    // 200 becomes 208 by the lesson's 4 percent and then 312 by the buff's half.
    for (const BattleResultDropRewards& box : won.battle_result->drop_rewards)
        EXPECT_EQ(box.quantity, 200 * 104 / 100 * 3 / 2);
}

TEST_F(Battles, CardsOfEveryFormLearnFromAVictoryUntilTheirLastLevel) {
    // One level below the highest there is still something to learn; at the highest the gain would
    // be 0.
    const auto nearlyGrown = [](int64_t id, int64_t master) {
        return server::MakeCard(id, master, MasterDataStore::GetCardData(master)->max_level - 1);
    };
    // The last form of each rarity, one that evolves further, and one that only supports.
    const int64_t forms[] = {100012, 200033, 300015, 400034, 100010, 100182};
    // Neighbours in the list form a pair, so the middle forms are tried both behind and in front.
    // The last one can only support, and i - 1 does not reach it.
    for (size_t i = 1; i < std::size(forms); ++i) {
        Act([&](server::Call& call) {
            call.player->cards[1] = nearlyGrown(1, forms[i - 1]);
            call.player->cards[2] = nearlyGrown(2, forms[i]);
            auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
            pairs[0].supporter = 2;
            pairs[1].card = 0;
        });
        const BattleResultCard front = Rewards().deck->cards.at(0);
        EXPECT_GT(front.exp, front.before_exp) << forms[i - 1];
        EXPECT_GT(front.support->exp, front.support->before_exp) << forms[i];
    }
}

TEST_F(Battles, AfterALoginAnOldCardIsAsTheTablesHaveItNow) {
    std::string now;
    Act([&](server::Call& call) {
        CardData& card = call.player->cards[1] = server::MakeCard(1, 100012, 26, 2);
        card.active_skill_level = 7;
        card.support_skill_level = 3;
        // The skill levels are set before this copy is taken, so the login has to keep them. What
        // is spoiled afterwards must come back: the experience, the values and the skills' ids.
        now = engine::ToJson(card);
        card.exp = -1;  // battles once took it
        card.hit_point = card.attack = card.support_point = card.cost = 9999;
        card.active_skill_id = card.support_skill_id = 1;
    });
    EXPECT_TRUE(Login(me.uuid));
    Act([&](server::Call& call) { EXPECT_EQ(engine::ToJson(call.player->cards.at(1)), now); });
}

TEST_F(Battles, APairsRankMultipliesItsExperienceUpToTenTimes) {
    const auto untold = Rewards().deck->cards;
    N7::Entities::QuestResult::Request report;
    report.battle_result.deck_cards = {{untold[0].id, 3}, {untold[1].id, 999}, {untold[2].id, -1}};
    const Json reply = Ask("PUT " + Begin() + "/result", engine::FromJson<Json>(engine::ToJson(report)));
    std::vector<int32_t> times;
    const auto won = engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(reply)).battle_result;
    // The third pair reports -1, which counts as 1, so its gain is the measure for the others. A
    // reported 3 gives three times as much, and 999 is cut to ten.
    const int32_t plain = won->deck->cards.at(2).exp - won->deck->cards.at(2).before_exp;
    for (const BattleResultCard& card : won->deck->cards)
        times.push_back((card.exp - card.before_exp) / plain);
    EXPECT_EQ(times, (std::vector{3, 10, 1}));
    // The first victory reported no ranks at all, and that counts as 3.
    EXPECT_EQ(untold[0].exp - untold[0].before_exp, 3 * plain) << "as after a usual battle";
}

TEST_F(Battles, WhoHasFoughtLearnsThoughThePartyHasChangedSince) {
    const std::string battle = Begin();
    Act([](server::Call& call) {
        auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
        // Card 6 takes the first place and the second is emptied while the battle runs. The result
        // still teaches 1, 2 and 3, the party of the set-up.
        pairs[0].card = 6;
        pairs[1].card = 0;
    });
    const auto won = engine::FromJson<N7::Entities::QuestResult>(engine::ToJson(Win(battle))).battle_result;
    std::vector<int64_t> taught;
    for (const BattleResultCard& card : won->deck->cards)
        taught.push_back(card.user_card_id);
    EXPECT_EQ(taught, (std::vector<int64_t>{1, 2, 3}));
}

TEST_F(Battles, ALostBattleCannotBeWonOrContinued) {
    const std::string battle = Begin(Event);
    EXPECT_TRUE(Ask("GET /check_battle_tokens")["is_token"].Bool());
    EXPECT_TRUE(Ask("POST /battle/transaction/validate", Named("special"))["validate"].Bool());
    // The payment is only opened here, so it is still to be made when the defeat comes.
    const int64_t payment =
        Ask("POST /battle/continue/transactions", Named("special"))["transaction"]["id"].Int();
    EXPECT_FALSE(Ask("PUT " + battle + "/defeat").IsNull());

    EXPECT_FALSE(Ask("GET /check_battle_tokens")["is_token"].Bool());
    EXPECT_FALSE(Ask("POST /battle/transaction/validate", Named("special"))["validate"].Bool());
    // The defeat closes the open payment too. All 300 are left, where a continue would have taken
    // 50.
    EXPECT_TRUE(Ask("PUT /battle/continue/transactions/" + std::to_string(payment)).IsNull());
    EXPECT_EQ(Has("billing_point"), 300);
    // A closed battle of a special stage has a code of its own; the story stages answer A1224.
    Win(battle);
    EXPECT_EQ(error.errorCode, "A1324");
}

TEST_F(Battles, AContinueIsPaidOnceAndTheBattleGoesOn) {
    const std::string battle = Begin();
    const Json opened = Ask("POST /battle/continue/transactions", Named());
    const std::string payment =
        " /battle/continue/transactions/" + std::to_string(opened["transaction"]["id"].Int());
    // The GET asks before the payment, the first PUT pays 50, and the second PUT gets the same
    // answer for nothing: 250 are left, not 200. Once it is paid, the GET is refused.
    for (const std::string verb : {"GET", "PUT", "PUT"})
        EXPECT_TRUE(Ask(verb + payment)["battle_continue"].Bool());
    EXPECT_EQ(Has("billing_point"), 250);
    Ask("GET" + payment);
    EXPECT_EQ(error.errorCode, "A2704");

    // 201 of 250 leave 49, one short of a continue. That refusal must not end the battle, which
    // can still be won.
    Act([](server::Call& call) { server::Pay(call, {ItemCategory::BillingPoint, 0, 201}); });
    EXPECT_TRUE(Ask("POST /battle/continue/transactions", Named()).IsNull());
    EXPECT_TRUE(IsOpen());
    EXPECT_FALSE(Win(battle).IsNull());
}

TEST_F(Battles, ThePartyIsTheDeckWithItsLeaderFirst) {
    const auto first = engine::FromJson<DeckData>(engine::ToJson(Ask("GET /my/decks")["decks"][size_t{0}]));
    ASSERT_EQ(first.cards.size(), 3);
    EXPECT_EQ(first.leader_deck_card_id, first.cards[0]->id);
    EXPECT_EQ(first.cards[1]->user_card_id, 2);
    // A pair without a supporter still sends an entry for him, only without a card.
    EXPECT_FALSE(first.cards[1]->support->user_card_id);

    int32_t hp = 0;
    Act([&](server::Call& call) {
        auto& player = *call.player;
        player.accessories.clear();
        server::Give(call, {ItemCategory::Accessory, 1});
        const AccessoryData& charm = player.accessories.begin()->second;
        server::Deck& deck = *server::Decks::Of(player).Find(2);
        // Deck 2 gets a gap in front and its leader in the third pair, so that a party in the mere
        // order of the pairs would be noticed.
        deck.pairs[0].card = 0;
        deck.pairs[2] = {.id = deck.pairs[2].id, .card = 6, .supporter = 4, .accessories = {charm.id}};
        deck.pairs[2].assist = 5;
        deck.pairs[2].helper = 3;
        player.Part<server::Familiarities>().Between(2, 18);  // of cards 6 and 5
        deck.leader = deck.pairs[2].id;
        // Supporter 4 and the charm count in full, card 5 with one percent more, rounded down, and
        // card 3, the helper, not at all.
        hp = player.cards.at(6).hit_point + player.cards.at(4).hit_point + charm.hit_point +
             player.cards.at(5).hit_point * 101 / 100;
        player.cards.at(4).support_skill_id = 16;  // of older tables
    });
    // Makes deck 2 the last one used, which is what the 0 in the next call stands for. The retreat
    // keeps that call from going on with this battle.
    Ask("PUT " + Begin(Story, 2) + "/retire");
    Begin(Story, 0);  // the last one again
    // Two of the three pairs hold a card. The leader comes first, with order 1, although his pair
    // is the third.
    ASSERT_EQ(setUp.deck.cards.size(), 2);
    const BattleCardData& leader = *setUp.deck.cards[0];
    EXPECT_EQ(std::tuple(leader.order, leader.leader, leader.base_info.master_id, leader.hp),
              std::tuple(1, true, 100021, hp));
    // 15 is what the tables say; the 16 stored with the card must not get through.
    EXPECT_EQ(leader.supporter->passive_skills.at(0).id, 15);
    EXPECT_EQ(leader.supporter_2->base_info->master_id, 100040);
    EXPECT_EQ(leader.accessories.at(0).passive_skill->id, 31);
    EXPECT_EQ(setUp.deck.leader_skill->id, 2);
}

TEST_F(Battles, AFriendComesAsHeWasChosenWhateverHeDoesMeanwhile) {
    const Account other = Enter();
    // Makes the card the leader of the lender's first deck, in the given place, and replaces this
    // player's whole list of friends.
    const auto change = [&](int place, int64_t card, std::vector<std::string> friends) {
        game->Change([&](server::Game& all) {
            server::Player& lender = *all.Find(other.code);
            server::Deck& deck = *server::Decks::Of(lender).Find(1);
            deck.leader = deck.pairs[place].id;
            deck.pairs[place].card = card;
            all.Find(me.code)->Part<server::Friends>().codes = std::move(friends);
        });
    };
    change(0, 1, {other.code});
    ASSERT_TRUE(Login(me.uuid));
    const Json chosen = Ask("GET /my/supporters")["friends"][other.code];
    // After the choice the lender takes another leader, and the friendship ends. The battle must
    // still bring the card that was shown.
    change(1, 6, {});
    const Json transaction =
        Object({{"using_deck_id", 1}, {"supporting_deck_card_id", chosen["leader_card"]["id"]}});
    const std::string battle =
        Story + "/" +
        std::to_string(
            Ask("POST " + Story, Object({{"transaction", transaction}}))["transaction"]["id"].Int());
    const Json party = Ask("PUT " + battle)["deck"];
    // The borrowed card stands fourth, behind the deck's own three.
    EXPECT_EQ(party["cards"][size_t{3}]["base_info"]["master_id"], chosen["leader_card"]["master_id"]);
    EXPECT_FALSE(party["friend_leader_skill"].IsNull());
    const int64_t points = Has("friend_point");
    Win(battle);
    EXPECT_EQ(Has("friend_point") - points, 20);
}
