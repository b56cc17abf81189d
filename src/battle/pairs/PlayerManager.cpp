/*
 * Registers the pairs and characters on the field by id and answers questions about the whole
 * side. Pairs and characters enter during their set-up, and a pair leaves when it is destroyed.
 * How often passive skills fired is kept apart from the pairs, so removing a pair doesn't lose its
 * counts.
 */
#include "battle/pairs/PlayerManager.h"

#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerGlobalState.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IHudView.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(PlayerManager)

namespace {

constexpr float ButtonReach = 0.8f;

engine::Global<engine::Ref<PlayerManager>> instance;

// Passes over entries whose object is gone. The result is a list of its own, so the register may
// change while a caller walks through it.
template <class T>
std::vector<engine::Ref<T>> Living(const engine::OrderedMap<int, engine::Ref<T>>& registry) {
    std::vector<engine::Ref<T>> living;
    living.reserve(registry.size());
    for (const auto& [id, unit] : registry)
        if (unit)
            living.push_back(unit);
    return living;
}

}  // namespace

PlayerManager* PlayerManager::Instance() {
    return instance->get();
}

void PlayerManager::Initialize() {
    *instance = this;
    Pairs.clear();
    Charas.clear();
    // RemovePair leaves the counts alone, so a new battle has to clear them here.
    PairPassiveActiveCount.clear();
}

PlayerPair* PlayerManager::FindPair(int pairId) const {
    const auto found = Pairs.find(pairId);
    return found == Pairs.end() ? nullptr : found->second.get();
}

std::vector<engine::Ref<PlayerPair>> PlayerManager::AllPairs() const {
    return Living(Pairs);
}

std::vector<engine::Ref<PlayerChara>> PlayerManager::AllCharas() const {
    return Living(Charas);
}

void PlayerManager::AddPair(PlayerPair& pair) {
    engine::LogDebug("AddPair:PairId=" + std::to_string(pair.PairId));
    if (Pairs.contains(pair.PairId)) {
        engine::LogWarning("Add Pair Error:" + std::to_string(pair.PairId));
        return;
    }
    Pairs[pair.PairId] = &pair;
    // Keeps the counts that are there: a skill that fired twice before its pair fell still stands
    // at 2 when the pair comes back under the same id.
    PairPassiveActiveCount.try_emplace(pair.PairId);
}

// Compares the object and not just the id, so an old pair can't take out the one that came back in
// its place. A second call gives false, which PlayerPair::Destroy relies on.
bool PlayerManager::RemovePair(const PlayerPair& pair) {
    return FindPair(pair.PairId) == &pair && Pairs.erase(pair.PairId);
}

void PlayerManager::AddChara(PlayerChara& chara) {
    // Unlike AddPair, this replaces an entry with the same id.
    Charas[chara.Id()] = &chara;
}

bool PlayerManager::RemoveChara(const PlayerChara& chara) {
    return Charas.erase(chara.Id());
}

void PlayerManager::AddPassiveActiveCount(int pairId, int64_t passiveSkillId) {
    const auto counts = PairPassiveActiveCount.find(pairId);
    if (counts == PairPassiveActiveCount.end()) {
        engine::LogWarning("No Pair");
        return;
    }
    // A skill that hasn't fired yet starts from 0 and so becomes 1.
    ++counts->second[passiveSkillId];
}

int PlayerManager::GetPassiveActiveCount(int pairId, int64_t passiveSkillId) const {
    const auto counts = PairPassiveActiveCount.find(pairId);
    if (counts == PairPassiveActiveCount.end()) {
        engine::LogWarning("No Pair");
        return 0;
    }
    const auto count = counts->second.find(passiveSkillId);
    return count == counts->second.end() ? 0 : count->second;
}

// A button that is touched directly counts as distance 0; otherwise the nearest centre closer than
// ButtonReach wins. With two at 0.5 and 0.3 it is the second, while one at exactly 0.8 is out of
// reach. Pairs without a special attack are passed over, even when they are nearer.
PlayerChara* PlayerManager::GetSkillButtonForTap(engine::Vec2 tap) const {
    const ISAButtonsView& buttons = BattleMainSceneController::GameController()->battleUI->SAButtonCtr();
    PlayerChara* nearest = nullptr;
    float shortest = ButtonReach;
    const int touched = buttons.ButtonAt(tap);
    for (const auto& [pairId, pair] : Pairs) {
        const float distance = pairId == touched ? 0 : (buttons.GetButtonPosition(pairId) - tap).Length();
        if (distance < shortest && pair->charaFront->activeSkill) {
            shortest = distance;
            nearest = pair->charaFront.get();
        }
    }
    return nearest;
}

// True when nobody is on the field and nobody waits.
bool PlayerManager::IsAllOverBattleLv(int level) const {
    for (const auto& [pairId, pair] : Pairs)
        if (pair->BattleLevel < level)
            return false;
    for (const auto& waiting : BattleMainSceneController::GameController()->GlobalState->rebornPairs)
        if (waiting.battleLevel < level)
            return false;
    return true;
}

// A share equal to par still passes: with 0.5, a pair at exactly half its HP counts as down.
// Fallen pairs are not asked, and an empty field gives true.
bool PlayerManager::IsAllHpParDown(float par) const {
    for (const auto& [pairId, pair] : Pairs)
        if (pair->HpRatio() > par)
            return false;
    return true;
}

}  // namespace Battle
