/*
 * Makes item rows for four currencies out of a fixed image id and a text from TextData, and lets
 * absent texts be read as empty ones.
 */
#include "data/master/BaseMasterData.h"

#include "app/text/TextIds.h"


namespace N7::Data {

// Each call makes a new row. All four share the id 1, so the id does not tell currencies apart;
// other categories give an empty Row, to be tested before use.
Row<MasterItemData> MasterItemData::Currency(ItemCategory category) {
    using IDs = Utils::TextData::IDs;
    const auto make = [](int64_t image, IDs name) {
        auto item = engine::MakeShared<MasterItemData>();
        item->id = 1;
        item->image_id = image;
        item->name = Utils::TextData::Get(name).text;
        return item;
    };
    switch (category) {
        case ItemCategory::BillingPoint:
            return make(10001, IDs::BillingItem);
        case ItemCategory::GameCoinPoint:
            return make(10002, IDs::Coin);
        case ItemCategory::BraveCoin:
            return make(10003, IDs::BraveCoin);
        case ItemCategory::FriendPoint:
            return make(10005, IDs::FriendPoint);
        default:
            return {};
    }
}

const std::string& OrEmpty(const std::optional<std::string>& text) {
    // Static because a reference to it is returned.
    static const std::string empty;
    return text ? *text : empty;
}

}  // namespace N7::Data
