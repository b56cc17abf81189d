#pragma once

#include <string>
#include <string_view>

#include "app/time/DateTime.h"

namespace N7::Utils {

// Remaining and elapsed times as the screens show them. Server times are Unix seconds; "now" is the device's
// clock, which the title screen compares with the server's once.
struct TimeUtil {
    static constexpr int Day = 86400, Hour = 3600, Minute = 60;
    // Seconds by which the device's clock may differ from the server's without a word to the player.
    static constexpr int ClockTolerance = 90;

    // Whether the device's clock is less than so many seconds off.
    static bool CheckTimeCorrect(int64_t unixtime, int limmitSecond);

    static std::string ConvertRemainingTime(int milliseconds);  // 01:02:03
    static std::string ConvertRemainingTime(int seconds, std::string_view format);
    // The coarsest unit that fits: 3日, 5時間, 0分. Colours are RRGGBB, or empty.
    static std::string ConvertFuzzyTime(int64_t time, std::string_view dayColor, std::string_view hourColor,
                                        std::string_view minColor, bool use_day, bool use_second);
    static std::string ConvertFuzzyRemainingTime(int64_t deadline, std::string_view dayColor,
                                                 std::string_view hourColor, std::string_view minColor,
                                                 bool use_day, bool use_second);
    static std::string ConvertFuzzyRemainingTime(int64_t deadline, bool use_day, bool use_second);
    static std::string ConvertRemainingTime4ClubWorking(TimeSpan rTime);

    static std::string ConvertLastLogin(int64_t seconds);
    static std::string ConvertLastLoginWithoutHeader(int64_t seconds);
    static std::string ConvertLastLoginUnixTime(int64_t timex);  // never more than 99 days

    // Days until that time, begun ones included.
    static int ConvertDiffDays(int64_t unixtime);
    static std::string ConvertDiffDays(int64_t unixtime, std::string_view suffix);
    static TimeSpan GetDiffTime(int64_t unixtime);
    static TimeSpan GetDiffTime(int64_t unixtime, const DateTime& from);

    static int64_t UtcNow();
    static DateTime UnixTimeStampToDateTime(double unixTimeStamp);
    static bool IsPastFromUnixtime(double unixTime);
};

}  // namespace N7::Utils
