#pragma once

#include "battle/kernel/BattleObjectState.h"

// Where a pair goes and when it stops to fight. The states tell its characters to walk or to stand; those
// who stand strike by themselves.
namespace Battle {

class PlayerPair;

using PlayerPairState = BattleObjectState<PlayerPair>;

// On its cell, until it is sent somewhere or sees an enemy that it can't reach.
class PlayerPairStayState : public PlayerPairState {
public:
    static constexpr float MAX_HOME_DISTANCE = 0.2f;

    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;
    bool OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) override;
};

// What a pair does of its own accord ends when it is told to stay or to move.
class PlayerPairErrandState : public PlayerPairState {
public:
    bool OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) override;
};

// Walks home, or after the enemy that it was sent at.
class PlayerPairGoAheadState : public PlayerPairErrandState {
public:
    explicit PlayerPairGoAheadState(engine::Vec2 targetPos) : TargetPos(targetPos) {}

    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;

private:
    engine::Vec2 TargetPos;
    bool isChase = false;
};

// Steps towards an enemy that one of its characters has seen.
class PlayerPairAttackMoveState : public PlayerPairErrandState {
public:
    explicit PlayerPairAttackMoveState(Enemy& target);

    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;

private:
    void LookAround(PlayerPair& pair);

    engine::Vec2 TargetPos;  // where the enemy was seen
    engine::Ref<Enemy> TargetEnemy;
};

// Stands against one enemy for as long as they are in contact, or he is in its way.
class PlayerPairAttackState : public PlayerPairErrandState {
public:
    explicit PlayerPairAttackState(Enemy& target);
    bool IsAgainst(int enemyId) const;

    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;

private:
    engine::Ref<Enemy> targetEnemy;
};

// Follows a command to a cell, or to the enemy on it.
class PlayerPairCommandMoveState : public PlayerPairState {
public:
    PlayerPairCommandMoveState(int gameX, int gameY);

    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;
    bool OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) override;

private:
    bool MeetsEnemy(PlayerPair& pair);  // tells whether the pair has turned to something else
    void TakeCell(PlayerPair& pair);    // that it has reached, or fights who holds it

    int TargetGameX, TargetGameY;
    engine::Vec2 TargetPos;
    bool isChase = false;
};

// Walks in at the start of a wave. Commands wait until it has arrived.
class PlayerPairReadyState : public PlayerPairState {
public:
    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;

private:
    engine::Vec2 TargetPos;
};

// Walks in after a revival. Commands wait until it has arrived.
class PlayerPairRespawnState : public PlayerPairState {
public:
    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;

private:
    engine::Vec2 TargetPos;
};

// Has fallen, and leaves the field a moment later. Enter it locked.
class PlayerPairDeadState : public PlayerPairState {
public:
    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair& pair) override;
    bool OnMessage(PlayerPair&, const BattleObjectTelegram&) override { return true; }
};

// The battle is won; experience on its way still counts. Enter it locked.
class PlayerPairNoActionState : public PlayerPairState {
public:
    void Enter(PlayerPair& pair) override;
    void Execute(PlayerPair&) override {}
};

}  // namespace Battle
