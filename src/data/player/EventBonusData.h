#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterSpecialAttackCardsData;
struct MasterSpecialAttackCharactersData;

// A card that earns more in a running event. Cards are named by the first card of their evolution chain.
struct EventBonusCardData {
    int64_t master_id = 0;
    int32_t special_chapter_id = 0, content_type = 0, content_id = 0;
    float effect_rate = 0;

    int64_t ID() const { return master_id; }
    Row<MasterSpecialAttackCardsData> MasterData() const;
    RECORD(EventBonusCardData, master_id, special_chapter_id, content_type, content_id, effect_rate)
};

// The same for all cards of a character.
struct EventBonusCharacterCardData {
    int64_t id = 0;
    int32_t special_chapter_id = 0;
    float effect_rate = 0;
    int32_t content_type = 0, content_id = 0;
    std::vector<int32_t> card;

    int64_t ID() const { return id; }
    Row<MasterSpecialAttackCharactersData> MasterData() const;
    RECORD(EventBonusCharacterCardData, id, special_chapter_id, effect_rate, content_type, content_id, card)
};

}  // namespace N7::Data
