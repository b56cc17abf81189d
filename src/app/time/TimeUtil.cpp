/*
 * Turns counts of seconds, spans and Unix times into the texts of the screens, and compares Unix
 * times with the device's clock. The functions that take a deadline or a last login subtract the
 * clock and leave the wording to those that take plain seconds. Day counts and the clock check go
 * through GetDiffTime instead. Units are cut, not rounded, and no state is kept between calls.
 */
#include "app/time/TimeUtil.h"

#include <algorithm>
#include <cstdlib>

#include "app/text/TextIds.h"
#include "app/time/UnixTime.h"

namespace N7::Utils {
namespace {

using IDs = TextData::IDs;

std::string WithUnit(int64_t value, IDs unit) {
    return std::to_string(value) + TextData::Get(unit).text;
}

}  // namespace

bool TimeUtil::CheckTimeCorrect(int64_t unixtime, int limmitSecond) {
    // A clock may be ahead or behind, so the sign is dropped. With a limit of 90, a difference of
    // exactly 90 seconds already fails.
    return std::abs(GetDiffTime(unixtime).TotalSeconds()) < limmitSecond;
}

std::string TimeUtil::ConvertRemainingTime(int milliseconds) {
    // 3723999 milliseconds become 3723 seconds and so 01:02:03. Hours run on past a day instead of
    // starting again at 0.
    const int seconds = milliseconds / 1000;
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / Hour, seconds % Hour / Minute, seconds % Minute);
}

std::string TimeUtil::ConvertRemainingTime(int seconds, std::string_view format) {
    // The seconds are read as a time of day on the calendar's first day, so hours start again
    // after 24: 90000 seconds have the hour 1. Less than zero would lie before the calendar and
    // counts as zero.
    return DateTime().AddSeconds(std::max(seconds, 0)).ToString(format);
}

std::string TimeUtil::ConvertFuzzyTime(int64_t time, std::string_view dayColor, std::string_view hourColor,
                                       std::string_view minColor, bool use_day, bool use_second) {
    std::string text;
    std::string_view color;
    // 90000 seconds give 1 day, or 25 hours without use_day.
    if (use_day && time >= Day) {
        text = WithUnit(time / Day, IDs::Day);
        color = dayColor;
    } else if (time >= Hour) {
        text = WithUnit(time / Hour, IDs::Hour);
        color = hourColor;
    } else if (use_second && time < Minute) {
        // Seconds have no colour of their own and return before the tag is added.
        return WithUnit(std::max<int64_t>(time, 0), IDs::Second);
    } else {
        // Without use_second, 59 seconds are 0 minutes; a deadline that has passed gives 0 as
        // well, not a negative number.
        text = WithUnit(std::max<int64_t>(time / Minute, 0), IDs::Minute);
        color = minColor;
    }
    return color.empty() ? text : Format("<color=#{0}>{1}</color>", color, text);
}

std::string TimeUtil::ConvertFuzzyRemainingTime(int64_t deadline, std::string_view dayColor,
                                                std::string_view hourColor, std::string_view minColor,
                                                bool use_day, bool use_second) {
    return ConvertFuzzyTime(deadline - UnixTime::Now(), dayColor, hourColor, minColor, use_day, use_second);
}

std::string TimeUtil::ConvertFuzzyRemainingTime(int64_t deadline, bool use_day, bool use_second) {
    return ConvertFuzzyRemainingTime(deadline, {}, {}, {}, use_day, use_second);
}

std::string TimeUtil::ConvertRemainingTime4ClubWorking(TimeSpan rTime) {
    // An errand can take more than a day: all its hours count.
    const int hours = static_cast<int>(rTime.TotalHours());
    // These are the minutes left over beside the full hours: 26 hours and 5 minutes give 26 and 5.
    const int minutes = rTime.Minutes();
    if (hours < 1)
        return minutes < 1 ? Format("{0}秒", rTime.Seconds()) : Format("{0}分", minutes);
    return minutes > 0 ? Format("{0}時間{1}分", hours, minutes) : Format("{0}時間", hours);
}

std::string TimeUtil::ConvertLastLogin(int64_t seconds) {
    return TextData::Get(IDs::Last_Login).text + ConvertLastLoginWithoutHeader(seconds);
}

std::string TimeUtil::ConvertLastLoginWithoutHeader(int64_t seconds) {
    if (seconds >= Day)
        return WithUnit(seconds / Day, IDs::Login_Day);
    if (seconds >= Hour)
        return WithUnit(seconds / Hour, IDs::Login_Hour);
    if (seconds >= Minute)
        return WithUnit(seconds / Minute, IDs::Login_Minute);
    // The elapsed time is negative when the device's clock is behind the given moment; that shows
    // as 0 seconds.
    return WithUnit(std::max<int64_t>(seconds, 0), IDs::Login_Second);
}

std::string TimeUtil::ConvertLastLoginUnixTime(int64_t timex) {
    const int64_t elapsed = UnixTime::Now() - timex;
    // 99 days and 23 hours still get the ordinary day text; from 100 days on the number stays at
    // 99 with a text of its own.
    return elapsed >= 100 * Day ? WithUnit(99, IDs::Login_Day_Over) : ConvertLastLoginWithoutHeader(elapsed);
}

int TimeUtil::ConvertDiffDays(int64_t unixtime) {
    // Days() cuts, so one is added for the day that has begun: 26 hours ahead give 2, and 3 hours
    // give 1.
    return GetDiffTime(unixtime).Days() + 1;
}

std::string TimeUtil::ConvertDiffDays(int64_t unixtime, std::string_view suffix) {
    if (unixtime < 0)
        return TextData::Get(IDs::Indefinite).text;
    return std::to_string(ConvertDiffDays(unixtime)) + std::string(suffix);
}

TimeSpan TimeUtil::GetDiffTime(int64_t unixtime) {
    return GetDiffTime(unixtime, DateTime::UtcNow());
}

TimeSpan TimeUtil::GetDiffTime(int64_t unixtime, const DateTime& from) {
    // FromUnixTime answers in local time and subtraction ignores the kind, so without ToUtc the
    // result would be off by the time zone.
    return UnixTime::FromUnixTime(unixtime).ToUtc() - from.ToUtc();
}

int64_t TimeUtil::UtcNow() {
    return UnixTime::Now();
}

DateTime TimeUtil::UnixTimeStampToDateTime(double unixTimeStamp) {
    return UnixTime::UNIX_EPOCH.AddSeconds(unixTimeStamp).ToLocal();
}

bool TimeUtil::IsPastFromUnixtime(double unixTime) {
    return DateTime::UtcNow() > UnixTime::UNIX_EPOCH.AddSeconds(unixTime);
}

}  // namespace N7::Utils
