/*
 * Ties an enemy's trigger areas to the lists of pairs it can reach. The controller hands the enemy
 * to the areas of each set and switches on those of its attack type; from then on List() names the
 * enemy's list to fill and Admit() the pair id to put there. Both kinds of area share Admit() and
 * differ in the list.
 */
#include "battle/field/EnemySearchAreaController.h"

#include "battle/enemies/Enemy.h"
#include "battle/field/FieldUnits.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/draw/SpriteRenderer.h"

namespace Battle {

COMPONENT(EnemySearchArea)
COMPONENT(EnemySearchAttackArea)
COMPONENT(EnemySearchAreaController)

void EnemySearchArea::Init(Enemy& owner) {
    enemy = &owner;
}

std::vector<int>* EnemySearchArea::List() {
    return enemy ? &enemy->TargetMovePlayerPairs : nullptr;
}

std::optional<int> EnemySearchArea::Admit(engine::Node& unit) const {
    const PlayerPair* pair = PairOf(unit);
    return pair ? std::optional(pair->PairId) : std::nullopt;
}

std::vector<int>* EnemySearchAttackArea::List() {
    return enemy ? &enemy->TargetAttackPlayerPairs : nullptr;
}

void EnemySearchAreaController::Init(int attackType, Enemy& enemy) {
    node->SetWorldPosition(enemy.node->WorldPosition());
    for (int type = 0; type < std::ssize(searcheAreas); ++type) {
        const EnemySearcheAreaSet& set = searcheAreas[type];
        set.Move->Init(enemy);
        // Type 0 switches on both areas of set 0; type 1 leaves set 0 dark and switches on the
        // attack area of set 1 alone.
        set.Move->node->SetActive(type == 0 && attackType == 0);
        set.Attack->Init(enemy);
        set.Attack->node->SetActive(type == attackType);
    }
}

void EnemySearchAreaController::Draw(bool drawn) {
    for (auto* picture : node->GetAllInChildren<engine::SpriteRenderer>(true))
        picture->SetEnabled(drawn);
}

}  // namespace Battle
