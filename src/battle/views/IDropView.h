#pragma once

#include <cstdint>

namespace engine {
class Node;
}

namespace Battle {

// The look of what enemies leave behind. The rules make and move the nodes (items/Drops.h), so rewards arrive
// at the same time whatever is seen; the view hangs pictures below them. A component anywhere in the battle
// scene; without one the plain twin serves.
struct IDropView {
    virtual ~IDropView() = default;

    virtual void ShowExp(engine::Node& holder, int size) = 0;  // 1 to 5
    virtual void ShowSp(engine::Node& holder, int size) = 0;   // 1 to 4
    virtual void ShowBox(engine::Node& holder, bool gold) = 0;
    // The holder is destroyed next: what is to fade out must leave it.
    virtual void Arrive(engine::Node& holder) = 0;

    virtual void ShowItem(engine::Node& item, const char* effectTemplate) = 0;
    // The item is destroyed next.
    virtual void ShowItemTaken(engine::Node& item, engine::Node& pair) = 0;
};

}  // namespace Battle
