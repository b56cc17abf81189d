/*
 * Works out what an enemy's blow does to the pair. For a normal attack, WasCountered tests whether
 * both sides are fit for it; the callback then settles hit, evasion, critical and damage in that
 * order, takes the HP and lets skills on both sides answer. Where the enemy stands relative to the
 * pair gives the direction of the push and the line whose pairs brace together. Hits by skills
 * arrive with their damage already computed and take a shorter path, without lots for hit or
 * critical.
 */
#include "battle/enemies/Enemy.h"
#include "battle/field/Columns.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleLogController.h"
#include "battle/skills/SkillPart.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "battle/views/IPlayerCharaView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {

using namespace Surroundings;

namespace {

constexpr float CriticalFactor = 1.5f;

bool CanStrike(const Enemy& enemy) {
    return !enemy.IsDead() && !enemy.Knockbacking && !enemy.StatusMgr->IsAilStatusExist(AilmentType::STAN) &&
           !enemy.StatusMgr->IsAilStatusExist(AilmentType::FORBID_ATTACK);
}

}  // namespace

// --- An enemy's normal attack

void PlayerChara::WasCountered(Enemy* enemy) {
    if (!enemy) {
        engine::LogDebug("WasCountered Enemy is Null");
        return;
    }
    if (!CanStrike(*enemy) || Pair->IsKnockedBack())
        return;
    enemy->AttackTarget = this;
    enemy->view->Attack();
    BattleUtil::PlaySoundRx(enemy->isBoss ? "battle_se_017" : "battle_se_016");
    WasCounteredCallback(*enemy);
}

void PlayerChara::WasCounteredCallback(Enemy& enemy) {
    // A lost lot shows a blow of 0, whereas evasion shows a miss. Neither touches HP or fires
    // skills.
    if (!BattleUtil::DrawLots(enemy.hitRate()))
        return ShowBlow(enemy, 0, false);
    if (Evades(enemy))
        return view->Miss();

    // Drawn before the damage, which it multiplies.
    const bool isCritical = IsCriticalBlow(enemy);
    const int damage = Pair->SpareTutee(DamageOfBlow(enemy, isCritical));
    SufferBlow(enemy, damage);
    ShowBlow(enemy, damage, isCritical);
    // A blow cut down to 0 ends here: no attack or defence skills and no knockback, even if it was
    // critical.
    if (damage < 1)
        return;

    enemy.AbilityCheck(PassiveTrigerType::ATTACK);
    Pair->PairAbilityCheck(PassiveTrigerType::DEFFENS);
    // HP is read only after the pair's DEFFENS skills have run.
    if (enemy.IsAlive() && Pair->CurrentHp() < 1)
        enemy.AbilityCheck(PassiveTrigerType::TARGET_DEAD);
    if (isCritical) {
        Pair->PairAbilityCheck(PassiveTrigerType::CRITICAL_DAMAGE);
        Pair->Knockback(CheckPosToLine(enemy), 1, enemy);
    }
}

// An enemy in the dark misses one blow in three.
bool PlayerChara::Evades(const Enemy& enemy) {
    return enemy.StatusMgr->IsAilStatusExist(AilmentType::DARK) && engine::Random::Range(0.0f, 3.0f) >= 2;
}

// How many pairs brace against the blow together, this one included.
int PlayerChara::JoinCount(const Enemy& enemy) const {
    // A pair on the move, without a cell or beyond the last column braces alone.
    if (Pair->IsMove())
        return 1;
    const auto* cell = Grid().GetPairPositionSet(Pair->PairId);
    if (!cell) {
        engine::LogDebug("Position is null => Move State Change");
        return 1;
    }
    if (cell->PosX > LastColumn)  // he has followed a stray to the tree
        return 1;
    const int count = Grid().GetLineExistCount(true, CheckPosToLine(enemy), cell->PosX, cell->PosY);
    if (count < 1)
        engine::LogError("Not Join Count... => Move State Change Count");
    // A 0 would wipe out the footing in IsCriticalBlow and make every blow critical.
    return std::max(count, 1);
}

bool PlayerChara::IsCriticalBlow(const Enemy& enemy) const {
    const float stance = Pair->Footing() * static_cast<float>(JoinCount(enemy));
    // Also keeps the division below from meeting a zero or negative divisor.
    if (stance <= 0) {
        engine::LogDebug("checkFooting is 0 to 100% Critical!");
        return true;
    }
    float downRate = 0;
    for (const auto& part :
         Pair->PartsAgainst(AilmentType::SPECIFC_DEFENSE_TARGET_CRITICAL_RATE_DOWN, enemy.attributeType))
        downRate += part->attack;
    // More pairs in line lower the chance. With a footing of 2 and two pairs the stance is 4; a
    // critical rate of 0.5 less 0.1 then gives 0.4 / 4, one blow in ten. If the reductions exceed
    // the rate, no blow is critical.
    return engine::Random::Range(0.0f, 1.0f) <= (enemy.criticalRate() - downRate) / stance;
}

int PlayerChara::DamageOfBlow(const Enemy& enemy, bool isCritical) const {
    int damage = CalcDamage(enemy.CalAttack(), AttackCompatibitityType::NORMAL);
    if (isCritical)
        damage = ToInt(static_cast<float>(damage) * CriticalFactor);
    // Cuts multiply instead of adding up: 0.2 and 0.5 leave 0.4 of the damage. A critical blow of
    // 100 becomes 150 and then 60. A full cut gives 0, although CalcDamage never goes below 1.
    float cut = 1;
    for (const auto& part : Pair->PartsAgainst(AilmentType::SPECIFC_DEFENSE_DAMAGE_CUT, enemy.attributeType))
        cut *= 1 - part->attack;
    return std::max(ToInt(cut * static_cast<float>(damage)), 0);
}

void PlayerChara::SufferBlow(Enemy& enemy, int damage) {
    BattleLogController::TakeDamage(Pair->PairId, damage);
    Pair->AddHp(-int64_t{damage});
    // HP skills are checked twice: here on the HP right after the blow, and again at the end
    // because the drain checks in between may have changed it.
    Pair->PairAbilityCheck(PassiveTrigerType::HP_PAR);
    enemy.AttackHpDrainCheck(this, damage, false);
    Pair->PairDamageHpDrainCheck(enemy, damage, false);
    if (isFront())
        BattleUtil::PlayVoiceRx(Voice("damaged"));
    Pair->PairAbilityCheck(PassiveTrigerType::HP_PAR);
}

// Only the first enemy of a cell makes the character flinch.
void PlayerChara::ShowBlow(const Enemy& enemy, int damage, bool isCritical) {
    const bool flinches = Grid().GetStackIndex(enemy.EnemyID(), enemy.currentGameX, enemy.currentGameY) < 1;
    view->Damage(damage, AttackCompatibitityType::NORMAL, flinches, isCritical, true);
}

int PlayerChara::CalcDamage(int enemyAttack, AttackCompatibitityType compati) const {
    // Subtracting as double keeps large values from overflowing an int. A force of 150 against a
    // defence of 40 gives 110; against 200 it gives 1.
    const double force = ToInt(BattleUtil::GetDamageRate(compati) * static_cast<float>(enemyAttack));
    return std::max(ToInt(force - CalDefense()), 1);
}

CHECK_LINE PlayerChara::CheckPosToLine(const Enemy& enemy) const {
    // A moving pair is judged by its position in the scene, not by a cell.
    const auto* cell = Pair->IsMove() ? nullptr : Grid().GetPairPositionSet(Pair->PairId);
    if (cell) {
        if (enemy.Covers(cell->PosY, enemy.currentGameY))
            return CHECK_LINE::RIGHT;
        // The push leads away from the enemy: one in row 1 sends a pair in row 2 up.
        return enemy.currentGameY < cell->PosY ? CHECK_LINE::UP : CHECK_LINE::DOWN;
    }
    const engine::Vec2 away = Pair->Position() - enemy.Position();
    // On an exact diagonal the push goes up or down, not right.
    if (std::abs(away.y) < std::abs(away.x))
        return CHECK_LINE::RIGHT;
    return away.y > 0 ? CHECK_LINE::UP : CHECK_LINE::DOWN;
}

// --- Skills

void PlayerChara::WasAttackedActiveSkill(Enemy* enemy, int damage, AttackCompatibitityType compati) {
    engine::LogDebug("WasAttackedActiveSkill:damage = " + std::to_string(damage) +
                     " PairId:" + std::to_string(Pair->PairId));
    if (!enemy) {
        engine::LogWarning("WasAttackedActiveSkill: Attack Enemy Sender is Salfe");
        return;
    }
    // Skills that answer a hit fire before the escape is decided, so they fire even if the blow
    // then does nothing.
    AbilityCheck(PassiveTrigerType::WAS_ATTTACK_SKILL);
    const bool escapes = SkillPart::CheckEscape(Pair->StatusMgr.get());
    damage = escapes ? 0 : Pair->SpareTutee(damage);

    Pair->AddHp(-int64_t{damage});
    // After an escape the drains and the log still run, with a damage of 0.
    enemy->AttackHpDrainCheck(this, damage, true);
    Pair->PairDamageHpDrainCheck(*enemy, damage, true);
    BattleLogController::TakeDamage(Pair->PairId, damage);
    // Sent once the HP has changed, and to the front character even when the back one was hit.
    MessageDispatcher::SendMessage(this, Pair->charaFront, TelegramType::HpSkillCheck);
    if (escapes)
        view->Miss2();
    else
        view->Damage(damage, compati, true, false, true);
}

void PlayerChara::Heal(int amount) {
    // A dead character or a pair with full HP gets neither HP, nor a skill check, nor a number on
    // screen.
    if (IsDead() || Pair->CurrentHp() == Pair->MaxHp())
        return;
    Pair->AddHp(amount);
    MessageDispatcher::SendMessage(this, this, TelegramType::HpSkillCheck);
    view->Heal(amount);
}

}  // namespace Battle
