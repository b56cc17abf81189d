#pragma once

#include <chrono>

namespace N7::Download {

struct Reading {
    // How long, in real time, a frame waits for a bundle that a worker reads: for runs under a virtual clock,
    // which would otherwise race ahead.
    static inline std::chrono::milliseconds patience{0};
};

}  // namespace N7::Download
