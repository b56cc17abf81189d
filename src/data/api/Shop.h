/*
 * Describes what the two shops offer and the pairs of calls that buy from them. A create call
 * opens a transaction, and its id goes into the matching update call, which brings the new state:
 * the quantity bought, the stamina, the capacity or the balance. So the second call can't be made
 * before the first has answered. Coin prices are worked out here from the quantity already bought,
 * while the premium shop's reply carries a fixed amount for each offer.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/api/Items.h"
#include "data/master/MasterEnumerations.h"

// The two shops: one for coins, one for premium points. Buying takes two calls, like using an item.

namespace N7::Data {

// Declarations are enough here, since these types only appear as arguments of Row. Code that reads
// a row's fields needs the full type from the master data headers.
struct MasterAutoClearTicketData;
struct MasterEnhancementItemData;
struct MasterEvolutionItemData;
struct MasterRoomItemData;

// What pays for something.
enum class ConsumptionResourceId : int32_t {
    // Shop replies carry these numbers, so they must not be renumbered. None is 0, which is what a
    // field holds when the reply doesn't name a resource.
    BillingPoint = 1,
    DailyBillingPoint = 2,
    FriendPoint = 3,
    GameCoinPoint = 4,
    TicketSingle = 6,
    TicketMulti = 7,
    BraveCoinPoint = 8,
    ExchangePoint = 21,
    HyakkaSeed = 31,
    TitleItem = 41,
    ConsumptionResource = 2001,
};

}  // namespace N7::Data

namespace N7::Entities {

// --- For coins

struct ShopEntity : BaseEntity<ShopEntity> {
    // Each unit may cost more than the one before.
    struct ShopItem {
        int64_t id = 0;
        Data::ItemCategory item_category_id{};
        int64_t item_master_id = 0;
        int32_t order = 0;  // the place in the window
        // Prices hang on the first of these: it counts the units bought so far, so the next one is
        // always that plus one. After a purchase it is out of date until the new quantity is
        // written here or the shop is read again.
        int32_t purchased_quantity = 0, purchase_limit_quantity = 0;
        Data::ConsumptionResourceId consumption_resource_id{};
        int32_t min_price = 0, max_price = 0, growth_kind = 0;

        int Price(int quantity) const;  // of that unit; 1 is the first
        // With 2 units bought this is the price of the third.
        int CurrentPrice() const { return Price(purchased_quantity + 1); }
        // The price of the last unit that may be bought, not the sum of those left.
        int MaxPrice() const { return Price(purchase_limit_quantity); }
        // Of all that are left, and of a range with both ends.
        int64_t AllPrice() const { return AllPrice(purchased_quantity + 1, purchase_limit_quantity); }
        // Both numbers count from the first unit ever bought, not from the next one. To price 3
        // more units after 2 were bought, ask for 3 to 5.
        int64_t AllPrice(int start, int end) const;

        Data::ItemCategory GetItemCategory() const { return item_category_id; }
        // These four look up the same item_master_id, each in its own table, and none checks the
        // category. Choose by GetItemCategory first, or the id is sought in the wrong table.
        Data::Row<Data::MasterEvolutionItemData> GetEvolutionItemData() const;
        Data::Row<Data::MasterEnhancementItemData> GetEnhancementItemData() const;
        Data::Row<Data::MasterRoomItemData> MasterRoomData() const;
        Data::Row<Data::MasterAutoClearTicketData> GetAutoClearTicketData() const;

        RECORD(ShopItem, id, item_category_id, item_master_id, order, purchased_quantity,
               purchase_limit_quantity, consumption_resource_id, min_price, max_price, growth_kind)
    };
    struct ShopData {
        std::string id;
        int64_t start_at = 0, end_at = 0;
        // The items are shared, so whoever holds one sees a change to its purchased quantity at
        // once.
        engine::OrderedMap<std::string, engine::Shared<ShopItem>> products;
        RECORD(ShopData, id, start_at, end_at, products)
    };
    std::vector<ShopData> shops;
    RECORD(ShopEntity, shops)
};

struct ShopProductTransactionCreateEntity : BaseEntity<ShopProductTransactionCreateEntity> {
    struct Request {
        struct Purchase {
            // How many units to buy in this one transaction. They differ in price, so the cost is
            // AllPrice over that range and not the current price times the count.
            int32_t purchase_count = 0;
            RECORD(Purchase, purchase_count)
        };
        // A shop's id is text, as in ShopData, while its products have numbers.
        std::string shop_product_transaction_shop_id;
        int64_t shop_product_transaction_product_id = 0;
        Purchase transaction;
        RECORD(Request, hidden(shop_product_transaction_shop_id, shop_product_transaction_product_id),
               transaction)
    };
    struct Transaction {
        // Goes into shop_product_transaction_id of the update call, together with the same shop
        // and product.
        int64_t id = 0;
        std::string shop_id;
        int64_t shop_product_id = 0;
        RECORD(Transaction, id, shop_id, shop_product_id)
    };
    Transaction transaction;
    RECORD(ShopProductTransactionCreateEntity, transaction)
};

struct ShopProductTransactionUpdateEntity : BaseEntity<ShopProductTransactionUpdateEntity> {
    struct Request {
        std::string shop_product_transaction_shop_id;
        int64_t shop_product_transaction_product_id = 0, shop_product_transaction_id = 0;
        RECORD(Request, hidden(shop_product_transaction_shop_id, shop_product_transaction_product_id,
                               shop_product_transaction_id))
    };
    struct ProductData {
        int64_t id = 0;
        // The new total after the purchase, not the number just bought: 2 before and 3 more give
        // 5. It takes the place of the item's old quantity, from which the next price follows.
        int32_t purchased_quantity = 0;
        RECORD(ProductData, id, purchased_quantity)
    };
    std::string shop_id;
    ProductData product;
    RECORD(ShopProductTransactionUpdateEntity, shop_id, product)
};

// --- For premium points

struct BillingPointShopEntity : BaseEntity<BillingPointShopEntity> {
    // The part that all offers of this shop share: what they cost in premium points.
    struct BaseData {
        int32_t point_amount = 0;
        RECORD(BaseData, point_amount)
    };
    struct EnhancementItemCapacity : BaseData {
        // What one purchase adds, and the limit that the capacity can reach.
        int32_t added_capacity = 0, max_capacity = 0;
        MEMBERS(EnhancementItemCapacity, BaseData, added_capacity, max_capacity)
    };
    struct PackageItemData {
        int64_t item_master_id = 0;
        Data::ItemCategory item_category_id{};
        int32_t quantity = 0;
        std::string name;
        RECORD(PackageItemData, item_master_id, item_category_id, quantity, name)
    };
    // The level bounds, the end and the purchase limit are only data here: nothing in this type
    // enforces them, so the screen that offers the item has to.
    struct BillingPointShopItem : BaseData {
        int64_t id = 0, item_master_id = 0;
        Data::ItemCategory item_category_id{};
        int32_t order = 0;
        Data::ConsumptionResourceId consumption_resource_id{};
        int32_t bundle = 0, purchased_quantity = 0, purchase_limit_quantity = 0;
        std::string info_url;  // the package's page
        int64_t end_at = 0;
        std::string description;
        std::string alert_message;  // before buying
        // What the package contains; each entry has its own category and quantity, apart from
        // those of the package itself.
        std::vector<PackageItemData> items;
        int32_t min_user_level = 0, max_user_level = 0;  // who may buy
        std::string no_display_end_at;                   // not empty: the end is a secret
        MEMBERS(BillingPointShopItem, BaseData, id, item_master_id, item_category_id, order,
                consumption_resource_id, bundle, purchased_quantity, purchase_limit_quantity, info_url,
                end_at, description, alert_message, items, min_user_level, max_user_level, no_display_end_at)
    };
    struct ShopPackageItemData {
        engine::OrderedMap<std::string, engine::Shared<BillingPointShopItem>> products;
        RECORD(ShopPackageItemData, products)
    };
    struct Body {
        EnhancementItemCapacity enhancement_item_capacity;
        BaseData stamina_recovery, weekday_stamina_recovery;
        // Test this pointer before going through the products.
        engine::Shared<ShopPackageItemData> package_items;  // none: no packages are sold
        RECORD(Body, enhancement_item_capacity, stamina_recovery, weekday_stamina_recovery, package_items)
    };
    Body billing_point_shop;
    RECORD(BillingPointShopEntity, billing_point_shop)
};

struct StaminaRecoveryTransactionCreateEntity : BaseEntity<StaminaRecoveryTransactionCreateEntity> {
    // Only the id comes back at this point; the stamina follows with the update call.
    TransactionId transaction;
    RECORD(StaminaRecoveryTransactionCreateEntity, transaction)
};
struct StaminaRecoveryTransactionUpdateEntity : BaseEntity<StaminaRecoveryTransactionUpdateEntity> {
    struct Request {
        // The id from the create call's transaction.
        int64_t stamina_recovery_transaction_id = 0;
        RECORD(Request, stamina_recovery_transaction_id)
    };
    StaminaData stamina;
    RECORD(StaminaRecoveryTransactionUpdateEntity, stamina)

    void OnReceived() const { stamina.RefuseEmpty(); }
};

// Serves both calls of the weekday recovery, so the create reply has room for stamina too. Only
// the update reply is checked for it, since a transaction just opened need not bring any.
struct WeekdayStaminaRecoveryTransactionData : StaminaData {
    int64_t id = 0;
    MEMBERS(WeekdayStaminaRecoveryTransactionData, StaminaData, id)
};
struct WeekdayStaminaRecoveryTransactionCreate : BaseEntity<WeekdayStaminaRecoveryTransactionCreate> {
    WeekdayStaminaRecoveryTransactionData transaction;
    RECORD(WeekdayStaminaRecoveryTransactionCreate, transaction)
};
struct WeekdayStaminaRecoveryTransactionUpdate : BaseEntity<WeekdayStaminaRecoveryTransactionUpdate> {
    struct Request {
        int64_t id = 0;
        // Gives "id:7" for transaction 7.
        std::string ToString() const { return "id:" + std::to_string(id); }
        RECORD(Request, id)
    };
    WeekdayStaminaRecoveryTransactionData weekday_stamina;
    RECORD(WeekdayStaminaRecoveryTransactionUpdate, weekday_stamina)

    void OnReceived() const { weekday_stamina.RefuseEmpty(); }
};

struct BoxCapacityTransactionCreateEntity : BaseEntity<BoxCapacityTransactionCreateEntity> {
    TransactionId transaction;
    RECORD(BoxCapacityTransactionCreateEntity, transaction)
};
struct BoxCapacityTransactionUpdateEntity : BaseEntity<BoxCapacityTransactionUpdateEntity> {
    struct Request {
        // The id that BoxCapacityTransactionCreateEntity brought.
        int64_t transactionId = 0;
        RECORD(Request, transactionId)
    };
    // The whole capacity after the purchase, not the part added. Zero therefore can't be a real
    // answer and is refused.
    int32_t enhancement_item_capacity = 0;
    RECORD(BoxCapacityTransactionUpdateEntity, enhancement_item_capacity)

    void OnReceived() const;  // refuses an empty one, as for stamina
};

struct PackageItemTransactionCreateEntity : BaseEntity<PackageItemTransactionCreateEntity> {
    struct Request {
        struct Purchase {
            // Names the package by its product id; the request has no count, unlike a purchase for
            // coins.
            int64_t package_shop_product_id = 0;
            RECORD(Purchase, package_shop_product_id)
        };
        Purchase transaction;
        RECORD(Request, transaction)
    };
    TransactionId transaction;
    RECORD(PackageItemTransactionCreateEntity, transaction)
};
struct PackageItemTransactionUpdateEntity : BaseEntity<PackageItemTransactionUpdateEntity> {
    struct Request {
        int64_t transaction_id = 0;
        RECORD(Request, transaction_id)
    };
    // Nothing refuses zeros here, as a purchase may use up the balance.
    int32_t free_point = 0, paid_point = 0;  // the balance, in its two parts
    RECORD(PackageItemTransactionUpdateEntity, free_point, paid_point)
};

}  // namespace N7::Entities
