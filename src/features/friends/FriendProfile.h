/*
 * Declares a profile view for the player himself or for somebody else, and the menu page that
 * shows his own. The owner calls one of the two setup methods to fill it; the private routines
 * then serve the edit buttons. Deleting a friend is left to whoever listens to the view.
 */
#pragma once

#include "data/player/ProfileData.h"
#include "engine/controls/Button.h"
#include "features/friends/LeaderPairView.h"
#include "flow/menu/MenuPages.h"
#include "ui/widgets/ExText.h"
#include "ui/widgets/RecordTitleThumbnail.h"

namespace N7::Data {
// A declaration is enough here, as the header uses the type by reference.
struct UserInfoData;
}

// What everybody may know of a player. He himself can change his name and his comment here.
class FriendProfile : public engine::Component {
public:
    static constexpr const char* DefaultText = "---";

    engine::Ref<engine::Text> userName, userId, userLevel, userMessage;
    engine::Ref<N7::UI::ExText> lastLogin, friendCount;
    engine::Ref<RecordTitleThumbnail> recordTitleThumbnail;
    engine::Ref<LeaderPairView> leaderPair;
    engine::Ref<engine::Button> changeName, changeRecordTitle, copyId, changeMessage, deleteFriend, close;
    MEMBERS(FriendProfile, Component,
            required(userName, userId, userLevel, userMessage, lastLogin, friendCount, recordTitleThumbnail,
                     leaderPair, changeName, changeRecordTitle, copyId, changeMessage, deleteFriend, close))

    void SetupOwnProfile();
    // With mayDelete false the delete button goes too; the buttons for editing and copying are
    // hidden either way.
    void SetupFriendProfile(const N7::Data::UserInfoData& user, bool mayDelete);
    // Passes on the taps and deletes nothing itself.
    engine::Stream<> DeleteFriendAsObservable() const { return deleteFriend->Clicked(); }

    void OnStart() override;

private:
    engine::Routine Load();
    void Show(const N7::Data::UserInfoData& user);
    void ShowTexts(const N7::Data::ProfileData& texts);
    engine::Routine Rename();
    engine::Routine ChangeMessage();
    void CopyId();
    // Takes its texts by value, so the routine owns them while it waits for the server.
    engine::Routine Change(N7::Data::ProfileData wanted);

    N7::Data::ProfileData profile;  // as the server has it
    // Set by the first SetupOwnProfile and not cleared again, which keeps the title subscription
    // single.
    bool followsTitle = false;
};

// The player's own profile, a page of the menu.
class ProfilePage : public MenuPage {
public:
    engine::Ref<FriendProfile> profile;
    MEMBERS(ProfilePage, MenuPage, profile)

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;
};
