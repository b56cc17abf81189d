#include "data/master/DateTimeText.h"

#include <chrono>
#include <cstdio>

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
    const int parts = std::sscanf(whole.c_str(), "%4d%*1[-/]%2u%*1[-/]%2u%n%c%2d:%2d%n:%2d%n", &year, &month,
                                  &day, &end, &mark, &hour, &minute, &end, &second, &end);
    const bool fits =
        (parts == 3 || parts >= 6) && end == static_cast<int>(whole.size()) &&
        std::chrono::year_month_day(std::chrono::year(year), std::chrono::month(month), std::chrono::day(day))
            .ok() &&
        (mark == ' ' || mark == 'T') && hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 &&
        second < 60;
    if (fits)
        value = DateTime::Of(year, static_cast<int>(month), static_cast<int>(day), hour, minute, second,
                             DateTimeKind::Utc);
    return fits;
}
