#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Battle {

class BattleItem;

// The items that lie on the field. They end with it.
class BattleItemManager : public engine::Component {
public:
    static BattleItemManager* Instance();  // null outside a battle
    void Initialize();

    void Add(BattleItem& item);
    bool Remove(const BattleItem& item);

    void OnDestroy() override;

    engine::OrderedMap<int, engine::Ref<BattleItem>> BattleItems;
};

}  // namespace Battle
