#pragma once

#include <cstdint>

#include "engine/base/Members.h"

struct StoryConstants {
    // What a stage is. `Daily` only plays a scenario; events have kinds by difficulty.
    enum class StoryType : int32_t {
        Daily,
        Battle,
        Boss,
        EventDifficutlyType1 = 100,
        EventDifficutlyType2,
        EventDifficutlyType3,
        EventDifficutlyType4,
        EventDifficutlyType5,
        EventDifficutlyType6,
        EventDifficutlyType7,
        EventDifficutlyType8,
    };
};

ENUM_NAMES(StoryConstants::StoryType, Daily, Battle, Boss, EventDifficutlyType1, EventDifficutlyType2,
           EventDifficutlyType3, EventDifficutlyType4, EventDifficutlyType5, EventDifficutlyType6,
           EventDifficutlyType7, EventDifficutlyType8)
