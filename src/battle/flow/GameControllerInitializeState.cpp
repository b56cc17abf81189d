/*
 * Opens a battle in two steps. Enter starts the transition, the managers and the music at once,
 * and Execute waits behind the curtain before it reads the timeline and fills the display. The
 * timeline has to come first, because the display shows its first boss and the tree's health. The
 * change to the resource loading state follows in the same frame, so this work is done once.
 */
#include "battle/flow/GameControllerInitializeState.h"

#include "app/touch/TouchEffect.h"
#include "battle/enemies/BossWaves.h"
#include "battle/enemies/WaveTimelineAdapter.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerResourceLoadState.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/EnemyCharaInfoAdapter.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "data/rules/Rounding.h"

namespace Battle {
namespace {

constexpr float CurtainTime = 2;
constexpr int MusicFade = 500;

void LoadTimeline(GameControllerGlobalState& battle) {
    battle.Timeline = WaveTimelineAdapter::GetWaveTimeline(true);
    battle.BossWave = WaveTimelineAdapter::GetBossDatas(false);
    battle.KikiHp = WaveTimelineAdapter::GetKikiHp(false);
    battle.GameModeRule = WaveTimelineAdapter::GetGameModeRule(false);
    EnemyCharaInfoAdapter::Reload();
}

// Adds what the constructor of GameControllerGlobalState did not take from the save. The destroyed
// ids are put back before the boxes are counted again.
void Resume(const N7::Data::ContinueData& saved, BattleMainSceneController& controller) {
    controller.battleInfo.score_speed_expedition_second = saved.score_speed_expedition_second;
    controller.GlobalState->DestroyedEnemyIds = saved.destroyed_enemy_ids;
    controller.RecountBoxes();
}

void SetUpHud(BattleMainSceneController& controller) {
    IHudView& hud = *controller.battleUI;
    // The zeros come first, so that they do not overwrite the count of a resumed battle.
    hud.UpdateTreasureBoxSilver(0);
    hud.UpdateTreasureBoxGold(0);
    // A new battle gets an empty record, so nothing of an earlier one remains in it.
    if (const auto* saved = BattleContinueController::Resumed())
        Resume(*saved, controller);
    else
        BattlePrepareController::continueData() = engine::MakeShared<N7::Data::ContinueData>();

    const GameControllerGlobalState& battle = *controller.GlobalState;
    if (!battle.BossWave.empty()) {
        const auto& boss = *battle.BossWave.front();
        // The notice shows seconds or kills, depending on the flag: a pop_value of 30 with
        // BySeconds is shown as 30 seconds.
        hud.UpdateBossNoticeCount(N7::Data::ToInt(boss.pop_value), boss.pop_type == BossWaves::BySeconds);
    }
    // Comes after Resume, so a continued battle shows the seconds it had already used.
    hud.UpdateTimer(controller.battleInfo.score_speed_expedition_second);
    hud.InitializeTreeHP(battle.KikiHp);
    hud.ClaerSAInfo();
}

}  // namespace

void GameControllerInitializeState::Enter(BattleMainSceneController& controller) {
    // The touch effect may not exist yet, so it is asked for before it is switched off.
    if (N7::TouchEffect::Initialized())
        N7::TouchEffect::Instance()->isActive = false;
    controller.backKeyLock.emplace();
    controller.OnBeginBattleStartTransition();
    BattleObjectState::Enter(controller);
    controller.InitializeManagers();
    // The music is optional; a quest without one starts none here.
    if (const auto& music = controller.masterQuestData->battle_bgm_normal)
        BattleUtil::PlayBgm(*music, MusicFade);
    GameTime::SetBattleWaveTime(0);
}

void GameControllerInitializeState::Execute(BattleMainSceneController& controller) {
    // At exactly 2 seconds it still waits.
    if (Elapsed() <= CurtainTime)
        return;
    LoadTimeline(*controller.GlobalState);
    SetUpHud(controller);
    controller.BackKeySet();
    controller.Fsm.ChangeState(std::make_shared<GameControllerResourceLoadState>());
}

}  // namespace Battle
