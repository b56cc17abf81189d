#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// A signed length of time. Its parts (26 hours: 1 day, 2 hours) are cut toward zero.
struct TimeSpan {
    int64_t ticks = 0;  // ten millions in a second

    static constexpr int64_t PerSecond = 10'000'000;
    static TimeSpan FromSeconds(double seconds);

    constexpr int Days() const { return static_cast<int>(ticks / (PerSecond * 86400)); }
    constexpr int Hours() const { return static_cast<int>(ticks / (PerSecond * 3600) % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / (PerSecond * 60) % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / PerSecond % 60); }
    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / PerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }

    constexpr TimeSpan operator+(TimeSpan o) const { return {ticks + o.ticks}; }
    constexpr TimeSpan operator-(TimeSpan o) const { return {ticks - o.ticks}; }
    constexpr TimeSpan operator-() const { return {-ticks}; }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

enum class DateTimeKind { Utc, Local };

// A moment as a calendar shows it, in UTC or in the device's time zone. Comparing and subtracting looks at
// the calendar alone: bring both to one kind first.
struct DateTime {
    int64_t ticks = 0;  // since the first of January of the year 1
    DateTimeKind kind = DateTimeKind::Local;

    static DateTime Now();
    static DateTime UtcNow();
    static DateTime Today() { return Now().Date(); }
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                       DateTimeKind kind = DateTimeKind::Local);

    DateTime ToLocal() const;
    DateTime ToUtc() const;

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // 0 is Sunday
    int Hour() const { return static_cast<int>(ticks / (TimeSpan::PerSecond * 3600) % 24); }
    int Minute() const { return static_cast<int>(ticks / (TimeSpan::PerSecond * 60) % 60); }
    int Second() const { return static_cast<int>(ticks / TimeSpan::PerSecond % 60); }
    DateTime Date() const { return {ticks - ticks % (TimeSpan::PerSecond * 86400), kind}; }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddDays(int days) const { return {ticks + days * TimeSpan::PerSecond * 86400, kind}; }

    // "yyyy/MM/dd HH:mm:ss": runs of y M d H h m s f stand for the parts, everything else for itself.
    std::string ToString(std::string_view format) const;

    DateTime operator+(TimeSpan span) const { return {ticks + span.ticks, kind}; }
    DateTime operator-(TimeSpan span) const { return {ticks - span.ticks, kind}; }
    TimeSpan operator-(const DateTime& other) const { return {ticks - other.ticks}; }
    bool operator==(const DateTime& other) const { return ticks == other.ticks; }
    auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
};
