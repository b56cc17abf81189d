/*
 * Indexes the enemies of the current set-up, so that Find needs only the map. Reload must run
 * after the set-up has arrived; until its first success Find returns empty.
 */
#include "battle/pairs/EnemyCharaInfoAdapter.h"

#include <map>

#include "battle/session/BattlePrepareController.h"
#include "engine/base/Log.h"

namespace Battle {

namespace {

engine::Global<std::map<std::string, engine::Shared<N7::Data::EnemyData>>> dict;

}  // namespace

void EnemyCharaInfoAdapter::Reload() {
    const auto& quest = BattlePrepareController::quest();
    if (!quest || quest->enemies.empty())
        return;
    dict->clear();
    for (const auto& enemy : quest->enemies)
        if (enemy && !dict->emplace(enemy->id, enemy).second)
            engine::LogWarning("The set-up has this enemy twice: " + enemy->id);
}

engine::Shared<N7::Data::EnemyData> EnemyCharaInfoAdapter::Find(const std::string& pk) {
    const auto found = dict->find(pk);
    return found == dict->end() ? nullptr : found->second;
}

}  // namespace Battle
