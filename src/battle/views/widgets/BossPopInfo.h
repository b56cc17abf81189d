#pragma once

#include "engine/draw/Text.h"

namespace Battle {

// The badge that counts the kills or seconds until the boss comes. It begins hidden.
class BossPopInfo : public engine::Component {
public:
    engine::Ref<engine::Text> badgeText, unit;
    MEMBERS(BossPopInfo, Component, badgeText, unit)

    void SetShow(bool shown);
    void SetNum(int num) { badgeText->text = std::to_string(num); }

    void OnCreate() override;

private:
    bool isWanted = false;
};

}  // namespace Battle
