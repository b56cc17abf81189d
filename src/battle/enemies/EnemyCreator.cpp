/*
 * Builds an enemy from the boss or the normal template under the field's node, places it, then
 * hands it its spawn data.
 */
#include "battle/enemies/EnemyCreator.h"

#include "battle/enemies/Enemy.h"
#include "battle/field/FieldManager.h"
#include "battle/kernel/BattleResource.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

Enemy& EnemyCreator::Create(EnemySpawn spawn) {
    const char* path =
        spawn.isBoss ? BattleResource::TEMPLATE_ENEMY_BOSS : BattleResource::TEMPLATE_ENEMY_NORMAL;
    engine::Node* field = FieldManager::Instance()->battleObjectsParent.get();
    const engine::Ref<Enemy> enemy = engine::Instantiate(engine::LoadTemplate(path), field).Get<Enemy>();
    enemy->SetPosition(spawn.pos);
    // Has to precede OnInstantiate: footing 5 and defence 20 are handed over as footing 20 and
    // defence 5.
    std::swap(spawn.scaling.footing_add, spawn.scaling.def_add);
    enemy->OnInstantiate(spawn);
    return *enemy;
}

}  // namespace Battle
