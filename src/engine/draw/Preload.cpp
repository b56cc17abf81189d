#include "engine/draw/Preload.h"

#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// How high so many units of a canvas 1080 high are on the screen; at least 1.
float ScreenPixels(float canvasUnits) {
    constexpr float canvasHeight = 1080;
    return std::max(canvasUnits * Screen::Size().y / canvasHeight, 1.0f);
}

}  // namespace

std::vector<Sprite> SpritesIn(const Node& root) {
    std::vector<Sprite> all;
    for (const auto* image : root.GetAllInChildren<Image>(true))
        all.push_back(image->sprite);
    for (const auto* piece : root.GetAllInChildren<SpriteRenderer>(true))
        all.push_back(piece->sprite);
    for (const auto* particles : root.GetAllInChildren<Particles>(true))
        all.insert(all.end(), particles->sprites.begin(), particles->sprites.end());
    return all;
}

void Preload(const Sprite& sprite) {
    Device* const device = Device::Current();
    if (!device || !sprite || !sprite->picture)
        return;
    sprite->picture->Preload();
    if (!sprite->picture->IsLarge())
        sprite->picture->On(*device, sprite->picture->size.y / ScreenPixels(sprite->size.y));
}

}  // namespace engine
