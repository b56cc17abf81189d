#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"

// The stamina of the day's quests, always up to date: the template Story/StaminaBar.
class SpecialStaminaBar : public engine::Component {
public:
    engine::Ref<engine::Text> timer;
    engine::Ref<engine::Image> gaugeImg;
    engine::Ref<engine::Text> gaugeNumber, gaugeNumberFull;  // "3", "3/5"
    MEMBERS(SpecialStaminaBar, Component, required(timer, gaugeImg), gaugeNumber, gaugeNumberFull)

    void OnCreate() override;

private:
    void UpdateStamina();
};

// Offers a whole measure of it for premium points.
class StaminaRecoveryDialog : public engine::Component {
public:
    engine::Ref<engine::Text> itemNumber, staminaBefore, staminaAfter;
    engine::Ref<engine::Text> cashShopText;  // its words have a place for the price
    MEMBERS(StaminaRecoveryDialog, Component, required(itemNumber, staminaBefore, staminaAfter, cashShopText))

    void Setup();
};

// What the player can pay a sortie with: the day's quests have a stamina of their own.
int32_t StaminaAtHand(bool isDailyDungeon);

// Shows that dialog, and after a yes buys the stamina. It runs on after a no as well.
engine::Routine RefillWeekdayStamina();
