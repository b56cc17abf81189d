#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Log.h"

// Takes all lines of the log while it lives; errors then no longer fail the test by themselves.
class Logged {
public:
    Logged() {
        engine::SetLogSink([this](engine::LogLevel, std::string_view line) {
            std::lock_guard guard(lock);
            lines.emplace_back(line);
        });
    }
    ~Logged() { engine::SetLogSink({}); }

    // Those since the last time.
    std::vector<std::string> Take() {
        std::lock_guard guard(lock);
        return std::exchange(lines, {});
    }

private:
    std::mutex lock;
    std::vector<std::string> lines;
};
