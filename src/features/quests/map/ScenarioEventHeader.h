#pragma once

#include <array>

#include "data/api/Items.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// How many of an event's three items the player has.
class ScenarioEventHeader : public engine::Component {
public:
    engine::Ref<engine::Text> exchangePointText_A, exchangePointText_B, exchangePointText_C;
    engine::Ref<engine::Image> iconSprite_A, iconSprite_B, iconSprite_C;  // each beside its text
    MEMBERS(ScenarioEventHeader, Component,
            required(exchangePointText_A, exchangePointText_B, exchangePointText_C, iconSprite_A,
                     iconSprite_B, iconSprite_C))

    std::array<int32_t, 3> havePoint{};
    std::array<int64_t, 3> masterId{};  // 0: the event has no such item

    void Init(const N7::Entities::EventItemsEntity& reply, int64_t chapterId);
    // Also tells the UserManager.
    void UpdateEventItem(const N7::Entities::EventItemsEntity& reply, int64_t chapterId);
    void ShowItem();
};
