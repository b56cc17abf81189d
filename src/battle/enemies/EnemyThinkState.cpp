/*
 * Decides an enemy's next cell and sends it off with EnemyGoAheadState once the grid has granted
 * that cell. Execute deals with stuns, knockback and the waiting skill first; then FollowHate goes
 * after a pair or wanders, or HeadForTree walks on and at times changes lines. Both lead to
 * StepTo, which fights whoever holds the cell before it asks the grid for the place. Columns count
 * up towards the tree: MayEnterColumn guards that last stretch, and beyond it StrikeTree costs the
 * tree its HP.
 */
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/flow/Surroundings.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IEnemyUnitView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "ui/tutorial/TutorialRootController.h"

namespace Battle {

using namespace Surroundings;
using engine::Random;

namespace {

struct Step {
    int dx = 0, dy = 0;
};
constexpr Step Forward{1, 0}, Back{-1, 0}, Up{0, 1}, Down{0, -1};

constexpr int TopLine = BattleGridManager::LineCount - 1;

// Without a line, one that is drawn by lot.
Step TowardLine(int from, int line) {
    if (line < 0)
        line = Random::Range(0, BattleGridManager::LineCount);
    // On the wanted line it walks on. Otherwise it moves by one line: from 0 to 2 the answer is
    // Up, and the rest needs another turn.
    if (line == from)
        return Forward;
    return from < line ? Up : Down;
}

Step ToAnyOtherLine(int from) {
    if (from <= 0)
        return Up;
    if (from >= TopLine)
        return Down;
    return Random::Range(0, 2) == 0 ? Up : Down;
}

Step ChooseLineChange(const Enemy& enemy) {
    switch (enemy.lineChangeMoveType) {
        case EnemyLineChangeMoveType::BLANK:
            return TowardLine(enemy.currentGameY, Grid().GetEnptyPairLine(enemy.currentGameY));
        case EnemyLineChangeMoveType::LOW_HP:
            return TowardLine(enemy.currentGameY, Grid().GetLowHpPairLine());
        case EnemyLineChangeMoveType::RANDOM:
            return ToAnyOtherLine(enemy.currentGameY);
        default:
            return Forward;
    }
}

// Whether it has walked or been hit often enough; the count then begins anew.
bool TakeLineChangeTurn(Enemy& enemy) {
    using enum EnemyLineChangeTriggerType;
    if (enemy.lineChangeTriggerType != TIME && enemy.lineChangeTriggerType != ATTACK)
        return false;
    int& count = enemy.lineChangeTriggerType == TIME ? enemy.moveStep : enemy.attackedCount;
    // The count must exceed the interval: at 3, the turn comes with the fourth step or hit.
    if (count <= ToInt(enemy.lineChangeInterval))
        return false;
    count = 0;
    return true;
}

// It walks `moveTime` steps, then stands for `waitTime`.
bool IsResting(const Enemy& enemy) {
    using enum EnemyMoveType;
    if (enemy.moveType != WAIT_AND_MOVE && enemy.moveType != HATE_WAIT_AND_MOVE &&
        enemy.moveType != HATE_ACTIVESTOP_AND_WAITMOVE)
        return false;
    // With 3 steps, totals of 4 and 5 are under way, while 3 and 6 let it rest until waitTime has
    // passed since its last stop. The test for 0 steps also prevents a division by zero.
    const int steps = ToInt(enemy.moveTime);
    const bool underWay = steps > 0 && enemy.moveStepTotal % steps != 0;
    return !underWay && Now() < enemy.lastStopTime + enemy.waitTime;
}

Step Wander(const Enemy& enemy) {
    switch (Random::Range(-1, 2)) {
        case 0:
            return {0, Random::Range(-1, 2)};
        case 1:
            return enemy.currentGameX < LastColumn ? Forward : Back;
        default:
            return enemy.currentGameX <= FrontColumn ? Forward : Back;
    }
}

// The line comes before the column. On the same line and past FrontColumn, it goes forward just
// for a pair further on, and back for one level with it or behind.
Step Chase(const Enemy& enemy, const PlayerPair& pair) {
    if (pair.currentGameY != enemy.currentGameY)
        return enemy.currentGameY < pair.currentGameY ? Up : Down;
    if (enemy.currentGameX <= FrontColumn)
        return Forward;
    return enemy.currentGameX != LastColumn && enemy.currentGameX < pair.currentGameX ? Forward : Back;
}

// For an enemy that has lost its way left of the field.
void ReturnToGrid(Enemy& enemy) {
    const auto* cell = Grid().GetEnemyPositionSet(enemy.EnemyID());
    if (cell && (cell->PosX != enemy.currentGameX || cell->PosY != enemy.currentGameY)) {
        engine::LogError("Missmatche:PosX:" + std::to_string(enemy.currentGameX) +
                         " gridX:" + std::to_string(cell->PosX));
        engine::LogError("Missmatche:PosY:" + std::to_string(enemy.currentGameY) +
                         " gridY:" + std::to_string(cell->PosY));
    }
    // The caller still passes the old target below 0 to StepTo, which refuses it, so the enemy
    // stays and starts from this corrected cell next time.
    enemy.currentGameX = cell ? std::max(enemy.currentGameX, cell->PosX) : 0;
    enemy.currentGameY = cell ? cell->PosY : 1;
}

// Strikes the pair that holds the cell, or one of those below that it needs as well; tells whether the enemy
// stays for that fight.
bool FightsFor(Enemy& enemy, int x, int y) {
    constexpr float Patience = 30;  // seconds without a blow
    // The first pair found decides. An answer of -10 from Attack keeps the enemy here; -30 lets it
    // go on.
    for (int line = y; enemy.Covers(line, y); --line) {
        const int pairId = Grid().GetPositionSet(x, line)->ExistPairId;
        if (pairId < 0)
            continue;
        if (const PlayerPair* pair = Players().FindPair(pairId))
            return enemy.Attack(pair->charaFront.get()) > -Patience;
        engine::LogWarning("ExistPairId not Found Pairs:" + std::to_string(pairId));
    }
    return false;
}

void SetOut(Enemy& enemy) {
    enemy.Fsm.ChangeState(std::make_shared<EnemyGoAheadState>());
}

}  // namespace

void EnemyThinkState::Enter(Enemy& enemy) {
    if (enemy.currentGameX == WaitColumn)
        enemy.view->Warn();
    enemy.oldGameX = enemy.currentGameX;
    enemy.oldGameY = enemy.currentGameY;
}

void EnemyThinkState::Execute(Enemy& enemy) {
    if (enemy.IsStunned())
        enemy.ActiveSkillCancell(false);
    if (enemy.IsStunned() || enemy.Knockbacking)
        return Stay(enemy);
    enemy.HoldActiveSkill();
    if (enemy.Fsm.CurrentState().get() != this)
        return;  // its own skill has cost it its life, or a phase
    if (enemy.IsHateType())
        FollowHate(enemy);
    else
        HeadForTree(enemy);
}

void EnemyThinkState::HeadForTree(Enemy& enemy) {
    Step step = TakeLineChangeTurn(enemy) ? ChooseLineChange(enemy) : Forward;
    const bool changedEnough =
        enemy.lineChangeMaxCount > 0 && enemy.lineChangeCount >= enemy.lineChangeMaxCount;
    if (enemy.currentGameX >= WaitColumn || changedEnough)
        step = Forward;

    const int x = enemy.currentGameX + step.dx, y = enemy.currentGameY + step.dy;
    // MayEnterColumn has to run first: it keeps the wait clock and strikes the tree, and a rest
    // must not hold that up.
    if (!MayEnterColumn(enemy, x, y) || IsResting(enemy))
        return Stay(enemy);
    if (x < 0)
        ReturnToGrid(enemy);
    StepTo(enemy, x, y);
}

void EnemyThinkState::FollowHate(Enemy& enemy) {
    if (IsResting(enemy))
        return Stay(enemy);
    Step step = Forward;
    if (enemy.currentGameX >= FirstColumn) {
        const PlayerPair* hated = Players().FindPair(enemy.GetHatePairId());
        step = hated ? Chase(enemy, *hated) : Wander(enemy);
    }
    const bool keepsDistance = enemy.attackRadius() > 1 && enemy.currentGameX > FrontColumn;
    if (keepsDistance && step.dx > 0) {
        // About half the time the frame passes without a move and the next one chooses again;
        // otherwise the step forward becomes one back.
        if (Random::Range(0, 100) > 50)
            return;
        step = Back;
    }
    StepTo(enemy, enemy.currentGameX + step.dx, enemy.currentGameY + step.dy);
}

// Short of the tree's column the way is free and the wait is reset. At that column the first call
// starts the clock: with a wait of 5 seconds begun at 100, the enemy can set out at 105, unless a
// tutorial holds it.
bool EnemyThinkState::MayEnterColumn(Enemy& enemy, int x, int y) {
    if (x < TreeColumn) {
        startTime = 0;
        return true;
    }
    if (x > TreeColumn) {
        StrikeTree(enemy);
        return false;
    }
    if (startTime == 0)
        startTime = Now();
    if (N7::Tutorial::TutorialRootController::Tutee() || Now() - startTime < enemy.kikiDamageStopRate())
        return false;
    enemy.targetGameX = x;
    enemy.targetGameY = y;
    SetOut(enemy);
    return true;
}

void EnemyThinkState::StrikeTree(Enemy& enemy) {
    // A boss stays there, and under some rules the battle goes on without the tree.
    if (!std::exchange(hasStruckTree, true))
        enemy.view->StrikeTree();
    int& treeHp = Tally().KikiHp;
    if (enemy.isBoss) {
        engine::LogDebug("Boss Dead Line!!:" + std::to_string(treeHp));
        treeHp = std::min(treeHp, 0);
        return;
    }
    // The blow costs at least 1, so 20 HP and a kikiAttack of 0 leave 19. Subtracting in double
    // keeps the difference from overflowing an int.
    treeHp = ToInt(static_cast<double>(treeHp) - std::max(1, enemy.kikiAttack));
    enemy.Die();
}

void EnemyThinkState::StepTo(Enemy& enemy, int x, int y) {
    // Has to come before FightsFor, which reads the grid cell without checking that it exists.
    if (x < 0 || x >= BattleGridManager::PointCount || y < 0 || y > TopLine) {
        engine::LogDebug("Think Move Error checkX:" + std::to_string(x) + " checkY:" + std::to_string(y));
        return Stay(enemy);
    }
    if (FightsFor(enemy, x, y))
        return Stay(enemy);
    // Who holds the cell already, since a blow has interrupted it on its way, finds it never full.
    const int answer = Grid().SetPositionSetEnemyExist(enemy.EnemyID(), x, y);
    if (answer == BattleGridManager::Taken) {
        enemy.Attack();  // a pair between two lines stands before it, and holds no cell
        return Stay(enemy);
    }
    if (answer != BattleGridManager::Entered)
        return;

    enemy.targetGameX = x;
    enemy.targetGameY = y;
    if (y != enemy.currentGameY)
        ++enemy.lineChangeCount;
    SetOut(enemy);
}

void EnemyThinkState::Stay(Enemy& enemy) {
    // The flag belongs to this state object, so the view is told once for each think state, not in
    // each frame.
    if (!std::exchange(isStayAnimeOn, true))
        enemy.view->Stay();
}

}  // namespace Battle
