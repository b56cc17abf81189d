#pragma once

#include "data/player/ClubWorkingData.h"
#include "ui/widgets/BasePage.h"

namespace N7::ClubWorking {

class RootController;

using Slot = engine::Shared<Data::ClubWorkingSlotData>;
using Order = engine::Shared<Data::ClubWorkingOrderData>;

// Base of the pages that work on one slot, which they get as their data: alone, or with its result.
class BaseClubPage : public Card::BasePage {
public:
    struct RewardModel {
        Slot slotData;
        Data::ClubWorkingRewardResult club_working_result;
    };

    bool enableAppearSound = true;
    MEMBERS(BaseClubPage, BasePage, enableAppearSound)

    // While a presentation runs the key skips it, like a tap.
    virtual bool TakesBackKey() const { return fullscreenTap.IsActive(); }
    virtual void OnBackKey();

    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;
    void OnDestroy() override;

protected:
    // A tap anywhere ends the cut-in.
    void EnableFullScreenTap(engine::Ref<engine::Node> anim, std::any data);
    // Ends the cut-in and leads on, unless the page has gone already.
    void KillAnimaion(engine::Ref<engine::Node> anim, const std::any& data);

    // From then on there is no way back to the pages before.
    void CatchTaps(std::function<void()> skip);
    void ReleaseTaps();

    RootController& Screen() const;

    Slot slotData;

private:
    engine::Subscription fullscreenTap;
    std::function<void()> skipPresentation;
};

}  // namespace N7::ClubWorking
