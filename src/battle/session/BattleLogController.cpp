/*
 * Gathers the figures of a battle into the session's log, which a snapshot of a lost battle
 * carries along. During the fight the calls count up or raise a maximum, while card ids,
 * statistics, time and speed are filled in by CreatePairLog. InitLogData empties the whole log, so
 * it has to come before the first count.
 */
#include "battle/session/BattleLogController.h"

#include <algorithm>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"

using namespace N7::Data;

namespace Battle {
namespace {

// at() throws for a pair id outside the log, so a wrong id doesn't write elsewhere.
PairLog& LogOf(int pairId) {
    return BattlePrepareController::battleLog().pairLog.at(pairId);
}

void KeepHighest(int32_t& highest, int damage) {
    highest = std::max(highest, damage);
}

// One index serves charas, charaInfos and cardsLog, so all three must keep the same order within
// the pair.
void NoteStats(const PlayerPair& pair) {
    const auto charas = pair.Charas();
    for (size_t place = 0; place < charas.size(); ++place) {
        CardLog& log = LogOf(pair.PairId).cardsLog.at(place);
        log.cardMasterId = pair.charaInfos.at(place).base_info.master_id;
        log.attack = charas[place]->CalAttack();
        log.cri = charas[place]->CalCritical();
        log.speed = charas[place]->CalMoovSpeed();
    }
}

// Deck orders count from 1, pair ids from 0: with four logs, order 1 goes to log 0 and order 4 to
// log 3, while 0 and 5 are skipped. Without an active skill the pair's skill fields stay as they
// are.
void NoteCard(const BattleCardData& card) {
    if (card.order < 1 || card.order > std::ssize(BattlePrepareController::battleLog().pairLog))
        return;
    PairLog& log = LogOf(card.order - 1);
    log.cardsLog[0].cardId = card.id;
    if (!card.active_skill)
        return;
    log.skillId = card.active_skill->id;
    log.skillLv = card.active_skill->level;
}

}  // namespace

void BattleLogController::InitLogData() {
    BattlePrepareController::battleLog() = {};
}

void BattleLogController::UseSkill(int pairId) {
    ++LogOf(pairId).skillCount;
}

void BattleLogController::RankUp(int pairId) {
    ++LogOf(pairId).rankUpCount;
}

void BattleLogController::SkillDamage(int pairId, int damage) {
    KeepHighest(LogOf(pairId).maxSkillDamage, damage);
}

void BattleLogController::Damage(int pairId, bool isFront, int damage) {
    KeepHighest(LogOf(pairId).cardsLog[isFront ? 0 : 1].maxDamage, damage);
}

void BattleLogController::TakeDamage(int pairId, int damage) {
    KeepHighest(LogOf(pairId).cardsLog[0].maxTakeDamage, damage);
}

void BattleLogController::CreatePairLog() {
    BattleLog& log = BattlePrepareController::battleLog();
    log.battleTime = GameTime::BattleWaveTime();
    log.battleSpeed = BattleMainSceneController::GAME_SPEED[BattleMainSceneController::SpeedSetting()];
    for (const auto& pair : PlayerManager::Instance()->AllPairs())
        NoteStats(*pair);
    for (const auto& card : BattlePrepareController::quest()->deck.cards)
        NoteCard(*card);
}

}  // namespace Battle
