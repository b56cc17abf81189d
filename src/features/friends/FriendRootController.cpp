/*
 * Makes the friend screen's server calls and keeps two lists from their replies: friends by player
 * code, and requests by request id. The loaders fill them, the queries read them, and accepting,
 * deleting and removing adjust them in place to spare another call. An unset list means not
 * loaded, which differs from a loaded one without entries. When the server refuses an answer to a
 * request, both lists are dropped and listeners of outdated are told.
 */
#include "features/friends/FriendRootController.h"

#include "data/api/Account.h"
#include "data/api/Ask.h"
#include "data/player/UserManager.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"

using namespace N7::Entities;
using engine::Routine;

namespace N7::Friend {

COMPONENT(FriendRootController)

std::string FriendRootController::OwnScene() const {
    return Scene::ScenePathList::Friend;
}

Routine FriendRootController::LoadMyFriends(bool useCache) {
    // Tests whether a list was loaded, not whether it has entries, so a player without friends is
    // not asked for again.
    if (useCache && friendCache)
        co_return;
    const auto reply = co_await Ask<FriendEntity>();
    friendCache = reply.fellowships;
}

Routine FriendRootController::LoadFellowRequests(bool useCache) {
    if (useCache && requestCahce)
        co_return;
    const auto reply = co_await Ask<FellowRequestEntity>();
    requestCahce = reply.fellow_requests;
}

Routine FriendRootController::SearchUser(std::string code, User* found) {
    // This one code means that no such player exists and gets a notice of its own; other errors
    // take the usual way.
    const auto searchUserError = [this](const ErrorInfo& error) {
        if (error.errorCode == "A0201")
            Notice("Fr_Title_Invite", "Fr_ID_Not_Found", "Close");
        else
            ApiErrorCallback(error);
    };
    const UserInfoEntity::Request request{code};
    const auto reply = co_await Ask<UserInfoEntity>(request).OnError(searchUserError);
    *found = reply.user;
}

Routine FriendRootController::SendFelloeRequest(std::string code) {
    const SendFellowRequestEntity::Request request{code};
    co_await AskPost<SendFellowRequestEntity>(request);
}

Routine FriendRootController::AcceptFellowRequest(int64_t id) {
    const UpdateFellowRequestEntity::Request request{id, {FellowRequestStatus::ACCEPTED}};
    const auto reply = co_await AskPut<UpdateFellowRequestEntity>(request).OnError(IfSettled());
    // Without a loaded list nothing is added: a new one holding just this friend would pass for
    // the complete list at the next LoadMyFriends(true).
    if (const User& user = reply.fellow_request.from_user; friendCache)
        (*friendCache)[user.id] = user;
}

Routine FriendRootController::RejectFellowRequest(int64_t id) {
    const UpdateFellowRequestEntity::Request request{id, {FellowRequestStatus::REJECTED}};
    co_await AskPut<UpdateFellowRequestEntity>(request).OnError(IfSettled());
}

// Two who have asked each other are friends as soon as one of them accepts.
auto FriendRootController::IfSettled() -> std::function<void(const ErrorInfo&)> {
    return [this](const ErrorInfo& error) {
        ApiErrorCallback(error);
        // An error without a code is not taken as a refusal by the server, so the lists stay.
        if (error.errorCode.empty())
            return;
        // Both go before the signal, so that a listener who loads with useCache true still gets
        // fresh ones.
        friendCache.reset();
        requestCahce.reset();
        outdated.Send();
    };
}

Routine FriendRootController::DeleteFriend(std::string code) {
    const DeleteFriendEntity::Request request{code};
    co_await AskPost<DeleteFriendEntity>(request);
    friendCache->erase(code);
}

Routine FriendRootController::RemoveFellowRequest(int64_t id) {
    // With 20 entries the server is asked again; with 19 the answered one is just taken out,
    // leaving 18. The keys are the ids as text, 42 under "42".
    if (requestCahce->size() >= FellorMax)
        co_await LoadFellowRequests(false);
    else
        requestCahce->erase(std::to_string(id));
}

std::vector<Data::UserInfoData> FriendRootController::Friends() const {
    std::vector<User> users;
    // A list that is not loaded gives the same empty result as one without entries.
    if (friendCache)
        for (const auto& [code, user] : *friendCache)
            users.push_back(user);
    return users;
}

std::vector<Data::UserInfoData> FriendRootController::Senders() const {
    std::vector<User> users;
    if (requestCahce)
        for (const auto& [id, request] : *requestCahce)
            users.push_back(request.from_user);
    return users;
}

std::optional<int64_t> FriendRootController::RequestFrom(const std::string& code) const {
    // The map is keyed by request id, so finding a sender's code means going through the entries.
    if (requestCahce)
        for (const auto& [id, request] : *requestCahce)
            if (request.from_user.id == code)
                return request.id;
    return {};
}

int FriendRootController::FriendCapacity() const {
    return *UserManager::IData().MaxFriend;
}

bool FriendRootController::BothHaveRoom(const User& other) const {
    // Both sides need a free place: 29 of 30 passes, 30 of 30 does not. While the own friends are
    // not loaded they count as 0.
    return other.fellowship_count < other.MaxFriend() && CurrentFriend() < FriendCapacity();
}

}  // namespace N7::Friend
