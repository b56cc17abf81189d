#pragma once

#include "data/player/BattleSetUp.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace Battle::BattleResult {

// A plain row that names one fighter. It tells no level. On no screen yet.
class UnitResult : public engine::Component {
public:
    engine::Ref<engine::Image> unitIcon, expBar;
    engine::Ref<engine::Text> unitName, unitLv;
    MEMBERS(UnitResult, Component, unitIcon, expBar, required(unitName, unitLv))

    void Setup(const N7::Data::BattleCardData& info);
};

}  // namespace Battle::BattleResult
