#pragma once

#include <optional>
#include <string>

#include "data/master/MasterEnumerations.h"

namespace server {

using N7::Data::ItemCategory;

// A number of anything that can be given or paid. As text, in tables and in the store: "Card:100010",
// "StaminaItem:1*3", "GameCoinPoint*500"; a list of them is separated by blanks.
struct Item {
    ItemCategory category = ItemCategory::None;  // None: nothing, which can be given and paid
    int64_t id = 0;                              // of its master row; coins and points need none
    int64_t quantity = 1;

    static Item Coins(int64_t amount) { return {ItemCategory::GameCoinPoint, 0, amount}; }
    // By a ConsumptionResourceId, as prices name them. Gacha tickets go by their own category and row.
    static Item Resource(int64_t resourceId, int64_t amount) {
        return {ItemCategory::ConsumptionResourceItem, resourceId, amount};
    }

    // The same thing under the one category and id by which players hold it.
    Item Plain() const;
    // Nothing when the tables don't have it.
    std::optional<std::string> Name() const;

    bool operator==(const Item&) const = default;
};

// Billing points that were bought: the only ones that pay for some products.
constexpr int64_t PaidPointResource = 2;

}  // namespace server

template <>
struct engine::TextForm<server::Item> {
    static std::string Write(const server::Item& item);
    static bool Read(server::Item& item, std::string_view text);
};
