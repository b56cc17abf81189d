#pragma once

#include <cstdint>

namespace N7::Utils {

struct RandomUtil {
    // A waykeeper whom everybody can meet; no guests.
    static int64_t BaseCharacterID();
};

}  // namespace N7::Utils
