/*
 * Turns what a pair earns into experience, and experience into levels. A gain goes through
 * GainExp, which works out the amount, adds it to Exp and lets LevelUpCheck pay for a level. The
 * paid level comes back half a second later as a PlayerPairLevelUp message to the same pair, and
 * RiseInLevel then carries it out. A pair that has died meanwhile refuses that message, so paying
 * and rising are two separate moments.
 */
#include "battle/pairs/PlayerPairGlobalState.h"

#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IPlayerPairView.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

namespace Battle {

using N7::Data::ToInt;

namespace {

constexpr float SkillPointsPerLevel = 5;

// Adding in double keeps two large ints from overflowing before ToInt brings the sum back.
int Sum(int a, int b) {
    return ToInt(static_cast<double>(a) + b);
}

// The boost comes on top of the gain, so 0.5 on 100 gives 150. The front character alone decides
// it.
int Boosted(const PlayerPair& pair, int gain) {
    const float boost = pair.charaFront->GetExpBoostAbilityCheck();
    return boost > 0 ? Sum(gain, ToInt(boost * static_cast<float>(gain))) : gain;
}

// The ability is taken off the factor before multiplying: factor 3 less 0.5 on 11 points gives
// 27.5, floored to 27. The factor stops at 0, so a gain can't turn into a loss.
int Reduced(const PlayerPair& pair, float factor, float exp) {
    return ToInt(std::floor(std::max(factor - pair.charaFront->GetExpAbilityCheck(), 0.0f) * exp));
}

float AttributeFactor(const PlayerPair& pair, AttributeType enemyAttribute) {
    const auto compati = BattleUtil::GetAttackCompatibility(enemyAttribute, pair.AttributeType);
    return compati == AttackCompatibitityType::GOOD ? 3 : 1;
}

int HitExp(const PlayerPair& pair, const ExtraMessage& hit) {
    return Boosted(pair,
                   ToInt(double{AttributeFactor(pair, hit.enemyAttributeType)} * hit.enemyExpPerAttack));
}

int KillExp(PlayerPair& pair, const ExtraMessage& kill) {
    float factor = 0;
    for (const auto& part : pair.PartsAgainst(AilmentType::SPECIFC_DESTROY_EXP_GET, kill.enemyAttributeType))
        factor += part->attack;
    // Shares and attribute factor are added, not multiplied: a share of 0.5 with a good match
    // makes 3.5.
    factor += AttributeFactor(pair, kill.enemyAttributeType);
    const int gain = Boosted(pair, Reduced(pair, factor, static_cast<float>(kill.enemyExp)));

    // Taking the entry out of the map means that its bonus is paid once.
    const auto bonus = pair.ActiveSkillKillingDic.extract(kill.enemyId);
    if (!bonus)
        return gain;
    // A half goes to the even neighbour.
    return Sum(gain, ToInt(std::nearbyint(bonus.mapped() * static_cast<float>(gain))));
}

int ItemExp(const PlayerPair& pair, const ExtraMessage& item) {
    engine::LogDebug("Get Exp Item");
    return Boosted(pair, Reduced(pair, 1, item.AddValue));
}

void GainExp(PlayerPair& pair, const ExtraMessage& source) {
    const bool isItem = !source.enemy && source.enemyAlive == EnemySendAliveStatus::NONE;
    const bool isKill = source.enemyAlive == EnemySendAliveStatus::DEAD;
    const int gain = isItem ? ItemExp(pair, source) : isKill ? KillExp(pair, source) : HitExp(pair, source);
    pair.Exp = Sum(pair.Exp, gain);
    MessageDispatcher::SendMessage(&pair, BattleMainSceneController::GameController(),
                                   TelegramType::PlayerPairGetExp, {.enemyExp = gain});
    if (isItem || isKill)
        pair.view->ExpGet();
    // Comes last, since it spends the Exp that was just added.
    pair.LevelUpCheck(true);
}

void RiseInLevel(PlayerPair& pair) {
    constexpr auto hindrance = AilmentType::ACTIVE_SKILL_EXP_DOWN;
    // The ailment's value is the share that remains: 0.4 leaves 2 of the 5 points.
    const float share = pair.Has(hindrance) ? pair.StatusMgr->GetAilmentStatus(hindrance) : 1;
    pair.AddSkillPointAndAnime(share * SkillPointsPerLevel);
    pair.LevelUp(true, true);
}

// What the pair had gathered towards its next level is lost.
void ForceLevels(PlayerPair& pair, int levels) {
    engine::LogDebug("スキルで昇段");
    for (int i = 0; i < std::min(levels, PlayerPair::MaxLevel); ++i) {
        // With Exp at the exact cost, paying leaves 0 and the next round meets the raised cost.
        // BattleLevel stands still meanwhile, as the levels arrive later by message.
        pair.Exp = pair.LevelUpCost;
        pair.LevelUpCheck(true);
    }
}

}  // namespace

bool PlayerPairGlobalState::OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) {
    switch (telegram.msgType) {
        case TelegramType::PlayerPairReady:
            pair.Fsm.ChangeState(std::make_shared<PlayerPairReadyState>());
            return true;
        case TelegramType::PlayerPairExpGet:
            if (pair.IsDead())
                return false;
            GainExp(pair, telegram.extraMsg);
            return true;
        case TelegramType::PlayerPairLevelUp:
            if (pair.IsDead())
                return false;
            RiseInLevel(pair);
            return true;
        case TelegramType::PlayerPairSkillLevelUp:
            ForceLevels(pair, ToInt(telegram.extraMsg.AddValue));
            return true;
        default:
            return false;
    }
}

}  // namespace Battle
