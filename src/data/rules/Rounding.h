#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

namespace N7::Data {

// Cuts toward zero. What no 32-bit number can hold becomes the nearest one, and no number becomes 0.
inline int32_t ToInt(double value) {
    constexpr double lowest = std::numeric_limits<int32_t>::min();
    constexpr double highest = std::numeric_limits<int32_t>::max();
    if (std::isnan(value))
        return 0;
    return static_cast<int32_t>(value < lowest ? lowest : value > highest ? highest : value);
}

}  // namespace N7::Data
