#pragma once

#include <functional>
#include <string>

namespace pemmit::Network {

// Why a file did not get to its place.
struct DownloadError {
    enum Kind { Web, IO };

    Kind kind;
    std::string message;
};

// How far a file on its way is, from 0 to 1.
using DownloadProgress = std::function<void(const std::string& name, float progress)>;

}  // namespace pemmit::Network
