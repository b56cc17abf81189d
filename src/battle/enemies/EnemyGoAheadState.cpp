/*
 * Drives an enemy that is walking from one grid cell to the next. Each frame it deals with stun
 * and knockback first, then facing, the active skill and the attack, and moves last. On reaching
 * its target cell, the enemy counts the step and Think chooses what comes next. Walking past the
 * tree's column costs the tree one point and the enemy its life.
 */
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/flow/Surroundings.h"
#include "battle/views/IEnemyUnitView.h"

namespace Battle {

using namespace Surroundings;
using engine::Vec2;

namespace {

constexpr float Near = 0.1f;

void Face(Enemy& enemy) {
    if (enemy.characterType <= 0)
        return;
    const bool straightOn = enemy.oldGameY == enemy.targetGameY && enemy.targetGameX >= enemy.oldGameX;
    enemy.view->Flip(straightOn || enemy.oldGameY < enemy.targetGameY);
}

bool StandsForSkills(const Enemy& enemy) {
    using enum EnemyMoveType;
    return enemy.moveType == ACTIVE_MOVE_STOP || enemy.moveType == HATE_ACTIVE_MOVE_STOP ||
           enemy.moveType == HATE_ACTIVESTOP_AND_WAITMOVE;
}

// One unit along the step.
Vec2 HeadingOf(const Enemy& enemy) {
    if (enemy.oldGameX == enemy.targetGameX)
        return {0, enemy.oldGameY < enemy.targetGameY ? 1.0f : -1.0f};
    return {!enemy.IsHateType() || enemy.oldGameX < enemy.targetGameX ? 1.0f : -1.0f, 0};
}

void Arrive(Enemy& enemy, Vec2 heading) {
    enemy.lastStopTime = Now();
    ++enemy.moveStepTotal;
    ++enemy.moveStep;
    if (heading.x > 0)
        enemy.AbilityCheck(PassiveTrigerType::TARGET_AREA_LINE, 0, enemy.currentGameX - SightColumn);
    enemy.Think();
}

void Walk(Enemy& enemy) {
    const Vec2 heading = HeadingOf(enemy), here = enemy.Position();
    const Vec2 goal = BattleGridManager::GetPosition(enemy.targetGameX, enemy.targetGameY);
    const Vec2 left = goal - here;
    // The second test catches a step that has gone too far. Heading right with the goal at 5 and
    // the enemy at 5.3, the distance 0.3 exceeds Near, but the product is -0.3, so it has arrived.
    // Without it the enemy would walk on for good.
    if (left.Length() <= Near || left.x * heading.x + left.y * heading.y <= 0)
        return Arrive(enemy, heading);

    if (enemy.currentGameX > TreeColumn) {
        --Tally().KikiHp;
        enemy.Die();
    } else if (enemy.chainParent && enemy.chainParent != &enemy) {
        enemy.GoToChainPosition();
    } else if (heading.x == 0) {
        enemy.GoAheadPerFrame({goal.x, here.y + heading.y});
    } else {
        // Aims one unit ahead of the enemy, not at the goal, so the pace stays even; the height is
        // that of the current line, which brings a displaced enemy back onto it.
        enemy.GoAheadPerFrame({here.x + heading.x, Grid().GetWorldY(enemy.currentGameY)});
    }
}

}  // namespace

void EnemyGoAheadState::Enter(Enemy& enemy) {
    enemy.view->Run();
    Face(enemy);
}

void EnemyGoAheadState::Execute(Enemy& enemy) {
    if (enemy.IsStunned())
        return enemy.ActiveSkillCancell(false);
    // The slide moves the node and rewrites the grid coordinates at its end, so walking must wait
    // for it.
    if (enemy.Knockbacking)
        return;
    KeepFacing(enemy);

    const bool warns = enemy.ActiveSkillStep();
    if (enemy.Fsm.CurrentState().get() != this)
        return;  // its own skill has cost it its life, or a phase
    enemy.Attack();
    if (warns && StandsForSkills(enemy))
        return;
    if (enemy.oldGameX == enemy.targetGameX && enemy.oldGameY == enemy.targetGameY)
        return enemy.Think();
    Walk(enemy);
}

void EnemyGoAheadState::KeepFacing(Enemy& enemy) {
    if (enemy.characterType <= 0)
        return;
    const bool hurt = enemy.view->DamageStateCheck();
    // Once the run has been restarted during a damage motion, facing is left alone until that
    // motion ends. The flag is cleared in the first frame without it, and Face resumes in the next
    // one.
    if (DamageMotionEndCheck) {
        DamageMotionEndCheck = hurt;
    } else if (!hurt) {
        Face(enemy);
    } else if (enemy.view->GetDamageAnimeFlipCheck()) {
        enemy.view->Run();
        DamageMotionEndCheck = true;
    }
}

}  // namespace Battle
