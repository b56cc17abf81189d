#pragma once

#include "battle/kernel/BattleObjectState.h"

// What a character does while its pair stands or walks.
namespace Battle {

using PlayerCharaState = BattleObjectState<PlayerChara>;

// Stands, and strikes at its own pace: the enemy that the pair was sent at, else those in its reach.
class PlayerCharaStayState : public PlayerCharaState {
public:
    void Enter(PlayerChara& chara) override;
    void Execute(PlayerChara& chara) override;
    bool OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) override;
};

// Walks with its pair, and strikes nobody meanwhile.
class PlayerCharaGoAheadState : public PlayerCharaState {
public:
    explicit PlayerCharaGoAheadState(engine::Vec2 targetPos) : TargetPos(targetPos) {}

    void Enter(PlayerChara& chara) override;
    void Execute(PlayerChara&) override {}
    void Exit(PlayerChara& chara) override;
    bool OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) override;

private:
    engine::Vec2 TargetPos;
};

// Shows the cut-in of its special attack while the battle stands still. However the state ends, the attack is
// then paid for and takes effect, once.
class PlayerCharaUseActiveSkillState : public PlayerCharaState {
public:
    void Enter(PlayerChara& chara) override;
    void Execute(PlayerChara&) override {}
    void Exit(PlayerChara& chara) override;
    bool OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) override;

private:
    static void AnimeEnd(PlayerChara& chara);

    ClockStop cutIn;
};

// Floats away. Enter it locked.
class PlayerCharaDeadState : public PlayerCharaState {
public:
    void Enter(PlayerChara& chara) override;
    void Execute(PlayerChara&) override {}
    bool OnMessage(PlayerChara&, const BattleObjectTelegram&) override { return true; }
};

// The battle is won: nothing reaches it any more. Enter it locked.
class PlayerCharaNoActionState : public PlayerCharaState {
public:
    void Execute(PlayerChara&) override {}
    bool OnMessage(PlayerChara&, const BattleObjectTelegram&) override { return true; }
};

// The battle is lost: it begins nothing new, but blows on their way still land. Enter it locked.
class PlayerNoActionState : public PlayerCharaState {
public:
    void Enter(PlayerChara& chara) override;
    void Execute(PlayerChara&) override {}
};

// What happens to a character whatever it is doing: blows, heals, stuns, pushes, levels.
class PlayerCharaGlobalState : public PlayerCharaState {
public:
    void Execute(PlayerChara& chara) override;
    bool OnMessage(PlayerChara& chara, const BattleObjectTelegram& telegram) override;
};

}  // namespace Battle
