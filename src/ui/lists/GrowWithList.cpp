/*
 * Each late update fits the dialog's height to its list's content, capped at the greatest height
 * seen so far.
 */
#include "ui/lists/GrowWithList.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"

COMPONENT(GrowWithList)

void GrowWithList::OnLateUpdate() {
    const engine::Vec2 own = node->Size();
    most = std::max(most, own.y);
    const float held = list->content->Size().y;
    if (held <= 0)  // not laid out yet
        return;
    // Own height less viewport is the frame around the list: 600 - 400 + 250 held gives 450.
    const float height = std::min(most, std::ceil(own.y - list->Viewport()->Size().y + held));
    if (std::abs(height - own.y) > 0.5f)
        node->SetSize({own.x, height});
}
