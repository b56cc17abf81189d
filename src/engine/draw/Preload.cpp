/*
 * Gets pictures ready before they are drawn. Preload loads one sprite's picture at once and,
 * unless it is large, puts it on the device; BringLargePictures serves large ones over several
 * frames, through HandOver. Both do nothing without a device.
 */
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
    // On a screen 720 high, 300 units are 200 pixels. The lower bound keeps Preload from dividing
    // by zero.
    constexpr float canvasHeight = 1080;
    return std::max(canvasUnits * Screen::Size().y / canvasHeight, 1.0f);
}

void HandOver(Picture& picture) {
    try {
        if (Device* const device = Device::Current())
            picture.BringSoon(*device, 1);
    } catch (const std::exception&) {
        // Drawing tries again, and tells.
    }
}

// Also before its scene has begun.
bool WillBeActive(const Node* node) {
    // One inactive node on the way up ends the climb early, with false.
    while (node && node->IsActive())
        node = node->Parent();
    return !node;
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
    // A picture 400 high for a sprite of 200 units is shrunk by 2 on a screen 1080 high, by 4 at
    // 540.
    if (!sprite->picture->IsLarge())
        sprite->picture->On(*device, sprite->picture->size.y / ScreenPixels(sprite->size.y));
}

// Nodes are looked at only before the first wait; after it, the list itself keeps the pictures
// alive.
Routine BringLargePictures(std::vector<const Node*> nodes) {
    std::vector<std::shared_ptr<Picture>> large;
    for (const Node* node : nodes)
        for (const auto* image : node->GetAllInChildren<Image>(true))
            if (const auto picture = image->sprite ? image->sprite->picture : nullptr;
                picture && picture->IsLarge() && WillBeActive(image->node))
                large.push_back(picture);
    for (auto next = large.begin(); next != large.end(); ++next) {
        // Asked again in each round, since the window may close or its device be replaced during a
        // wait.
        Device* const device = Picture::isLoadingAhead ? Device::Current() : nullptr;
        if (!device)
            co_return;
        HandOver(**next);
        if (!device->HasAddedEnough())
            continue;
        co_await NextFrame();
        // Up to and including the current one, which the full frame may have put off.
        for (auto earlier = large.begin(); earlier <= next; ++earlier)  // or they might be forgotten again
            HandOver(**earlier);
    }
}

}  // namespace engine
