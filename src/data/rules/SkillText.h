#pragma once

#include <span>
#include <string>
#include <string_view>

namespace N7::Data {

// Fills in the numbers of a skill's name or description. "[part_1_value|percent]" is the first parameter
// times 100: a placeholder is a chain of words, each of which takes a parameter or changes the number reached
// so far. `parameters` are the values of parts 1 to 10, then, for active skills, cost and cool time.
// Placeholders without a known word, or with a parameter that the skill lacks, stay as written.
std::string ReplaceParamedPlacement(std::string_view sourceString, std::span<const float> parameters);

}  // namespace N7::Data
