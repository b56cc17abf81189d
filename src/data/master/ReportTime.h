#pragma once

#include "app/device/SystemUtil.h"
#include "app/text/Format.h"

namespace N7::Data {

// Writes a line to the device's log, with the timer's milliseconds in the place of {0}.
inline void ReportTime(std::string_view line, const Utils::ExecutionTimer& timer) {
    const std::chrono::duration<double, std::milli> time = timer.Elapsed();
    Utils::IOUtil::NativeLog(::Format(line, time.count()));
}

}  // namespace N7::Data
