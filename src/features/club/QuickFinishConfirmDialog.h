#pragma once

#include "engine/draw/Text.h"
#include "features/club/BaseClubPage.h"

namespace N7::ClubWorking {

// What it costs to finish an errand now. Price and time run on while it is open.
class QuickFinishConfirmDialog : public engine::Component {
public:
    engine::Ref<engine::Text> numItemTxt, time, title;
    engine::Ref<engine::Node> notice;  // the player has too little
    MEMBERS(QuickFinishConfirmDialog, Component, required(numItemTxt, time, title, notice))

    static bool CanPay(const Data::ClubWorkingSlotData& slot);
    void SetupData(const Slot& slot);

private:
    void UpdateTime(const Data::ClubWorkingSlotData& slot);

    engine::Subscription timer;
};

}  // namespace N7::ClubWorking
