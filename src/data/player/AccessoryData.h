#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterAccessoryData;
struct MasterPassiveSkillData;

// An accessory that the player owns. Copies of it are the food of its next level.
struct AccessoryData {
    static constexpr int DEFAULT_POTENTIAL = 1;

    AccessoryData() = default;
    // New ones, as the tables describe them.
    explicit AccessoryData(int64_t masterId) : AccessoryData(-1, masterId) {}
    AccessoryData(int64_t id, int64_t masterId);
    void Setparams(int64_t masterId);

    int64_t id = 0, master_id = 0;
    int32_t level = 0;
    int32_t quantity = 0, next_quantity = 0;  // copies, and how many the next level takes; 0: there is none
    int32_t hit_point = 0, attack = 0, cost = 0, money = 0;
    int32_t support_skill_id = 0, support_skill_level = 0;

    int64_t ID() const { return id; }
    Row<MasterAccessoryData> MasterData() const;
    Row<MasterPassiveSkillData> MasterSkillData() const;
    bool IsLevelMax() const;
    bool CanEnhancement() const { return next_quantity != 0 && quantity >= next_quantity; }
    std::string ToString() const;

    RECORD(AccessoryData, id, master_id, level, quantity, next_quantity, hit_point, attack, cost, money,
           support_skill_id, support_skill_level)
};

}  // namespace N7::Data
