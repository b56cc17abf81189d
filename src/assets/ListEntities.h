#pragma once

#include "assets/ResourceInfo.h"
#include "data/api/BaseEntity.h"

namespace N7::Download {

// Lists lie on the content server, where the version of their set says.
struct ListRequest {
    std::string url;
    RECORD(ListRequest, url)

    std::string ApiFullURL() const { return url; }
};

// The databases of a set.
struct MasterDataListEntity : Entities::BaseEntity<MasterDataListEntity> {
    using Request = ListRequest;
    std::vector<ResourceInfo> resources;
    RECORD(MasterDataListEntity, resources)
};

// The sound banks of a set.
struct SoundListEntity : Entities::BaseEntity<SoundListEntity> {
    using Request = ListRequest;
    std::vector<ResourceInfo> resources;
    RECORD(SoundListEntity, resources)
};

}  // namespace N7::Download
