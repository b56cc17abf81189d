#pragma once

#include "data/api/Missions.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/widgets/Gauges.h"

namespace N7::Mission {

// One mission: how far it has come, its first reward, and a button to report it or to go and try.
class MissionNodeView : public engine::Component {
public:
    engine::Ref<engine::Text> lblReward, lblDesc, lblCount;
    engine::Ref<engine::Node> lblCountBase, icon, stamp;
    engine::Ref<BarGauge> barGauge;
    engine::Ref<engine::Button> claimButton, tryButton;
    MEMBERS(MissionNodeView, Component,
            required(lblReward, lblDesc, lblCount, lblCountBase, icon, stamp, barGauge, claimButton,
                     tryButton))

    void SetData(const MissionData& mission, MissionCategory category);  // once
    const MissionData& Data() const { return missionData; }
    engine::Button& ReceiveBtn() const { return missionData.Completed() ? *claimButton : *tryButton; }

private:
    MissionData missionData;
};

// One of the rewards in the dialog after a report.
class MissionRewardReport : public engine::Component {
public:
    engine::Ref<engine::Node> iconReward;
    engine::Ref<engine::Text> txtReward;
    MEMBERS(MissionRewardReport, Component, required(iconReward, txtReward))

    void SetItemData(const MissionReward& reward);
};

}  // namespace N7::Mission
