#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Streams.h"
#include "ui/widgets/Gauges.h"

namespace N7::Entities {
struct HeaderEntity;
}

// The player's level, purse and stamina. They follow the player's data; stamina is counted on between the
// server's replies.
class HeaderUI : public engine::Component {
public:
    engine::Ref<engine::Text> userLevelLabel, userExpLabel, gameCoinPtTxt, billingPtTxt;
    engine::Ref<engine::Image> levelFill;
    engine::Ref<N7::View::StaminaBar> staminaBar;
    engine::Ref<engine::Button> staminaButton;
    engine::Ref<engine::Text> recoveryTxt;                // until the next point
    float gameCoinPtTxtSpeed = 1, billingPtTxtSpeed = 1;  // seconds in which a purse counts up or down
    engine::Ref<engine::Node> recordTitle;                // its plate, hidden while there is none
    MEMBERS(HeaderUI, Component, userLevelLabel, userExpLabel, gameCoinPtTxt, billingPtTxt, levelFill,
            staminaBar, staminaButton, recoveryTxt, gameCoinPtTxtSpeed, billingPtTxtSpeed, recordTitle)

    void OnStart() override { Initialize(); }

    virtual void Initialize();
    void SetupUI(const N7::Entities::HeaderEntity& data);

    // On that page of it.
    static void LoadShop(const std::string& targetScene);
    // The player's snacks; the shop when there are none.
    void OpenStaminaItem(const std::function<void()>& onCloseCallBack, bool isBattle);

private:
    static engine::Routine OfferSnacks(std::function<void()> onClose, bool isBattle);
    void ShowExperience(int32_t current, int32_t next);
    void ShowRecordTitle(int64_t id);
    void TimerStart(int64_t recoveryAt);
    void UpdateStamina();

    engine::Subscription countDown;
    engine::Tween levelTween;
};

// The header with the name of the screen and the way back.
class InsidePageHeaderUI : public HeaderUI {
public:
    engine::Ref<engine::Text> screenName;
    engine::Ref<engine::Button> backButton;
    MEMBERS(InsidePageHeaderUI, HeaderUI, screenName, backButton)

    void Initialize() override;
    void UpdateScreenName();

private:
    engine::Tween textSeq;
    std::string comingName;  // what the text reads, or will once the old name has faded
};
