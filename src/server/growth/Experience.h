#pragma once

#include <cstdint>

namespace N7::Data {
struct CardData;
struct MasterCardData;
}  // namespace N7::Data

namespace server {

// All the experience that a card has when it reaches the level.
int32_t ExperienceAt(const N7::Data::MasterCardData& master, int32_t level);

// For whatever a card learns by. What goes beyond its last level is lost; a card that has less than its level
// takes gets that first, so even 0 puts it right.
void GainExperience(N7::Data::CardData& card, int32_t exp);

}  // namespace server
