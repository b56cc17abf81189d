#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error };

// Debug lines are dropped unless somebody switches them on; the rest goes to standard error.
void Log(LogLevel level, std::string_view text);
inline void LogDebug(std::string_view text) {
    Log(LogLevel::Debug, text);
}
inline void LogInfo(std::string_view text) {
    Log(LogLevel::Info, text);
}
inline void LogWarning(std::string_view text) {
    Log(LogLevel::Warning, text);
}
inline void LogError(std::string_view text) {
    Log(LogLevel::Error, text);
}

void EnableDebugLog(bool enabled);
// While limited, standard error gets only errors, unless debug lines are switched on. Sinks and listeners
// still get everything.
void LimitLogToErrors(bool limited);

// Replaces the way out of every line, from any thread; an empty function restores standard error.
void SetLogSink(std::function<void(LogLevel, std::string_view)> sink);

}  // namespace engine
