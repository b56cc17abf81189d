#pragma once

#include <string>

#include "engine/Members.h"

// What a player says about himself.
struct ProfileData {
    std::string nickname;
    std::string comment;
    RECORD(ProfileData, nickname, comment)
};

// What everybody may know of a player.
struct UserInfoData {
    std::string id;  // the public code
    std::string nickname;
    std::string comment;
    int32_t level = 0;
    int32_t accessed_at = 0;
    int32_t fellowship_count = 0;
    int32_t title_item_id = 0;
    RECORD(UserInfoData, id, nickname, comment, level, accessed_at, fellowship_count, title_item_id)
};
