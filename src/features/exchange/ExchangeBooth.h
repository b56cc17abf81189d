#pragma once

#include "data/api/Exchange.h"
#include "data/master/ItemTables.h"
#include "engine/draw/Sprite.h"

namespace N7::ExchangeBooth {

enum class TabType : int32_t {
    EXCHANGE_BOOTH,
    HYAKKA_SEED,
    SCENARIO_EVENT,
    SCENARIO_EVENT2,
    SCENARIO_EVENT3,
    ALL
};
constexpr int MostEvents = 3;
inline TabType EventTab(int position) {
    return static_cast<TabType>(static_cast<int>(TabType::SCENARIO_EVENT) + position);
}

// A currency that a booth takes, and how much of it the player has.
struct ExchangeItem {
    int32_t from_content_id = 0;
    int64_t master_id = 0;
    int32_t point = 0;

    Data::Row<Data::MasterEventItemData> EventItem() const;  // none for points and seeds
    std::string Name() const;
    engine::Sprite Icon() const;
    // As large as fits its place.
    std::string Display(int64_t balance) const;
};

struct ExchangeBooth {
    enum class EventKind { Plain, Playback, Collab };

    ExchangeItemListEntity::Result exchange;
    TabType tabType = TabType::ALL;
    std::vector<ExchangeItem> havePoint;

    bool IsEvent() const { return tabType >= TabType::SCENARIO_EVENT && tabType < TabType::ALL; }
    EventKind Kind() const;
    ExchangeItem CurrencyOf(const ExchangeProductData& product) const;
};

// The item A, B or C of an event; none when it lacks that one.
Data::Row<Data::MasterEventItemData> EventItemOf(int64_t specialChapterId, int32_t contentId);
std::string NameOf(const ExchangeProductData& product);
// Empty for all but cards, charms and orders of the club.
engine::Sprite RarityOf(const ExchangeProductData& product);

}  // namespace N7::ExchangeBooth
