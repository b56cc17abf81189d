#pragma once

#include "engine/controls/Button.h"

// Sends the player's last deck into any stage, past the map and the choice of a friend.
class StageSheet : public engine::Component {
public:
    engine::Ref<engine::Button> button;  // the template, inactive in the layout
    std::vector<int64_t> stages, eventStages;
    std::string nextScene = "BattlePrepareScene";
    MEMBERS(StageSheet, Component, button, stages, eventStages, nextScene)

    // Leaves the battle's data as the map and the sortie would. A stage without a row gets its id only.
    static void Choose(int64_t stageId, bool isEvent);
    static void Fight(int64_t stageId, bool isEvent);

    void OnStart() override;

private:
    engine::Routine OpenAndGo(int64_t stageId, bool isEvent);
    void Offer(int64_t stageId, bool isEvent);
};
