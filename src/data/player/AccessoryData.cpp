/*
 * Sets up an accessory at level 1 from its master row and answers later questions by looking that
 * row up again. The lookups go through `master_id`, so it has to be set before they are used.
 */
#include "data/player/AccessoryData.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Data {

AccessoryData::AccessoryData(int64_t id, int64_t masterId) : id(id) {
    Setparams(masterId);
}

void AccessoryData::Setparams(int64_t masterId) {
    master_id = masterId;
    // Reads `master_id`, so the assignment above has to come first.
    const auto master = MasterData();
    level = support_skill_level = 1;
    hit_point = master->min_hit_point;
    attack = master->min_attack;
    cost = master->min_cost;
    next_quantity = 0;
    // A level row holds the price of reaching its level, so level 1 looks at row 2 of its rarity.
    // Without such a row the 0 stays, and IsLevelMax() then reports true.
    for (const auto& row : MasterDataStore::GetAccessoryLevelData())
        if (row->rarity == static_cast<int32_t>(master->rarity) && row->level == 2) {
            next_quantity = row->need_amount;
            break;
        }
}

Row<MasterAccessoryData> AccessoryData::MasterData() const {
    return MasterDataStore::GetAccessoryData(master_id);
}

Row<MasterPassiveSkillData> AccessoryData::MasterSkillData() const {
    return MasterDataStore::GetPassiveSkillData(MasterData()->skill_id);
}

bool AccessoryData::IsLevelMax() const {
    return next_quantity == 0 || level >= MasterData()->max_level;
}

std::string AccessoryData::ToString() const {
    return Format("[AccessoryData: quantity={0}, next_quantity={1}]", quantity, next_quantity);
}

}  // namespace N7::Data
