#pragma once

#include <chrono>
#include <string>
#include <string_view>

namespace engine {
class Canvas;
}

namespace N7::Utils {

struct SystemUtil {
    // Tells this installation apart from others; made on first use.
    static std::string GetUniqueID();
    // Canvases on rather high screens become as wide as the screen.
    static void SetupAspectView(engine::Canvas* canvas);
};

struct IOUtil {
    static void NativeLog(std::string_view log);
    static void SyncFileSystem() {}  // files are on the disk when their writer returns
};

// Measures the block it stands in; look at `Elapsed` before its end.
class ExecutionTimer {
public:
    explicit ExecutionTimer(std::string timerName) : timerName(std::move(timerName)) {}
    std::chrono::nanoseconds Elapsed() const { return std::chrono::steady_clock::now() - start; }

    const std::string timerName;

private:
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

}  // namespace N7::Utils
