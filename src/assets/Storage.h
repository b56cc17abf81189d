#pragma once

#include <cstdint>

// How much room there is where downloads lie.
struct Storage {
    // Downloads leave at least this much free.
    static inline int64_t LeastFreeMB = 150;

    static int64_t AvailableStorageMB();
};

namespace pemmit::ABControl {

// The same for those who ask often: the device is asked at most once a second.
struct StorageAvailableManager {
    static int64_t getAvailableMB();
};

}  // namespace pemmit::ABControl
