/*
 * Checks how times are worded for players, compared with the device's clock, and converted between
 * Unix time and the calendar. The tests with the Times fixture run on a virtual clock that stands
 * at Noon, so that spans like "two minutes from now" come out alike in each run; the calendar test
 * fixes the time zone instead.
 */
#include <gtest/gtest.h>

#include "app/text/TextData.h"
#include "app/time/TimeUtil.h"
#include "app/time/UnixTime.h"
#include "engine/base/Time.h"

using namespace N7::Utils;

namespace {

// In seconds, like the Unix times in the tests, while the virtual clock is set in milliseconds.
constexpr int64_t Noon = 1750000000;

struct Times : testing::Test {
    void SetUp() override { engine::Time::SetVirtualWall(Noon * 1000); }
    void TearDown() override { engine::Time::SetVirtualWall(0); }
};

std::string Span(int hours, int minutes, int seconds) {
    return TimeUtil::ConvertRemainingTime4ClubWorking(
        TimeSpan::FromSeconds(hours * 3600 + minutes * 60 + seconds));
}

}  // namespace

TEST_F(Times, ReadAsPlayersExpect) {
    // The units differ: without a format the remaining time is in milliseconds, 3'723'000 being
    // 1:02:03, but with one it is in seconds, 754 being 12:34. The fuzzy times take seconds. Their
    // first flag allows days, so 90'000 is one day or else 25 hours; the second allows seconds,
    // without which 59 is 0 minutes. Negative spans count as 0.
    const std::pair<std::string, std::string> cases[] = {
        {TimeUtil::ConvertRemainingTime(3'723'000), "01:02:03"},
        {TimeUtil::ConvertRemainingTime(360'000'000), "100:00:00"},
        {TimeUtil::ConvertRemainingTime(754, "mm:ss"), "12:34"},
        {TimeUtil::ConvertFuzzyTime(90'000, "", "", "", true, false), "1日"},
        {TimeUtil::ConvertFuzzyTime(90'000, "", "", "", false, false), "25時間"},
        {TimeUtil::ConvertFuzzyTime(59, "", "", "", true, true), "59秒"},
        {TimeUtil::ConvertFuzzyTime(59, "", "", "", true, false), "0分"},
        {TimeUtil::ConvertFuzzyTime(-5, "", "", "", true, true), "0秒"},
        {TimeUtil::ConvertFuzzyTime(7200, "", "FF0000", "", true, true), "<color=#FF0000>2時間</color>"},
        {TimeUtil::ConvertFuzzyRemainingTime(Noon + 120, true, false), "2分"},
        {Span(26, 0, 0), "26時間"},
        {Span(1, 5, 9), "1時間5分"},
        {Span(0, 5, 9), "5分"},
        {Span(0, 0, 45), "45秒"},
        {TimeUtil::ConvertLastLogin(7300), "最終ログイン2時間前"},
        {TimeUtil::ConvertLastLoginUnixTime(Noon - 100 * 86400), "99日以上前"},
        {TimeUtil::ConvertLastLoginUnixTime(Noon - 100 * 86400 + 3600), "99日前"},
        {TimeUtil::ConvertLastLoginUnixTime(Noon + 30), "0秒前"},
        {TimeUtil::ConvertDiffDays(Noon + 129'600, "日"), "2日"},
        {TimeUtil::ConvertDiffDays(-1, "日"), "無期限"},
    };
    for (const auto& [shown, expected] : cases)
        EXPECT_EQ(shown, expected);
}

TEST_F(Times, AreMeasuredAgainstTheDevicesClock) {
    EXPECT_TRUE(TimeUtil::CheckTimeCorrect(Noon - 89, 90));
    // The tolerance itself is already too much: 89 seconds off passes, 90 does not.
    EXPECT_FALSE(TimeUtil::CheckTimeCorrect(Noon + 90, 90));
    // The results fit whole days cut towards zero, plus one. Half a day ahead and half a day ago
    // both give 0 + 1, while one and a half days ago gives -1 + 1.
    EXPECT_EQ(TimeUtil::ConvertDiffDays(Noon + 43'200), 1);
    EXPECT_EQ(TimeUtil::ConvertDiffDays(Noon - 43'200), 1);
    EXPECT_EQ(TimeUtil::ConvertDiffDays(Noon - 129'600), 0);
    // The very moment does not count as past yet.
    EXPECT_FALSE(TimeUtil::IsPastFromUnixtime(Noon));
    EXPECT_TRUE(TimeUtil::IsPastFromUnixtime(Noon - 0.5));
}

TEST(Calendar, TurnsUnixTimeIntoLocalTimeAndBack) {
    // This changes the zone of the whole process, and tzset makes the C library read it anew. Both
    // are undone at the end, or later tests would run on Berlin time.
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    for (const int64_t time : {int64_t{0}, Noon, int64_t{1743296399}, int64_t{1743296400}, int64_t{-86401}})
        EXPECT_EQ(UnixTime::FromDateTime(UnixTime::FromUnixTime(time)), time);
    // At this second the clocks in Berlin go forward, so 01:59:59 is followed by 03:00:00. The
    // loop above takes the seconds on both sides of the gap there and back.
    EXPECT_EQ(UnixTime::FromUnixTime(1743296400).ToString("yyyy/MM/dd HH:mm:ss"), "2025/03/30 03:00:00");
    // The 1999 milliseconds are cut to one second, not rounded to two, and Berlin is an hour
    // ahead.
    EXPECT_EQ(UnixTime::FromUnixTimeMilliseconds(1999).ToString("M/d H:mm:ss"), "1/1 1:00:01");
    EXPECT_EQ(DateTime::Of(2024, 2, 28).AddDays(1).ToString("MMdd"), "0229");
    EXPECT_EQ(DateTime::Of(2025, 6, 15).DayOfWeek(), 0);
    // What a broken reply may hold must not break the calendar.
    EXPECT_EQ(UnixTime::FromUnixTime(INT64_MAX).Year(), 9999);
    // Times beyond the calendar stop at its ends, the years 1 and 9999, instead of overflowing.
    EXPECT_EQ(UnixTime::FromUnixTime(INT64_MIN).Year(), 1);
    unsetenv("TZ");
    tzset();
}
