/*
 * Sends each line to the calling thread's listener, then either to the sink or to standard error.
 * Debug lines are dropped before all this unless enabled. Errors that reach standard error are
 * also kept until TakeLoggedErrors fetches them.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

#include "engine/base/LogListener.h"
#include "engine/base/LoggedErrors.h"

namespace engine {
namespace {

// Atomic, as Log reads it before it takes the lock.
std::atomic<bool> debugEnabled = false;
std::atomic<LogLevel> lowestPrinted = LogLevel::Warning;
// Guards the sink and the kept errors.
std::mutex sinkLock;
std::function<void(LogLevel, std::string_view)> currentSink;
thread_local LogListener listener = nullptr;
std::vector<std::string> errors;
constexpr size_t mostErrors = 100;

const char* NameOf(LogLevel level) {
    switch (level) {
        case LogLevel::Debug:
            return "debug";
        case LogLevel::Info:
            return "info";
        case LogLevel::Warning:
            return "warning";
        default:
            return "error";
    }
}

}  // namespace

void Log(LogLevel level, std::string_view text) {
    if (level == LogLevel::Debug && !debugEnabled)
        return;
    // Taken away during the call, so a line that the listener logs does not come back to it.
    if (const LogListener hear = std::exchange(listener, nullptr)) {
        hear(level, text);
        listener = hear;
    }
    // Held while the sink runs: sinks get one line at a time and must not log, as the mutex is not
    // recursive.
    std::lock_guard guard(sinkLock);
    if (currentSink)
        return currentSink(level, text);
    if (level < lowestPrinted && !debugEnabled)
        return;
    std::fprintf(stderr, "%s: %.*s\n", NameOf(level), static_cast<int>(text.size()), text.data());
    if (level == LogLevel::Error && errors.size() < mostErrors)
        errors.emplace_back(text);
}

std::vector<std::string> TakeLoggedErrors() {
    std::lock_guard guard(sinkLock);
    return std::exchange(errors, {});
}

void SetLogListener(LogListener wanted) {
    listener = wanted;
}

void EnableDebugLog(bool enabled) {
    debugEnabled = enabled;
}

void LimitLogToErrors(bool limited) {
    lowestPrinted = limited ? LogLevel::Error : LogLevel::Warning;
}

void SetLogSink(std::function<void(LogLevel, std::string_view)> sink) {
    std::lock_guard guard(sinkLock);
    currentSink = std::move(sink);
}

}  // namespace engine
