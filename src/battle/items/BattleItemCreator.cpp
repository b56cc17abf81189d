/*
 * Puts a battle item on the field for an id: finds the id's look, instantiates the item template
 * under the field's object parent, scatters it near the wanted place, then initialises it and
 * hands node and look to the drop view. The id is checked before a node is made, so an unknown one
 * leaves nothing behind.
 */
#include "battle/items/BattleItemCreator.h"

#include <array>

#include "battle/field/FieldManager.h"
#include "battle/items/BattleItem.h"
#include "battle/items/Drops.h"
#include "battle/kernel/BattleResource.h"
#include "battle/views/IDropView.h"
#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Random;
using engine::Vec2;

namespace {

constexpr float ITEM_LEFT_BORDER = -6, ITEM_RIGHT_BORDER = 7.2f, ITEM_UP_BORDER = 1.9f,
                ITEM_DOWN_BORDER = -1.9f;
constexpr float CHECK_X = 0.4f, CHECK_Y = 1.4f;  // how the side borders lean

// A value outside comes back at random up to 0.4 inside the border it crossed, so strays do not
// line up on the edge.
float PullInside(float value, float least, float most) {
    if (value < least)
        return least + Random::Range(0.0f, 0.4f);
    if (value > most)
        return most - Random::Range(0.0f, 0.4f);
    return value;
}

Vec2 Scatter(Vec2 pos) {
    pos += {Random::Range(-0.6f, 0.6f), Random::Range(-0.2f, 0.2f)};
    // At y = 1.4 the lean is 0.4, so x may run from -5.6 to 7.6; at y = -1.4 from -6.4 to 6.8.
    const float lean = pos.y * (CHECK_X / CHECK_Y);
    return {PullInside(pos.x, lean + ITEM_LEFT_BORDER, lean + ITEM_RIGHT_BORDER),
            PullInside(pos.y, ITEM_DOWN_BORDER, ITEM_UP_BORDER)};
}

}  // namespace

BattleItem* BattleItemCreator::Create(Vec2 pos, int battleItemId) {
    const char* look = GetBattleItemTemplateName(battleItemId);
    if (!*look)
        return nullptr;
    const engine::Node& original = engine::LoadTemplate(BattleResource::TEMPLATE_BATTLE_ITEM);
    engine::Node& node = engine::Instantiate(original, FieldManager::Instance()->battleObjectsParent.get());
    const engine::Ref<BattleItem> item = node.Get<BattleItem>();
    item->SetPosition(Scatter(pos));
    item->OnInstantiate(battleItemId);
    Drops::View().ShowItem(node, look);
    return item.get();
}

const char* BattleItemCreator::GetBattleItemTemplateName(int battleItemId) {
    // In the order of BattleItem::Kind, whose values start at 1: id 1 takes the first entry, 7 the
    // last.
    static constexpr std::array Looks{
        "Effects/Prefabs/Battle_Common_Common_006", "Effects/Prefabs/Battle_Common_Common_007",
        "Effects/Prefabs/Battle_Common_Common_010", "Effects/Prefabs/Battle_Common_Common_011",
        "Effects/Prefabs/Battle_Common_Common_008", "Effects/Prefabs/Battle_Common_Common_009",
        "Effects/Prefabs/Battle_Common_Common_005"};
    return battleItemId >= 1 && battleItemId <= std::ssize(Looks) ? Looks[battleItemId - 1] : "";
}

}  // namespace Battle
