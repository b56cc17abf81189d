/*
 * Checks replies about the player's account and throws a DataError when an essential field is
 * empty, so that such a reply isn't taken over. It also fills in this device's identity for
 * requests that link an account.
 */
#include "data/api/Account.h"

#include "data/player/UserGameData.h"

namespace N7::Entities {

namespace {

// An empty one would take the place of the account that the device has.
void Need(const std::string& name) {
    if (name.empty())
        throw engine::DataError("the reply names no account");
}

}  // namespace

void RegistrationsEntity::OnReceived() const {
    Need(code);
}

void SessionsEntity::OnReceived() const {
    if (gk_key.empty())
        throw engine::DataError("the reply has no key");
}

void ProfileEntity::OnReceived() const {
    if (profile.nickname.empty())
        throw engine::DataError("the reply has no profile");
}

void UserInfoEntity::OnReceived() const {
    Need(user.id);
}

void InheritedExcuteEntity::OnReceived() const {
    Need(uuid);
}

void CooperationExecuteEntity::OnReceived() const {
    Need(uuid);
    Need(user_code);
}

CooperationRequest::CooperationRequest(std::string id, std::string password)
    : coop_id(std::move(id)), password(std::move(password)) {
    const std::string& own = LocalData::UserGameData::Instance().UUID;
    // NonCreated marks a device without an account. It must not be sent as if it were an identity,
    // so uuid stays empty then.
    if (own != LocalData::UserGameData::NonCreated)
        uuid = own;
}

}  // namespace N7::Entities
