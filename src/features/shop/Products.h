#pragma once

#include "app/ReactiveVariable.h"
#include "data/api/Shop.h"
#include "engine/draw/Sprite.h"

namespace N7::Shop {

// Tiles, popups and the shop's reply share these records: a purchase is counted in one place.
using Product = engine::Shared<Entities::ShopEntity::ShopItem>;
using Package = engine::Shared<Entities::BillingPointShopEntity::BillingPointShopItem>;

// Null, no picture and no name for a currency that the shop does not show.
ReactiveVariable<int32_t>* PurseOf(Data::ConsumptionResourceId currency);
engine::Sprite IconOf(Data::ConsumptionResourceId currency);
std::string NameOf(Data::ConsumptionResourceId currency);

bool IsPaidOnly(const Package& package);
bool IsSoldOut(const Package& package);
bool CanAfford(const Package& package, int paidPoint);
void ShowInfoPage(const Package& package);

}  // namespace N7::Shop
