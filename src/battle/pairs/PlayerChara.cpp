/*
 * Turns a character's own numbers into the values used in battle: the Cal methods send each one
 * through the pair's status manager, then round it and keep it within limits. Level-ups rewrite
 * the numbers underneath, so both effects stack. The pair supplies whatever the two characters
 * share, such as level, attribute and buffs, and must be set before these are asked. A state
 * machine, started in Setup, drives behaviour and takes the messages.
 */
#include "battle/pairs/PlayerChara.h"

#include <limits>

#include "battle/field/AbilityZoneController.h"
#include "battle/field/PlayerCharaSearchAreaController.h"
#include "battle/field/SkillSearchAreaController.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerCharaStates.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/status/StatusManager.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

using N7::Data::ToInt;

COMPONENT(PlayerChara)

namespace {

constexpr float Largest = std::numeric_limits<float>::max();
constexpr int WholePair = 0;  // as an owner: buffs count whichever character they are meant for
// Each level divides the attack pace by about 1.08, as 1 / 1.08 = 0.9259259.
constexpr float Growth = 1.1f, PaceGrowth = 0.9259259f;

}  // namespace

void PlayerChara::Setup() {
    Fsm.ChangeState(std::make_shared<PlayerCharaStayState>());
    Fsm.GlobalState = std::make_shared<PlayerCharaGlobalState>();
}

void PlayerChara::Destroy() {
    // The node goes only if the registry reports that it removed the character.
    if (PlayerManager::Instance()->RemoveChara(*this))
        engine::Destroy(node);
}

void PlayerChara::GameUpdate() {
    Fsm.UpdateState();
    AbilityBattleTimeCheck();
}

bool PlayerChara::HandleMessage(const BattleObjectTelegram& telegram) {
    return Fsm.HandleMessage(telegram);
}

// The owner id decides whose buffs count: Id() for values that belong to this character alone,
// WholePair for those the pair shares.
float PlayerChara::Buffed(float base, BuffStatus status, int ownerId) const {
    return Pair->StatusMgr->Apply(base, status, attackType, ownerId, charaType, rarity);
}

int PlayerChara::CalMaxHP() const {
    return std::max(ToInt(Buffed(static_cast<float>(maxHp()), BuffStatus::MaxHp, WholePair)), 1);
}

int PlayerChara::CalAttack() const {
    return std::max(ToInt(Buffed(static_cast<float>(attack()), BuffStatus::Attack, Id())), 0);
}

int PlayerChara::CalDefense() const {
    // The partner may be missing and then adds 0. The buffs work on the sum: 30 and 20 are buffed
    // as 50.
    const auto& partner = isFront() ? Pair->charaBack : Pair->charaFront;
    const float both = static_cast<float>(defense()) + static_cast<float>(partner ? partner->defense() : 0);
    return std::max<int>(ToInt(Buffed(both, BuffStatus::Defense, WholePair)), BattleConstants::MIN_DEFENCE);
}

float PlayerChara::CalAttackPace() const {
    const float haste =
        Pair->StatusMgr->GetCoefAddStatus(BuffStatus::AttackPace, attackType, Id(), charaType, rarity);
    // More haste makes the value smaller: 2.0 with a haste of 0.25 gives 1.6. At -1 or below the
    // divisor would be zero or negative, so the slowest pace stands in.
    return haste > -1 ? std::clamp(attackPace() / (haste + 1), 0.0f, Largest) : Largest;
}

float PlayerChara::CalCritical() const {
    return std::clamp(Buffed(criticalRate(), BuffStatus::Critical, Id()), 0.0f, Largest);
}

float PlayerChara::CalMoovSpeed() const {
    return std::clamp(Buffed(moveSpeed(), BuffStatus::MoveSpeed, WholePair), 0.0f, Largest);
}

float PlayerChara::CalFooting() const {
    return std::clamp(Buffed(footing(), BuffStatus::Footing, WholePair), 0.0f, Largest);
}

float PlayerChara::GetExpAbilityCheck() const {
    engine::LogDebug("GetExpAbilityCheck");
    return Pair->StatusMgr->GetAilmentStatus(AilmentType::LEVEL_UP_EXP_DOWN);
}

float PlayerChara::GetExpBoostAbilityCheck() const {
    return Pair->StatusMgr->GetAilmentStatus(AilmentType::EXP_BOOST);
}

int PlayerChara::battleLevel() const {
    return Pair->BattleLevel;
}

AttributeType PlayerChara::attributeType() const {
    return Pair->AttributeType;
}

bool PlayerChara::isFront() const {
    return Pair->charaFront == this;
}

// The dead state counts only while the state machine is also locked against changes.
bool PlayerChara::IsDead() const {
    return Fsm.IsChangeLock() && Fsm.IsIn<PlayerCharaDeadState>();
}

bool PlayerChara::EnableActiveSkill() const {
    const auto& battle = *BattleMainSceneController::GameController();
    if (!activeSkill || battle.IsWaitStartEffect || GameTime::BattleTime() < ActiveSkillCoolEndTime)
        return false;
    if (Pair->Has(AilmentType::FORBID_ACTIVE_SKILL) || Pair->Has(AilmentType::STOP_ACTIVE_SKILL))
        return false;
    // The null test above must come first, as this reads the skill. A gauge that equals the cost
    // is enough.
    return activeSkill->info->cost <= battle.SkillPoint();
}

void PlayerChara::LevelUp(bool isVoice) {
    // Starts from the values without buffs. Attack loses its fraction at each level, so 105
    // becomes 115, not 115.5.
    baseStatus.attack = std::trunc(static_cast<float>(attack()) * Growth);
    baseStatus.moveSpeed = moveSpeed() * Growth;
    baseStatus.attackPace = attackPace() * PaceGrowth;
    if (isVoice)
        BattleUtil::PlayLoudCry(Voice("rising"));
}

std::string PlayerChara::Voice(std::string_view kind) const {
    // Pads to two digits: 7 gives "_07", 12 gives "_12".
    return std::string(kind) + (charaVoiceType < 10 ? "_0" : "_") + std::to_string(charaVoiceType);
}

}  // namespace Battle
