#pragma once

#include "data/api/Friends.h"
#include "engine/draw/Canvas.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Friend {

struct FriendConstants {
    enum class Menu { FriendList, FellowRequestList, SendFellowRequest };
    static constexpr int CommentLimit = 15;
};

// The friend screen's calls, and what they have told during this visit. Views await them: one that fails
// changes nothing and ends the view's routine.
class FriendRootController : public GlobalNavSceneRootController {
public:
    using User = Data::UserInfoData;
    MEMBERS(FriendRootController, GlobalNavSceneRootController)

    FriendConstants::Menu CurrentMenuType = FriendConstants::Menu::FriendList;

    engine::Routine LoadMyFriends(bool useCache);
    engine::Routine LoadFellowRequests(bool useCache);
    engine::Routine SearchUser(std::string code, User* found);
    engine::Routine SendFelloeRequest(std::string code);
    engine::Routine AcceptFellowRequest(int64_t id);
    engine::Routine RejectFellowRequest(int64_t id);
    engine::Routine DeleteFriend(std::string code);
    // Forgets one that was answered. A full list is read again: more may wait behind it.
    engine::Routine RemoveFellowRequest(int64_t id);

    // The server has refused an answer: the lists have changed meanwhile, and are to be read again.
    engine::Stream<> Outdated() const { return outdated; }

    std::vector<User> Friends() const;
    std::vector<User> Senders() const;
    std::optional<int64_t> RequestFrom(const std::string& code) const;
    bool IsFriend(const std::string& code) const { return friendCache && friendCache->contains(code); }
    int CurrentFriend() const { return friendCache ? static_cast<int>(friendCache->size()) : 0; }
    int FriendCapacity() const;
    bool BothHaveRoom(const User& other) const;

    std::string OwnScene() const override;
    std::any Place() override { return CurrentMenuType; }

private:
    static constexpr size_t FellorMax = 20;

    std::function<void(const ErrorInfo&)> IfSettled();

    engine::Subject<> outdated;
    std::optional<engine::OrderedMap<std::string, User>> friendCache;
    std::optional<engine::OrderedMap<std::string, Entities::FellowRequestData>> requestCahce;
};

}  // namespace N7::Friend
