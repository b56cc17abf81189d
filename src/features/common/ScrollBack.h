#pragma once

#include "ui/lists/RecycleScrollView.h"

namespace N7::View {

// For a list that was filled anew: back to where its `scrollRect->Scrolled().y` was, or to its end if it has
// become shorter.
void ScrollBackTo(UI::RecycleScrollView& list, float scrolled);

}  // namespace N7::View
