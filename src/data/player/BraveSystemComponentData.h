#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterBraveSystemComponentData;

// A lesson as far as the player has come in it.
struct BraveSystemComponentData {
    static constexpr int64_t ReloadID = 301;

    int64_t id = 0, master_id = 0;
    int32_t level = 0, max_level = 0;

    int64_t ID() const { return id; }
    Row<MasterBraveSystemComponentData> MasterData() const;
    bool IsReload() const { return master_id == ReloadID; }
    RECORD(BraveSystemComponentData, id, master_id, level, max_level)
};

}  // namespace N7::Data
