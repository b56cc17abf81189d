#pragma once

#include <string>

#include "engine/base/Members.h"

namespace N7::Data {

// What a player says about himself.
struct ProfileData {
    std::string nickname;
    std::string comment;
    RECORD(ProfileData, nickname, comment)
};

}  // namespace N7::Data
