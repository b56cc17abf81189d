#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/FriendData.h"

// The player's account: made, opened, introduced, and moved to another device.

namespace N7::Entities {

struct RegistrationsEntity : BaseEntity<RegistrationsEntity> {
    struct Request {
        std::string uuid;  // the new identity: 64 lowercase hexadecimal digits
        RECORD(Request, uuid)
    };
    std::string uuid;
    std::string session_id;
    std::string code;  // by which other players find this one
    int64_t unixtime = 0;
    RECORD(RegistrationsEntity, uuid, session_id, code, unixtime)

    void OnReceived() const;  // refuses one without an identity
};

struct SessionsEntity : BaseEntity<SessionsEntity> {
    struct Reqeust {
        std::string uuid;
        RECORD(Reqeust, uuid)
    };
    std::string code;
    std::string session_id;
    int64_t unixtime = 0;
    std::string gk_key;  // enciphers everything after this reply
    RECORD(SessionsEntity, code, session_id, unixtime, gk_key)

    void OnReceived() const;  // refuses one without a key
};

struct ProfileEntity : BaseEntity<ProfileEntity> {
    struct Request {
        Data::ProfileData profile;
        RECORD(Request, profile)
    };
    Data::ProfileData profile;
    RECORD(ProfileEntity, profile)

    void OnReceived() const;  // refuses one without a name: the next change would send its empty texts
};

struct UserInfoEntity : BaseEntity<UserInfoEntity> {
    struct Request {
        std::string user_id;  // the public code
        RECORD(Request, user_id)
    };
    Data::UserInfoData user;
    RECORD(UserInfoEntity, user)

    void OnReceived() const;  // refuses one without a player
};

// --- To another device, with the password that the old one showed

struct MenuUserTransferEntity : BaseEntity<MenuUserTransferEntity> {
    std::string inherited_password;
    RECORD(MenuUserTransferEntity, inherited_password)
};

struct InheritedExcuteEntity : BaseEntity<InheritedExcuteEntity> {
    struct Request {
        std::string code;
        std::string inherited_password;
        std::string uuid;  // a new one, as for a registration
        RECORD(Request, code, inherited_password, uuid)
    };
    std::string uuid;  // the identity to keep
    RECORD(InheritedExcuteEntity, uuid)

    void OnReceived() const;  // refuses one without an identity
};

// --- Linking with the portal site

struct CooperationIssueEntity : BaseEntity<CooperationIssueEntity> {
    struct Request {
        std::string coop_type = "SP_VELK";
        RECORD(Request, coop_type)
    };
    std::string id;
    std::string password;
    std::string expire_at;
    RECORD(CooperationIssueEntity, id, password, expire_at)
};

// Names the linked account, together with the one on this device if there is one.
struct CooperationRequest {
    CooperationRequest(std::string id, std::string password);

    std::string coop_id;
    std::string password;
    std::string coop_type = "SP_VELK";
    std::string uuid;
    RECORD(CooperationRequest, coop_id, password, coop_type, uuid)
};

struct CooperationConfirmEntity : BaseEntity<CooperationConfirmEntity> {
    using Request = CooperationRequest;
    std::string coop_id;
    std::string user_code;
    int32_t level = 0;
    std::string nickname;
    int32_t old_level = 0;  // of the account that this device would lose
    std::string old_nickname;
    std::string expire_at;
    RECORD(CooperationConfirmEntity, coop_id, user_code, level, nickname, old_level, old_nickname, expire_at)
};

struct CooperationExecuteEntity : BaseEntity<CooperationExecuteEntity> {
    using Request = CooperationRequest;
    std::string uuid;  // the identity to keep
    std::string user_code;
    int32_t level = 0;
    std::string nickname;
    RECORD(CooperationExecuteEntity, uuid, user_code, level, nickname)

    void OnReceived() const;  // refuses one without an identity
};

}  // namespace N7::Entities
