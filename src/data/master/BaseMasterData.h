#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/master/MasterEnumerations.h"
#include "engine/base/Members.h"
#include "engine/scene/Ref.h"

namespace N7::Data {

// A row of a loaded table, or nothing: using nothing throws. It stays valid when the tables are loaded again.
template <class T>
using Row = engine::Shared<const T>;
template <class T>
using Rows = std::vector<Row<T>>;

// One row of the game's fixed definitions. The columns of its table are its members, name by name. Loaded
// rows are shared by all screens and never change.
struct BaseMasterData {
    virtual ~BaseMasterData() = default;

    int64_t id = 0;

    int64_t ID() const { return id; }
    MEMBERS(BaseMasterData, void, id)
};

// A row of anything that can lie in a bag or a shop window.
struct MasterItemData : BaseMasterData {
    std::optional<std::string> name;
    int64_t image_id = 0;

    // Coins and points have no table, but are shown, given and counted like items.
    static Row<MasterItemData> Currency(ItemCategory category);

    MEMBERS(MasterItemData, BaseMasterData, name, image_id)
};

// Coins and up to three kinds of items that something uses up.
struct RecipeMasterData : BaseMasterData {
    int32_t cost = 0;
    int64_t resource_1_id = 0;
    int32_t resource_1_amount = 0;
    int64_t resource_2_id = 0;
    int32_t resource_2_amount = 0;
    int64_t resource_3_id = 0;
    int32_t resource_3_amount = 0;

    MEMBERS(RecipeMasterData, BaseMasterData, cost, resource_1_id, resource_1_amount, resource_2_id,
            resource_2_amount, resource_3_id, resource_3_amount)
};

// For showing: an absent text looks like an empty one.
const std::string& OrEmpty(const std::optional<std::string>& text);

}  // namespace N7::Data
