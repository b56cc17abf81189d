#pragma once

#include "data/api/Shop.h"
#include "server/Calls.h"
#include "server/Item.h"

namespace server {

constexpr Item StaminaPrice{ItemCategory::BillingPoint, 0, 10};
constexpr Item WeekdayStaminaPrice{ItemCategory::BillingPoint, 0, 10};
constexpr Item CapacityPrice{ItemCategory::BillingPoint, 0, 20};

// Those that the player's rank may buy.
N7::Entities::BillingPointShopEntity::ShopPackageItemData PackagesOnSale(Call& call);

}  // namespace server
