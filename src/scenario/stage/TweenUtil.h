#pragma once

#include <string_view>

#include "engine/motion/Tween.h"

namespace pemmit::Scenario::Common {

struct TweenUtil {
    // By its name in lower case ("outquad"); every other word is linear.
    static engine::Ease GetEase(std::string_view easeName);
};

}  // namespace pemmit::Scenario::Common
