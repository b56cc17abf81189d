#pragma once

#include "data/master/MasterEnumerations.h"

namespace N7::Data {

enum class BonusCategory : int32_t { None, Daily, StartDash, Continue, LongDaily, Custom = 100 };
ENUM_NAMES(BonusCategory, None, Daily, StartDash, Continue, LongDaily, Custom)

// A login bonus: its days, and the character who hands it over.
struct LoginBonusData {
    struct BonusItem {
        int32_t item_category_id = 0, amount = 0;
        int64_t master_id = 0;
        int32_t aquired_status = 0;  // 1: received just now
        int32_t days = 0;

        ItemCategory Type() const;
        RECORD(BonusItem, item_category_id, amount, master_id, aquired_status, days)
    };

    int32_t bonus_category_id = 0;
    int64_t master_id = 0;
    std::vector<BonusItem> items;
    std::string name;
    int32_t character_id = 0;
    std::string first_message, first_message_voice_id, second_message, second_message_voice_id;
    int32_t background_id = 0;
    int32_t omikuji_result = 0;  // what the fortune paper says
    bool lacked_room = false;    // some of it waits in the present box
    std::string note;            // what he should know of today's reward

    std::string ToString() const;
    RECORD(LoginBonusData, bonus_category_id, master_id, items, name, character_id, first_message,
           first_message_voice_id, second_message, second_message_voice_id, background_id, omikuji_result,
           lacked_room, note)
};

}  // namespace N7::Data
