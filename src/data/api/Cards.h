/*
 * Describes the replies that list cards and accessories, the reply to raising an accessory, and
 * two lists of event bonus cards. Each type names its members in RECORD. Two of them also check
 * what was received in OnReceived and throw DataError for a reply that can't be used.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/CardData.h"
#include "data/player/EventBonusData.h"

// The player's cards and accessories, and which cards earn more in events.

namespace N7::Entities {

struct CardsEntity : BaseEntity<CardsEntity> {
    engine::OrderedMap<int64_t, engine::Shared<Data::CardData>> cards;
    RECORD(CardsEntity, cards)

    // No count is below nothing, and sums of such would overflow.
    void OnReceived() const {
        // A null card is refused before its numbers are read. The smallest of the six then speaks
        // for all: level 5 with exp -1 gives -1 and throws. An empty list passes.
        for (const auto& [id, card] : cards)
            if (!card || std::min({card->level, card->exp, card->potential, card->evolution_level,
                                   card->active_skill_level, card->support_skill_level}) < 0)
                throw engine::DataError("card " + std::to_string(id) + " has numbers that can't be");
    }
};

struct AccessoryListEntity : BaseEntity<AccessoryListEntity> {
    engine::OrderedMap<int64_t, engine::Shared<Data::AccessoryData>> accessories;
    RECORD(AccessoryListEntity, accessories)
};

struct AccessoryEnhancementResultEntity : BaseEntity<AccessoryEnhancementResultEntity> {
    struct Request {
        struct Body {
            int32_t level = 0;  // to reach
            RECORD(Body, level)
        };
        // Fills {id} in the path /my/accessories/{id}, so the name must match it; the wanted level
        // sits in the nested accessory.
        int64_t id = 0;
        Body accessory;
        RECORD(Request, id, accessory)
    };
    engine::Shared<Data::AccessoryData> accessory;
    int32_t brave_coin = 0;
    RECORD(AccessoryEnhancementResultEntity, accessory, brave_coin)

    void OnReceived() const {
        if (!accessory)
            throw engine::DataError("no charm has risen");
    }
};

}  // namespace N7::Entities

namespace N7::Data {

struct EventBonusCardsEntity : Entities::BaseEntity<EventBonusCardsEntity> {
    std::vector<engine::Shared<EventBonusCardData>> event_bonus_cards;
    RECORD(EventBonusCardsEntity, event_bonus_cards)
};

struct EventBonusCharacterCardsEntity : Entities::BaseEntity<EventBonusCharacterCardsEntity> {
    std::vector<engine::Shared<EventBonusCharacterCardData>> event_bonus_cards;
    RECORD(EventBonusCharacterCardsEntity, event_bonus_cards)
};

}  // namespace N7::Data
