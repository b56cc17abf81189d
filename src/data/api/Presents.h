#pragma once

#include "data/api/BaseEntity.h"
#include "data/master/MasterEnumerations.h"
#include "data/player/CardData.h"

// The calls of the present box (docs/protocol/presents.md).

namespace N7::Present {

enum class PresentType : int32_t { Normal, History };

struct PresentData {
    int64_t id = 0;
    std::string title, name;                                       // why it came, and what it is
    int64_t reception_at = 0, received_at = 0, receivable_at = 0;  // arrived, was taken, ends (0: never)
    int32_t quantity = 0;
    Data::ItemCategory item_category_id{};
    int64_t item_id = 0;
    std::vector<engine::Shared<Data::CardData>> update_cards;  // the first: the card after the receipt
    PresentType type = PresentType::Normal;                    // the client's own
    RECORD(PresentData, id, title, name, reception_at, received_at, receivable_at, quantity, item_category_id,
           item_id, update_cards)
};
using Presents = std::vector<PresentData>;

struct PresentsEntity : Entities::BaseEntity<PresentsEntity> {
    Presents gifts;
    RECORD(PresentsEntity, gifts)
};

struct PresentsHistoryEntity : Entities::BaseEntity<PresentsHistoryEntity> {
    Presents gifts;
    RECORD(PresentsHistoryEntity, gifts)
};

struct UpdatePresentEntity : Entities::BaseEntity<UpdatePresentEntity> {
    struct Request {
        int64_t gift_id = 0;
        RECORD(Request, gift_id)
    };
    PresentData gift;
    RECORD(UpdatePresentEntity, gift)

    // Refuses an empty one, which would stand in the history as nothing.
    void OnReceived() const {
        if (gift.item_category_id == Data::ItemCategory::None)
            throw engine::DataError("the reply has no present");
    }
};

struct PresentBulkEntity : Entities::BaseEntity<PresentBulkEntity> {
    Presents gifts;
    RECORD(PresentBulkEntity, gifts)
};

}  // namespace N7::Present
