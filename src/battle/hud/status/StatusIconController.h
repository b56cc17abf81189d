#pragma once

#include <array>

#include "battle/hud/status/StatusIcon.h"

namespace Battle {

// A row of the signs of all that lies on a unit, in the order in which it came.
class StatusIconController : public engine::Component {
public:
    void OnStart() override;
    void OnUpdate() override;

    engine::Ref<StatusManager> statusMgr;  // unless it is set: that of the unit above
    engine::Ref<StatusIcon> iconPref;      // the template, inactive in the layout
    MEMBERS(StatusIconController, Component, iconPref)

private:
    void Compare();
    void ChangeStatus(StatusIcon::Icon icon);

    std::array<engine::Ref<StatusIcon>, StatusIcon::Count> icons;
    int shownChanges = 0;
};

}  // namespace Battle
