#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"

// How much room there is where downloads lie.
struct Storage {
    // Downloads leave at least this much free.
    static inline int64_t LeastFreeMB = 150;

    static int64_t AvailableStorageMB();
};

namespace pemmit::Network {

// A file to fetch, and what it must be.
struct DownloadQueue {
    std::string url, name;
    std::string hash;  // MD5, 32 digits
    int64_t filesize = 0;
    std::filesystem::path path;
};

enum class DownloadFault { None, Connection, Storage };

// Fetches files side by side. One that arrives damaged, or does not fit on the device, is not stored:
// whatever lay in its place stays. Beside each file lies its hash ("NAME.meta"), so that a later look costs
// nothing.
struct DownloadAgent {
    static constexpr size_t MostAtOnce = 4;
    static constexpr double LongestSilence = 30;  // seconds

    using Stored = std::function<void(const DownloadQueue&)>;
    using Progress = std::function<void(const std::string& name, float progress)>;

    // `stored` also gets the files that are there already. After a fault nothing new begins, and those on
    // their way still arrive; `fault` is the first one.
    static engine::Routine Download(std::vector<DownloadQueue> files, Stored stored, Progress progress,
                                    DownloadFault& fault);

    // Whether the file is there and has this hash.
    static bool IsCurrent(const std::filesystem::path& path, const std::string& hash);
};

}  // namespace pemmit::Network
