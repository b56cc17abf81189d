#pragma once

#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace Battle {

// The look of what enemies leave behind. The rules keep the times (items/Drops.h), so rewards arrive alike
// whatever is seen. A component of the root of `Template`, made once in a battle. Places are in the world.
struct IDropView {
    static constexpr const char* Template = "Prefabs/Battle/BattleMain/DropView";
    static constexpr float ExpPopTime = 0.5f;  // before an orb sets off
    static constexpr float BoxPopTime = 0.7f, BoxFlightTime = 0.5f;

    virtual ~IDropView() = default;

    // The rules move the orb's node and destroy it right after ExpArrives. Sizes go from 1 to 5.
    virtual void ShowExp(engine::Node& orb, int size) = 0;
    virtual void ExpArrives(engine::Node& orb) = 0;
    // These two the view flies itself: to the gauge (sizes 1 to 4), to the box's counter.
    virtual void ShowSp(engine::Vec2 from, int size, float seconds) = 0;
    virtual void ShowBox(engine::Vec2 from, bool gold) = 0;

    virtual void ShowItem(engine::Node& item, const char* effectTemplate) = 0;
    // The item is destroyed next: what is to fade out must leave it.
    virtual void ShowItemTaken(engine::Node& item, engine::Node& pair) = 0;
};

}  // namespace Battle
