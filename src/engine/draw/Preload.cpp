#include "engine/draw/Preload.h"

#include "engine/draw/Picture.h"
#include "engine/draw/Screen.h"

namespace engine {

void Preload(const Sprite& sprite) {
    Device* const device = Device::Current();
    if (!device || !sprite || !sprite->picture)
        return;
    sprite->picture->Preload();  // for when it is shown at another size after all
    sprite->picture->On(*device, sprite->picture->size.y / ScreenPixels(sprite->size.y));
}

float ScreenPixels(float canvasUnits) {
    constexpr float canvasHeight = 1080;
    return std::max(canvasUnits * Screen::Size().y / canvasHeight, 1.0f);
}

}  // namespace engine
