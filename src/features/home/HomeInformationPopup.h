#pragma once

#include "data/api/Home.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Text.h"

namespace N7::Home {

// A notice that pops up at home. Its type says whether it may be hidden: for good (1), by itself after the
// first time (2), or until the next login bonus.
class HomeInformationPopup : public engine::Component {
public:
    engine::Ref<engine::Toggle> toggle;
    engine::Ref<engine::Image> popupImage;
    engine::Ref<engine::Node> notification;  // the toggle's row
    engine::Ref<engine::Text> notificationText;
    MEMBERS(HomeInformationPopup, Component, required(toggle, popupImage, notification, notificationText))
    ACTIONS(OnToggleUpdate)

    // Those that the player has not hidden, one after another.
    static engine::Routine ShowDue(Entities::HomeNoticePopupEntity notices);

    void Init(const Entities::HomeNoticePopupEntity::Popup& popup);
    void OnToggleUpdate();

private:
    std::optional<Entities::HomeNoticePopupEntity::Popup> shown;
};

}  // namespace N7::Home
