#pragma once

#include "engine/base/Math.h"

namespace Battle {

class BattleItem;

struct BattleItemCreator {
    // Near the place, and where pairs can walk. Null for an id that is no item.
    static BattleItem* Create(engine::Vec2 pos, int battleItemId);
    static const char* GetBattleItemTemplateName(int battleItemId);  // of its look; empty for no item
};

}  // namespace Battle
