/*
 * Settles what a hit leads to once the health has been reduced. DeadCheck rewards the attacker of
 * a survivor at once and passes a beaten enemy on to DeadSet, which either moves a boss to its
 * next phase or starts the death and the drops. The reward for a kill travels as a function that
 * the experience orb calls on arrival. Destroy comes last, when the dead enemy has faded.
 */
#include "battle/enemies/Enemy.h"
#include "battle/flow/Surroundings.h"
#include "battle/items/Drops.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IEnemyUnitView.h"
#include "battle/views/IHudView.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace Battle {

using namespace Surroundings;
using engine::Vec2;

void Enemy::DeadCheck(PlayerChara* playerChara, bool isCritical) {
    if (currentHp >= 1)
        return ExpHandOver(playerChara, EnemySendAliveStatus::ALIVE, 0)();
    if (Fsm.IsChangeLock())  // dead, or standing over a lost battle
        return;
    if ((IsStunned() || isCritical) && currentGameX <= WaitColumn) {
        view->ShowCriticalBonus();
        --Tally().BossSpawnCount;
    }
    if (playerChara)
        LastAttackChara = playerChara;
    DeadSet(playerChara, ExpHandOver(playerChara, EnemySendAliveStatus::DEAD, 0));
}

std::function<void()> Enemy::ExpHandOver(PlayerChara* attacker, EnemySendAliveStatus alive, float delay) {
    const ExtraMessage reward{.enemy = this,
                              .playerChara = attacker,
                              .enemyAlive = alive,
                              .enemyAttributeType = attributeType,
                              .enemyExp = exp,
                              .enemyExpPerAttack = expPerAttack,
                              .enemyId = enemyId};
    return [reward, delay] {
        if (reward.playerChara)
            MessageDispatcher::SendMessage(reward.enemy, reward.playerChara->Pair,
                                           TelegramType::PlayerPairExpGet, reward, delay);
    };
}

void Enemy::DeadSet(PlayerChara* playerChara, std::function<void()> animeEndFunc) {
    if (Fsm.IsChangeLock())
        return;
    // With three statuses, a boss at index 0 or 1 changes phase here and keeps its cell; at index
    // 2 it dies like the others. A phase change drops nothing and leaves animeEndFunc uncalled.
    if (isBoss && bossIndex + 1 < GetBossListCount())
        return NextPhase();

    Grid().DeleteEnemyPos(enemyId);
    Die();
    if (playerChara) {
        AddDestroyedEnemyCount(*playerChara);
        DropExp(*playerChara, std::move(animeEndFunc));
    }
    Drops::ViewDropBox(dropBoxType, Position());
}

void Enemy::NextPhase() {
    // Guards against a second phase change being started from within BossChangeStatus or Think,
    // which would skip a phase.
    if (bossStatusChanging)
        return;
    bossStatusChanging = true;
    BossChangeStatus();
    Think();
    bossStatusChanging = false;
    Controller().battleUI->BossHpUpdate(*this);
}

void Enemy::AddDestroyedEnemyCount(const PlayerChara& playerChara) {
    ++Tally().DestroyedEnemyCounts[playerChara.Pair->id];
}

// The favoured element is shown its triple reward as three orbs; the last one brings it.
void Enemy::DropExp(const PlayerChara& attacker, std::function<void()> arrived) {
    constexpr int Orbs = 3;
    constexpr float Pace = 0.25f, Scatter = 0.5f;
    const int pairId = attacker.Pair->PairId;
    if (!LastAttackChara ||
        BattleUtil::GetAttackCompatibility(attributeType, LastAttackChara->attributeType()) !=
            AttackCompatibitityType::GOOD)
        return Drops::ViewDropExpPoint(exp, DropExpType::EXP, pairId, Position(), std::move(arrived));

    const float shown = static_cast<float>(exp) * Orbs;
    for (int orb = 1; orb <= Orbs; ++orb) {
        const Vec2 from = Position() + Vec2{engine::Random::Range(-Scatter, Scatter),
                                            engine::Random::Range(-Scatter, Scatter)};
        // The orbs leave at 0.25, 0.5 and 0.75, and the enemy may have been destroyed by then. So
        // the timer belongs to the controller and the function works on copies of the position and
        // the pair's id.
        engine::After(orb * Pace, &Controller(), [=, end = orb == Orbs ? arrived : nullptr] {
            Drops::ViewDropExpPoint(shown, DropExpType::EXP, pairId, from, end);
        });
    }
}

void Enemy::Destroy() {
    // Being registered is the sign that the enemy still exists, so a repeated call ends here and
    // the node is destroyed once.
    if (!Enemies().Remove(*this))
        return;
    // DeadSet has already cleared the cell on its way, but an enemy killed through Die alone still
    // holds it.
    Grid().DeleteEnemyPos(enemyId);
    engine::Destroy(node);
}

}  // namespace Battle
