/*
 * Keeps the lying items by object id, so adding one again only replaces its entry; Initialize
 * makes this manager the shared instance.
 */
#include "battle/items/BattleItemManager.h"

#include "battle/items/BattleItem.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(BattleItemManager)

namespace {
engine::Global<engine::Ref<BattleItemManager>> instance;
}

BattleItemManager* BattleItemManager::Instance() {
    return instance->get();
}

void BattleItemManager::Initialize() {
    *instance = this;
    BattleItems.clear();
}

void BattleItemManager::Add(BattleItem& item) {
    BattleItems[item.Id()] = &item;
}

bool BattleItemManager::Remove(const BattleItem& item) {
    return BattleItems.erase(item.Id());
}

void BattleItemManager::OnDestroy() {
    // The map is emptied first, so a Remove called during destruction cannot disturb this loop.
    for (const auto& [id, item] : std::exchange(BattleItems, {}))
        if (item)
            engine::Destroy(item->node);
}

}  // namespace Battle
