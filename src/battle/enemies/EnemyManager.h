#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Battle {

class Enemy;

// The enemies on the field, in the order of their coming. The dead stay until they have faded.
class EnemyManager : public engine::Component {
public:
    static EnemyManager* Instance();  // null outside a battle
    void Initialize();

    void Add(Enemy& enemy);  // throws when it is there already
    bool Remove(const Enemy& enemy);
    Enemy* Find(int enemyId) const;  // null when it is gone
    // Copies, to walk while enemies come and go.
    std::vector<engine::Ref<Enemy>> All() const;
    std::vector<engine::Ref<Enemy>> InCell(int x, int y) const;

    engine::OrderedMap<int, engine::Ref<Enemy>> Enemys;
};

}  // namespace Battle
