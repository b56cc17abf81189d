/*
 * Fills a profile in one of two ways: SetupOwnProfile asks the server for the player's data,
 * SetupFriendProfile shows what it is handed and hides the means of editing. An edit runs from a
 * dialog in EditLine through Change, which sends name and comment together, to ShowTexts, which
 * keeps the reply. The member profile is what links them: edits start from it and fill up the
 * unchanged half from it, so it has to be loaded first. ProfilePage wraps the view as a menu page
 * and loads it anew whenever it appears.
 */
#include "features/friends/FriendProfile.h"

#include "app/device/Platform.h"
#include "app/text/ConvertUtil.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Account.h"
#include "data/api/Ask.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/controls/InputField.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

COMPONENT(FriendProfile)
COMPONENT(ProfilePage)

using N7::Data::ProfileData;
using N7::LocalData::UserGameData;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Utils::ConvertUtil;
using N7::Utils::TextData;
using N7::Utils::TimeUtil;
using Templates = ModalCreatorTemplatesName;
using IDs = TextData::IDs;
using namespace N7::Entities;

namespace {

std::string TextOr(const std::string& text) {
    // The placeholder goes to the labels alone. The member profile keeps the empty text, so the
    // dashes neither appear in the edit dialog nor get sent.
    return text.empty() ? FriendProfile::DefaultText : text;
}

void Alert(IDs title, const std::string& message) {
    Notice(TextData::Get(title).text, message)->SetPlainLabel();
}

// Lets the player change one line of text. It is empty afterwards unless he has entered something and said
// yes.
engine::Routine EditLine(const char* layout, IDs title, IDs isEmpty, std::string* line) {
    // The old text moves to now, to fill the field, while the caller's string is emptied at once.
    // If the dialog is left without a yes, the caller finds it empty and stops.
    const std::string now = std::exchange(*line, "");
    const auto answer =
        co_await DialogInTurn<engine::InputField>(
            layout, [&](engine::InputField& input) { input.SetText(now); },
            [&](engine::InputField& input) { *line = ConvertUtil::RemoveNewLine(input.GetText()); })
            ->SetDontDissmissOnTap(true);
    // The hint is for a yes with nothing entered; backing out stays silent.
    if (answer && line->empty())
        Alert(title, TextData::Get(isEmpty).text);
}

}  // namespace

void FriendProfile::OnStart() {
    changeName->Clicked().Subscribe(this, [this] { Start(Rename()); });
    changeMessage->Clicked().Subscribe(this, [this] { Start(ChangeMessage()); });
    copyId->Clicked().Subscribe(this, [this] { CopyId(); });
}

void FriendProfile::SetupOwnProfile() {
    // The page calls this at each appearance, but the subscription must be made once. The exchange
    // gives false the first time and true from then on.
    if (!std::exchange(followsTitle, true))
        UserManager::IData().RecordTitleNo.Subscribe(
            this, [this](int64_t id) { recordTitleThumbnail->ShowWorn(id); });
    Start(Load());
}

void FriendProfile::SetupFriendProfile(const N7::Data::UserInfoData& user, bool mayDelete) {
    deleteFriend->node->SetActive(mayDelete);
    for (const auto& button : {changeName, changeRecordTitle, changeMessage, copyId})
        button->node->SetActive(false);
    recordTitleThumbnail->ShowWorn(user.title_item_id);
    Show(user);
    // Has to follow Show, which sets up the accessory thumbnails and gives them another display
    // mode.
    leaderPair->HideBarsAndAnimations();
}

// Name and comment are always sent together: neither can be changed before both are known.
engine::Routine FriendProfile::Load() {
    // Locked until the reply is in, because an edit made earlier would send the still empty other
    // text along and overwrite it.
    changeName->interactable = changeMessage->interactable = false;
    const auto reply =
        co_await Ask<UserInfoEntity>(UserInfoEntity::Request{UserGameData::Instance().UserCode});
    changeName->interactable = changeMessage->interactable = true;
    UserManager::IData().Username = reply.user.nickname;
    UserManager::SaveCache();
    Show(reply.user);
}

void FriendProfile::Show(const N7::Data::UserInfoData& user) {
    ShowTexts({user.nickname, user.comment});
    userLevel->text = std::to_string(user.level);
    userId->text = TextData::Get(IDs::Menu_Profile_Id).text + user.id;
    lastLogin->node->SetActive(true);
    friendCount->node->SetActive(true);
    lastLogin->Format(TimeUtil::ConvertLastLoginUnixTime(user.accessed_at));
    // Shows how many friends there are and how many there may be.
    friendCount->Format(user.fellowship_count, user.MaxFriend());
    leaderPair->Show(user.leader_card);
}

void FriendProfile::ShowTexts(const ProfileData& texts) {
    // Stored and shown in one place, so that the next edit starts from the text on screen.
    profile = texts;
    userName->text = TextOr(texts.nickname);
    userMessage->text = TextOr(texts.comment);
}

// --- Changes

engine::Routine FriendProfile::Rename() {
    std::string name = profile.nickname;
    co_await EditLine(Templates::MenuRenameDialog, IDs::Menu_Profile_ChangeName, IDs::Menu_Dialog_EnterName,
                      &name);
    if (name.empty())
        co_return;
    // The comment goes along as it was, since the request carries both texts.
    co_await Change({name, profile.comment});
    // Change has by now replaced profile with the reply, so the name that is stored and announced
    // is the one the server returned, not necessarily the one typed.
    UserManager::IData().Username = profile.nickname;
    UserManager::SaveCache();
    Alert(IDs::Menu_Profile_ChangeName, profile.nickname + TextData::Get(IDs::Menu_Dialog_Change_Data).text);
}

engine::Routine FriendProfile::ChangeMessage() {
    std::string comment = profile.comment;
    co_await EditLine(Templates::MenuMessageDialog, IDs::Menu_Profile_Edit, IDs::Menu_Dialog_EnterText,
                      &comment);
    if (comment.empty())
        co_return;
    co_await Change({profile.nickname, comment});
    // Taken from the reply as well, as with the name.
    UserManager::IData().Message = profile.comment;
    Alert(IDs::Menu_Profile_Edit, profile.comment + TextData::Get(IDs::Menu_Dialog_Change_Data).text);
}

engine::Routine FriendProfile::Change(ProfileData wanted) {
    const auto reply = co_await AskPut<ProfileEntity>(ProfileEntity::Request{wanted});
    ShowTexts(reply.profile);
}

void FriendProfile::CopyId() {
    // Copies the bare code, whereas the label on screen puts a caption before the id.
    Platform::Current().CopyText(UserGameData::Instance().UserCode);
    Notice("Confirm", "Menu_Dialog_CopyID", "Ok");
}

// --- The page

void ProfilePage::OnStart() {
    // Subscribed at the start rather than at each appearance, so one tap closes the page once.
    profile->close->Clicked().Subscribe(this, [this] {
        Conductor::PlaySE(SEList::system_se_cancel_button);
        Close();
    });
}

void ProfilePage::OnAppearWindow(const std::any& data) {
    MenuPage::OnAppearWindow(data);
    profile->SetupOwnProfile();
}
