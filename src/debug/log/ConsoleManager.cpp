/*
 * Passes the engine's log on to subscribers. Asking for the stream installs Hear as the listener,
 * and Hear sends each line through one global subject, with a list of callers if it is an error.
 */
#include "debug/log/ConsoleManager.h"

#include <execinfo.h>

#include <array>
#include <cstdlib>

#include "engine/base/LogListener.h"

COMPONENT(ConsoleManager)

namespace {

struct LogLines : engine::Subject<ConsoleManager::LogCallback> {
    // Unhooks Hear, which would otherwise reach for the destroyed subject.
    ~LogLines() { engine::SetLogListener(nullptr); }
};
engine::Global<LogLines> lines;

std::string Callers() {
    std::array<void*, 32> frames;
    const int count = backtrace(frames.data(), frames.size());
    // The names come in a single allocated block, so one free releases them all; on failure it is
    // null, which the loop checks.
    const std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames.data(), count),
                                                             &std::free);
    std::string trace;
    for (int i = 0; names && i < count; ++i)
        trace.append(names.get()[i]).append("\n");
    return trace;
}

void Hear(engine::LogLevel level, std::string_view text) {
    // Without subscribers neither the copy nor the costly trace is made.
    if (lines->IsHeard())
        lines->Send({std::string(text), level == engine::LogLevel::Error ? Callers() : "", level});
}

}  // namespace

engine::Stream<ConsoleManager::LogCallback> ConsoleManager::LogCallbackAsObservable() {
    engine::SetLogListener(Hear);
    return *lines;
}
