/*
 * Checks how orders reach the pairs: a special attack that waits for its skill points, and
 * AutoBattle, which chooses enemies and cells. Unlike in the field tests the clock runs, so an
 * order is given and then watched with Until or Wait while a pair carries it out. Standing
 * supplies enemies that hardly move and outlast the test.
 */
#include <gtest/gtest.h>

#include "battle/flow/AutoBattle.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/ActiveSkill.h"
#include "tests/battle/Arena.h"

using namespace Battle;
using Button = PlainSAButtonsView::State;

namespace {

Enemy& Standing(Arena& arena, int column, int line) {
    auto record = Stray();
    record.move_speed = 0.001f;
    record.hp = 100000;
    Enemy& enemy = arena.Spawn(record, column, line);
    arena.Wait(0.1);
    return enemy;
}

}  // namespace

TEST(Commands, ASpecialAttackStaysArmedUntilTheGaugeCoversIt) {
    Arena arena;
    arena.Begin();
    auto& controller = arena.Controller();
    PlayerChara& front = *arena.Pair().charaFront;
    const float cost = front.activeSkill->info->cost;
    const auto uses = [] { return BattlePrepareController::battleLog().pairLog[0].skillCount; };
    // The gauge stays within 0 and 100: -5 leaves it at 0, and 150 further down fills it to 100.
    BattleUtil::AddSkillPoint(nullptr, -5);
    EXPECT_EQ(controller.SkillPoint(), 0);

    MessageDispatcher::SendMessage(&front, &controller, TelegramType::GameControllerSkillReady);
    // Without points nothing is used, yet the request sent above stays: no second message follows
    // before the attack succeeds.
    controller.SkillUse();
    EXPECT_EQ(uses(), 0);
    EXPECT_EQ(arena.Hud().saButtons.buttons[0].state, Button::Idle);

    BattleUtil::AddSkillPoint(nullptr, 150);
    EXPECT_EQ(controller.SkillPoint(), 100);
    EXPECT_EQ(arena.Hud().saButtons.buttons[0].state, Button::Ready);
    controller.SkillUse();
    // A second call straight after the first must neither count as another use nor be paid for.
    // The log counts the use at once, while TotalActiveSkillCount follows later, so the test waits
    // for it before it checks the cost.
    controller.SkillUse();
    EXPECT_EQ(uses(), 1);
    EXPECT_TRUE(arena.Until([&] { return controller.TotalActiveSkillCount() == 1; }, 10));
    EXPECT_EQ(controller.SkillPoint(), 100 - cost);
}

TEST(AutoBattle, GoesForTheForemostEnemyAndOfEqualsForTheHigherLine) {
    Arena arena;
    arena.Begin();
    Standing(arena, 4, 1);
    Standing(arena, 5, 0);
    const Enemy& urgent = Standing(arena, 5, 2);

    AutoBattle::Pass();
    EXPECT_TRUE(arena.Pair().isTargetEnemy);
    EXPECT_EQ(arena.Pair().targetEnemyId, urgent.EnemyID());
    EXPECT_TRUE(arena.Until([&] { return urgent.currentHp < 100000; }, 10));
}

TEST(AutoBattle, ACellThatAnotherPairHoldsIsNobodysTarget) {
    Arena arena;
    arena.AddCard(100020);
    arena.Begin();
    const PlayerPair& holder = arena.Pair(1);
    const int column = holder.currentGameX, line = holder.currentGameY;
    const int enemyId = Standing(arena, 4, line).EnemyID();
    auto& cell = *arena.Controller().gridManager->GetPositionSet(column, line);
    ASSERT_EQ(cell.ExistPairId, 1);
    // Written straight into the cell, because SetPositionSetEnemyExist refuses a cell that a pair
    // holds. MovePos would otherwise never meet an enemy and a foreign pair in the same cell.
    cell.ExistEnemyId.push_back(enemyId);  // as one who brushes past

    AutoBattle::MovePos(column, line, arena.Pair(0));
    EXPECT_FALSE(arena.Pair(0).isTargetEnemy);
    EXPECT_NE(std::pair(arena.Pair(0).targetGameX, arena.Pair(0).targetGameY), std::pair(column, line));
}

TEST(AutoBattle, SendsALivingPairWhereOneHasFallen) {
    Arena arena;
    arena.AddCard(100020);
    arena.Begin();
    // The enemy stands on the line of pair 0, which then falls, so pair 1 has to take it over from
    // another line.
    const int enemyId = Standing(arena, 5, arena.Pair(0).currentGameY).EnemyID();
    arena.Pair(0).SetCurrentHp(0);

    AutoBattle::Pass();
    EXPECT_FALSE(arena.Pair(0).isTargetEnemy);
    EXPECT_EQ(arena.Pair(1).targetEnemyId, enemyId);
}

TEST(AutoBattle, ClosesUpWhileNoEnemyIsInViewAndStopsWhenSwitchedOff) {
    Arena arena;
    for (const int64_t card : {100020, 100040, 100050})
        arena.AddCard(card);
    arena.Begin();
    Standing(arena, 2, 0);

    // Two toggles leave AutoBattle off again, but the first has already sent the pairs forward,
    // and they finish that walk.
    arena.Controller().ToggleAutoBattle();
    arena.Controller().ToggleAutoBattle();
    arena.Wait(4.5);
    const auto cellOf = [&](int id) {
        return std::pair(arena.Pair(id).currentGameX, arena.Pair(id).currentGameY);
    };
    EXPECT_EQ(cellOf(0), std::pair(4, 1));
    EXPECT_EQ(cellOf(1), std::pair(4, 2));
    EXPECT_EQ(cellOf(2), std::pair(4, 0));
    // Three pairs fill column 4, so the fourth lines up behind them.
    EXPECT_EQ(cellOf(3), std::pair(5, 1));

    // Had AutoBattle still been on, it would have called pair 2 forward again within these 8
    // seconds.
    AutoBattle::MovePos(8, 0, arena.Pair(2));
    arena.Wait(8);
    EXPECT_EQ(cellOf(2), std::pair(8, 0));
}
