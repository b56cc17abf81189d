/*
 * Turns moments into numbered game days and back in the local time zone, with day 0 starting at
 * 04:00 on 1 January 1970.
 */
#include "server/Calendar.h"

namespace server {
namespace {

constexpr int FirstHour = 4;
constexpr int FirstWeekday = 4;  // 1970 began on a Thursday

}  // namespace

tm LocalTime(int64_t moment) {
    const time_t seconds = moment;
    tm local{};
    localtime_r(&seconds, &local);
    return local;
}

int32_t GameDay(int64_t moment) {
    return static_cast<int32_t>((moment + LocalTime(moment).tm_gmtoff - FirstHour * Hour) / Day);
}

int64_t StartOfGameDay(int32_t day) {
    // mktime carries surplus days over, so day 31 asks for 32 January and gets 1 February; -1 lets
    // it work out summer time itself.
    tm local{.tm_hour = FirstHour, .tm_mday = 1 + day, .tm_year = 70, .tm_isdst = -1};
    return mktime(&local);
}

int64_t EndOfPeriod(int32_t days, int64_t now) {
    // For 7 days and game day 17 this starts day (17 / 7 + 1) * 7 = 21; on day 21 itself it is 28.
    return StartOfGameDay((GameDay(now) / days + 1) * days);
}

int WeekdayOf(int32_t day) {
    return (day + FirstWeekday) % 7;
}

}  // namespace server
