#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Members.h"

namespace pemmit::ABControl {

// One bundle as a list names it.
struct AssetBundleInfo {
    std::string name;  // "card/icon_000012"
    std::string hash;  // MD5 of the file as it travels, 32 digits
    std::string url;
    bool encrypt = false;
    std::string encrypt_type;  // a CRYPT_TYPE; empty stands for AES
    uint32_t crc = 0;
    bool needDownload = false;
    int64_t filesize = 0;
    RECORD(AssetBundleInfo, name, hash, url, encrypt, encrypt_type, crc, needDownload, filesize)
};

// The bundles of one set of resources.
struct AssetBundleInfoList {
    std::vector<AssetBundleInfo> resources;
    RECORD(AssetBundleInfoList, resources)

    // Null when there is none of that name.
    const AssetBundleInfo* Find(std::string_view name) const {
        const auto found = std::ranges::find(resources, name, &AssetBundleInfo::name);
        return found == resources.end() ? nullptr : &*found;
    }
    void AddOrUpdate(const AssetBundleInfo& info) {
        if (const auto* known = Find(info.name))
            resources[known - resources.data()] = info;
        else
            resources.push_back(info);
    }
};

}  // namespace pemmit::ABControl
