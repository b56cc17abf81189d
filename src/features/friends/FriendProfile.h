#pragma once

#include "data/player/ProfileData.h"
#include "engine/controls/Button.h"
#include "flow/menu/MenuPages.h"
#include "ui/widgets/ExText.h"

namespace N7::Data {
struct UserInfoData;
}

// What everybody may know of a player. He himself can change his name and his comment here.
class FriendProfile : public engine::Component {
public:
    static constexpr const char* DefaultText = "---";

    engine::Ref<engine::Text> userName, userId, userLevel, userMessage;
    engine::Ref<N7::UI::ExText> lastLogin, friendCount;
    engine::Ref<engine::Text> recordTitle;  // on its plate, which is hidden without a title
    engine::Ref<engine::Button> changeName, copyId, changeMessage, close;
    MEMBERS(FriendProfile, Component,
            required(userName, userId, userLevel, userMessage, lastLogin, friendCount, recordTitle,
                     changeName, copyId, changeMessage, close))

    void SetupOwnProfile();

    void OnStart() override;

private:
    engine::Routine Load();
    void Show(const N7::Data::UserInfoData& user);
    void ShowTexts(const N7::Data::ProfileData& texts);
    void ShowRecordTitle(int64_t id);
    engine::Routine Rename();
    engine::Routine ChangeMessage();
    void CopyId();
    engine::Routine Change(N7::Data::ProfileData wanted);

    N7::Data::ProfileData profile;  // as the server has it
};

// The player's own profile, a page of the menu.
class ProfilePage : public MenuPage {
public:
    engine::Ref<FriendProfile> profile;
    MEMBERS(ProfilePage, MenuPage, profile)

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;
};
