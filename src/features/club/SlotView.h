#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "features/club/BaseClubPage.h"

namespace N7::ClubWorking {

// The sign of an order on the board of its rarity, and its title.
class OrderSign : public engine::Component {
public:
    engine::Ref<engine::Image> icon;
    std::vector<engine::Ref<engine::Node>> iconBoards;  // by MasterClubWorkingOrderData::GetFrameIndex
    engine::Ref<engine::Text> title;
    int titleLength = 0;  // 0: any
    MEMBERS(OrderSign, Component, required(icon, iconBoards, title), titleLength)

    void Show(const Data::MasterClubWorkingOrderData& order);
};

// One place for an errand: free, with two who are at work, or with two who are back.
class SlotView : public engine::Component {
public:
    engine::Ref<engine::Button> startButton, progressButton, rewardButton;
    engine::Ref<engine::Text> time, timeSuffix;
    engine::Ref<OrderSign> sign;
    engine::Ref<engine::Image> charaL, charaR;
    engine::Ref<engine::Node> Idle, Run, progressRoot, progressBg, rewardRoot, rewardBg;
    engine::Ref<engine::Animator> anim;
    MEMBERS(SlotView, Component,
            required(startButton, progressButton, rewardButton, time, timeSuffix, sign, charaL, charaR),
            required(Idle, Run, progressRoot, progressBg, rewardRoot, rewardBg, anim))

    // Once. When the time runs out the two cheer, but the buttons stay: a new view has the one for the boxes.
    void SetData(const Slot& slot);
    engine::Stream<> TimeIsUp() const { return timeIsUp; }
    const Slot& Shown() const { return shown; }
    void ShowIdle();

private:
    void ShowRun();
    void ShowComplete();
    void ShowBusy(bool isComplete);
    engine::Routine CountDown();
    void UpdateTime();

    Slot shown;
    engine::Subject<> timeIsUp;
};

}  // namespace N7::ClubWorking
