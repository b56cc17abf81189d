/*
 * Converts moments to and from the text form used in tables, with reading stricter than a bare
 * scan: the whole text must match and the date must exist.
 */
#include "data/master/DateTimeText.h"

#include <chrono>
#include <cstdio>

namespace {

bool IsDate(int year, unsigned month, unsigned day) {
    // Knows month lengths and leap years: 2025-02-29 is refused.
    return (std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day)).ok();
}

bool IsTimeOfDay(int hour, int minute, int second) {
    return hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
}

}  // namespace

std::string engine::TextForm<DateTime>::Write(const DateTime& value) {
    return value.ToUtc().ToString("yyyy-MM-dd HH:mm:ss");
}

bool engine::TextForm<DateTime>::Read(DateTime& value, std::string_view text) {
    int year = 0, hour = 0, minute = 0, second = 0, end = 0;
    unsigned month = 0, day = 0;
    char mark = ' ';
    std::string whole(text);
    if (whole.ends_with('Z'))
        whole.pop_back();
    // Each `%n` passed stores the length matched so far in `end` and is not counted in `parts`.
    // "2025-01-31" gives 3 parts and end 10; with " 09:00" it gives 6 and 16.
    const int parts = std::sscanf(whole.c_str(), "%4d%*1[-/]%2u%*1[-/]%2u%n%c%2d:%2d%n:%2d%n", &year, &month,
                                  &day, &end, &mark, &hour, &minute, &end, &second, &end);
    // A dangling colon, as in "09:00:", leaves `end` one short and is refused.
    const bool isWhole = (parts == 3 || parts >= 6) && end == std::ssize(whole);
    if (!isWhole || (mark != ' ' && mark != 'T') || !IsDate(year, month, day) ||
        !IsTimeOfDay(hour, minute, second))
        return false;
    value = DateTime::Of(year, static_cast<int>(month), static_cast<int>(day), hour, minute, second,
                         DateTimeKind::Utc);
    return true;
}
