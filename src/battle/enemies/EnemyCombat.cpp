/*
 * Works out what blows, skills and poison do to an enemy, whom it hates for them, and how it
 * strikes back. A normal attack passes the checks of WasAttacked and reaches WasAttackedCallback,
 * which gathers hit, critical and damage in a Blow that the later steps share. Skills, direct
 * damage and poison have entrances of their own, but HP is lowered by LoseHp in each case and
 * death is judged after that. Strikes at the players leave as delayed telegrams through
 * SendCounterTo, whether Attack, CounterAttack or AttackWait asked for them.
 */
#include <limits>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyStates.h"
#include "battle/flow/Surroundings.h"
#include "battle/items/Drops.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleLogController.h"
#include "battle/skills/SkillPart.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {

using namespace Surroundings;
using engine::Random;
using Compatibility = AttackCompatibitityType;

// One normal attack while it is worked out.
struct Enemy::Blow {
    // The references make a Blow good only for the call that built it; it must not be kept.
    PlayerChara& attacker;
    PlayerPair& pair;
    const StatusManager& buffs;  // the pair's
    Compatibility compati;
    CHECK_LINE line;  // where it pushes
    bool critical = false;
    // Stays 0 when the blow misses, and WasAttackedCallback then skips the abilities and the
    // rewards of a critical hit.
    int damage = 0;
};

namespace {

constexpr float CriticalRate = 1.5f, StunnedRate = 1.5f;
constexpr float CounterStep = 0.2f;  // between those of one cell

// Bonuses add up: parts of 0.2 and 0.1 that match give 0.3, and 0 means that none matched.
float SumAgainst(const StatusManager& buffs, AilmentType type, AttributeType attribute) {
    float sum = 0;
    for (const auto& part : buffs.GetAilmentStatusSkillPartInfo(type))
        if (part->MatchesAttribute(attribute))
            sum += part->attack;
    return sum;
}

// An attack type of NONE in the part suits attackers of either kind, but the attribute must still
// match.
bool MatchesAttacker(const SkillPartInfo& part, const PlayerChara& attacker) {
    return part.MatchesAttribute(attacker.attributeType()) &&
           (part.targetAttackType == AttackType::NONE || part.targetAttackType == attacker.attackType);
}

// A drain's `hitMax` says what it feeds on: 0 normal hits, 1 both, 2 skills.
bool Drains(const SkillPartInfo& part, bool isSkill) {
    return isSkill ? part.hitMax > 0 : part.hitMax < 2;
}

// The higher the ailment's value, the rarer its bonus.
int DrawCriticalBonus(const StatusManager& buffs, AilmentType type) {
    // With a value of 0.3 about seven draws in ten pass. The bonus is then the number of such
    // ailments, not their value.
    if (!buffs.IsAilStatusExist(type) || buffs.GetAilmentStatus(type) >= Random::Range(0.0f, 1.0f))
        return 0;
    return buffs.GetAilmentStatusCount(type);
}

// Equal levels give a power of 0 and so a factor of 1. Three levels above give the upper base
// cubed, two below the lower base squared.
float LevelCorrection(int levelsAbove) {
    const float base = levelsAbove < 1 ? BattleConstants::CRITICAL_POW_BATTLE_LEVEL_BELOW
                                       : BattleConstants::CRITICAL_POW_BATTLE_LEVEL_ABOVE;
    return std::pow(base, std::abs(static_cast<float>(levelsAbove)));
}

// Lines lean, so the pair's column is compared in the enemy's line.
bool StandsOnTreeSide(const PlayerPair& pair, const Enemy& enemy) {
    const auto* own = Grid().GetPairPositionSet(pair.PairId);
    const auto* other = Grid().GetEnemyPositionSet(enemy.EnemyID());
    // If either of them has no listed cell, the pair's real place is compared instead.
    const float x = own && other ? BattleGridManager::GetWorldX(own->PosX, other->PosY) : pair.Position().x;
    return x > enemy.Position().x;
}

}  // namespace

// --- Normal attacks

void Enemy::WasAttacked(PlayerChara* playerChara, std::optional<float> multipleDamage) {
    if (!playerChara || !playerChara->Pair ||
        playerChara->Pair->StatusMgr->IsAilStatusExist(AilmentType::FORBID_ATTACK))
        return;
    // Several blows can arrive before the state changes, so HP that is used up stops them as well
    // as death does.
    if (IsDead() || currentHp < 1) {
        engine::LogDebug("Over Kill currentHp=" + std::to_string(currentHp));
        return;
    }
    // Both characters of the pair turn to this enemy, not just the one who struck.
    for (const auto& chara : playerChara->Pair->Charas())
        chara->AttackTarget = this;
    // Checked before the blow is worked out, so that what these abilities change can already count
    // for it.
    if (playerChara->isLongAttack())
        AbilityCheck(PassiveTrigerType::WAS_ATTTACK_TYPE_LONG);
    else if (playerChara->isMiddleAttack())
        AbilityCheck(PassiveTrigerType::WAS_ATTTACK_TYPE_MIDDLE);
    else if (playerChara->isShortAttack())
        AbilityCheck(PassiveTrigerType::WAS_ATTTACK_TYPE_SHOT);
    WasAttackedCallback(*playerChara, multipleDamage);
}

void Enemy::WasAttackedCallback(PlayerChara& playerChara, std::optional<float> multipleDamage) {
    if (Controller().IsCleared())
        return;
    PlayerPair& pair = *playerChara.Pair;
    Blow blow{playerChara, pair, *pair.StatusMgr,
              BattleUtil::GetAttackCompatibility(attributeType, pair.AttributeType),
              CheckPosToLine(playerChara)};
    // Captures by reference and so shows the blow as it stands when called: 0 damage after a
    // failed draw, the final numbers after Suffer.
    const auto show = [&] {
        view->Hit(blow.compati);
        view->Damage(blow.damage, blow.compati, blow.critical);
    };
    // A failed draw still looks like a hit, for 0, while a dodge shows a miss. Neither raises the
    // attack counts.
    if (!BattleUtil::DrawLots(playerChara.hitRate())) {
        show();
    } else if (Dodges(playerChara)) {
        view->Miss();
    } else {
        // Settled first, because DamageOf reads it.
        blow.critical = IsCriticalHit(blow);
        blow.damage = DamageOf(blow, multipleDamage);
        ++attackedCountTotal;
        ++attackedCount;
        Suffer(blow);
        show();
    }

    bool fell = false;
    if (blow.damage > 0) {
        pair.PairAbilityCheck(PassiveTrigerType::ATTACK);
        AbilityCheck(PassiveTrigerType::DEFFENS);
        if (blow.critical) {
            RewardCritical(blow);
            fell = FallByCritical(blow);
        }
    }
    // Comes after the rewards and the push of a critical hit, which therefore still meet an enemy
    // that isn't in its dead state.
    DeadCheck(&playerChara, blow.critical);
    // Asks for the dead state and not for the HP, so the reward depends on what DeadCheck decided.
    // Of those that live, one felled by this blow or stunned before it doesn't strike back.
    if (IsDead())
        RewardKill(blow);
    else if (!fell && !IsStunned())
        Counter(pair);
}

// An attacker in the dark misses one blow in three.
bool Enemy::Dodges(PlayerChara& attacker) {
    return attacker.Pair->StatusMgr->IsAilStatusExist(AilmentType::DARK) && Random::Range(0.0f, 3.0f) >= 2;
}

bool Enemy::IsCriticalHit(const Blow& blow) const {
    float rate = blow.attacker.CalCritical();
    if (blow.compati == Compatibility::GOOD)
        rate += blow.buffs.GetAilmentStatus(AilmentType::SPECIALTY_ATTACK_CRITICAL_RATE_UP);

    float rowFooting = 1;
    if (const auto* cell = Grid().GetEnemyPositionSet(enemyId))
        rowFooting = Grid().GetLineExistFooting(false, blow.line, cell->PosX, cell->PosY);
    else
        engine::LogDebug("pset is null");

    const float draw = Random::Range(0.0f, 1.0f);
    // Without footing there is nothing to divide by, and a rate above 0 is enough.
    if (rowFooting <= 0)
        return rate > 0;
    return draw <= rate / rowFooting * LevelCorrection(blow.attacker.battleLevel() - battleLevel);
}

// The factors follow one another, each rounded to an int: 100 becomes 150 by a critical hit, 225
// on a stunned enemy and 450 with a multiple of 2. Cuts of 0.2 and 0.5 then leave 0.8 * 0.5 of it,
// 180, before the attribute's resistance is applied.
int Enemy::DamageOf(const Blow& blow, std::optional<float> multipleDamage) {
    const float plusPar =
        SumAgainst(blow.buffs, AilmentType::COMPATI_ATTRIBUTE_PLUS_DAMAGE_PAR, attributeType);
    int damage = CalcDamage(blow.attacker.CalAttack(), blow.compati, plusPar);
    if (blow.critical)
        damage = ToInt(damage * CriticalRate);
    if (IsStunned())
        damage = ToInt(damage * StunnedRate);
    if (multipleDamage)
        damage = ToInt(damage * *multipleDamage);

    float cut = 1;
    // Cuts multiply instead of adding up, so two of 0.5 leave a quarter and not nothing.
    for (const auto& part : StatusMgr->GetAilmentStatusSkillPartInfo(AilmentType::SPECIFC_DEFENSE_DAMAGE_CUT))
        if (MatchesAttacker(*part, blow.attacker))
            cut *= 1 - part->attack;
    return std::max(0, AttrResistData.ResistDamage(ToInt(cut * damage), blow.pair.AttributeType,
                                                   blow.attacker.attackType));
}

int Enemy::CalcDamage(int playerAttack, Compatibility compati, float plusPar) {
    // Read before the HP_PAR check below, so a defence buff which that check sets off counts only
    // from the next blow on. As a double it also keeps the subtraction from overflowing.
    const double shield = CalDefense();
    AbilityCheck(PassiveTrigerType::HP_PAR);
    // The bonus is added to the rate of the match-up: a rate of 1 and a bonus of 0.5 turn an
    // attack of 200 into 300, and a defence of 60 leaves 240. At least 1 gets through.
    const int force = ToInt((BattleUtil::GetDamageRate(compati) + plusPar) * playerAttack);
    return std::max(1, ToInt(force - shield));
}

// An invincible enemy gets no hate, log entry or drain either, though the caller still shows the
// number.
void Enemy::Suffer(const Blow& blow) {
    if (Controller().IsEnemyInvincible)
        return;
    LoseHp(blow.damage);
    AddHate(blow.pair.PairId, blow.damage);
    BattleLogController::Damage(blow.pair.PairId, blow.attacker.isFront(), blow.damage);
    blow.pair.PairAttackHpDrainCheck(*this, blow.damage, false);
    // Has to follow LoseHp: the drain does nothing below 1 HP, so it can't bring back an enemy
    // whom this blow has finished.
    DamageHpDrainCheck(&blow.attacker, blow.damage, false);
    AbilityCheck(PassiveTrigerType::HP_PAR);
}

// The two grants are independent. One goes by this enemy's attribute, the other needs a good
// match-up, and a blow may earn both.
void Enemy::RewardCritical(const Blow& blow) {
    blow.pair.PairAbilityCheck(PassiveTrigerType::CRITICAL);
    const float specific =
        SumAgainst(blow.buffs, AilmentType::SPECIFC_ATTACK_CRITICAL_SKILL_EXP_GET, attributeType);
    if (specific > 0)
        AddSkillPoint(specific, blow.pair.PairId);
    const float specialty = blow.buffs.GetAilmentStatus(AilmentType::SPECIALTY_ATTACK_CRITICAL_SKILL_EXP_GET);
    if (blow.compati == Compatibility::GOOD && specialty > 0)
        AddSkillPoint(specialty, blow.pair.PairId);
}

// False means that it kept its feet, which leaves the caller free to strike back. A stunned enemy
// is neither pushed nor stunned anew.
bool Enemy::FallByCritical(const Blow& blow) {
    if (IsStunned())
        return false;
    if (!StandsOnTreeSide(blow.pair, *this)) {
        engine::LogDebug("No Knockback........");
        return false;
    }
    // Columns on top of the usual one: a bonus of 2 asks for 3, which Pushed may reduce to 0 for
    // an enemy that resists.
    const int extra = DrawCriticalBonus(blow.buffs, AilmentType::CRITICAL_PLUS_KNOCKBACK);
    const float down = DrawCriticalBonus(blow.buffs, AilmentType::CRITICAL_PLUS_STAN) +
                       blow.buffs.GetAilmentStatus(AilmentType::DOWN_TIME_UP);
    // Given no down time of its own, since StanStop sets the whole of it below.
    Knockback(blow.line, Pushed(extra + ENEMY_KNOCKBACK_RATE), ENEMY_KNOCKBACK_DURATION, blow.attacker, false,
              0);
    StanStop(down + BattleConstants::ENEMY_CRITICAL_DOWN_TIME);
    return true;
}

void Enemy::RewardKill(const Blow& blow) {
    const float heal = SumAgainst(blow.buffs, AilmentType::SPECIFC_DESTROY_HEAL, attributeType);
    if (heal > 0)
        blow.attacker.Heal(ToInt(heal));
    blow.pair.PairAbilityCheck(PassiveTrigerType::DESTROY);
}

void Enemy::Counter(PlayerPair& pair) {
    // A change of state would begin its wait before the tree anew.
    if (currentGameX == WaitColumn && !IsSearchArea(pair) && !IsSearchAttackArea(pair))
        return engine::LogDebug("Out Search Area: PairId=" + std::to_string(pair.PairId));
    // Of pairs that strike in the same frame, one from another line must not take the turn.
    const auto* counter = dynamic_cast<const EnemyCounterState*>(Fsm.CurrentState().get());
    // A counter that isn't due yet is replaced, so the pair that struck last becomes its target.
    if (!counter || !counter->IsDue(*this))
        Fsm.ChangeState(std::make_shared<EnemyCounterState>(pair));
}

// --- Skills, poison and healing

void Enemy::WasAttackedActiveSkill(PlayerChara* playerChara, int damage, Compatibility compati, int skillId) {
    if (Controller().IsCleared() || IsDead() || currentHp < 1)
        return;
    if (!playerChara || !playerChara->Pair)
        return engine::LogWarning("WasAttackedActiveSkill: Attack Player Sender is Salfe");

    AbilityCheck(PassiveTrigerType::WAS_ATTTACK_SKILL);
    SufferSkill(*playerChara, IsStunned() ? ToInt(damage * StunnedRate) : damage, compati);
    // ExpHandOver only returns a function. For a survivor it is called at once; for a dead enemy
    // it goes to DeadSet, to run when the last orb has arrived.
    if (currentHp >= 1)
        return ExpHandOver(playerChara, EnemySendAliveStatus::ALIVE, EXP_GET_DELAY)();

    // Recorded before DeadSet starts the death, so that whatever follows from it finds the right
    // character and skill.
    LastActiveSkillActivator = LastAttackChara = playerChara;
    LastActiveSkillId = skillId;
    if (currentGameX <= WaitColumn)
        LastActiveSkillIsCritical = IsStunned();
    DeadSet(playerChara, ExpHandOver(playerChara, EnemySendAliveStatus::DEAD, 0));
}

void Enemy::SufferSkill(PlayerChara& attacker, int damage, Compatibility compati) {
    if (Controller().IsEnemyInvincible)
        return view->Damage(damage, compati, false);
    PlayerPair& pair = *attacker.Pair;
    const bool escaped = SkillPart::CheckEscape(StatusMgr.get());
    // An escaped skill still goes through the drains, the log and the HP check, but with 0.
    const int dealt = escaped ? 0 : damage;
    LoseHp(dealt);
    pair.PairAttackHpDrainCheck(*this, dealt, true);
    DamageHpDrainCheck(&attacker, dealt, true);
    BattleLogController::SkillDamage(pair.PairId, dealt);
    AddHate(pair.PairId, dealt);
    AbilityCheck(PassiveTrigerType::HP_PAR);
    if (escaped)
        view->Miss();
    else
        view->Damage(damage, compati, false);
}

void Enemy::SkillDirectDamage(int damage, int minHp, bool abilityCheck, bool isUserSame) {
    // With 100 HP and a minHp of 30, a damage of 90 is cut to 70. An enemy already at 30 or below
    // yields 0 or less and is left alone by the next check.
    if (minHp > 0)
        damage = std::min(damage, std::max(currentHp, 0) - minHp);
    if (damage <= 0)
        return;
    // Its user can't escape a skill that it aims at itself.
    const bool escaped = !isUserSame && SkillPart::CheckEscape(StatusMgr.get());
    if (!escaped)
        LoseHp(damage);
    if (abilityCheck)
        AbilityCheck(PassiveTrigerType::HP_PAR);
    if (escaped)
        view->Miss();
    else
        view->ShowDamageCounter(damage);
    // Without a character, as nobody is to be credited with this.
    DeadCheck(nullptr, false);
}

void Enemy::DirectDamage(int damage, bool isAlive, bool abilityCheck, bool isDeadlyPoison) {
    if (IsDead() || currentHp < 1)
        return;
    // Of 50 HP, a poison of 80 takes 49. A deadly one skips this cap and may kill.
    if (isAlive && !isDeadlyPoison)
        damage = std::min(damage, currentHp - 1);
    LoseHp(damage);
    if (abilityCheck)
        AbilityCheck(PassiveTrigerType::HP_PAR);
    view->Damage(damage, Compatibility::NORMAL, false);
    if (currentHp < 1)
        Die();
}

// Subtracts as a double so that huge damage can't overflow. HP may fall below 0, which is why the
// callers test for less than 1 and not for 0.
void Enemy::LoseHp(int damage) {
    currentHp = ToInt(static_cast<double>(currentHp) - damage);
}

void Enemy::Heal(int heal) {
    if (IsDead())
        return;
    // 64 bits wide, because HP far below 0 would make the difference overflow an int. With 900 of
    // 1000 HP, a heal of 300 gives 100; at full HP nothing is shown.
    const int64_t most = CalHpMax();
    heal = static_cast<int>(std::min<int64_t>(heal, most - currentHp));
    if (heal <= 0)
        return;
    currentHp += heal;
    view->Heal(heal);
}

void Enemy::AttackHpDrainCheck(PlayerChara* playerChara, int damage, bool isSkill) {
    if (!playerChara)
        return;
    float rate = 0;
    for (const auto& part : StatusMgr->GetAilmentStatusSkillPartInfo(AilmentType::ATTACK_HP_DRAIN))
        if (Drains(*part, isSkill) && part->MatchesAttribute(playerChara->attributeType()))
            rate += part->attack;
    // Rounded down after the rates are summed: 0.05 of 30 damage heals 1, and 0.05 of 10 heals
    // nothing.
    if (const int heal = ToInt(std::floor(rate * damage)); heal > 0)
        Heal(heal);
}

// Stricter than AttackHpDrainCheck: the attacker's attack type must match as well, and an enemy
// without HP gets nothing.
void Enemy::DamageHpDrainCheck(PlayerChara* playerChara, int damage, bool isSkill) {
    if (!playerChara || currentHp < 1)
        return;
    float rate = 0;
    for (const auto& part : StatusMgr->GetAilmentStatusSkillPartInfo(AilmentType::DAMAGE_HP_DRAIN))
        if (Drains(*part, isSkill) && MatchesAttacker(*part, *playerChara))
            rate += part->attack;
    if (const int heal = ToInt(std::floor(rate * damage)); heal > 0)
        Heal(heal);
}

// --- Hate

void Enemy::AddHate(int pairId, int damage) {
    playerHate[pairId] += damage;
}

int Enemy::GetHatePairId() {
    // Before anybody has earned hate, one living pair is drawn and given a single point. That
    // makes the choice last over later calls until real damage outweighs it.
    if (playerHate.empty()) {
        auto living = Players().AllPairs();
        std::erase_if(living, [](const auto& pair) { return pair->IsDead(); });
        if (!living.empty())
            AddHate(living[Random::Range(0, static_cast<int>(living.size()))]->PairId, 1);
    }
    int hated = -1;
    int64_t most = 0;
    for (const auto& [pairId, hate] : playerHate) {
        const PlayerPair* pair = Players().FindPair(pairId);
        // The dead keep their hate but are passed over. On a tie, the pair that comes first in the
        // map stays.
        if (pair && !pair->IsDead() && hate > most) {
            hated = pairId;
            most = hate;
        }
    }
    return hated;
}

void Enemy::AddSkillPoint(float diff, int pairId) {
    // The callback holds a Ref and not a bare pointer, since the enemy may be gone when it runs.
    Drops::ViewDropExpPoint(
        diff, DropExpType::SP, pairId, Position(),
        [self = engine::Ref<Enemy>(this), diff] { BattleUtil::AddSkillPoint(self.get(), diff); });
}

// --- Striking back

float Enemy::Attack(PlayerChara* chara) {
    // With a last attack at 10, an interval of 3 and the time at 12, it returns 1 and does
    // nothing. A result of 0 or less says that the time had come, even if nobody was found to
    // strike.
    const float left = lastAttackTime + attackInterval - Now();
    if (left > 0)
        return left;
    if (const PlayerPair* pair = chara ? nullptr : SearchPlayer()) {
        // The one at the back is chosen half of the time, if there is one.
        const bool atBack = pair->charaBack && Random::Range(0.0f, 1.0f) >= 0.5f;
        chara = (atBack ? pair->charaBack : pair->charaFront).get();
    }
    if (chara)
        CounterAttack(*chara);
    return left;
}

void Enemy::CounterAttack(PlayerChara& target) {
    // The leader gives the order for the whole cell; if the others did so too, the volley would be
    // sent several times.
    if (GroupNo > 0)
        return;
    float delay = ENEMY_COUNTER_DEFAULT_DELAY;
    for (const auto& enemy : Enemies().InCell(targetGameX, targetGameY)) {
        if (enemy->IsDead())
            continue;
        enemy->SendCounterTo(target, delay);
        delay += CounterStep;
    }
    // Three living enemies strike after 0.8, 1.0 and 1.2 seconds, and the next interval counts
    // from 1.4, past the last of them.
    lastAttackTime = Now() + delay;
}

void Enemy::SendCounterTo(PlayerChara& target, float delay) {
    const int extra = TakeExtraHits();
    // Runs once even without extra hits. Two extra ones make three telegrams, spaced by
    // MultistageAttackDelay.
    for (int stage = 0; stage <= extra; ++stage)
        MessageDispatcher::SendMessage(this, &target, TelegramType::PlayerCharaWasCountered, {.enemy = this},
                                       delay + stage * MultistageAttackDelay);
}

void Enemy::AttackWait(PlayerChara& target) {
    if (!target.isFront())
        return;
    constexpr size_t Most = BattleConstants::CHAIN_COUNT_PER_LINE;
    std::vector<Enemy*> strikers{this};
    while (strikers.size() < Most && strikers.back()->chainParent)
        strikers.push_back(strikers.back()->chainParent.get());
    while (strikers.size() < Most && strikers.back()->chainChild)
        strikers.push_back(strikers.back()->chainChild.get());

    // Strikers of a chain follow at 0.8, 1.6 and 2.4 seconds, wider apart than those of one cell
    // in CounterAttack.
    float delay = ENEMY_COUNTER_DEFAULT_DELAY;
    for (Enemy* striker : strikers) {
        striker->SendCounterTo(target, delay);
        delay += ENEMY_COUNTER_ADDITIONAL_DELAY;
    }
}

}  // namespace Battle
