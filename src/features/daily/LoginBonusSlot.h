#pragma once

#include "data/player/LoginBonusData.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// A day's reward and how many of it. It takes no taps.
class LoginBonusThumbnail : public engine::Component {
public:
    engine::Ref<engine::Text> stackText;
    engine::Ref<engine::Node> thumb;
    MEMBERS(LoginBonusThumbnail, Component, required(stackText, thumb))

    static LoginBonusThumbnail& Create(engine::Node& parent);
    // Gives the reward's name.
    std::string SetData(const N7::Data::LoginBonusData::BonusItem& item);
};

// One day of a stamp card.
class LoginBonusSlot : public engine::Component {
public:
    static constexpr int NotReceived = 0, ReceivedNow = 1;  // any other status: on an earlier day

    engine::Ref<engine::Node> slotArea, particle;
    engine::Ref<engine::Image> gotObject;  // the stamp
    engine::Ref<engine::Image> circle;
    engine::Ref<engine::Canvas> subCanvas;
    engine::Ref<engine::Text> day;
    MEMBERS(LoginBonusSlot, Component, required(slotArea, particle, gotObject, circle, subCanvas, day))

    int SlotIndex = 0;  // its day, counted from 1

    void SetupData(const N7::Data::LoginBonusData::BonusItem& item);
    void EnableNextItemAnim();
    // When today's stamp has landed.
    void OnFinishAnimationDelegate(std::function<void()> action) { callback = std::move(action); }

private:
    void Stamp();

    std::function<void()> callback;
};
