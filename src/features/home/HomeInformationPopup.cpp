/*
 * Shows the notices still due and keeps a flag for each, true while it may come again. ShowDue
 * drops those whose flag is false and opens the rest in turn; Init sets the flag afresh, and the
 * toggle may change it. The cache is saved once, after the last dialog.
 */
#include "features/home/HomeInformationPopup.h"

#include "assets/GameResourceManager.h"
#include "data/player/UserManager.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Home {

COMPONENT(HomeInformationPopup)

namespace {

constexpr double NEXT_HOME_POPUP_TIME = 0.2;
enum DisplayType { UntilHidden = 1, Once = 2 };

}  // namespace

engine::Routine HomeInformationPopup::ShowDue(Entities::HomeNoticePopupEntity notices) {
    std::erase_if(notices.popups,
                  [](const auto& popup) { return !UserManager::Cache().GetPopupViewFlag(popup.id); });
    for (const auto& popup : notices.popups) {
        co_await engine::Seconds(NEXT_HOME_POPUP_TIME);
        co_await DialogInTurn<HomeInformationPopup>(
            "Layouts/Prefabs/Modal/HomeInformationPopup",
            [&](HomeInformationPopup& dialog) { dialog.Init(popup); });
    }
    if (!notices.popups.empty())
        UserManager::SaveCache();
}

void HomeInformationPopup::Init(const Entities::HomeNoticePopupEntity::Popup& popup) {
    popupImage->sprite = GameResourceManager::Instance()->GetLoginPopupImage(popup.image_id);
    // Done while shown is still empty, so that a call of OnToggleUpdate from here would change no
    // flag.
    toggle->SetOn(false);
    shown = popup;
    if (popup.display_type == UntilHidden)
        notificationText->text = "今後は表示しない";
    notification->SetActive(popup.display_type != Once);
    // A Once notice gets false as soon as it is up; the others stay due unless the toggle is
    // turned on.
    UserManager::Cache().SetPopupViewFlag(popup.id, popup.display_type, popup.display_type != Once);
}

void HomeInformationPopup::OnToggleUpdate() {
    if (shown && shown->display_type != Once)
        UserManager::Cache().SetPopupViewFlag(shown->id, shown->display_type, !toggle->IsOn());
}

}  // namespace N7::Home
