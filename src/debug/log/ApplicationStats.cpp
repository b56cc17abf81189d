/*
 * Shows the frame rate and the process's memory on a label. OnUpdate gathers the numbers and
 * Report only formats them, so it can be called with any values.
 */
#include "debug/log/ApplicationStats.h"

#include <unistd.h>

#include <fstream>

#include "app/text/Format.h"
#include "engine/base/Time.h"

namespace pemmit::App {

COMPONENT(ApplicationStats)

namespace {

int64_t ResidentBytes() {
    int64_t mappedPages = 0, residentPages = 0;
    // Linux gives these sizes in pages, the resident ones second. If the read fails, both stay 0.
    std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
    return residentPages * sysconf(_SC_PAGESIZE);
}

}  // namespace

std::string ApplicationStats::Report(float frameSeconds, int64_t bytes) const {
    std::string report;
    // A frame of 0.02 seconds gives 50; one of zero length gives 0 instead of a division by zero.
    if (showFPS)
        report += Format("fps:{0:0.0}\n", frameSeconds > 0 ? 1 / frameSeconds : 0);
    if (showAllocatedMemory)
        report += Format("used memory:{0:0}Mb\n", static_cast<double>(bytes) / 1'000'000);
    return report;
}

void ApplicationStats::OnUpdate() {
    label->text = Report(engine::Time::realDelta, ResidentBytes());
}

}  // namespace pemmit::App
