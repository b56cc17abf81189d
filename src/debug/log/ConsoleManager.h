#pragma once

#include <string>

#include "app/Singleton.h"
#include "engine/base/Log.h"
#include "engine/scene/Streams.h"

// The game's log as a stream:
//
//     ConsoleManager::LogCallbackAsObservable().Subscribe(this, [](const LogCallback& line) { ... });
class ConsoleManager : public pemmit::Utils::SingletonComponent<ConsoleManager> {
public:
    struct LogCallback {
        std::string Condition;
        std::string StackTrace;  // of errors: a line for each caller, with its place in the program
        engine::LogLevel LogType = engine::LogLevel::Info;
    };

    MEMBERS(ConsoleManager, Component)

    // What the main thread logs, inside the call that logs it. What a receiver logs is not sent.
    static engine::Stream<LogCallback> LogCallbackAsObservable();
};
