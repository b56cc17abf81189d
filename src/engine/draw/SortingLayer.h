#pragma once

#include "engine/base/Members.h"

namespace engine {

// What is drawn over what: the layer first, then the order within it, then the place in the tree.
enum class SortingLayer : uint8_t { Default, Chara, CharaFront, UI, UIMiddle, UIFront };
ENUM_NAMES(SortingLayer, Default, Chara, CharaFront, UI, UIMiddle, UIFront)

}  // namespace engine
