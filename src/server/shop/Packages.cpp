#include "server/Items.h"
#include "server/Table.h"
#include "server/Transaction.h"
#include "server/presents/Presents.h"
#include "server/shop/PremiumShop.h"
#include "server/shop/Stock.h"

// Packages cost premium points; their contents come to the present box.

using namespace N7::Entities;
using N7::Data::ConsumptionResourceId;

namespace server {
namespace {

struct PackageContents {
    int64_t id = 0;
    std::vector<Item> items;
    RECORD(PackageContents, id, items)
};
const Table<PackageContents> contents{"items/packages"};

struct PackageOffer {
    int64_t id = 0, package = 0;
    int32_t price = 0;
    bool paid_only = false;
    int32_t bundle = 1, limit = 0, days = 0, min_level = 0, max_level = 0;
    std::string description;
    RECORD(PackageOffer, id, package, price, paid_only, bundle, limit, days, min_level, max_level,
           description)

    ConsumptionResourceId Currency() const {
        return paid_only ? ConsumptionResourceId::DailyBillingPoint : ConsumptionResourceId::BillingPoint;
    }
    Item Price() const { return Item::Resource(static_cast<int64_t>(Currency()), price); }
    bool IsKnown() const {
        return std::ranges::all_of(contents.At(package).items,
                                   [](const Item& item) { return item.Name().has_value(); });
    }
    bool IsFor(const Player& player) const {
        const int32_t level = player.Level().level;
        return level >= min_level && (max_level == 0 || level <= max_level);
    }
    void Check() const {
        contents.At(package);
        if (price < 1 || bundle < 1 || limit % bundle != 0)
            throw engine::DataError("a package needs a price, and a limit of whole bundles");
    }
};
const Table<PackageOffer> offers{"shop/packages"};

using PackageOrder = PackageItemTransactionCreateEntity::Request;
using PackageOrders = Transaction<PackageOrder, "PackageItemTransactionCreateEntity::Request">;

Tally& TallyOf(Call& call, const PackageOffer& offer) {
    return call.player->Part<Purchases>().packages[offer.id];
}

BillingPointShopEntity::BillingPointShopItem Describe(Call& call, const PackageOffer& offer) {
    const SalePeriod sale(offer.days, call.now);
    BillingPointShopEntity::BillingPointShopItem product;
    product.id = offer.id;
    product.order = static_cast<int32_t>(offer.id);
    product.item_master_id = offer.package;
    product.item_category_id = ItemCategory::PackageItem;
    product.consumption_resource_id = offer.Currency();
    product.point_amount = offer.price;
    product.bundle = offer.bundle;
    product.purchased_quantity = TallyOf(call, offer).In(sale);
    product.purchase_limit_quantity = offer.limit;
    product.info_url = call.server + "/pages/packages";
    product.end_at = sale.End();
    product.no_display_end_at = offer.days == 0 ? "1" : "";
    product.min_user_level = offer.min_level;
    product.max_user_level = offer.max_level;
    product.description = offer.description;
    product.alert_message =
        offer.paid_only ? "※有償の灯のしずくでのみ購入できます" : "※中身はプレゼントボックスに届きます";
    for (const Item& item : contents.At(offer.package).items)
        product.items.push_back(
            {item.id, item.category, static_cast<int32_t>(item.quantity), item.Name().value()});
    return product;
}

const PackageOffer& CheckOrder(Call& call, const PackageOrder& order) {
    const PackageOffer* offer = offers.Find(order.transaction.package_shop_product_id);
    if (!offer || !offer->IsFor(*call.player))
        throw SaleIsOver();
    if (offer->limit > 0 && TallyOf(call, *offer).In({offer->days, call.now}) >= offer->limit)
        throw SoldOut();
    Require(call, offer->Price());
    return *offer;
}

Reply BeginPurchase(Call& call) {
    const auto order = call.Read<PackageOrder>();
    CheckOrder(call, order);
    return PackageItemTransactionCreateEntity{.transaction = {PackageOrders::Begin(call, order)}};
}

Reply Purchase(Call& call, const PackageOrder& order) {
    const PackageOffer& offer = CheckOrder(call, order);
    Pay(call, offer.Price());
    TallyOf(call, offer).Add({offer.days, call.now}, offer.bundle);
    const std::string title = Item{ItemCategory::PackageItem, offer.package}.Name().value() + "の中身です";
    for (const Item& item : contents.At(offer.package).items)
        SendPresent(call, {item.category, item.id, item.quantity * offer.bundle}, title);
    Did(call, Deed::Buy, 1, offer.package);
    const Player& player = *call.player;
    return PackageItemTransactionUpdateEntity{
        .free_point = static_cast<int32_t>(player.billingPoint - player.paidPoint),
        .paid_point = static_cast<int32_t>(player.paidPoint)};
}

const Calls packageCalls{
    {"POST /billing_point_shop/package/transactions", BeginPurchase},
    {"PUT /billing_point_shop/package/transactions/{id}", PackageOrders::Finish<Purchase>}};

}  // namespace

BillingPointShopEntity::ShopPackageItemData PackagesOnSale(Call& call) {
    BillingPointShopEntity::ShopPackageItemData window;
    for (const PackageOffer& offer : offers)
        if (offer.IsFor(*call.player) && offer.IsKnown())
            window.products[std::to_string(offer.id)] =
                engine::MakeShared<BillingPointShopEntity::BillingPointShopItem>(Describe(call, offer));
    return window;
}

}  // namespace server
