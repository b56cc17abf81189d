#pragma once

#include "data/master/BaseMasterData.h"
#include "data/master/DateTimeText.h"

namespace N7::Data {

// How much more a card, by its potential, earns in an event.
struct MasterSpecialAttackCardsData : BaseMasterData {
    int32_t special_chapter_id = 0;
    int64_t base_card_id = 0;
    int32_t content_id = 0, potential_effect_rate = 0;

    MEMBERS(MasterSpecialAttackCardsData, BaseMasterData, special_chapter_id, base_card_id, content_id,
            potential_effect_rate)
};

struct MasterSpecialAttackCharactersData : BaseMasterData {
    int32_t special_chapter_id = 0, character_id = 0, content_id = 0, effect_rate = 0, rarity = 0;
    DateTime start_at, end_at;

    MEMBERS(MasterSpecialAttackCharactersData, BaseMasterData, special_chapter_id, character_id, content_id,
            effect_rate, rarity, start_at, end_at)
};

// The player's special attacks: each names its row.
struct SpecialAttackCardsData {
    int64_t id = 0, master_id = 0;

    int64_t ID() const { return id; }
    Row<MasterSpecialAttackCardsData> MasterData() const;

    RECORD(SpecialAttackCardsData, id, master_id)
};

struct SpecialAttackCharactersData {
    int64_t id = 0, master_id = 0;

    int64_t ID() const { return id; }
    Row<MasterSpecialAttackCharactersData> MasterData() const;

    RECORD(SpecialAttackCharactersData, id, master_id)
};

}  // namespace N7::Data

namespace N7::Event {

// What a number of points in a stack-point event brings.
struct RewardData {
    int64_t id = 0, stack_point_event_id = 0, need_point = 0, content_id = 0;
    std::optional<std::string> content_type;
    int32_t quantity = 0, pick_up = 0;

    // The category that `content_type` names, with the kinds of consumption resources told apart.
    Data::ItemCategory ContentTypeToItemCategory() const;
    Data::ItemCategory item_category() const { return ContentTypeToItemCategory(); }

    RECORD(RewardData, id, stack_point_event_id, need_point, content_id, content_type, quantity, pick_up)
};

}  // namespace N7::Event
