#pragma once

#include "battle/kernel/BattleEnums.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/SpriteRenderer.h"

namespace Battle {

// Gives the shield of a guarded blow the colour of whoever holds it.
class GuardEffectController : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> guardSpriteRenderer;
    engine::OrderedMap<int, engine::Color> guardEffectColor;  // by character; all others are white
    MEMBERS(GuardEffectController, Component, guardSpriteRenderer, guardEffectColor)

    void Initialize(PlayerCharaType charaType);
};

}  // namespace Battle
