#pragma once

#include "engine/controls/Button.h"

// Sends the player's last deck into any stage, past the map and the choice of a friend.
class StageSheet : public engine::Component {
public:
    engine::Ref<engine::Button> button;  // the template, inactive in the layout
    std::vector<int64_t> stages, eventStages;
    MEMBERS(StageSheet, Component, button, stages, eventStages)

    static void Fight(int64_t stageId, bool isEvent);

    void OnStart() override;

private:
    engine::Routine OpenAndFight(int64_t stageId, bool isEvent);
    void Offer(int64_t stageId, bool isEvent);
};
