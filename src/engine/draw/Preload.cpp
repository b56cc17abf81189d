#include "engine/draw/Preload.h"

#include "engine/draw/Picture.h"
#include "engine/draw/Screen.h"

namespace engine {

void Preload(const Sprite& sprite) {
    constexpr float canvasHeight = 1080;
    Device* const device = Device::Current();
    if (!device || !sprite || !sprite->picture)
        return;
    sprite->picture->Preload();  // for when it is shown at another size after all
    const float shownHeight = sprite->size.y * Screen::Size().y / canvasHeight;
    sprite->picture->On(*device, sprite->picture->size.y / std::max(shownHeight, 1.0f));
}

}  // namespace engine
