#pragma once

#include <string>
#include <vector>

#include "engine/base/Members.h"

namespace N7::Download {

// A database or a sound bank as a list names it.
struct ResourceInfo {
    std::string url, name, hash;
    bool encrypt = true;
    int64_t crc = 0, filesize = 0;
    RECORD(ResourceInfo, url, name, hash, encrypt, crc, filesize)
};

struct ResourceList {
    std::vector<ResourceInfo> resources;
    RECORD(ResourceList, resources)
};

}  // namespace N7::Download
