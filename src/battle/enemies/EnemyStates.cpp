/*
 * Holds the counter, summon and global states. A counter strikes once, lets the skill charge
 * advance and then hands over to Think; a summon does so when its show is over. Beside them, the
 * global state runs EndCheck and turns telegrams into calls on the enemy.
 */
#include "battle/enemies/EnemyStates.h"

#include "battle/enemies/Enemy.h"
#include "battle/kernel/BattleObjectTelegram.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "data/rules/Rounding.h"
#include "engine/scene/Node.h"

namespace Battle {

namespace {

bool CanReach(const Enemy& enemy, const PlayerPair& pair) {
    return pair.CurrentHp() > 0 && enemy.isInSameLine(pair) &&
           (enemy.IsSearchArea(pair) || enemy.IsSearchAttackArea(pair));
}

// A running stun is neither replaced nor lengthened. Resistance takes its share off the time: 4
// seconds at 0.25 leave 3, and at 1 or more no stun is added.
void Stun(Enemy& enemy, float seconds) {
    if (enemy.IsStunned())
        return;
    const auto stun = SkillPartInfo::CreateStanSkillPartInfo(seconds);
    stun->effectTime -=
        enemy.StatusMgr->GetAilmentStatus(AilmentType::RESISTANCE_STAN_TIME) * stun->effectTime;
    if (stun->effectTime > 0)
        enemy.StatusMgr->AddBuffPart(stun);
}

}  // namespace

EnemyCounterState::EnemyCounterState(PlayerPair& target) : Target(&target) {}

void EnemyCounterState::Execute(Enemy& enemy) {
    // A stunned enemy keeps this state and its unused counter, so the blow can still come after
    // the stun if the target is in reach.
    if (enemy.IsStunned())
        return enemy.ActiveSkillCancell(false);
    if (!IsDue(enemy))
        return enemy.Think();
    // Counted down before the blow, so that the next Execute finds nothing due and goes on to
    // Think.
    --counterCount;
    enemy.Attack(Target->charaFront.get());
    enemy.ActiveSkillStep();
}

bool EnemyCounterState::IsDue(const Enemy& enemy) const {
    return counterCount > 0 && Target && CanReach(enemy, *Target);
}

void EnemySummonState::Enter(Enemy& enemy) {
    EnemyState::Enter(enemy);
    enemy.EnemySpriteRenderRoot->SetActive(false);
    enemy.view->ShowSummon();
}

void EnemySummonState::Execute(Enemy& enemy) {
    constexpr float Appears = 0.5f, Acts = 1;
    if (Elapsed() > Appears)
        enemy.EnemySpriteRenderRoot->SetActive(true);
    // Tested after the earlier mark, so even one long frame shows the sprite before the enemy
    // acts.
    if (Elapsed() > Acts) {
        enemy.hpGuageStop = false;
        enemy.Think();
    }
}

void EnemyGlobalState::Execute(Enemy& enemy) {
    enemy.EndCheck();
}

bool EnemyGlobalState::OnMessage(Enemy& enemy, const BattleObjectTelegram& telegram) {
    const ExtraMessage& extra = telegram.extraMsg;
    switch (telegram.msgType) {
        case TelegramType::EnemyWasAttacked:
            enemy.WasAttacked(extra.playerChara.get(), extra.MultipleDamage);
            return true;
        // The cast gives null when the sender is not a PlayerChara.
        case TelegramType::EnemyWasAttackedActiveSkill:
            enemy.WasAttackedActiveSkill(dynamic_cast<PlayerChara*>(telegram.sender.get()), extra.FixedDamage,
                                         extra.FixedCompatibitity, extra.SkillId);
            return true;
        case TelegramType::EnemyKnockbacked:
            enemy.ActiveKnockback(N7::Data::ToInt(extra.AddValue));
            return true;
        case TelegramType::EnemyStan:
            Stun(enemy, extra.AddValue);
            return true;
        case TelegramType::EnemyHeal:
            enemy.Heal(extra.HealAmount);
            return true;
        case TelegramType::GameControllerLose:
            enemy.Fsm.ChangeState(std::make_shared<EnemyNoActionState>(), true);
            return true;
        default:
            return false;
    }
}

}  // namespace Battle
