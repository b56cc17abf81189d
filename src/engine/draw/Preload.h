#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Routine.h"

namespace engine {

class Node;

// What the node and all below it draw, or would if they were active. Some may be empty, some come twice.
std::vector<Sprite> SpritesIn(const Node& root);

// Decodes a picture now that will be shown at about its own size on a canvas 1080 high, so that the frame in
// which it first appears does not stall. It stays ready while a copy of the sprite lives.
void Preload(const Sprite& sprite);

// Hands the large pictures of nodes that will soon be shown to the renderer, in each frame as many as it has
// time for, so that their own first frame is no longer than others. What workers still load is left for
// later. Never so without a window.
Routine BringLargePictures(std::vector<const Node*> nodes);

}  // namespace engine
