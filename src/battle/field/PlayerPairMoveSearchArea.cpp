/*
 * Collects the ids of the enemies a pair runs into and picks one by distance or by cell. The base
 * class fills enemys through Admit when a contact begins and strikes ids off on exit or
 * destruction; as OnAreaStay is empty here, an enemy refused on entering isn't asked about again
 * while it stays in touch. Only ids are kept, so both searches look the enemy up anew and skip an
 * id that finds nobody.
 */
#include "battle/field/PlayerPairMoveSearchArea.h"

#include <limits>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldUnits.h"
#include "battle/pairs/PlayerPair.h"

namespace Battle {

COMPONENT(PlayerPairMoveSearchArea)

void PlayerPairMoveSearchArea::Init(PlayerPair& playerPair) {
    pair = &playerPair;
}

std::optional<int> PlayerPairMoveSearchArea::Admit(engine::Node& unit) const {
    const Enemy* enemy = EnemyOf(unit);
    return enemy && IsFightColumn(enemy->currentGameX) ? std::optional(enemy->EnemyID()) : std::nullopt;
}

Enemy* PlayerPairMoveSearchArea::GetTargetEnemy() const {
    Enemy* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const int id : enemys) {
        Enemy* enemy = EnemyManager::Instance()->Find(id);
        if (!enemy)
            continue;
        // Strictly less, so of two equally near enemies the one listed first wins.
        if (const float distance = (enemy->Position() - pair->Position()).Length(); distance < least) {
            least = distance;
            nearest = enemy;
        }
    }
    return nearest;
}

Enemy* PlayerPairMoveSearchArea::GetTargetEnemy(int x, int y) const {
    for (const int id : enemys) {
        Enemy* enemy = EnemyManager::Instance()->Find(id);
        const auto* cell = enemy ? BattleGridManager::Instance()->GetEnemyPositionSet(id) : nullptr;
        if (cell && cell->PosX == x && enemy->Covers(y, cell->PosY))
            return enemy;
    }
    return nullptr;
}

bool PlayerPairMoveSearchArea::IsHitEnemy(const Enemy& enemy) const {
    return std::ranges::find(enemys, enemy.EnemyID()) != enemys.end();
}

}  // namespace Battle
