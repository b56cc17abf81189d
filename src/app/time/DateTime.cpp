/*
 * Converts ticks, counted from the start of year 1, to and from calendar parts, and writes them as
 * text. Local time is the same count shifted by the zone's offset, so Year, Month, Day and
 * ToString need not know the kind. Only ToLocal and ToUtc ask the system for that offset, by way
 * of Unix seconds.
 */
#include "app/time/DateTime.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <limits>

#include "app/text/Format.h"
#include "engine/base/Time.h"

namespace {

constexpr int64_t TicksPerDay = TimeSpan::PerSecond * 86400;
// From 1 January of year 1 to 1 January 1970 in the Gregorian calendar.
constexpr int64_t DaysTo1970 = 719162;
constexpr int64_t SecondsTo1970 = DaysTo1970 * 86400;

std::chrono::year_month_day Calendar(int64_t ticks) {
    // Tick 0 becomes day -719162, the first of January of year 1. The division cuts towards zero,
    // so this holds for ticks from 0 up.
    return std::chrono::sys_days(std::chrono::days(ticks / TicksPerDay - DaysTo1970));
}

// Seconds by which the device's clock runs ahead of UTC at that moment.
int64_t ZoneOffset(int64_t unixSeconds) {
    const time_t time = unixSeconds;
    tm local{};
    // When the system cannot convert the moment, local time equals UTC.
    return localtime_r(&time, &local) ? local.tm_gmtoff : 0;
}

int64_t UnixSeconds(int64_t ticks) {
    return ticks / TimeSpan::PerSecond - SecondsTo1970;
}

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // Casting a double beyond the range of int64_t is undefined, hence the clamp. The full maximum
    // would itself round up out of range as a double; half of it does not.
    constexpr double most = static_cast<double>(std::numeric_limits<int64_t>::max() / 2);
    return {static_cast<int64_t>(std::clamp(seconds * PerSecond, -most, most))};
}

DateTime DateTime::UtcNow() {
    const int64_t milliseconds = engine::Time::WallMilliseconds();
    return {SecondsTo1970 * TimeSpan::PerSecond + milliseconds * (TimeSpan::PerSecond / 1000),
            DateTimeKind::Utc};
}

DateTime DateTime::Now() {
    return UtcNow().ToLocal();
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
    using namespace std::chrono;
    // A day past the end of its month runs on into the next: 31 April is 1 May.
    const sys_days date = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day);
    const int64_t days = date.time_since_epoch().count() + DaysTo1970;
    // Hours, minutes and seconds are merely added, so hour 24 is midnight of the next day.
    return {((days * 24 + hour) * 60 + minute) * 60 * TimeSpan::PerSecond + second * TimeSpan::PerSecond,
            kind};
}

DateTime DateTime::ToLocal() const {
    if (kind == DateTimeKind::Local)
        return *this;
    return {ticks + ZoneOffset(UnixSeconds(ticks)) * TimeSpan::PerSecond, DateTimeKind::Local};
}

DateTime DateTime::ToUtc() const {
    if (kind == DateTimeKind::Utc)
        return *this;
    // The offset belongs to the moment that is searched: a second look settles it around a change of the
    // clocks.
    const int64_t seconds = UnixSeconds(ticks);
    // Say the offset goes from one hour to two at 01:00 UTC, and the local time is 01:30. Read as
    // UTC, that is past the change and gives two hours; the moment two hours earlier gives one, so
    // the result is 00:30 UTC.
    const int64_t offset = ZoneOffset(seconds - ZoneOffset(seconds));
    return {ticks - offset * TimeSpan::PerSecond, DateTimeKind::Utc};
}

int DateTime::Year() const {
    return static_cast<int>(Calendar(ticks).year());
}
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(ticks).month()));
}
int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(ticks).day()));
}
int DateTime::DayOfWeek() const {
    // Day 0 was a Monday, so the 1 makes Sunday 0 and Saturday 6.
    return static_cast<int>((ticks / TicksPerDay + 1) % 7);
}

std::string DateTime::ToString(std::string_view format) const {
    std::string text;
    for (size_t i = 0, run = 0; i < format.size(); i += run) {
        const char symbol = format[i];
        // The length of a run of equal letters is the width of the number: in March, M gives 3 and
        // MM gives 03.
        run = 1;
        while (i + run < format.size() && format[i + run] == symbol)
            ++run;
        int64_t part = 0;
        switch (symbol) {
            case 'y':
                part = run <= 2 ? Year() % 100 : Year();
                break;
            case 'M':
                part = Month();
                break;
            case 'd':
                part = Day();
                break;
            case 'H':
                part = Hour();
                break;
            case 'h':
                // On the twelve-hour clock 0 and 12 both show 12, and 13 shows 1.
                part = (Hour() + 11) % 12 + 1;
                break;
            case 'm':
                part = Minute();
                break;
            case 's':
                part = Second();
                break;
            case 'f':
                run = std::min<size_t>(run, 7);
                // Keeps the first run digits of seven: a remainder of 1234567 under fff is divided
                // by 10^4 and gives 123.
                part = ticks % TimeSpan::PerSecond / static_cast<int64_t>(std::pow(10, 7 - run));
                break;
            default:
                // Other characters are copied. There is no way to quote, so the letters above
                // cannot stand for themselves.
                text.append(run, symbol);
                continue;
        }
        text += ToText(part, "D" + std::to_string(run));
    }
    return text;
}
