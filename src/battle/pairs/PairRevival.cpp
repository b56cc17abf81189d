/*
 * Brings fallen pairs back after a wait. Begin stores a record of the pair in the battle's
 * rebornPairs, Update measures its remaining time, and Revive takes the record out and builds a
 * new pair from it. Once the battle is cleared, no pair is added and none returns.
 */
#include "battle/pairs/PairRevival.h"

#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerCreator.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/RebornPlayerPair.h"
#include "battle/views/IHudView.h"
#include "engine/base/Time.h"

namespace Battle {

using namespace Surroundings;

namespace {

constexpr float FirstWait = 20, WaitPerDeath = 10;
constexpr float ShownWhileHeld = 99;
constexpr int MusicFade = 500;
constexpr int ReturnSortOrder = 500;

void PlayMusic(const std::optional<std::string>& cue) {
    if (cue)
        BattleUtil::PlayBgm(*cue, MusicFade);
}

// ALL_STOP holds everybody who waits, KIKI_STOP only those whose own record is marked.
bool IsHeld(const RebornPlayerPair& waiting, RebornStopType rule) {
    return rule == RebornStopType::ALL_STOP || (rule == RebornStopType::KIKI_STOP && waiting.rebornStop);
}

// What it had before its fall, whoever gave it. Some of that counts only for the character who cast it.
void GiveBack(const RebornPlayerPair& record, PlayerPair& pair) {
    for (const auto& buff : record.buffs) {
        // The new characters have new ids, so ownership is carried over by position: with old ids
        // 7 and 8, a buff owned by 8 goes to the second new character. This relies on both lists
        // having the same order. An owner from outside the pair is not found and stays as it is.
        const auto place = std::ranges::find(record.charaIds, buff.part->OwnerId) - record.charaIds.begin();
        if (place < std::ssize(record.charaIds))
            buff.part->OwnerId = pair.Charas()[place]->Id();
    }
    pair.StatusMgr->Inherit(record.buffs);
    // Health is filled after the buffs are back, with MaxHp read at that point.
    pair.SetCurrentHp(pair.MaxHp());
}

// A frame later the areas of its skills know who stands in them. What its abilities give for the whole battle
// lies on everybody already.
engine::Routine WakeAbilities(engine::Ref<PlayerPair> pair) {
    co_await engine::NextFrame();
    for (const auto& chara : pair->Charas()) {
        chara->AbilityCheck(PassiveTrigerType::ZONE);
        chara->AbilityCheck(PassiveTrigerType::BATTLE_AREA);
        chara->AbilityBattleTimeSet();
        chara->InitHpParSet();
    }
    pair->PairAbilityCheck(PassiveTrigerType::HP_PAR);
}

void Revive(GameControllerGlobalState& battle, size_t index) {
    // Moved out first, because the erasure destroys the element and the rest of the function still
    // needs its contents.
    const RebornPlayerPair record = std::move(battle.rebornPairs[index]);
    battle.rebornPairs.erase(battle.rebornPairs.begin() + index);
    // The music changes only when the last waiting pair returns.
    if (battle.rebornPairs.empty())
        PlayMusic(Controller().masterQuestData->battle_bgm_chance);

    PlayerPair* pair = PlayerCreator::CreatePlayerPair(record.charaInfos, LastColumn, record.gameY,
                                                       ReturnSortOrder, record.pairId, record.ownerId, true);
    // The old id keeps the pair's count of deaths going, since Begin looks it up by id.
    pair->id = record.id;
    pair->RestoreLevel(record.battleLevel, record.exp);
    GiveBack(record, *pair);
    pair->Start(WakeAbilities(pair));
    pair->ShowSkillReadiness();
}

void ShowWait(const RebornPlayerPair& waiting, float left, bool held) {
    // A held pair shows a full 99 instead of its real remainder. Otherwise the remainder is capped
    // at the whole wait.
    const float whole = held ? ShownWhileHeld : waiting.requireRebornTime;
    Controller().battleUI->SAButtonCtr().UpdateRespawnInfo(waiting.pairId,
                                                           held ? whole : std::min(left, whole), whole);
}

}  // namespace

void PairRevival::Begin(GameControllerGlobalState& battle, const PlayerPair& pair) {
    if (Controller().IsCleared())
        return;
    // The increment yields the count before this death, so the waits are 20, 30, 40 and so on.
    const int earlierDeaths = battle.DeadPlayerCharaCounts[pair.id]++;
    const float wait = FirstWait + WaitPerDeath * static_cast<float>(earlierDeaths);
    const bool costsTree = battle.rebournStop == RebornStopType::KIKI_STOP;
    if (costsTree)
        --battle.KikiHp;
    // KikiHp has already been lowered here: falling from 2 to 1 passes false, from 1 to 0 passes
    // true.
    battle.rebornPairs.push_back(RebornPlayerPair::Create(pair, wait, costsTree && battle.KikiHp < 1));
    PlayMusic(Controller().masterQuestData->battle_bgm_pinch);
}

void PairRevival::Update(GameControllerGlobalState& battle) {
    if (battle.rebornPairs.empty() || Controller().IsCleared())
        return;
    for (size_t index = 0; index < battle.rebornPairs.size(); ++index) {
        RebornPlayerPair& waiting = battle.rebornPairs[index];
        const bool held = IsHeld(waiting, battle.rebournStop);
        // Makes up for the battle time that passes during a hold. With a return due at 120 and the
        // clock at 110, 10 seconds are left; after 5 held seconds on both clocks, 120 - 115 + 5 is
        // still 10.
        if (held)
            waiting.stopTime += engine::Time::delta;
        const float left = waiting.rebornTime - GameTime::BattleTime() + waiting.stopTime;
        // Must leave the loop, as Revive erases the element that waiting refers to. So at most one
        // pair returns in a call, and the pairs behind it are looked at in the next.
        if (left < 0)
            return Revive(battle, index);
        ShowWait(waiting, left, held);
    }
}

}  // namespace Battle
