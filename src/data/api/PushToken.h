#pragma once

#include "data/api/BaseEntity.h"

namespace N7::Entities {

// Lets the game's servers send messages to this device, or no longer.
struct PushTokenEnity : BaseEntity<PushTokenEnity> {
    static constexpr const char* topicName = "PUSH_MEMBER";

    struct Request {
        std::string token;
        RECORD(Request, token)
    };
    RECORD(PushTokenEnity)

    // Nobody waits for the outcome of either.
    static void SendToken();
    static void DeleteToken();
};

struct DeletePushTokenEnity : BaseEntity<DeletePushTokenEnity> {
    RECORD(DeletePushTokenEnity)
};

}  // namespace N7::Entities
