/*
 * Declares the state in which the battle is fought. It owns the spawner for the ordinary enemies
 * and the boss waves, and keeps the flags that OnMessage and the warnings leave for the next
 * frame.
 */
#pragma once

#include <array>

#include "battle/enemies/BossWaves.h"
#include "battle/flow/WaveSpawner.h"
#include "battle/kernel/BattleObjectState.h"

namespace Battle {

class BattleMainSceneController;
class PlayerChara;

// The fight itself, until the last boss or the tree has fallen.
class GameControllerOnWaveState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController& controller) override;
    bool OnMessage(BattleMainSceneController& controller, const BattleObjectTelegram& telegram) override;

    bool IsClearedWave() const { return ClearFlg; }

    // Set and cleared through ReadySkill, and emptied by UseSkill once the skill has been sent
    // off; null when nobody is ready.
    engine::Ref<PlayerChara> skillReadyChara;  // whose special attack a swipe would fire

private:
    bool IsLost(const BattleMainSceneController& controller) const;
    void Lose(BattleMainSceneController& controller);
    void EndNotices(BattleMainSceneController& controller);
    void Clear(BattleMainSceneController& controller);
    void ShowEmergences(BattleMainSceneController& controller);
    static void ShowPinch(BattleMainSceneController& controller);
    void ReadySkill(BattleMainSceneController& controller, BattleObject* sender);
    void UseSkill(BattleMainSceneController& controller);

    WaveSpawner spawner;
    BossWaves bosses;
    // Once true it isn't taken back, so a further wave needs a new state object.
    bool ClearFlg = false;
    // Indexed up to LINE_COUNT, which therefore must not exceed three.
    std::array<bool, 3> emergenceFlgs{};  // the line's warning shows
};

}  // namespace Battle
