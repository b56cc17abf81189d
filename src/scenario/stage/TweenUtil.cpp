/*
 * Maps the ease names of scripts to engine eases.
 */
#include "scenario/stage/TweenUtil.h"

namespace pemmit::Scenario::Common {

engine::Ease TweenUtil::GetEase(std::string_view easeName) {
    const auto isLowerCase = [](char letter) { return letter >= 'a' && letter <= 'z'; };
    // "outquad" goes to EaseOf; "OutQuad" and "out_quad" each hold a character outside a to z.
    return std::all_of(easeName.begin(), easeName.end(), isLowerCase) ? engine::EaseOf(easeName)
                                                                      : engine::Ease::Linear;
}

}  // namespace pemmit::Scenario::Common
