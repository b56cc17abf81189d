/*
 * Turns the settings of an image into calls of the painter. Paint first fits the place to the
 * sprite's ratio if asked, then takes the first way that applies: tiles, then a covering or
 * blurred picture, then the sliced sprite, whole or in part, or a radial fan. Settings further
 * down that order are therefore ignored when an earlier one holds.
 */
#include "engine/draw/Image.h"

#include <numbers>

#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr int mostTiles = 50'000;  // far more than a screen has room for

// The y axis points up, so filling Down keeps the upper part: a quarter of a height of 100 starts
// at 75.
Rect Filled(Rect place, FillWay way, float fill) {
    const Vec2 rest = place.size * (1 - fill);
    if (way == FillWay::Right || way == FillWay::Left)
        return {{place.min.x + (way == FillWay::Left ? rest.x : 0), place.min.y},
                {place.size.x - rest.x, place.size.y}};
    return {{place.min.x, place.min.y + (way == FillWay::Down ? rest.y : 0)},
            {place.size.x, place.size.y - rest.y}};
}

// The middle part of a picture that has the same proportions as its place.
Rect Covering(Vec2 picture, Vec2 place) {
    // The larger scale leaves no gap. A 200 by 100 picture in a 100 by 100 place has scale 1 and
    // shows the share from 0.25 to 0.75 across, at full height.
    const float scale = std::max(place.x / picture.x, place.y / picture.y);
    const Vec2 part = place / scale;
    const Vec2 share{part.x / picture.x, part.y / picture.y};
    return {(Vec2(1, 1) - share) * 0.5f, share};
}

// Where a hand at that angle (degrees clockwise from the top) meets the edge; shares from the middle.
Vec2 OnEdge(float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const Vec2 hand{std::sin(angle), std::cos(angle)};
    // Stretches the hand until its longer side is 0.5: 45 degrees gives (0.5, 0.5), the upper
    // right corner.
    return hand * (0.5f / std::max(std::abs(hand.x), std::abs(hand.y)));
}

void PaintRadial(Painter& painter, const Painter::PictureRef& picture, Rect place, Color color, float start,
                 float sweep) {
    std::vector<Painter::Corner> corners;
    const auto add = [&](Vec2 share) {
        // Texture coordinates run downwards, hence the minus for y.
        corners.push_back({place.Center() + place.size * share, {0.5f + share.x, 0.5f - share.y}, color});
    };
    add({0, 0});
    const float end = start + sweep;
    // A negative sweep is turned round, so that the corners are always collected clockwise.
    const float from = std::min(start, end), to = std::max(start, end);
    add(OnEdge(from));
    constexpr size_t onceAround = 6;  // the middle, the beginning and four corners
    // Begins with the first corner beyond from: 45 for 0, 135 for 45. The limit ends a sweep of
    // more than a full turn.
    for (float corner = std::floor((from - 45) / 90) * 90 + 135; corner < to && corners.size() < onceAround;
         corner += 90)
        add(OnEdge(corner));
    add(OnEdge(to));
    painter.Polygon(picture, corners);
}

}  // namespace

COMPONENT(Image)

void Image::SetNativeSize() {
    if (sprite)
        node->SetSize(sprite.Size());
}

Vec2 Image::PreferredSize() const {
    return sprite ? sprite.Size() : node->Size();
}

uint64_t Image::Look() const {
    return LookHash() << color << (sprite ? sprite->picture.get() : nullptr) << kind << fill << fillWay
                      << fillStart << fillSweep << keepsRatio << covers << blurred;
}

void Image::Paint(Painter& painter) {
    Rect place = painter.rect;
    if (place.size.x <= 0 || place.size.y <= 0)
        return;
    if (keepsRatio && sprite) {
        const Vec2 size = sprite.Size();
        const Vec2 kept = size * std::min(place.size.x / size.x, place.size.y / size.y);
        place = {place.Center() - kept * 0.5f, kept};
    }
    const auto picture = sprite ? sprite->picture : nullptr;
    if (kind == ImageKind::Tiled && sprite) {
        const Vec2 tile = sprite.Size();
        // Rows and tiles both count against this, so tiny tiles can't keep the loops running.
        int left = mostTiles;
        for (float y = place.Max().y; y > place.min.y && --left > 0; y -= tile.y)
            for (float x = place.min.x; x < place.Max().x && --left > 0; x += tile.x) {
                // The last tiles are cut, not squeezed: 40 wide tiles in a width of 100 give 40,
                // 40 and 20, the last with half the picture.
                const Vec2 size{std::min(tile.x, place.Max().x - x), std::min(tile.y, y - place.min.y)};
                painter.Quad(picture, {{x, y - size.y}, size}, color,
                             {{0, 0}, {size.x / tile.x, size.y / tile.y}});
            }
        return;
    }
    if (picture && (covers || blurred)) {
        const Rect part = covers ? Covering(sprite.Size(), place.size) : Rect{{0, 0}, {1, 1}};
        return blurred ? painter.Blurred(picture, place, color, part)
                       : painter.Quad(picture, place, color, part);
    }
    if (kind != ImageKind::Filled)
        return painter.Sliced(sprite, place, color, place);
    const float part = std::clamp(fill, 0.0f, 1.0f);
    if (part <= 0)
        return;
    // Relies on the four straight ways standing before Clockwise in the enum.
    if (fillWay < FillWay::Clockwise)
        painter.Sliced(sprite, place, color, Filled(place, fillWay, part));
    else
        PaintRadial(painter, picture, place, color, fillStart,
                    part * fillSweep * (fillWay == FillWay::Clockwise ? 1.0f : -1.0f));
}

}  // namespace engine
