#pragma once

#include "engine/base/Math.h"

namespace Battle {

// The fixed numbers and names of what a battle shows. Times are seconds.
struct BattleEffect {
    static constexpr float DAMAGE_BLINK_TIME = 0.1f;
    static constexpr engine::Color DAMAGE_BLINK_COLOR{1, 0.5f, 0, 1};
    static constexpr engine::Color DAMAGE_MISS_COLOR{0, 0.2f, 0.8f, 1};
    static constexpr float SCALE_FOR_CANVAS = 100;
    static constexpr float ADJUSTMENT_SPRITE_NEAR_X = 1.0f, ADJUSTMENT_SPRITE_NEAR_Y = 0.6f;
    static constexpr float ADJUSTMENT_SPRITE_Y_RATE = 0.5f;
    static constexpr float ADJUSTMENT_SPRITE_ONE_STEP_X = 0.03f, ADJUSTMENT_SPRITE_ONE_STEP_Y = 0.03f;
    static constexpr int AUTO_SORTING_ORDER_RATE = 100;
    static constexpr float INTERVAL_TIME_BETWEEN_WAVE = 1.5f;
    static constexpr float DROP_MANA_DURATION = 1.0f;
    static constexpr float DAMAGE_VIEW_DURATION = 1.0f;

    // Parameters of the units' animators
    static constexpr const char* CHARA_ANIMATOR_ATTACK = "attack";
    static constexpr const char* CHARA_ANIMATOR_DAMAGE = "damage";
    static constexpr const char* CHARA_ANIMATOR_FLIP = "flip";
    static constexpr const char* CHARA_ANIMATOR_RUN = "run";
    static constexpr const char* CHARA_ANIMATOR_DIE = "die";
    static constexpr const char* CHARA_ANIMATOR_DIE_R = "die_R";
    static constexpr const char* CHARA_ANIMATOR_WARN = "warn";
};

// The slow motion after the boss that ends the battle has fallen.
struct BattleWinAnimationInfo {
    static constexpr float bossKillTimeScale = 0.1f;
    static constexpr float bossKillSlowTime = 4;  // real seconds
    static constexpr float showResultWaitTime = 0;
};

}  // namespace Battle
