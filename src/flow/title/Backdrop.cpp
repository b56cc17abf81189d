#include "flow/title/Backdrop.h"

#include <algorithm>

#include "engine/scene/Node.h"

COMPONENT(Backdrop)

void Backdrop::Fit() {
    const engine::Vec2 own = node->Size(), room = node->Parent()->Size();
    const float factor = std::max(room.x / own.x, room.y / own.y);
    if (factor > 0 && node->Scale().x != factor)
        node->SetScale({factor, factor, 1});
}
