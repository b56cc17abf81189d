#pragma once

#include "battle/kernel/BattleObjectState.h"
#include "engine/base/Math.h"
#include "engine/scene/Ref.h"

// An enemy thinks, walks one cell and thinks again; a hit makes it counter for a frame. It ends dead or, when
// the battle is lost, without action.
namespace Battle {

class Enemy;
class PlayerPair;

using EnemyState = BattleObjectState<Enemy>;

// Chooses the next cell, and waits while it can't have it.
class EnemyThinkState : public EnemyState {
public:
    void Enter(Enemy& enemy) override;
    void Execute(Enemy& enemy) override;

private:
    void HeadForTree(Enemy& enemy);
    void FollowHate(Enemy& enemy);
    bool MayEnterColumn(Enemy& enemy, int x, int y);
    void StrikeTree(Enemy& enemy);
    void StepTo(Enemy& enemy, int x, int y);
    void Stay(Enemy& enemy);

    float startTime = 0;  // of its wait before the tree's line
    bool isStayAnimeOn = false;
    bool hasStruckTree = false;
};

// Walks to the target cell.
class EnemyGoAheadState : public EnemyState {
public:
    void Enter(Enemy& enemy) override;
    void Execute(Enemy& enemy) override;

private:
    void KeepFacing(Enemy& enemy);

    bool DamageMotionEndCheck = false;  // the run was taken up again during this damage motion
};

class EnemyCounterState : public EnemyState {
public:
    explicit EnemyCounterState(PlayerPair& target);
    void Execute(Enemy& enemy) override;
    bool IsDue(const Enemy& enemy) const;  // it has not struck yet, and its target is in reach

private:
    engine::Ref<PlayerPair> Target;
    int counterCount = 1;
};

// In these states nothing reaches the enemy.
class EnemyDeafState : public EnemyState {
public:
    bool OnMessage(Enemy&, const BattleObjectTelegram&) override { return true; }
};

class EnemySummonState : public EnemyDeafState {
public:
    void Enter(Enemy& enemy) override;
    void Execute(Enemy& enemy) override;
};

class EnemyDeadState : public EnemyDeafState {
public:
    void Execute(Enemy& enemy) override;

private:
    bool isInit = false;
};

class EnemyNoActionState : public EnemyDeafState {
public:
    void Execute(Enemy&) override {}
};

// Turns telegrams into calls.
class EnemyGlobalState : public EnemyState {
public:
    void Execute(Enemy& enemy) override;
    bool OnMessage(Enemy& enemy, const BattleObjectTelegram& telegram) override;
};

}  // namespace Battle
