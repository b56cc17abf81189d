/*
 * Holds what the booths offer, the cards that earn more exchange points, and the two calls of an
 * exchange. The three lists of offers share ExchangeItemListEntity::Result. Of the two calls, the
 * first names a product and gets its before_count, and the second sends a count along with a
 * before_count and gets the purchased quantity.
 */
#pragma once

#include <algorithm>

#include "data/api/BaseEntity.h"
#include "data/master/MasterEnumerations.h"

// The booths that trade exchange points, seeds and event items (docs/protocol/exchange.md).

namespace N7::ExchangeBooth {

// What a price is in.
enum ContentId : int32_t {
    // The enum is unscoped with a fixed base, so its values compare with a plain int32_t without a
    // cast.
    POINT_ID = 21,
    SEED_ID = 31,
    EVENT_ITEM_A_ID = 41,
    EVENT_ITEM_B_ID = 42,
    EVENT_ITEM_C_ID = 43,
};

// Seeds are held as this evolution item.
constexpr int64_t SeedItemId = 90001;

struct ExchangeProductData {
    int64_t id = 0, master_id = 0;
    int32_t special_chapter_id = 0, from_content_id = 0;
    Data::ItemCategory item_category{};
    int32_t purchased_quantity = 0, purchase_limit_quantity = 0;
    int32_t point = 0;  // the price
    bool have_story = false;
    std::string name;      // empty: that of the master row
    int32_t quantity = 0;  // what one exchange gives

    int GetPurchaseRemainQuantity() const {
        // With 3 purchased of 10, 7 remain. A lowered limit can't give a negative number: 12 of 10
        // gives 0. A limit of 5000 with none purchased gives 999.
        return std::clamp(purchase_limit_quantity - purchased_quantity, 0, 999);
    }
    bool IsStory() const {
        // Goes by the category alone, for a single book or a bundle; have_story isn't asked.
        return item_category == Data::ItemCategory::AdventureBook ||
               item_category == Data::ItemCategory::BundleAdventureBook;
    }
    RECORD(ExchangeProductData, id, master_id, special_chapter_id, from_content_id, item_category,
           purchased_quantity, purchase_limit_quantity, point, have_story, name, quantity)
};

// A card that brings more exchange points home.
struct BonusCardData {
    int64_t master_id = 0;
    float exchange_point_rate = 0;
    bool is_new = false, is_birthday = false;

    // Which of the four badges; -1 for none.
    static int ExchangePointRate2Index(float value) {
        // The rate is brought into 1 to 4 before the cast cuts off its fraction: 0.5 gives 0, 2.9
        // gives 1 and 7 gives 3, while 0 and less give -1. Clamping first also keeps huge rates
        // within what an int can hold.
        return value > 0 ? static_cast<int>(std::clamp(value, 1.0f, 4.0f)) - 1 : -1;
    }
    RECORD(BonusCardData, master_id, exchange_point_rate, is_new, is_birthday)
};

struct ExchangeItemListEntity : Entities::BaseEntity<ExchangeItemListEntity> {
    struct Result {
        int64_t exchange_id = 0, start_at = 0, end_at = 0, special_chapter_id = 0;
        engine::OrderedMap<std::string, ExchangeProductData> products;
        RECORD(Result, exchange_id, start_at, end_at, special_chapter_id, products)
    };
    Result exchange;
    RECORD(ExchangeItemListEntity, exchange)
};

struct TradeBoothsEntity : Entities::BaseEntity<TradeBoothsEntity> {
    ExchangeItemListEntity::Result exchange;
    RECORD(TradeBoothsEntity, exchange)
};

struct EventItemBoothsEntity : Entities::BaseEntity<EventItemBoothsEntity> {
    // A list of booths, where the two replies above have a single Result under the same name.
    std::vector<ExchangeItemListEntity::Result> exchange;
    RECORD(EventItemBoothsEntity, exchange)
};

struct ExchangeItemCreateEntity : Entities::BaseEntity<ExchangeItemCreateEntity> {
    struct Request {
        // Both names have to match the placeholders in the path that ends in /current.
        int64_t exchange_booth_id = 0, exchange_booth_item_id = 0;
        RECORD(Request, hidden(exchange_booth_id, exchange_booth_item_id))
    };
    struct Product {
        int64_t id = 0;
        int32_t before_count = 0;
        RECORD(Product, id, before_count)
    };
    struct Result {
        Product product;
        RECORD(Result, product)
    };
    Result exchange;
    RECORD(ExchangeItemCreateEntity, exchange)
};

struct ExchangeItemUpdateEntity : Entities::BaseEntity<ExchangeItemUpdateEntity> {
    struct Request {
        int64_t exchange_booth_id = 0, exchange_booth_item_id = 0;
        int32_t count = 0, before_count = 0;
        RECORD(Request, exchange_booth_id, exchange_booth_item_id, count, before_count)
    };
    struct Product {
        int64_t id = 0;
        int32_t purchased_quantity = 0;
        bool lacked_room = false;  // some of it waits in the present box
        RECORD(Product, id, purchased_quantity, lacked_room)
    };
    struct Result {
        Product product;
        RECORD(Result, product)
    };
    Result exchange;
    RECORD(ExchangeItemUpdateEntity, exchange)
};

struct HavingPointBonusEntity : Entities::BaseEntity<HavingPointBonusEntity> {
    std::vector<BonusCardData> point_bonus_cards;
    RECORD(HavingPointBonusEntity, point_bonus_cards)
};

}  // namespace N7::ExchangeBooth
