#pragma once

#include "data/player/UserSetting.h"
#include "engine/controls/InputField.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Text.h"
#include "screens/BaseView.h"
#include "ui/widgets/SoundSettingItem.h"

// The pages behind the menu's buttons.

class MenuTopPage : public N7::View::BaseView {
public:
    engine::Ref<engine::Node> fellowRequestBadge, newRecodeTitleBadge;
    engine::Ref<engine::Node> achivementButton;  // only on devices with game services
    MEMBERS(MenuTopPage, BaseView, fellowRequestBadge, newRecodeTitleBadge, required(achivementButton))
    ACTIONS(OnClickAchievement)

    // Who is not signed in only signs in.
    void OnClickAchievement();

    void OnStart() override;
};

// Base of those that open with a sound and close by their own button.
class MenuPage : public N7::View::BaseView, public N7::View::IPageViewOnAppear {
public:
    MEMBERS(MenuPage, BaseView)

    void OnAppearWindow(const std::any& data) override;

protected:
    N7::Scene::SceneRootController& Screen() const;
    void Close();  // without a sound
};

// Volumes and notifications. What is changed here counts from Save on; until then only the page remembers it.
class SystemPage : public MenuPage {
public:
    engine::Ref<N7::UI::SoundSettingItem> bgmSlider, seSlidder, voiceSlider;
    engine::Ref<engine::Toggle> notificationCheckbox, clubworkingNoticeCheckbox;
    engine::Ref<engine::Button> defaultButton;
    MEMBERS(SystemPage, MenuPage, bgmSlider, seSlidder, voiceSlider, notificationCheckbox,
            clubworkingNoticeCheckbox, required(defaultButton))
    ACTIONS(OnDefault, OnCancel, OnSave)

    void UpdateSliders();
    void OnDefault();
    void OnCancel();
    void OnSave();

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;

private:
    UserSetting& Shown();  // as the controls show them

    std::optional<UserSetting> shown;
};

class SupportPage : public MenuPage {
public:
    MEMBERS(SupportPage, MenuPage)
    ACTIONS(OnClose)

    void OnClose();
};

// Issues the password with which another device takes over this player.
class TransferPage : public MenuPage {
public:
    engine::Ref<engine::InputField> passField;
    engine::Ref<engine::Text> userId;
    MEMBERS(TransferPage, MenuPage, required(passField, userId))
    ACTIONS(OnPublish, OnClose)

    void OnPublish();
    void OnClose();

    void OnAppearWindow(const std::any& data) override;

private:
    engine::Routine Publish();
};
