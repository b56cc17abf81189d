/*
 * Holds what the menu's pages do when they open, when a button is pressed and when they close. The
 * pages derived from MenuPage open with a sound and leave through Close, which pops the window of
 * their scene's controller. SystemPage edits a private copy of the settings, and OnSave carries it
 * over to the shared cache, the sound and the notifications. TransferPage fetches a password from
 * the server in a routine.
 */
#include "flow/menu/MenuPages.h"

#include "app/device/Platform.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Account.h"
#include "data/api/Ask.h"
#include "data/api/Home.h"
#include "data/api/PushToken.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"

COMPONENT(MenuTopPage)
COMPONENT(SystemPage)
COMPONENT(SupportPage)
COMPONENT(TransferPage)

using N7::Entities::HeaderEntity;
using N7::Entities::MenuUserTransferEntity;
using N7::Entities::PushTokenEnity;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Utils::TextData;

// --- The buttons

void MenuTopPage::OnClickAchievement() {
    Platform& platform = Platform::Current();
    if (platform.IsSignedInToGames())
        platform.ShowAchievements();
    else
        platform.SignInToGames();
}

void MenuTopPage::OnStart() {
    achivementButton->SetActive(Platform::Current().HasGameServices());
    FooterManager* const footer = FooterManager::Instance();
    // Without a footer there is nothing to report requests or titles, and the badges stay as they
    // are.
    if (!footer)
        return;
    footer->HasFellowRequest.Subscribe(this, [this](bool has) { fellowRequestBadge->SetActive(has); });
    footer->HasRecordTitle.Subscribe(this, [this](bool has) { newRecodeTitleBadge->SetActive(has); });
}

// --- Behind them

void MenuPage::OnAppearWindow(const std::any&) {
    Conductor::PlaySE(SEList::system_se_common_open);
}

N7::Scene::SceneRootController& MenuPage::Screen() const {
    // The page's scene must have a controller, as the result is dereferenced at once.
    return *N7::Scene::SceneTransfer::GetSceneRootController(node->GetScene());
}

void MenuPage::Close() {
    Screen().PopWindow();
}

// --- Settings

namespace {

// Compares the three volumes with those of a fresh setting; the checkboxes have no say in it.
bool SoundsAsAtFirst(const UserSetting& setting) {
    UserSetting first;
    first.SoundDefault();
    return setting.BgmVolume == first.BgmVolume && setting.SeVolume == first.SeVolume &&
           setting.VoiceVolume == first.VoiceVolume;
}

}  // namespace

void SystemPage::OnAppearWindow(const std::any& data) {
    MenuPage::OnAppearWindow(data);
    UpdateSliders();
}

UserSetting& SystemPage::Shown() {
    // Copied from the cache at the first use and kept from then on, so later calls find the
    // changes made on the page.
    if (!shown)
        shown = UserManager::Cache();
    return *shown;
}

void SystemPage::OnStart() {
    // The pointer to member lets one function serve all three sliders. Each change goes into the
    // copy and switches the default button off as soon as the volumes equal the initial ones.
    const auto keep = [this](N7::UI::SoundSettingItem& row, float UserSetting::*volume) {
        row.ReactiveProperty().Subscribe(this, [this, volume](float value) {
            Shown().*volume = value;
            defaultButton->interactable = !SoundsAsAtFirst(Shown());
        });
    };
    keep(*bgmSlider, &UserSetting::BgmVolume);
    keep(*seSlidder, &UserSetting::SeVolume);
    keep(*voiceSlider, &UserSetting::VoiceVolume);
    notificationCheckbox->Changed().Subscribe(this, [this](bool on) { Shown().NotificationChkbox = on; });
    clubworkingNoticeCheckbox->Changed().Subscribe(this,
                                                   [this](bool on) { Shown().SetClubWorkingNotice(on); });
}

void SystemPage::UpdateSliders() {
    // A copy, because setting the controls can call the subscriptions from OnStart, which write to
    // Shown() meanwhile.
    const UserSetting setting = Shown();
    bgmSlider->ReactiveProperty() = setting.BgmVolume;
    seSlidder->ReactiveProperty() = setting.SeVolume;
    voiceSlider->ReactiveProperty() = setting.VoiceVolume;
    notificationCheckbox->SetOn(setting.NotificationChkbox);
    clubworkingNoticeCheckbox->SetOn(setting.GetClubWorkingNotice());
}

void SystemPage::OnDefault() {
    Conductor::PlaySE(SEList::system_se_common_button);
    // Resets the volumes in the page's copy; the cache follows with OnSave.
    Shown().SoundDefault();
    UpdateSliders();
}

void SystemPage::OnCancel() {
    Conductor::PlaySE(SEList::system_se_cancel_button);
    Close();
}

void SystemPage::OnSave() {
    // Copied field by field, so that whatever else has changed in the cache since the page took
    // its copy is kept.
    UserSetting& setting = UserManager::Cache();
    setting.BgmVolume = Shown().BgmVolume;
    setting.SeVolume = Shown().SeVolume;
    setting.VoiceVolume = Shown().VoiceVolume;
    setting.NotificationChkbox = Shown().NotificationChkbox;
    setting.SetClubWorkingNotice(Shown().GetClubWorkingNotice());
    Conductor::PlaySE(SEList::system_se_ok_button);
    Conductor::SetBgmVolume(setting.BgmVolume);
    Conductor::SetSeVolume(setting.SeVolume);
    Conductor::SetVoiceVolume(setting.VoiceVolume);
    try {
        // If this throws, the page stays open for another try and the notifications below are left
        // alone, but the cache and the sound already have the new values.
        setting.SavePref();
    } catch (const std::exception& error) {
        engine::LogError(std::string("the settings can't be saved: ") + error.what());
        ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk,
                           TextData::Get(TextData::IDs::Menu_SystemConfig).text,
                           "設定を保存できませんでした。\n端末の空き容量をご確認ください。");
        return;
    }
    // From here on the cache is read and not the page, so the remaining steps don't depend on the
    // page outliving Close.
    Close();
    // Done at each successful save, whether or not the checkbox has changed.
    if (setting.NotificationChkbox)
        PushTokenEnity::SendToken();
    else
        PushTokenEnity::DeleteToken();
    if (setting.GetClubWorkingNotice())
        N7::ClubWorking::ClubWorkingNotices::Renew();
    else
        N7::ClubWorking::ClubWorkingNotices::CancelAllLocalPush();
}

// --- Support

void SupportPage::OnClose() {
    Conductor::PlaySE(SEList::system_se_cancel_button);
    Close();
}

// --- To another device

void TransferPage::OnAppearWindow(const std::any& data) {
    MenuPage::OnAppearWindow(data);
    userId->text = N7::LocalData::UserGameData::Instance().UserCode;
}

void TransferPage::OnPublish() {
    Start(Publish());
}

engine::Routine TransferPage::Publish() {
    const auto reply = co_await AskPost<MenuUserTransferEntity>();
    // Shown before the next call, so that the player already has the new password when the earlier
    // ones end.
    passField->SetText(reply.inherited_password);
    // The server ends the earlier passwords with the next call, which tells it that this one has arrived.
    HeaderEntity::Get({});
}

void TransferPage::OnClose() {
    Conductor::PlaySE(SEList::system_se_cancel_button);
    Close();
}
