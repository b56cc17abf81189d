/*
 * Carries a fallen enemy from its defeat to its removal. The first Execute strips its zones,
 * records the defeat, may drop an item, sets off the abilities that react to a death and does the
 * counting; later calls wait for the fade and then destroy it. Bosses and other enemies are
 * counted differently, both in the shared Tally. Once enough bosses are down, the rest of the
 * field is killed and the controller is told that the wave is clear.
 */
#include "assets/SEList.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/field/AbilityZoneController.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/flow/Surroundings.h"
#include "battle/items/BattleItemCreator.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "battle/views/effects/BattleEffect.h"
#include "data/master/QuestTables.h"
#include "data/player/ContinueData.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace Battle {

using namespace Surroundings;
using N7::Sound::SEList;

namespace {

constexpr float FadeTime = 0.5f;

void TellPairs(PassiveTrigerType trigger) {
    for (const auto& pair : Players().AllPairs())
        if (pair && !pair->IsDead())
            pair->PairAbilityCheck(trigger);
}

void TellLivingEnemies(PassiveTrigerType trigger) {
    for (const auto& other : Enemies().All())
        if (other && !other->IsDead())
            other->AbilityCheck(trigger);
}

PlayerPair* VictorOver(const Enemy& enemy) {
    return enemy.LastAttackChara ? enemy.LastAttackChara->Pair.get() : nullptr;
}

// TARGET_DEAD goes to the pair that struck last, if there is one. The level bonus needs the enemy
// to be the higher of the two: level 12 against 10 passes 2, while an equal or lower level passes
// nothing.
void FireDeathAbilities(Enemy& enemy) {
    TellPairs(PassiveTrigerType::OPPONENT_DEAD);
    if (PlayerPair* victor = VictorOver(enemy)) {
        victor->PairAbilityCheck(PassiveTrigerType::TARGET_DEAD);
        if (const int above = enemy.battleLevel - victor->BattleLevel; above > 0)
            victor->PairAbilityCheck(PassiveTrigerType::LEVEL_DIFFERENCE, above);
    }
    enemy.AbilityCheck(PassiveTrigerType::ME_DEAD);
    TellLivingEnemies(PassiveTrigerType::FREIEND_DEAD);
}

void PlayLastBossFall() {
    BattleUtil::StopAllSE();
    const int kind = Controller().masterQuestData->kind;
    if (kind == 1 || kind == 2)
        BattleUtil::PlaySound(kind == 2 ? SEList::battle_se_080 : SEList::battle_se_079);

    engine::Time::scale = BattleWinAnimationInfo::bossKillTimeScale;
    engine::After(engine::Time::scale * BattleWinAnimationInfo::bossKillSlowTime, &Controller(), [] {
        engine::Time::scale = 1;
        BattleUtil::SetSoundPlay(false);
        engine::After(2, &Controller(), [] { BattleUtil::StopBgm(2000); });
    });
}

void CountBoss(Enemy& boss) {
    TellPairs(PassiveTrigerType::ENEMY_BOSS_DEAD);
    TellLivingEnemies(PassiveTrigerType::ENEMY_BOSS_DEAD);
    if (boss.BossData)
        Tally().LostBossData = boss.BossData;
    if (const auto& record = BattlePrepareController::continueData())
        record->AddDestroyBoss(boss.OrderNo);

    // The count goes up before it is compared. With ClearBossCount at 2, the first boss leaves 1
    // and stops here; the second leaves 0 and goes on to the ending.
    if (const int left = Tally().ClearBossCount - ++Tally().DestroyedBossCount; left > 0)
        return engine::LogDebug("Clear Boss Count at " + std::to_string(left));
    // The killing below can bring further bosses through here, so the flag is set first and keeps
    // the ending from running again for them.
    if (std::exchange(Controller().isDestroyBoss, true))
        return;
    PlayLastBossFall();
    for (const auto& other : Enemies().All())
        other->Die();
    MessageDispatcher::SendMessage(&boss, &Controller(), TelegramType::GameControllerSetWaveClear);
}

void CountStray(Enemy& enemy) {
    // A skill counts its own kills.
    if (enemy.currentGameX <= WaitColumn && !enemy.LastActiveSkillActivator)
        --Tally().BossSpawnCount;
    const PlayerPair* victor = VictorOver(enemy);
    if (!victor)
        return engine::LogDebug("entity.LastAttackChara is null");

    // A victor of the enemy's own attribute earns 3 points, another one 1. The ailment's value is
    // a factor: 0.5 would turn 3 into 1.5.
    float points = victor->AttributeType == enemy.attributeType ? 3 : 1;
    if (enemy.StatusMgr->IsAilStatusExist(AilmentType::ACTIVE_SKILL_EXP_DOWN))
        points *= enemy.StatusMgr->GetAilmentStatus(AilmentType::ACTIVE_SKILL_EXP_DOWN);
    enemy.AddSkillPoint(points, victor->PairId);
}

void Fall(Enemy& enemy) {
    enemy.zoneCtr->RemoveAll();
    FieldZones().RemoveAll(enemy);
    enemy.view->Death();
    enemy.HideActiveSkillNotice();
    // An id is entered once, even if several enemies carry the same one.
    if (!Tally().WasDestroyed(enemy.timelineDataId))
        Tally().DestroyedEnemyIds.push_back(enemy.timelineDataId);
    // Whoever strikes the tree last falls after the defeat has been recorded.
    if (const auto& record = BattlePrepareController::continueData())
        record->destroyed_enemy_ids = Tally().DestroyedEnemyIds;
    if (enemy.battleItemId > 0 && BattleUtil::DrawLots(enemy.battleItemDropRate))
        BattleItemCreator::Create(enemy.Position(), enemy.battleItemId);

    FireDeathAbilities(enemy);
    if (enemy.isBoss)
        CountBoss(enemy);
    else
        CountStray(enemy);
}

}  // namespace

void EnemyDeadState::Execute(Enemy& enemy) {
    enemy.ActiveSkillCancell(false);
    // The flag is raised before Fall runs. A second Fall would repeat the item draw, the abilities
    // and the counts.
    if (!std::exchange(isInit, true))
        Fall(enemy);
    if (Elapsed() > FadeTime)
        enemy.Destroy();
}

}  // namespace Battle
