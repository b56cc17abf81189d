#pragma once

#include "engine/draw/Text.h"

namespace Battle {

// The time that is left for the stage's goal. It ends nothing when it runs out. Hidden until it is shown.
class TimerInfo : public engine::Component {
public:
    void SetShow(bool flg);
    void SetTime(float time);
    float LastTime() const { return lastTime; }

    engine::Ref<engine::Text> text;
    std::string labelFormat = "{0:##0}:{1:00}<size=24>.{2:00}</size>";
    float failedAlpha = 0.5f;
    MEMBERS(TimerInfo, Component, text, labelFormat, failedAlpha)

private:
    float lastTime = 0;
};

// How many boxes of one kind were found. Hidden until it is shown.
class TreasureBox : public engine::Component {
public:
    void SetShow(bool flg);
    void SetNum(int num);

    engine::Ref<engine::Text> badgeText;
    MEMBERS(TreasureBox, Component, badgeText)
};

}  // namespace Battle
