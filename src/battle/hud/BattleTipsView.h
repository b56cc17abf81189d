#pragma once

#include "engine/draw/Text.h"

namespace Battle {

// One hint for the battle, drawn by lot. A player in the tutorial sees none.
class BattleTipsView : public engine::Component {
public:
    void OnCreate() override;

    engine::Ref<engine::Text> tipsMessage;
    MEMBERS(BattleTipsView, Component, tipsMessage)
};

}  // namespace Battle
