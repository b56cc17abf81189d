#pragma once

#include <functional>

#include "data/rules/BattleTypes.h"
#include "engine/base/Math.h"

namespace Battle {

class PlayerPair;

// What is shown of a pair as a whole. Its HP bar and status icons read the pair by themselves.
struct IPlayerPairView {
    // Where the characters stand in the pair.
    static constexpr engine::Vec2 frontSoloPos{0, 0}, frontPos{-0.5f, -0.15f}, backPos{0.5f, 0.15f};

    virtual ~IPlayerPairView() = default;

    virtual void SetUp(PlayerPair& pair) = 0;  // once, before anything else
    // Sparks fly to the special-attack gauge, 0.1 s for each unit of the way; then `arrived` runs, also when
    // the pair is gone by then.
    virtual void ViewDropExpPoint(float point, std::function<void()> arrived) = 0;

    virtual void LevelUp() {}
    virtual void ExpGet() {}
    virtual void KnockbackEffect(bool /*isLeft*/) {}
    virtual void SetStatusOrder(int /*sortingOrder*/) {}  // of its bar and icons
    virtual void ShowTeamSwitchIcon(bool /*shown*/) {}
};

// The circle at the place where a pair is going. It follows the pair's targets by itself, and its node ends
// with the pair.
struct IMoveTargetView {
    virtual ~IMoveTargetView() = default;
    virtual void Init(PlayerPair&, BattleMain::AttributeType) {}
};

// The rings in that circle, which turn faster while the player holds the pair.
struct ICharaFocusView {
    virtual ~ICharaFocusView() = default;
    virtual void Initialize(BattleMain::AttributeType) {}
    virtual void OnFocus() {}
    virtual void OnBlur() {}
};

}  // namespace Battle
