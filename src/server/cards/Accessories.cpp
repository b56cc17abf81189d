/*
 * Raises a charm by one level for copies of itself and coins, then gives brave coins. NextLevelOf
 * finds the step, Raise pays for it and sets the level, and FollowTables derives the charm's other
 * values from that level; other files call it too, so it must work for any charm at any level.
 */
#include "data/api/Cards.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "server/Items.h"
#include "server/cards/Charms.h"

// Spare copies and coins bring a charm to its next level.

using namespace N7::Data;
using N7::Entities::AccessoryEnhancementResultEntity;
using N7::Utils::LogicUtil;

namespace server {
namespace {

// What leads to the level after the charm's own; nothing at its last one.
Row<MasterAccessoryLevelData> NextLevelOf(const AccessoryData& accessory) {
    const auto master = accessory.MasterData();
    // A charm at level 3 looks for the row of its rarity with level 4. Without such a row the
    // answer is null, as at the last level.
    if (accessory.level < master->max_level)
        for (const auto& row : MasterDataStore::GetAccessoryLevelData())
            if (row->rarity == static_cast<int32_t>(master->rarity) && row->level == accessory.level + 1)
                return row;
    return nullptr;
}

void Raise(Call& call, AccessoryData& accessory) {
    const auto step = NextLevelOf(accessory);
    if (!step)
        throw Refusal(400, "A0120", "このお守りは、これ以上強化できません。");
    // Paid before the charm changes, so an exception here leaves it at its old level.
    Pay(call,
        {Item{ItemCategory::Accessory, accessory.master_id, step->need_amount}, Item::Coins(step->money)});
    accessory.level = step->level;
    FollowTables(accessory);
    // Reckoned after the rise. The reply reckons from the same charm, so a repeated call names the
    // same sum.
    Give(call, Item{ItemCategory::BraveCoin, 0, LogicUtil::GetBraveCoinByAccessoryEnhacement(accessory)});
    Did(call, Deed::EnhanceAccessory, 1, accessory.master_id);
}

// The call names the level to reach: one that comes again finds it reached, and gets the same answer.
Reply RaiseAccessory(Call& call) {
    const int32_t wanted = call.Read<AccessoryEnhancementResultEntity::Request>().accessory.level;
    const auto owned = call.player->accessories.find(call.Id());
    if (owned == call.player->accessories.end())
        throw Refusal(404, "A0120", "そのお守りは持っていません。");
    AccessoryData& accessory = owned->second;
    // For a charm at level 4, 5 raises it, 4 counts as a repeat and the rest is refused. Level 1
    // is no repeat, because no raise leads there.
    if (wanted == accessory.level + 1)
        Raise(call, accessory);
    else if (wanted != accessory.level || wanted == 1)
        throw Refusal(400, "A0120", "お守りのレベルが変わっています。\n画面を開きなおしてください。");
    return AccessoryEnhancementResultEntity{
        .accessory = engine::MakeShared<AccessoryData>(accessory),
        .brave_coin = LogicUtil::GetBraveCoinByAccessoryEnhacement(accessory)};
}

const Calls accessories{{"PUT /my/accessories/{id}", RaiseAccessory}};

}  // namespace

void FollowTables(AccessoryData& charm) {
    // The calculation starts from a fresh charm and not from the present values, so calling this
    // twice changes nothing more.
    const AccessoryData first(charm.id, charm.master_id);
    const AccessoryData now = LogicUtil::CalcAccessoryParamByLevel(charm.level, first);
    charm.hit_point = now.hit_point;
    charm.attack = now.attack;
    charm.cost = now.cost;
    charm.support_skill_id = static_cast<int32_t>(charm.MasterData()->skill_id);
    charm.support_skill_level = charm.level;
    const auto next = NextLevelOf(charm);
    charm.next_quantity = next ? next->need_amount : 0;
    charm.money = next ? next->money : 0;
}

}  // namespace server
