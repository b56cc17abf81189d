#pragma once

#include <cstdint>
#include <ctime>

// Moments are seconds since 1970. The present one is `call.now`: tests set that clock, so never ask another.

namespace server {

constexpr int64_t Hour = 60 * 60, Day = 24 * Hour;

// Date and time as the players' calendar has it.
tm LocalTime(int64_t moment);

// A game day runs from 04:00 to 04:00. Its number is one more than that of the day before.
int32_t GameDay(int64_t moment);
int64_t StartOfGameDay(int32_t day);
// Time is cut into stretches of so many game days. That of the present one.
int64_t EndOfPeriod(int32_t days, int64_t now);
// Events last so long; then the next season begins.
constexpr int32_t DaysOfASeason = 28;
// 0 is Sunday.
int WeekdayOf(int32_t day);

}  // namespace server
