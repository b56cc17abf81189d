/*
 * Works out what a striking, healing or moving part does to each target and sends it out, mostly
 * as telegrams. Attack, Heal, Stan and both knockbacks reach their targets through Tell, which
 * picks the form of the news that fits; HpCost calls the targets directly. Attack filters with
 * CanBeStruck, gets its damage from BlowOn and repeats the blow at the delays from ExtraHits,
 * which LastBlowOf reads as well. The knockbacks share Push, which orders and filters the targets
 * line by line. No state is kept here between calls.
 */
#include "battle/skills/SkillHits.h"

#include <algorithm>
#include <cmath>

#include "battle/field/Columns.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/SkillUnits.h"
#include "battle/status/StatusManager.h"
#include "data/rules/Rounding.h"

using engine::Ref;
using N7::Data::ToInt;

namespace Battle::SkillHits {
namespace {

constexpr float FirstExtraHitDelay = 0.1f;
// Stan adds the part's bonus to this. SkillPartInfo.cpp has a constant of the same name with the
// value 4, so a change here does not reach that one.
constexpr float StunSeconds = 5;
constexpr int Lines = 3;

// The two forms of one piece of news. A pair gets it through its front character.
struct News {
    TelegramType forChara, forEnemy;
};
constexpr News Struck{TelegramType::PlayerCharaWasAttackedActiveSkill,
                      TelegramType::EnemyWasAttackedActiveSkill};
constexpr News Healed{TelegramType::PlayerCharaHeal, TelegramType::EnemyHeal};
constexpr News Stunned{TelegramType::PlayerCharaStan, TelegramType::EnemyStan};
constexpr News Pushed{TelegramType::PlayerCharaKnockbacked, TelegramType::EnemyKnockbacked};

void Tell(BattleObject& user, const Ref<BattleObject>& target, News news, const ExtraMessage& extra,
          float delay = 0) {
    if (const auto* pair = As<PlayerPair>(target))
        MessageDispatcher::SendMessage(&user, pair->charaFront, news.forChara, extra, delay);
    else
        MessageDispatcher::SendMessage(&user, target, As<Enemy>(target) ? news.forEnemy : news.forChara,
                                       extra, delay);
}

// The user must be a character or an enemy, for the cast to a reference throws std::bad_cast on
// anything else.
int AttackOf(BattleObject& user) {
    const auto* chara = As<PlayerChara>(&user);
    return chara ? chara->CalAttack() : dynamic_cast<Enemy&>(user).CalAttack();
}

// NORMAL scales the user's attack: 1.5 with an attack of 200 gives 300. FIX takes the part's
// number as it is. NOW depends on the target's HP, which is not known here, and ends at 0.
int ShareOfAttack(const SkillPartInfo& part, int userAttack) {
    switch (part.attackType) {
        case SkillAttackType::NORMAL:
            return ToInt(part.attack * static_cast<float>(userAttack));
        case SkillAttackType::FIX:
            return ToInt(part.attack);
        default:
            return 0;
    }
}

// With 0.25, a maximum of 400 and 200 HP left, NORMAL gives 100 and NOW gives 50.
int ShareOfHp(const SkillPartInfo& part, int maxHp, int currentHp) {
    switch (part.attackType) {
        case SkillAttackType::NORMAL:
            return ToInt(part.attack * static_cast<float>(maxHp));
        case SkillAttackType::FIX:
            return ToInt(part.attack);
        case SkillAttackType::NOW:
            return ToInt(part.attack * static_cast<float>(currentHp));
        default:
            return 0;
    }
}

// Each cut takes its share of what those before it have left.
int CutOf(const StatusManager& status, int damage, AttributeType attribute) {
    // For a damage of 100, two matching cuts of 0.5 add up to 50 and then 75, not 100. The lower
    // bound of 0 matters when defence has already made the damage negative: the sum turns negative
    // too, and subtracting it would add to the damage.
    float cut = 0;
    for (const auto& part : status.GetAilmentStatusSkillPartInfo(AilmentType::ACTIVE_SKILL_DAMAGE_CUT))
        if (part->MatchesAttribute(attribute))
            cut += (static_cast<float>(damage) - cut) * part->attack;
    return ToInt(std::floor(std::max(cut, 0.0f)));
}

// The target is an enemy, or a pair with a front character.
ExtraMessage BlowOn(const Ref<BattleObject>& target, const SkillPartInfo& part, int base) {
    const AttributeType attribute = AttributeOf(target);
    const auto compatibility = BattleUtil::GetAttackCompatibility(attribute, part.attributeType);
    float rate = BattleUtil::GetDamageRate(compatibility);
    // The bonus is added to the rate, not multiplied with it: a rate of 1.5 and a bonus of 0.5
    // make 2.
    if (part.addSpAttribute != AttributeType::NONE && part.addSpAttribute == attribute)
        rate += part.addSpValue;

    const auto* enemy = As<Enemy>(target);
    const double defense = enemy ? enemy->CalDefense() : PairOf(target)->charaFront->CalDefense();
    // The order counts: defence comes off first, then the cuts take their share of the rest, and
    // an enemy's resistance sees what remains. A rate of 1.5 on a base of 200 is 300; a defence of
    // 50 leaves 250, and a cut of 0.2 leaves 200.
    int damage = ToInt(ToInt(rate * static_cast<float>(base)) - defense);
    damage = ToInt(static_cast<double>(damage) - CutOf(*StatusOf(target), damage, part.attributeType));
    if (enemy)
        damage = enemy->AttrResistData.ResistDamage(damage, part.attributeType);
    // Every blow does at least 1 damage, even when defence exceeds it.
    return {.FixedDamage = std::max(damage, 1),
            .SkillId = static_cast<int>(part.id),
            .FixedCompatibitity = compatibility};
}

// When they land after the first one.
std::vector<float> ExtraHits(const SkillPartInfo& part) {
    std::vector<float> delays;
    float delay = FirstExtraHitDelay;
    // The part's effectTime serves as the number of extra hits here, not as a duration. Each delay
    // is double the one before and counts from the first blow: 3 gives 0.1, 0.2 and 0.4 seconds.
    for (int count = ToInt(part.effectTime); count > 0; --count, delay *= 2)
        delays.push_back(delay);
    return delays;
}

// BlowOn reads the front character's defence, so a pair without one must be turned away here.
bool CanBeStruck(const Ref<BattleObject>& target, const SkillPartInfo& part) {
    if (const auto* pair = As<PlayerPair>(target))
        return pair->charaFront && AllowsRange(*pair, part.targetAttackType);
    return As<Enemy>(target);
}

// HEAL depends on the user's attack, any other type on the target's own HP. A target that is
// neither an enemy nor a pair gets 0.
int HealOn(const Ref<BattleObject>& target, const SkillPartInfo& part, int userAttack) {
    if (part.type == SkillPartType::HEAL)
        return ShareOfAttack(part, userAttack);
    if (const auto* enemy = As<Enemy>(target))
        return ShareOfHp(part, enemy->maxHp(), enemy->currentHp);
    const auto* pair = As<PlayerPair>(target);
    return pair ? ShareOfHp(part, pair->MaxHp(), pair->CurrentHp()) : 0;
}

// Pairs are pushed toward the tree, enemies away from it.
SkillTargets InPushingOrder(const SkillTargets& targets, int line) {
    SkillTargets inLine;
    for (const auto& target : targets) {
        const auto* pair = As<PlayerPair>(target);
        const auto* enemy = As<Enemy>(target);
        if ((pair && pair->currentGameY == line) || (enemy && enemy->targetGameY == line))
            inLine.push_back(target);
    }
    // Sorts by ascending key. Pairs use the negated column, so of two at 2 and 5 the one at 5
    // comes first; of two enemies bound for 4 and 7 the one bound for 4 does. The enemy branch
    // needs no null check because the filter above lets in only pairs and enemies.
    std::ranges::stable_sort(inLine, {}, [](const Ref<BattleObject>& target) {
        const auto* pair = As<PlayerPair>(target);
        return pair ? -pair->currentGameX : As<Enemy>(target)->targetGameX;
    });
    return inLine;
}

// Pairs can be pushed anywhere. An enemy has to stand in a fight column and have a chain number
// below 1.
bool CanBePushed(const Ref<BattleObject>& target) {
    const auto* enemy = As<Enemy>(target);
    if (!enemy)
        return As<PlayerPair>(target);
    return IsFightColumn(enemy->currentGameX) && enemy->chainNumber() < 1;
}

template <class Distance>
void Push(BattleObject& user, const SkillTargets& targets, Distance distanceOf) {
    for (int line = 0; line < Lines; ++line)
        for (const auto& target : InPushingOrder(targets, line))
            if (CanBePushed(target))
                Tell(user, target, Pushed, SignedBy(&user, distanceOf(target)));
}

}  // namespace

void Attack(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    // Taken once, so that all targets are struck from the same attack value.
    const int base = ShareOfAttack(part, AttackOf(user));
    for (const auto& target : targets) {
        if (!CanBeStruck(target, part))
            continue;
        const ExtraMessage blow = BlowOn(target, part, base);
        Tell(user, target, Struck, blow);
        // The extra hits carry the damage worked out for the first one. Whatever changes the
        // target's defence in between does not alter them.
        for (const float delay : ExtraHits(part))
            Tell(user, target, Struck, blow, delay);
    }
}

// Parts of 2 and 4 extra hits end at 0.2 and 0.8 seconds, so the answer is 0.8. Without an ATTACK
// part, or without extra hits, it is 0.
float LastBlowOf(SkillBatch batch) {
    float last = 0;
    for (const auto& part : batch)
        if (part->type == SkillPartType::ATTACK)
            for (const float delay : ExtraHits(*part))
                last = std::max(last, delay);
    return last;
}

void Heal(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    const int userAttack = AttackOf(user);
    for (const auto& target : targets)
        Tell(user, target, Healed, {.HealAmount = HealOn(target, part, userAttack)});
}

void HpCost(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    const bool byChara = As<PlayerChara>(&user), byEnemy = As<Enemy>(&user);
    for (const auto& target : targets) {
        if (auto* pair = As<PlayerPair>(target))
            pair->SkillDirectDamage(ShareOfHp(part, pair->MaxHp(), pair->CurrentHp()), part.hitMin, false,
                                    byChara);
        else if (auto* enemy = As<Enemy>(target)) {
            const int maxHp = enemy->CalHpMax();
            enemy->SkillDirectDamage(ShareOfHp(part, maxHp, enemy->currentHp), part.hitMin, false, byEnemy);
        }
    }
    // Only now, so that an ability which watches everybody's HP sees all of the loss.
    for (const auto& target : targets)
        CheckAbilities(target, PassiveTrigerType::HP_PAR);
}

void Stan(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    for (const auto& target : targets)
        Tell(user, target, Stunned, SignedBy(&user, StunSeconds + part.skillPlusAttack));
}

void LevelUp(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets) {
    for (const auto& target : targets)
        if (As<PlayerPair>(target))  // an enemy would refuse it for ever
            MessageDispatcher::SendMessage(&user, target, TelegramType::PlayerPairSkillLevelUp,
                                           {.AddValue = part.attack});
}

void Knockback(BattleObject& user, const SkillTargets& targets, int cells) {
    Push(user, targets, [&](const Ref<BattleObject>&) { return static_cast<float>(cells); });
}

// The level difference is held at 0 or above, so a stronger target still moves the basic distance.
// With 2 cells and a user of level 10, a target of level 7 is pushed 5 cells and one of level 12
// is pushed 2.
void RelativeKnockback(BattleObject& user, const SkillTargets& targets, int cells) {
    const int userLevel = LevelOf(&user);
    Push(user, targets, [&](const Ref<BattleObject>& target) {
        return static_cast<float>(cells) + static_cast<float>(std::max(userLevel - LevelOf(target), 0));
    });
}

}  // namespace Battle::SkillHits
