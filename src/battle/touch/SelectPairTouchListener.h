#pragma once

#include "battle/field/BattleGridManager.h"
#include "battle/touch/TouchListener.h"

namespace Battle {

class Enemy;
class PlayerPair;

// Commands the pairs. Dragging one sends it to a cell, against an enemy, or to change places with another
// pair; tapping it, or its button, readies its special attack. In an automatic battle nothing is dragged.
class SelectPairTouchListener : public TouchListener {
public:
    static constexpr engine::Color SWITCH_TARGET_COLOR{0.5f, 0.5f, 1, 1};

    int Order() const override { return 0; }
    bool IsTouchProcess(const TouchInfo&) override { return true; }
    void OnTouchDown(const TouchInfo& info) override;
    void OnDrag(const TouchInfo& info) override;
    void OnTouchUp(const TouchInfo& info) override;

private:
    // The cell that a finger means, and who is fought there. Without a cell the pair keeps its order.
    struct Goal {
        const BattleGridManager::PositionSet* cell = nullptr;
        Enemy* enemy = nullptr;
    };

    bool HasMoved(const TouchInfo& info) const;
    void Select(PlayerPair& pair);
    void PickUp(PlayerPair& pair);
    Goal GoalOf(const TouchInfo& info) const;
    static void Mark(PlayerPair& pair, const Goal& goal);
    void PutDown();
    void Release(PlayerPair& pair, const TouchInfo& info);

    bool isHolding = false;              // the finger is on a pair, whose reach shows
    engine::Ref<engine::Node> Dragging;  // the small figure under the finger
    engine::Vec2 downPos;
    float heldHeight = 0;              // of the pair's feet when it was touched
    engine::Ref<PlayerPair> selected;  // outlasts the touch, but not the pair
};

}  // namespace Battle
