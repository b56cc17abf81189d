/*
 * Checks which log lines get through under the switches for debugging and for errors only, each of
 * which holds for the whole process and is put back before a test ends.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"

TEST(Log, DebugLinesAppearOnlyWhenSwitchedOn) {
    std::string seen;
    engine::SetLogSink([&](engine::LogLevel, std::string_view text) { seen += text; });
    engine::LogDebug("a");
    engine::EnableDebugLog(true);
    engine::LogDebug("b");
    engine::EnableDebugLog(false);
    engine::LogError("c");
    // The sink refers to a local string, so it has to go before that string does.
    engine::SetLogSink({});
    EXPECT_EQ(seen, "bc");
}

TEST(Log, APlayerIsSparedWarnings) {
    testing::internal::CaptureStderr();
    engine::LimitLogToErrors(true);
    engine::LogWarning("a");
    engine::EnableDebugLog(true);
    // The debug switch outweighs the limit to errors, so b appears where a did not.
    engine::LogWarning("b");
    engine::EnableDebugLog(false);
    engine::LimitLogToErrors(false);
    engine::LogWarning("c");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: b\nwarning: c\n");
}
