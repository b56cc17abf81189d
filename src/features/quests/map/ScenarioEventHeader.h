#pragma once

#include "data/api/Items.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// How many of an event's three items the player has.
class ScenarioEventHeader : public engine::Component {
public:
    struct Slot {
        engine::Ref<engine::Image> icon;
        engine::Ref<engine::Text> count;
        int64_t masterId = 0;  // 0: the event has no such item
        int32_t havePoint = 0;
        RECORD(Slot, icon, count)
    };
    std::vector<Slot> slots;  // A, B and C
    MEMBERS(ScenarioEventHeader, Component, required(slots))

    // Also tells the UserManager.
    void UpdateEventItem(const N7::Entities::EventItemsEntity& reply, int64_t chapterId);
    void ShowItem();
};
