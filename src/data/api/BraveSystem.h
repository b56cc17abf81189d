#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/BraveSystemComponentData.h"

// The player's lessons.

namespace N7::BraveSystem {

struct BraveSystemListEntity : Entities::BaseEntity<BraveSystemListEntity> {
    std::vector<Data::BraveSystemComponentData> components;
    RECORD(BraveSystemListEntity, components)
};

// One level more. It names the level before, so that it can be sent again.
struct BraveSystemEnhacementEntity : Entities::BaseEntity<BraveSystemEnhacementEntity> {
    struct Body {
        int32_t current_level = 0;
        RECORD(Body, current_level)
    };
    struct Request {
        int64_t id = 0;
        Body component;
        RECORD(Request, id, component)
    };
    Data::BraveSystemComponentData component;
    RECORD(BraveSystemEnhacementEntity, component)

    void OnReceived() const {
        if (component.master_id == 0)
            throw engine::DataError("no lesson has been learnt");
    }
};

}  // namespace N7::BraveSystem
