/*
 * Runs the fight frame by frame. Enter counts the bosses to beat, hands the current timeline to
 * the spawner and the boss list to bosses. Execute then goes through a fixed order: the clock, the
 * tree's HP, the loss, the emergence warnings, the clear, and last the spawning and the remaining
 * HUD. A victory arrives as a message that sets ClearFlg, and the next Execute that gets as far as
 * testing the flag changes the state. A loss is found by Execute itself, which sends a message to
 * the controller; the handler in OnMessage changes the state.
 */
#include "battle/flow/GameControllerOnWaveState.h"

#include <algorithm>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/Columns.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerClearState.h"
#include "battle/flow/GameControllerLoseState.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattleLogController.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {
namespace {

const std::vector<int>& EnemiesOn(int column, int line, const BattleMainSceneController& controller) {
    return controller.gridManager->GetPositionSet(column, line)->ExistEnemyId;
}

}  // namespace

void GameControllerOnWaveState::Enter(BattleMainSceneController& controller) {
    GameControllerGlobalState& battle = *controller.GlobalState;
    // IsLost measures DestroyedBossCount against this number, so it has to be set before the first
    // Execute.
    battle.ClearBossCount = std::ssize(battle.BossWave);
    BattleObjectState::Enter(controller);
    controller.RoundStartEffect();
    // The index is used before it is raised: with CurrentWave at 0, entry 0 is played and 1 is
    // left behind for the next Enter. An index past the end makes at() throw. Pointer and counter
    // come from the global state, so a resumed battle can start in the middle of a wave.
    spawner.Begin(battle.Timeline.at(battle.CurrentWave++), battle.nextEventPointer,
                  battle.enemyPopTimeCounter);
    for (const auto& pair : controller.playerManager->AllPairs())
        MessageDispatcher::SendMessage(&controller, pair, TelegramType::PlayerPairReady);
    bosses.Enter(battle.BossWave, BattleContinueController::Resumed());

    if (const PlayerPair* leader = controller.playerManager->GetLeaderPair())
        controller.ShowSkillInfo(*leader->charaFront);
    controller.OnEndBattleStartTransition();
}

void GameControllerOnWaveState::Execute(BattleMainSceneController& controller) {
    // While the player is giving up, the whole frame is skipped, the wave clock included.
    if (controller.IsGiveUp())
        return;
    // The wave clock stands still until the start effect is over. Both the timer below and the
    // speed bonus in the result are reckoned from it.
    if (!controller.IsWaitStartEffect)
        GameTime::SetBattleWaveTime(GameTime::BattleWaveTime() + engine::Time::delta);
    IHudView& hud = *controller.battleUI;
    hud.UpdateTreeHP(controller.GlobalState->KikiHp);

    if (IsLost(controller)) {
        // A last boss who is on his way down may still win it.
        if (!bosses.AreAllDown())
            Lose(controller);
        // Leaves in both cases. While a boss is still falling, nothing spawns and Clear isn't
        // reached; once DestroyedBossCount reaches ClearBossCount, IsLost turns false and the
        // frames run through again.
        return;
    }
    ShowEmergences(controller);
    // Must come before the spawner: after End() nothing is pending, and ExecuteEnemyWave would
    // take that as the sign to start the loop again.
    if (ClearFlg)
        return Clear(controller);

    bosses.Announce();
    hud.UpdateTimer(controller.battleInfo.score_speed_expedition_second - GameTime::BattleWaveTime());
    spawner.ExecuteEnemyWave(controller);
    bosses.ExecuteEnemyBossWave();
    ShowPinch(controller);
    if (skillReadyChara)
        controller.ShowSkillAreaView(*skillReadyChara);
    bosses.ShowCountdown();
}

// Returns true for a message that was dealt with, and false for one that is unknown or refused.
bool GameControllerOnWaveState::OnMessage(BattleMainSceneController& controller,
                                          const BattleObjectTelegram& telegram) {
    switch (telegram.msgType) {
        case TelegramType::GameControllerSetWaveClear:
            // Refused, it comes again: the victory counts if the retirement fails.
            if (controller.IsGiveUp())
                return false;
            spawner.End();
            ClearFlg = true;
            return true;
        case TelegramType::GameControllerLose:
            controller.Fsm.ChangeState(std::make_shared<GameControllerLoseState>());
            return true;
        case TelegramType::GameControllerSkillReady:
            ReadySkill(controller, telegram.sender.get());
            return true;
        case TelegramType::GameControllerSkillUse:
            UseSkill(controller);
            return true;
        case TelegramType::GameControllerSkillPoint:
            // The message carries a difference, not a new total.
            controller.SetSkillPoint(controller.SkillPoint() + telegram.extraMsg.skillPointDiff);
            return true;
        case TelegramType::EnemySummon:
            // PendingLine is empty when the wave has no entry left, so the line handed over may be
            // missing.
            bosses.OnEnemySummon(telegram, spawner.Entries(), spawner.PendingLine());
            return true;
        case TelegramType::EnemyLastBossSummon:
            bosses.OnEnemyLastBossSummon(telegram);
            return true;
        default:
            return false;
    }
}

// --- The end

bool GameControllerOnWaveState::IsLost(const BattleMainSceneController& controller) const {
    const GameControllerGlobalState& battle = *controller.GlobalState;
    // Victory goes before defeat: once enough bosses are destroyed, a tree with no HP left no
    // longer loses the battle.
    if (controller.IsCleared() || battle.DestroyedBossCount >= battle.ClearBossCount)
        return false;
    // Under ALL_STOP the tree's HP doesn't count; the battle is lost when no pair is left in
    // Pairs.
    if (battle.rebournStop == RebornStopType::ALL_STOP)
        return controller.playerManager->Pairs.empty();
    return battle.KikiHp < 1;
}

// Stops the enemies, the characters and the pairs and takes down the notices before the controller
// gets its own message, because handling that one replaces this state.
void GameControllerOnWaveState::Lose(BattleMainSceneController& controller) {
    controller.isLose = true;
    controller.battleUI->HideEnemyEmergenceAll();
    controller.battleUI->StopPinchBlink();
    for (const auto& enemy : controller.enemyManager->All())
        MessageDispatcher::SendMessage(&controller, enemy, TelegramType::GameControllerLose);
    for (const auto& chara : controller.playerManager->AllCharas())
        MessageDispatcher::SendMessage(&controller, chara, TelegramType::GameControllerLose);
    for (const auto& pair : controller.playerManager->AllPairs())
        pair->Fsm.ChangeState(std::make_shared<PlayerPairNoActionState>(), true);
    EndNotices(controller);
    MessageDispatcher::SendMessage(&controller, &controller, TelegramType::GameControllerLose);
}

// What announced something that will not come any more.
void GameControllerOnWaveState::EndNotices(BattleMainSceneController& controller) {
    // A null sender cancels the character who stands ready and makes no other one ready.
    ReadySkill(controller, nullptr);
    controller.battleUI->HideBossWarning();
}

void GameControllerOnWaveState::Clear(BattleMainSceneController& controller) {
    EndNotices(controller);
    // The flags take over what the HUD answers, just as in ShowEmergences.
    for (int line = 0; line < BattleConstants::LINE_COUNT; ++line)
        emergenceFlgs[line] = controller.battleUI->HideEnemyEmergenceAnime(line);
    controller.Fsm.ChangeState(std::make_shared<GameControllerClearState>());
}

// --- Warnings

void GameControllerOnWaveState::ShowEmergences(BattleMainSceneController& controller) {
    // An id on the grid whose enemy can't be found counts as not noticed.
    const auto isNoticed = [&](int enemyId) {
        const Enemy* enemy = controller.enemyManager->Find(enemyId);
        return enemy && enemy->notice;
    };
    // Showing and hiding follow different rules: a noticed enemy brings the warning up, but it
    // goes only when the line's sight column is empty. If a noticed enemy leaves while an ordinary
    // one remains, the warning stays. The HUD's answer becomes the new flag, so a call that didn't
    // take effect is tried again in the next frame.
    for (int line = 0; line < BattleConstants::LINE_COUNT; ++line) {
        const std::vector<int>& coming = EnemiesOn(SightColumn, line, controller);
        bool& shown = emergenceFlgs[line];
        if (!shown && std::ranges::any_of(coming, isNoticed))
            shown = controller.battleUI->ShowEnemyEmergenceAnime(line);
        else if (shown && coming.empty())
            shown = controller.battleUI->HideEnemyEmergenceAnime(line);
    }
}

void GameControllerOnWaveState::ShowPinch(BattleMainSceneController& controller) {
    // One enemy in the wait column of any line is enough to blink; it stops when all lines are
    // empty there.
    for (int line = 0; line < BattleConstants::LINE_COUNT; ++line)
        if (!EnemiesOn(WaitColumn, line, controller).empty())
            return controller.battleUI->StartPinchBlink();
    controller.battleUI->StopPinchBlink();
}

// --- Special attacks

void GameControllerOnWaveState::ReadySkill(BattleMainSceneController& controller, BattleObject* sender) {
    auto* const chara = dynamic_cast<PlayerChara*>(sender);
    // Another character takes the place of the one who was ready, who is cancelled first. The same
    // one reporting again isn't cancelled.
    if (skillReadyChara && skillReadyChara != chara)
        controller.SkillReadyCancel(skillReadyChara.get());
    skillReadyChara = chara;
    if (sender)
        controller.SkillReady(chara);
}

void GameControllerOnWaveState::UseSkill(BattleMainSceneController& controller) {
    if (!skillReadyChara || skillReadyChara->IsDead())
        return;
    // A character without an active skill passes the use on to the front character of the pair,
    // who stays the ready one even if a check below ends the call.
    if (!skillReadyChara->activeSkill)
        skillReadyChara = skillReadyChara->Pair->charaFront;
    // A copy, so that message, log and cancel all concern the same character, whatever happens to
    // skillReadyChara meanwhile.
    const engine::Ref<PlayerChara> user = skillReadyChara;
    if (!user->activeSkill)
        return engine::LogWarning("Active Skill is Null....");
    // Leaves skillReadyChara set, so the skill can be tried again later.
    if (!user->EnableActiveSkill())
        return;
    MessageDispatcher::SendMessage(nullptr, user, TelegramType::PlayerCharaUseActiveSkill);
    BattleLogController::UseSkill(user->Pair->PairId);
    controller.SkillReadyCancel(user.get());
    skillReadyChara = nullptr;
}

}  // namespace Battle
