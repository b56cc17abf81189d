/*
 * Changes the HP that both characters share and shows the result on their views. Damage, healing
 * and drains first settle their amount and then go through AddHp to SetCurrentHp, which handles
 * the upper limit, invincibility and the low-HP blinking. Abilities that depend on HP are checked
 * after the change, so they see the new value.
 */
#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillPart.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IPlayerCharaView.h"
#include "data/rules/Rounding.h"
#include "engine/base/Time.h"
#include "ui/tutorial/TutorialRootController.h"

namespace Battle {

using N7::Data::ToInt;

namespace {

constexpr float PinchRatio = 0.3f;

// A drain says by its hitMax which hits it works on: 0 normal ones, 1 all, 2 skills.
bool WorksOn(const SkillPartInfo& drain, bool isSkill) {
    return isSkill ? drain.hitMax > 0 : drain.hitMax < 2;
}

}  // namespace

int PlayerPair::MaxHp() const {
    // Without a front character this gives 1, so that HpRatio has no zero to divide by.
    return charaFront ? charaFront->CalMaxHP() : 1;
}

float PlayerPair::HpRatio() const {
    return currentHp < 1 ? 0 : static_cast<float>(currentHp) / static_cast<float>(MaxHp());
}

void PlayerPair::SetCurrentHp(int hp) {
    const auto& controller = *BattleMainSceneController::GameController();
    // Invincibility freezes HP in both directions, so healing is held off too. No lower limit is
    // set here: HP may fall below 0, which HpRatio reads as 0.
    if (!controller.IsPlayerInvincible)
        currentHp = std::min(hp, MaxHp());
    if (!controller.IsCleared())
        ShowPinch();
}

void PlayerPair::AddHp(int64_t change) {
    SetCurrentHp(ToInt(static_cast<double>(currentHp + change)));
}

void PlayerPair::ShowPinch() {
    const bool inPinch = HpRatio() < PinchRatio;
    for (const auto& chara : Charas()) {
        if (inPinch)
            chara->view->StartPinchBlink();
        else
            chara->view->StopPinchBlink();
    }
}

int PlayerPair::SpareTutee(int damage) const {
    // With 50 HP left, a blow of 80 becomes 49.
    return damage >= currentHp && N7::Tutorial::TutorialRootController::Tutee() ? currentHp - 1 : damage;
}

void PlayerPair::PairDamage(int damage, bool isBothAnime, bool isAlive, bool abilityCheck,
                            bool isDeadlyPoison) {
    if (charaFront->IsDead())
        return;
    // Of 45 damage at 30 HP, 29 is taken. The inner max keeps a pair at 0 HP from getting -1
    // damage, which would heal it.
    if (isAlive && !isDeadlyPoison && damage >= currentHp)
        damage = std::max(currentHp, 1) - 1;
    damage = SpareTutee(damage);
    AddHp(-int64_t{damage});
    if (abilityCheck)
        PairAbilityCheck(PassiveTrigerType::HP_PAR);

    constexpr auto normal = AttackCompatibitityType::NORMAL;
    const bool atFront = isBothAnime || !charaBack || engine::Random::Range(0.0f, 1.0f) > 0.5f;
    (atFront ? charaFront : charaBack)->view->Damage(damage, normal, true, false, true);
    if (isBothAnime && charaBack)
        charaBack->view->Damage(damage, normal, true, false, false);
}

void PlayerPair::SkillDirectDamage(int damage, int minHP, bool abilityCheck, bool isUserSame) {
    if (currentHp < 1 && minHP > 0)
        return;
    // At 50 HP with minHP 20, damage of 40 shrinks to 30. If HP is already at or below minHP, the
    // result is 0 or less and the test below ends the call before it could heal.
    if (minHP > 0)
        damage = std::min(damage, currentHp - minHP);
    damage = SpareTutee(damage);
    if (damage <= 0)
        return;

    const bool escaped = !isUserSame && SkillPart::CheckEscape(StatusMgr.get());
    AddHp(escaped ? 0 : -damage);
    if (abilityCheck)
        PairAbilityCheck(PassiveTrigerType::HP_PAR);
    if (escaped)
        charaFront->view->Miss2();
    else
        charaFront->view->ShowDamageCounter(damage);
}

void PlayerPair::PairHeal(int amount) {
    if (charaFront->IsDead() || currentHp == MaxHp())
        return;
    AddHp(amount);
    PairAbilityCheck(PassiveTrigerType::HP_PAR);
    charaFront->view->Heal(amount);
}

void PlayerPair::PairAttackHpDrainCheck(const Enemy& enemy, int damage, bool isSkill) {
    Drain(AilmentType::ATTACK_HP_DRAIN, enemy, damage, isSkill);
}

void PlayerPair::PairDamageHpDrainCheck(const Enemy& enemy, int damage, bool isSkill) {
    // The pair's own IsDead counts 0 HP before the fall, so a deadly hit isn't undone by its own
    // drain.
    if (!IsDead())
        Drain(AilmentType::DAMAGE_HP_DRAIN, enemy, damage, isSkill);
}

void PlayerPair::Drain(AilmentType kind, const Enemy& enemy, int damage, bool isSkill) {
    float share = 0;
    for (const auto& part : PartsAgainst(kind, enemy.attributeType))
        if (WorksOn(*part, isSkill))
            share += part->attack;
    // The shares add up before rounding down: 0.1 and 0.15 of 90 damage give 22.
    const int amount = ToInt(std::floor(share * static_cast<float>(damage)));
    if (amount > 0)
        PairHeal(amount);
}

}  // namespace Battle
