/*
 * Trades experience for levels and makes the pair grow. LevelUpCheck takes the price and raises
 * the next one at once, while LevelUp follows later by message, so LevelUpCost can run ahead of
 * BattleLevel. ExpToKeep reads that lead to give back what was paid, and RestoreLevel moves both
 * together without spending Exp.
 */
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleLogController.h"
#include "battle/views/IPlayerPairView.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

namespace Battle {

using N7::Data::ToInt;

namespace {

constexpr float LevelUpDelay = 0.5f;
constexpr float HpGrowth = 1.1f;

int NextCost(int cost) {
    return ToInt(static_cast<float>(cost) * 1.5f);
}

}  // namespace

void PlayerPair::LevelUpCheck(bool sendMessage) {
    if (BattleLevel >= MaxLevel || Exp < LevelUpCost)
        return;
    // 260 Exp at a cost of 100 leaves 160 against a new cost of 150: enough again, but that level
    // waits for the next call.
    Exp -= LevelUpCost;
    LevelUpCost = NextCost(LevelUpCost);
    if (sendMessage)
        MessageDispatcher::SendMessage(this, this, TelegramType::PlayerPairLevelUp, {}, LevelUpDelay);
}

void PlayerPair::LevelUp(bool showEffect, bool checkLevelUpSkill) {
    if (BattleLevel >= MaxLevel) {
        engine::LogWarning("Over LevelUp");
        return;
    }
    Grow();
    if (checkLevelUpSkill) {  // else it had this level before
        BattleLogController::RankUp(PairId);
        for (const auto& chara : Charas()) {
            chara->AbilityCheck(PassiveTrigerType::LEVELUP);
            chara->AbilityCheck(PassiveTrigerType::REACH_TARGET_LEVEL, static_cast<float>(BattleLevel));
        }
        for (const auto& chara : PlayerManager::Instance()->AllCharas())
            chara->AbilityCheck(PassiveTrigerType::ALL_LV_OVER);
        PairAbilityCheck(PassiveTrigerType::HP_PAR);  // it has gained HP
    }

    if (showEffect) {
        BattleUtil::PlaySoundRx("battle_se_033");
        view->LevelUp();
    }
    TellCharas(showEffect ? TelegramType::PlayerCharaLevelUp : TelegramType::PlayerCharaLevelUpNoVoice);
}

void PlayerPair::Grow() {
    const int before = MaxHp();
    for (const auto& chara : Charas())
        chara->baseStatus.maxHp = std::trunc(static_cast<float>(chara->maxHp()) * HpGrowth);
    // Must follow the raised maximum, which caps it. Damage already taken stays: 400 of 1000
    // becomes 500 of 1100.
    AddHp(std::max(MaxHp() - before, 0));
    ++BattleLevel;
}

int PlayerPair::ExpToKeep() const {
    int exp = Exp;
    int cost = SetUp().levelUpCost;
    // Walks the prices from the first level up to the present cost and adds back those from
    // BattleLevel on. At level 1 with cost 225 and 10 Exp, the paid 100 and 150 make it 260.
    for (int level = 1; cost < LevelUpCost; ++level, cost = NextCost(cost))
        if (level >= BattleLevel)
            exp += cost;
    return exp;
}

void PlayerPair::RestoreLevel(int level, int exp) {
    while (BattleLevel < std::min(level, MaxLevel)) {
        LevelUpCost = NextCost(LevelUpCost);
        LevelUp(false, false);
    }
    Exp = exp;
}

}  // namespace Battle
