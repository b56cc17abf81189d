/*
 * Plays whole battles and their turning points: the opening, victory, defeat and leaving the
 * scene. A test changes the quest, the deck or the cached settings first, since Begin and Load
 * start the battle from them, and then drives it with Fight, Until or Wait. Two tests skip the
 * fighting and write KikiHp directly to see what follows from it.
 */
#include <gtest/gtest.h>

#include "battle/flow/AutoBattle.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "engine/base/Json.h"
#include "tests/Errors.h"
#include "tests/battle/Arena.h"

using namespace Battle;

namespace {

// Three pairs against a stream of strays and a boss.
void SetUpStage(Arena& arena) {
    arena.AddCard(100020).base_info.attack_type = AttackType::LONG;
    arena.AddCard(100040).base_info.attack_type = AttackType::MIDLE;
    for (int i = 0; i < 6; ++i)
        arena.AddEntry(1 + 3 * i, i % 3);
    arena.Boss().pop_value = 4;
    UserManager::Cache().AutoBattle = true;
}

}  // namespace

TEST(Course, AutoBattleWinsAnEasyStageAndASeedRepeatsIt) {
    std::vector<std::string> logs;
    // The first two runs share seed and speed and must give the same log. The third only has to
    // win, as its log is not compared.
    for (const int speed : {0, 0, 2}) {
        Arena arena(7);
        SetUpStage(arena);
        UserManager::Cache().BattleSpeed = speed;
        arena.Begin();
        ASSERT_TRUE(arena.Fight(180)) << "speed " << speed;
        EXPECT_EQ(arena.State().DestroyedBossCount, 1);
        EXPECT_TRUE(arena.State().WasDestroyed("boss0"));
        EXPECT_GT(arena.State().GetExpCounts.at(12), 0);
        // The wave time is part of the text, so two runs with equal logs but different lengths
        // still differ.
        logs.push_back(engine::ToJson(BattlePrepareController::battleLog()) +
                       std::to_string(GameTime::BattleWaveTime()));
    }
    EXPECT_EQ(logs[0], logs[1]);
}

TEST(Course, CardsAndCharmsThatTheTablesLackFightWithoutTheirPictures) {
    // Announced before the battle loads, because looking up the unknown ids reports errors that
    // would otherwise count against the test.
    ExpectErrors("Not Found Master");
    Arena arena;
    arena.UseRealViews();
    const auto stranger = engine::MakeShared<N7::Data::SupporterCardData>();
    stranger->base_info.emplace(Fighter(100020)).master_id = 998;
    auto& leader = arena.Deck(0);
    leader.base_info.master_id = 999;
    leader.supporter = leader.assist = stranger;
    leader.accessories = {{997}};
    arena.Begin();
    EXPECT_EQ(arena.Pair().Charas().size(), 2);
    // The special attack is played too, since its views also have to cope with a card that the
    // tables do not have.
    BattleUtil::AddSkillPoint(nullptr, 100);
    MessageDispatcher::SendMessage(arena.Pair().charaFront, &arena.Controller(),
                                   TelegramType::GameControllerSkillReady);
    arena.Controller().SkillUse();
    EXPECT_TRUE(arena.Until([&] { return arena.Controller().TotalActiveSkillCount() == 1; }, 10));
}

TEST(Course, StraysWhoReachTheTreeLoseIt) {
    Arena arena;
    // A small tree, fast strays and a leader who barely hurts them let the strays through. The
    // limit of 3 leaves room for one on each line at the same time.
    arena.quest.tree_hp = 2;
    arena.quest.enemies[0]->move_speed = 6;
    arena.Deck(0).base_info.attack = 1;
    for (int line = 0; line < 3; ++line)
        arena.AddEntry(0, line);
    arena.quest.battle_info.enemy_limit = 3;
    arena.Begin();
    // The warning has to appear before the defeat and be gone after it, so it is caught here,
    // before Fight plays on.
    ASSERT_TRUE(arena.Until([&] { return arena.Hud().pinch; }));

    EXPECT_FALSE(arena.Fight(60));
    EXPECT_LE(arena.Hud().treeHp, 0);
    EXPECT_FALSE(arena.Hud().pinch);
    // Only one pair takes part, so the second place in the saved data is marked empty with -1.
    EXPECT_EQ(BattlePrepareController::continueData()->continue_player_data.at(1).pair_id, -1);
}

TEST(Course, AfterADefeatNobodyWalksOn) {
    Arena arena;
    arena.Begin();
    AutoBattle::MovePos(4, 1, arena.Pair());
    arena.Wait(0.3);
    ASSERT_TRUE(arena.Pair().IsMove());
    arena.State().KikiHp = 0;
    // Leaves the battle a moment to notice the defeat; from then on the position must stay exactly
    // the same.
    arena.Wait(0.1);
    const engine::Vec2 place = arena.Pair().Position();
    arena.Wait(1);
    EXPECT_EQ(arena.Pair().Position(), place);
}

TEST(Course, WhatLosesDependsOnTheRuleAndOnTheBosses) {
    struct Case {
        RebornStopType rule;
        int treeHp, pairHp, bossesDown;
        bool lost;
    };
    using enum RebornStopType;
    // Under NONE an empty tree loses unless a boss is down, and a fallen pair alone does not.
    // ALL_STOP ignores the tree and looks at the pair. Under KIKI_STOP a fallen pair loses with a
    // tree of 1, but not with 2.
    for (const Case& one : {Case{NONE, 0, 1, 0, true}, Case{NONE, 1, 0, 0, false}, Case{NONE, 0, 1, 1, false},
                            Case{ALL_STOP, 0, 1, 0, false}, Case{ALL_STOP, 5, 0, 0, true},
                            Case{KIKI_STOP, 1, 0, 0, true}, Case{KIKI_STOP, 2, 0, 0, false}}) {
        // Each case needs a battle of its own, because a defeat in one would still be set in the
        // next.
        Arena arena;
        arena.Begin();
        arena.State().rebournStop = one.rule;
        arena.State().KikiHp = one.treeHp;
        arena.State().DestroyedBossCount = one.bossesDown;
        arena.Pair().SetCurrentHp(one.pairHp);
        EXPECT_EQ(arena.Until([&] { return arena.Controller().isLose; }, 4), one.lost)
            << static_cast<int>(one.rule) << " tree " << one.treeHp << " pair " << one.pairHp;
    }
}

TEST(Course, TheOpeningRefusesTheMenuAndHoldsTheWaveClock) {
    Arena arena;
    UserManager::Cache().BattleSpeed = 1;
    // Load stops short of the opening's end, which this test has to see.
    arena.Load();
    arena.Wait(3.5);
    auto& controller = arena.Controller();
    ASSERT_TRUE(controller.IsWaitStartEffect);
    controller.ToggleGameSpeed();
    controller.ToggleAutoBattle();
    EXPECT_EQ(engine::Time::scale, 1);
    EXPECT_FALSE(UserManager::Cache().AutoBattle);
    EXPECT_EQ(GameTime::BattleWaveTime(), 0);

    ASSERT_TRUE(arena.Until([&] { return !controller.IsWaitStartEffect; }, 3));
    // The cached speed 1 stands for 1.5, and the next steps are 3 and back to 1. Had the toggle
    // during the opening counted, the first value here would be 3.
    for (const float scale : {1.5f, 3.0f, 1.0f}) {
        EXPECT_EQ(engine::Time::scale, scale);
        controller.ToggleGameSpeed();
    }
}

TEST(Course, NothingOfABattleOutlivesItsScene) {
    Arena arena;
    UserManager::Cache().BattleSpeed = 2;
    arena.Begin();
    // Still held when the scene goes, so the clock must be freed by the unloading itself and not
    // by this object's end.
    const ClockStop cutIn = GameTime::Stop();
    // The delay of 100 keeps the message waiting in the queue until the scene is unloaded.
    MessageDispatcher::SendMessage(nullptr, &arena.Pair(), TelegramType::PlayerPairStay, {}, 100);

    engine::Scenes::Unload(engine::Scenes::Active());
    arena.Wait(0.1);
    EXPECT_FALSE(BattleMainSceneController::GameController());
    EXPECT_EQ(engine::Time::scale, 1);
    EXPECT_FALSE(GameTime::IsStopped());
    EXPECT_TRUE(MessageDispatcher::Que().empty());
}
