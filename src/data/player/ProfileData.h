#pragma once

#include <string>

#include "engine/Members.h"

// What a player says about himself.
struct ProfileData {
    std::string nickname;
    std::string comment;
    RECORD(ProfileData, nickname, comment)
};
