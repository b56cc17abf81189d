/*
 * Describes the calls about friendships and titles: the nested Request of an entity is what goes
 * out, and its own members are what comes back. FellowRequestData is one request together with its
 * sender, and it serves the list of waiting requests, the sending of a new one and the answer to
 * one alike. An entity with no members in its RECORD, as for a deletion, takes nothing from the
 * reply.
 */
#pragma once

#include <optional>

#include "data/api/BaseEntity.h"
#include "data/player/FriendData.h"
#include "data/player/ItemData.h"

// Friends, the requests that make them, and the titles that they see.

namespace N7::Entities {

// Numbered from 0 by position, so a value put in the middle would renumber those after it.
enum class FellowRequestStatus : int32_t { REQUESTED, ACCEPTED, REJECTED };
ENUM_NAMES(FellowRequestStatus, REQUESTED, ACCEPTED, REJECTED)

struct FellowRequestData {
    int64_t id = 0;
    FellowRequestStatus status = FellowRequestStatus::REQUESTED;
    int64_t created_at = 0;
    Data::UserInfoData from_user;
    RECORD(FellowRequestData, id, status, created_at, from_user)
};

struct FriendEntity : BaseEntity<FriendEntity> {
    engine::OrderedMap<std::string, Data::UserInfoData> fellowships;  // by code
    RECORD(FriendEntity, fellowships)
};

// Those that wait for the player's answer.
struct FellowRequestEntity : BaseEntity<FellowRequestEntity> {
    engine::OrderedMap<std::string, FellowRequestData> fellow_requests;  // by id
    RECORD(FellowRequestEntity, fellow_requests)
};

struct SendFellowRequestEntity : BaseEntity<SendFellowRequestEntity> {
    struct Request {
        std::string user_id;
        RECORD(Request, user_id)
    };
    FellowRequestData fellow_request;
    RECORD(SendFellowRequestEntity, fellow_request)
};

struct UpdateFellowRequestEntity : BaseEntity<UpdateFellowRequestEntity> {
    struct Answer {
        // Starts as REQUESTED, which is no answer: set ACCEPTED or REJECTED before it is sent.
        FellowRequestStatus status = FellowRequestStatus::REQUESTED;
        RECORD(Answer, status)
    };
    struct Request {
        int64_t id = 0;
        Answer fellow_request;
        RECORD(Request, id, fellow_request)
    };
    FellowRequestData fellow_request;
    RECORD(UpdateFellowRequestEntity, fellow_request)
};

struct DeleteFriendEntity : BaseEntity<DeleteFriendEntity> {
    struct Request {
        std::string user_id;
        RECORD(Request, user_id)
    };
    RECORD(DeleteFriendEntity)
};

struct RecordTitleEntity : BaseEntity<RecordTitleEntity> {
    struct Request {
        std::optional<int64_t> title_item_id;  // none takes the title off
        RECORD(Request, title_item_id)
    };
    engine::OrderedMap<std::string, Data::RecordTitleData> title_items;
    RECORD(RecordTitleEntity, title_items)
};

}  // namespace N7::Entities
