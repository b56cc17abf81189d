#include "features/common/ScrollBack.h"

#include <algorithm>

void N7::View::ScrollBackTo(UI::RecycleScrollView& list, float scrolled) {
    list.JumpToY(scrolled, false);
    const engine::Vec2 there = list.scrollRect->Position();
    list.scrollRect->SetPosition({there.x, std::clamp(there.y, 0.0f, 1.0f)});
    list.scrollRect->Tell();  // it has not moved since the last frame, but the new items stand at its start
}
