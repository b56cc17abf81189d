#include "data/api/Account.h"

#include "data/player/UserGameData.h"

namespace N7::Entities {

CooperationRequest::CooperationRequest(std::string id, std::string password)
    : coop_id(std::move(id)), password(std::move(password)) {
    const std::string& own = LocalData::UserGameData::Instance().UUID;
    if (own != LocalData::UserGameData::NonCreated)
        uuid = own;
}

}  // namespace N7::Entities
