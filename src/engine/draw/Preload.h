#pragma once

#include "engine/draw/Sprite.h"

namespace engine {

// Decodes a picture now that will be shown at about its own size on a canvas 1080 high, so that the frame in
// which it first appears does not stall. It stays ready while a copy of the sprite lives.
void Preload(const Sprite& sprite);

}  // namespace engine
