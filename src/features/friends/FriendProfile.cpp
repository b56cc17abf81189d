#include "features/friends/FriendProfile.h"

#include "app/device/Platform.h"
#include "app/text/ConvertUtil.h"
#include "app/time/TimeUtil.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/APICallBack.h"
#include "data/api/Account.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/controls/InputField.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"
#include "ui/overlays/LoadingManager.h"

COMPONENT(FriendProfile)
COMPONENT(ProfilePage)

using N7::Data::MasterDataStore;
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
    return text.empty() ? FriendProfile::DefaultText : text;
}

void Alert(IDs title, const std::string& message) {
    ModalObject::Popup(Templates::GenericMsgBoxOk, TextData::Get(title).text, message)->SetPlainLabel();
}

// The cover goes even when the player has left the screen meanwhile.
template <class Reply>
auto Then(std::function<void(const Reply&)> next) {
    return [next = std::move(next)](const Reply& reply) {
        LoadingManager::Instance()->Hide();
        next(reply);
    };
}
void OnError(const pemmit::Network::APIClient::ErrorInfo& error) {
    LoadingManager::Instance()->Hide();
    N7::Utils::APICallBack::Error(error);
}
void OnTimeout(const std::function<void()>& retry) {
    LoadingManager::Instance()->Hide();
    N7::Utils::APICallBack::Timeout(retry);
}

// Asks for one line of text; `next` gets it unless it is empty.
void Ask(const char* layout, const std::string& now, IDs title, IDs isEmpty,
         std::function<void(const std::string&)> next) {
    ModalObject::CreateModal(layout)
        ->SetPreferedSize(ModalObject::ModalScaleEnum::NoScale)
        ->OnInit([now](ModalComponents& parts, const auto&, const auto&) {
            parts["input"]->FetchComponent<engine::InputField>()->SetText(now);
        })
        ->OnSuccess([=](ModalComponents& parts) {
            const std::string text =
                ConvertUtil::RemoveNewLine(parts["input"]->FetchComponent<engine::InputField>()->GetText());
            text.empty() ? Alert(title, TextData::Get(isEmpty).text) : next(text);
        })
        ->SetDontDissmissOnTap(true)
        ->ShowPopup();
}

}  // namespace

void FriendProfile::OnStart() {
    changeName->Clicked().Subscribe(this, [this] { OpenRename(); });
    changeMessage->Clicked().Subscribe(this, [this] { OpenMessage(); });
    copyId->Clicked().Subscribe(this, [this] { CopyId(); });
    UserManager::IData().RecordTitleNo.Subscribe(this, [this](int64_t id) { ShowRecordTitle(id); });
}

void FriendProfile::SetupOwnProfile() {
    LoadingManager::Instance()->Show();
    UserInfoEntity::Get(UserInfoEntity::Request{UserGameData::Instance().UserCode},
                        Then<UserInfoEntity>(engine::WhenAlive(this,
                                                               [this](const UserInfoEntity& reply) {
                                                                   UserManager::IData().Username =
                                                                       reply.user.nickname;
                                                                   UserManager::SaveCache();
                                                                   Show(reply.user);
                                                               })),
                        OnError, OnTimeout);
}

void FriendProfile::Show(const N7::Data::UserInfoData& user) {
    ShowTexts({user.nickname, user.comment});
    userLevel->text = std::to_string(user.level);
    userId->text = TextData::Get(IDs::Menu_Profile_Id).text + user.id;
    lastLogin->Format(TimeUtil::ConvertLastLoginUnixTime(user.accessed_at));
    friendCount->Format(user.fellowship_count, user.MaxFriend());
}

void FriendProfile::ShowTexts(const ProfileData& texts) {
    profile = texts;
    userName->text = TextOr(texts.nickname);
    userMessage->text = TextOr(texts.comment);
}

void FriendProfile::ShowRecordTitle(int64_t id) {
    const auto title = id ? MasterDataStore::GetRecordTitleData(id) : nullptr;
    recordTitle->node->Parent()->SetActive(title != nullptr);
    recordTitle->text = title ? title->name.value_or("") : "";
}

// --- Changes

void FriendProfile::OpenRename() {
    Conductor::PlaySE(SEList::system_se_common_button);
    Ask(Templates::MenuRenameDialog, profile.nickname, IDs::Menu_Profile_ChangeName,
        IDs::Menu_Dialog_EnterName, engine::WhenAlive(this, [this](const std::string& name) {
            Change({name, profile.comment}, [](const ProfileData& now) {
                UserManager::IData().Username = now.nickname;
                UserManager::SaveCache();
                Alert(IDs::Menu_Profile_ChangeName,
                      now.nickname + TextData::Get(IDs::Menu_Dialog_Change_Data).text);
            });
        }));
}

void FriendProfile::OpenMessage() {
    Conductor::PlaySE(SEList::system_se_common_button);
    Ask(Templates::MenuMessageDialog, profile.comment, IDs::Menu_Profile_Edit, IDs::Menu_Dialog_EnterText,
        engine::WhenAlive(this, [this](const std::string& comment) {
            Change({profile.nickname, comment}, [](const ProfileData& now) {
                UserManager::IData().Message = now.comment;
                Alert(IDs::Menu_Profile_Edit, now.comment + TextData::Get(IDs::Menu_Dialog_Change_Data).text);
            });
        }));
}

void FriendProfile::Change(const ProfileData& wanted, std::function<void(const ProfileData&)> next) {
    LoadingManager::Instance()->Show();
    ProfileEntity::Put(
        ProfileEntity::Request{wanted},
        Then<ProfileEntity>(engine::WhenAlive(this,
                                              [this, next = std::move(next)](const ProfileEntity& reply) {
                                                  ShowTexts(reply.profile);
                                                  next(reply.profile);
                                              })),
        OnError, OnTimeout);
}

void FriendProfile::CopyId() {
    Conductor::PlaySE(SEList::system_se_common_button);
    ModalObject::Popup(Templates::GenericMsgBoxOk, TextData::Get(IDs::Confirm).text,
                       TextData::Get(IDs::Menu_Dialog_CopyID).text, TextData::Get(IDs::Ok).text, "",
                       [] { Platform::Current().CopyText(UserGameData::Instance().UserCode); });
}

// --- The page

void ProfilePage::OnStart() {
    profile->close->Clicked().Subscribe(this, [this] {
        Conductor::PlaySE(SEList::system_se_cancel_button);
        Close();
    });
}

void ProfilePage::OnAppearWindow(const std::any& data) {
    MenuPage::OnAppearWindow(data);
    profile->SetupOwnProfile();
}
