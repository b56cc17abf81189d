#pragma once

#include "data/player/CardData.h"

namespace N7::Data {

// The same card before and after a duplicate melted into it.
struct CompositionCardData {
    engine::Shared<CardData> before, after;
};

}  // namespace N7::Data
