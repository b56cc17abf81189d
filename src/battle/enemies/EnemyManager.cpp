/*
 * Keeps the battle's enemies by id behind one shared instance, which Initialize must set before
 * anything asks for it. Lookups tolerate ids that are no longer registered.
 */
#include "battle/enemies/EnemyManager.h"

#include "battle/enemies/Enemy.h"
#include "battle/field/BattleGridManager.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(EnemyManager)

namespace {
engine::Global<engine::Ref<EnemyManager>> instance;
}

EnemyManager* EnemyManager::Instance() {
    return instance->get();
}

void EnemyManager::Initialize() {
    *instance = this;
    // Empties the registry, so ids left from before cannot collide in Add.
    Enemys.clear();
}

void EnemyManager::Add(Enemy& enemy) {
    // Overwriting the entry would lose the enemy already held under this id, so a duplicate is
    // treated as a programming error.
    if (Enemys.contains(enemy.EnemyID()))
        throw std::logic_error("an enemy is registered twice");
    Enemys[enemy.EnemyID()] = &enemy;
}

bool EnemyManager::Remove(const Enemy& enemy) {
    return Enemys.erase(enemy.EnemyID());
}

Enemy* EnemyManager::Find(int enemyId) const {
    const auto entry = Enemys.find(enemyId);
    return entry == Enemys.end() ? nullptr : entry->second.get();
}

std::vector<engine::Ref<Enemy>> EnemyManager::All() const {
    std::vector<engine::Ref<Enemy>> all;
    for (const auto& [id, enemy] : Enemys)
        if (enemy)
            all.push_back(enemy);
    return all;
}

std::vector<engine::Ref<Enemy>> EnemyManager::InCell(int x, int y) const {
    std::vector<engine::Ref<Enemy>> crowd;
    // A cell outside the grid gives an empty list, and an id without a registered enemy is passed
    // over.
    if (const auto* cell = BattleGridManager::Instance()->GetPositionSet(x, y))
        for (const int id : cell->ExistEnemyId)
            if (Enemy* enemy = Find(id))
                crowd.emplace_back(enemy);
    return crowd;
}

}  // namespace Battle
