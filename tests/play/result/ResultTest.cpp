/*
 * Checks what follows a battle: how a reply is turned into gauges, rank steps and rewards, and how
 * the screens of victory and defeat lead on. The first tests feed the parsing and growth code
 * directly. The others start a fight, let it run or end it by WinBattle, and walk through the
 * scenes while comparing them with the server's books. Faults are laid on single calls to see that
 * a failure can be got past and that nothing is paid twice.
 */
#include "assets/SoundUtil.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/session/BattleVictory.h"
#include "data/master/CardTables.h"
#include "engine/motion/Animator.h"
#include "features/quests/result/BattleResultParameter.h"
#include "features/quests/result/ExpGaugeData.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"
#include "server/growth/Experience.h"
#include "tests/Errors.h"
#include "tests/play/Ear.h"
#include "tests/play/result/Fixture.h"
#include "ui/bars/HeaderManager.h"

using namespace Battle::BattleResult;
using namespace N7::Data;

namespace {

struct Result : ResultScreens {
    // Taps one fixed spot near the top of the screen again and again, which hurries the animations
    // along until the words can be seen.
    void TapUntil(const std::string& words) {
        play.TapUntil(
            800, 40, [&] { return play::Sees(words); }, 9);
    }
    // The goal must already be visible, since its node is used without a check. A star counts as
    // won when its animator has come to the state Show.
    static bool HasStar(const char* goal) {
        return play::FindVisible(goal)->Get<engine::Animator>()->State() == "Show";
    }
};

}  // namespace

TEST(ResultGauge, IsCutIntoOneStepForEachLevel) {
    // Gives the total experience at which a level ends, counted from level 1, and nothing past
    // level 4, which makes 4 the last level.
    const UI::LevelTable top = [](int32_t level) -> std::optional<int64_t> {
        constexpr int64_t tops[] = {100, 250, 450, 700};
        return level <= 4 ? std::optional(tops[level - 1]) : std::nullopt;
    };
    using Steps = std::vector<std::tuple<int64_t, int64_t, int64_t, bool>>;
    const auto cut = [&](int32_t from, int32_t to, int64_t gained, int64_t now,
                         std::optional<int32_t> last = {}) {
        Steps steps;
        for (const auto& step : UI::ExpGaugeData::Cut(top, from, to, gained, now, last))
            steps.emplace_back(step.curExp, step.addedExp, step.nextReqExp, step.noGaugeUpdate);
        return steps;
    };
    // Totals become amounts within a level. Before the gain the total was 300 - 230 = 70, so level
    // 1 fills from 70 to 100, level 2 from 0 to 250 - 100 = 150, and level 3 from 0 to 300 - 250 =
    // 50 out of 450 - 250 = 200. The second number is thus where the gauge stops, not how much was
    // added.
    EXPECT_EQ(cut(1, 3, 230, 300), (Steps{{70, 100, 100, false}, {0, 150, 150, false}, {0, 50, 200, false}}));
    // Without a gain there is still one step, which starts and stops at 120 - 100 = 20.
    EXPECT_EQ(cut(2, 2, 0, 120), (Steps{{20, 20, 150, false}}));
    // The same gain with level 2 given as the last: the cut ends there, and its step carries the
    // flag.
    EXPECT_EQ(cut(1, 3, 230, 300, 2), (Steps{{70, 100, 100, false}, {0, 150, 150, true}}));
    // Level 4 starts at 450, so 460 is 10 into its 250. The flag is set though no last level was
    // passed, as the table has nothing beyond 4.
    EXPECT_EQ(cut(4, 4, 10, 460), (Steps{{0, 10, 250, true}}));
    // A level that seems to have fallen still yields one step rather than none.
    EXPECT_EQ(cut(2, 1, 0, 120).size(), 1);
}

TEST_F(Result, WhatAGaugeSaysIsMissingBringsTheNextLevel) {
    constexpr int Level = 3, Miori = 1, Sorane = 2;
    const auto top = [](const UI::LevelTable& levels) { return static_cast<int32_t>(*levels(Level)); };
    AtServer([&](server::Call& call) {
        // A copy, so the player's own card is not changed by the trial.
        CardData card = call.player->cards.begin()->second;
        card.level = Level;
        card.exp = 0;  // its level brings the first of it
        const int32_t border = top(UI::CardLevels(card.MasterData()->level_category));
        // Gaining nothing lifts the experience from 0 to the start of level 3. Only then does
        // border - card.exp - 1 stop exactly one short of the next level.
        server::GainExperience(card, 0);
        server::GainExperience(card, border - card.exp - 1);
        EXPECT_EQ(card.level, Level);
        server::GainExperience(card, 1);
        EXPECT_EQ(card.level, Level + 1);

        // A rank is worked out from the total experience, so setting the total is enough: one
        // short of the border is still level 3, and the border itself is level 4.
        call.player->exp = top(UI::RankLevels()) - 1;
        EXPECT_EQ(call.player->Level().level, Level);
        ++call.player->exp;
        EXPECT_EQ(call.player->Level().level, Level + 1);

        // The first call brings the two to one short of the border, and the second must cross it
        // with a single point. This counts on their starting from nothing.
        server::GrowCloser(call, Miori, Sorane, top(UI::FamiliarityLevels()) - 1);
        const auto [before, after] = server::GrowCloser(call, Miori, Sorane, 1);
        EXPECT_EQ(std::pair(before.rank, after.rank), std::pair(Level, Level + 1));
    });
}

TEST_F(Result, RewardsAreSortedAndAnEventsBonusStandsByItself) {
    // Item 3 drops 5 in all with a base of 3, which leaves 2 as the event's bonus. Item 4 has no
    // base entry and stays whole. Item 5 is discarded and must not show.
    const auto info = engine::FromJson<QuestTransactionBattleInfo>(R"({
        "user": {"before_level": 5, "level": 7},
        "score_rewards": [{"item_master_id": 2, "score_number": 2}, {"item_master_id": 1, "score_number": 1}],
        "drop_rewards": [{"item_category": 36, "item_master_id": 3, "quantity": 5, "drop_box_type": 1},
                         {"item_category": 36, "item_master_id": 4, "quantity": 7, "drop_box_type": 10},
                         {"item_master_id": 5, "discarded": true}],
        "base_drop_rewards": [{"item_category": 36, "item_master_id": 3, "quantity": 3}],
        "supporters": [{"user_id": "../x", "leader_card": {}}]})");
    BattleResultParameter result;
    result.ParseResaltParam(info, {});

    std::vector<std::tuple<int64_t, int32_t, bool>> shown;
    for (const auto& item : result.itemInfo.items)
        shown.emplace_back(item.itemId, item.quantity, item.isEventBonus);
    // The score rewards come first, in rising order and with quantity 0 because the reply gives
    // none. Among the drops, box type 10 goes before 1, and the bonus follows its own base item.
    EXPECT_EQ(shown,
              (decltype(shown){{1, 0, false}, {2, 0, false}, {4, 7, false}, {3, 3, false}, {3, 2, true}}));
    // One entry for each rank gained, filed under the rank that is left: 5 to 6 and 6 to 7.
    EXPECT_EQ(result.rankupInfo.size(), 2);
    EXPECT_EQ(result.rankupInfo.at(6).nextLevel, 7);
    // The reply speaks of no points, which is told by -1 and not by 0.
    EXPECT_EQ(result.itemInfo.addTPoint, -1);
    EXPECT_FALSE(result.friendInfo);
}

TEST_F(Result, ANewRankRaisesTheLimitsThatLessonsAndPurchasesHaveRaisedBefore) {
    AtServer([](server::Call& call) {
        call.player->extraStamina = 3;
        call.player->extraCapacity = 10;
    });
    HeaderManager::Instance()->LoadData();
    const auto& player = UserManager::IData();
    // The capture is worked out when the lambda is made, straight after LoadData. It therefore
    // relies on the header not having arrived yet; read any later, the target would be 3 too high.
    play.Until([stamina = *player.MaxStamina + 3, &player] { return *player.MaxStamina == stamina; });
    BattleResultParameter result;
    result.ParseResaltParam(
        engine::FromJson<QuestTransactionBattleInfo>(R"({"user": {"before_level": 1, "level": 2}})"), {});
    const auto& step = result.rankupInfo.at(1);
    // The step must start from the limits the player really has, with the extras of 3 and 10
    // counted in, and not from the bare values of the rank.
    EXPECT_EQ(step.prevStamina, *player.MaxStamina);
    EXPECT_EQ(step.prevUdon, *player.BoxCapacity);
    EXPECT_GT(step.nextStamina, step.prevStamina);
    EXPECT_GT(step.nextUdon, step.prevUdon);
}

TEST_F(Result, EveryNumberAndStarIsThatOfTheServersBooks) {
    AtServer([](server::Call& call) {
        server::GiveExperience(call, MasterDataStore::GetUserLevel(9)->max_exp - 1);  // all limits rise next
        call.player->extraStamina = 3;
        call.player->extraCapacity = 10;
    });
    HeaderManager::Instance()->LoadData();
    const Books before = ReadBooks();
    // The client must have caught up before the battle, since the rank-up box shows its old limits
    // beside the new ones.
    play.Until([&] { return *UserManager::IData().MaxStamina == before.stamina; });
    Fight(FirstStage);
    AwaitBattle();
    Battle::PlayerManager::Instance()->FindPair(1)->SetCurrentHp(0);
    // The lost pair has to be noted before the victory is sent, or the battle could end while it
    // still counts as unhurt and the last star would be given.
    play.Until([] { return !Battle::BattleMainSceneController::GameController()->GlobalState->NoInjury; });
    WinBattle();

    play.See("パーティの成長");
    TapUntil("ランクアップ！");
    // Read only now, when the screen shows the new rank, so that the gains of the battle are
    // already in the books.
    const Books now = ReadBooks();
    // The first entry names the tuple type and the others take it over. Each row holds the name of
    // a line in the box, then the value before and the value after.
    for (const auto& [row, from, to] : {std::tuple{"UserLevel", before.rank.level, now.rank.level},
                                        {"Stamina", before.stamina, now.stamina},
                                        {"Friend", before.rank.max_fellow, now.rank.max_fellow},
                                        {"Udon", before.room, now.room}}) {
        play.Expect(Format("Rankup/Box/{0}/Before", row), std::to_string(from));
        play.Expect(Format("Rankup/Box/{0}/Grown/After", row), std::to_string(to));
    }
    play.Press("OK");
    TapUntil("次へ");
    ExpectGains(before);
    EXPECT_TRUE(HasStar("Goals/Clear"));
    EXPECT_TRUE(HasStar("Goals/Speed"));
    EXPECT_FALSE(HasStar("Goals/Unhurt"));
}

TEST_F(Result, SeveralCardsThatRiseTogetherSoundLikeOne) {
    const auto toNextLevel = [](const CardData& card) {
        return server::ExperienceAt(*card.MasterData(), 2) - card.exp;
    };
    AtServer([&](server::Call& call) {
        // Leaves each card one point short of level 2, so that whatever the battle brings lifts
        // those that took part at the same time.
        for (auto& [id, card] : call.player->cards)
            server::GainExperience(card, toNextLevel(card) - 1);
    });
    N7::Sound::SoundUtil::AddCueSheet("battle_se");
    Fight(FirstStage);
    AwaitBattle();
    // Listens from here on, so only the sounds after the battle's start are counted.
    const Ear ear;
    WinBattle();
    play.See("パーティの成長");
    const auto begun = [&](const char* cue) {
        return std::ranges::count(ear.heard, "SE/battle_se_" + std::string(cue) + "/start");
    };
    play.Until([&] { return begun("085") > 0; });
    EXPECT_EQ(begun("085"), 1);
    EXPECT_EQ(begun("076"), 1) << "the ticking of the gauges";
    // Makes sure that more than one card did rise. Otherwise hearing the cue once would prove
    // nothing.
    AtServer([&](server::Call& call) {
        EXPECT_GT(std::ranges::count_if(call.player->cards | std::views::values,
                                        [&](auto& card) { return toNextLevel(card) <= 0; }),
                  1);
    });
    // The ticking has to be cut off in the end and not merely started once.
    play.Until([&] { return std::ranges::count(ear.heard, "SE/battle_se_076/cut") > 0; });
}

TEST_F(Result, SkippingShowsTheNewRankAndTheClosingStoryFollows) {
    AtServer([](server::Call& call) {
        server::GiveExperience(call, 55);
        // The third pair's card moves in beside the first as its supporter, leaving 0 behind. That
        // gives two cards fighting together, whose familiarity is checked at the end.
        auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
        pairs[0].supporter = std::exchange(pairs[2].card, 0);
    });
    Fight(FirstStage);
    play.Scene("BattleResultWinScene", 200);
    play.Run("see パーティの成長");
    play.Run("see なかよし度 Lv.1");
    TapUntil("ランクアップ！");
    play.Run("press OK");
    TapUntil("次へ");
    play.Expect("Header/Values/Level", "2");
    play.Run("press 次へ");
    play.Scene("ScenarioViewScene");
    AtServer([](server::Call& call) {
        EXPECT_EQ(call.player->Part<server::Familiarities>().groups.begin()->second.familiarity, 20);
    });
}

TEST_F(Result, ACardAndAStageThatTheTablesLackDoNotHoldTheVictoryUp) {
    // The missing entries are reported as errors, which are announced here so that they do not
    // count against the test.
    ExpectErrors("Not Found Master");
    const auto victory = engine::MakeShared<Battle::BattleVictory>();
    SortieRecord::Choose({.id = 777, .master_id = 777});
    victory->result = engine::MakeShared<
        QuestTransactionBattleInfo>(engine::FromJson<QuestTransactionBattleInfo>(
        R"({"user": {"before_level": 1, "level": 1}, "deck": {"cards": [{"id": 1, "master_id": 999, "before_level": 1, "level": 1}]}})"));
    // No battle is fought: the victory is put where the result scene looks for it, so this has to
    // come before the scene is loaded.
    Battle::BattlePrepareController::victory() = victory;
    N7::Scene::SceneTransfer::LoadSceneSingle("BattleResultWinScene", {}, {}, false);
    play.Scene("BattleResultWinScene");
    play.TapUntil(
        800, 40, [] { return play::Sees("次へ"); }, 40);
    play.Press("次へ");
    play.Until([] { return !engine::Scenes::Find("BattleResultWinScene"); });
}

TEST_F(Result, WhoMayContinueIsToldOfTheBoxesOfStraysWhoReachedTheTree) {
    Fight(FirstStage);
    AwaitBattle();
    auto& battle = *Battle::BattleMainSceneController::GameController();
    // An enemy has to be on the field before front() may be asked for.
    play.Until([&] { return !battle.enemyManager->All().empty(); });
    const auto& entries = Battle::BattlePrepareController::quest()->wave_timelines;
    // The stage needs an entry with drop_box_type 1, as the iterator is used without a check. Such
    // a box is counted as Silver further down.
    const auto boxed =
        std::ranges::find_if(entries, [](const auto& entry) { return entry.drop_box_type == 1; });
    Battle::Enemy& stray = *battle.enemyManager->All().front();
    stray.timelineDataId = boxed->id;
    stray.Die();  // as at the tree
    // The fallen enemy must be recorded before the defeat is brought about, or the offer to
    // continue could come without its box.
    play.Until([&] { return battle.GlobalState->WasDestroyed(boxed->id); });
    battle.GlobalState->KikiHp = 0;
    play.Press("コンティニュー");
    play.Expect("Box/Silver/Count", "1");
    play.Expect("Box/Gold/Count", "0");
}

TEST_F(Result, AnEarlyRematchThatIsCalledOffLeavesAWayOn) {
    SortieRecord::SetOut(true);  // the stories are skipped
    Fight(FirstStage);
    play.Scene("BattleResultWinScene", 200);
    // Asked for early and then called off, the rematch must still let the items and the way on
    // appear.
    play.Run("press 再戦 30");
    play.Run("press やめる");
    play.Run("until Items/Onward 30");

    play.Run("press 再戦");
    play.Run("press 出撃する");
    play.Scene("BattleMainScene");
    play.Scene("BattleResultWinScene", 200);
    // One for the first battle and one for the rematch; the one that was called off sent nothing.
    EXPECT_EQ(play.server.Count("POST /stages/10101/transactions"), 2);

    // Laid only after both battles have begun, so it meets the third start, after whose failure
    // the way to the map must still be open.
    play.server.Break("POST /stages/10101/transactions", {.status = 500, .code = "X1", .times = 1});
    play.Run("press 再戦 30");
    play.Run("press 出撃する");
    Tap("ok");
    play.Run("press マップへ戻る");
    play.UntilReachable("Header/Values/Stamina");
}

// A card's details in the other halls would lead away, past the closing story and the music of the menus.
TEST_F(Result, TheShopAboveAVictoryOffersItsServicesAlone) {
    AtServer([](server::Call& call) { call.player->items.erase(N7::Data::ItemCategory::StaminaItem); });
    Fight(FirstStage);
    AwaitBattle();
    WinBattle();
    play.Scene("BattleResultWinScene");
    play.Run("tap Values/Stamina");
    play.Run("press キャンセル");
    play.Run("tap CardTab");
    // Leaves time for another page to come up, so that the check does not pass merely by being
    // early.
    play.Linger(1);
    EXPECT_TRUE(play::FindVisible("Menu/Refill"));
}

TEST_F(Result, AContinueIsPaidOnceThoughEachOfItsCallsFails) {
    Fight(10123);
    play.Scene("BattleResultLoseScene", 200);
    const int64_t purse = *UserManager::IData().BillingPoint;
    const server::Fault once{.status = 500, .code = "X1", .times = 1};
    play.server.Break("POST /battle/continue/transactions", once);
    play.server.Break("GET /battle/continue/transactions/2", once);
    play.server.Break("PUT /battle/continue/transactions/2", once);
    // The two faults on this call are used up one after the other: the first fails before the work
    // is done, the second after the server has done it. The repeat that follows the second is
    // where a double payment would show.
    play.server.Break("PUT /battle/continue/transactions/2",
                      {.status = 500, .code = "X1", .times = 1, .afterwards = true});
    play.Press("コンティニュー");
    // Four faults, so four failed attempts. The fifth goes through, and the price of 50 has been
    // taken once.
    for (int failures = 0; failures < 4; ++failures) {
        play.Press("続ける");
        Tap("ok");
    }
    play.Press("続ける");
    play.UntilGone("LoseCanvas");
    play.Scene("BattleMainScene");
    EXPECT_EQ(*UserManager::IData().BillingPoint, purse - 50);
}

TEST_F(Result, ADefeatWhoseCheckFailedOnceMayStillBeContinued) {
    play.server.Break("POST /battle/transaction/validate", {.status = 500, .code = "X1", .times = 1});
    Fight(10123);
    play.Until("Buttons/ok", 200);
    play.Press("再試行");
    play.Press("コンティニュー");
    play.Press("続ける");
    play.UntilGone("LoseCanvas");
    play.Scene("BattleMainScene");
}

TEST_F(Result, ADefeatThatCannotBeReportedMayStillBeContinued) {
    Fight(10123);
    play.Scene("BattleResultLoseScene", 200);
    play.server.Break("PUT /stages/10123/transactions/1/defeat", {.status = 400, .code = "X1", .times = 1});
    play.Run("press カードを育てる");
    play.Run("until ok");
    // The failed report must leave the data for continuing in place. It may go only when the
    // report has succeeded and the player has left for the cards.
    EXPECT_TRUE(Battle::BattleContinueController::IsContinueData());
    play.Run("tap ok");
    play.Run("press カードを育てる");
    play.Scene("CardScene");
    EXPECT_FALSE(Battle::BattleContinueController::IsContinueData());
}
