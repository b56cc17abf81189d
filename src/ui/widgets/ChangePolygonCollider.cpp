/*
 * Traces each sprite into a coarse polygon and lays it over the node's area. At every late update
 * the sprite shown is looked up in a list of outlines, and traced if it is new. Its corners, kept
 * as shares of the picture, are then scaled to the renderer's present bounds. A frame number is an
 * index into that list, so entries are appended and not moved.
 */
#include "ui/widgets/ChangePolygonCollider.h"

#include <algorithm>

#include "engine/draw/Picture.h"
#include "engine/scene/Node.h"

using engine::Vec2;

COMPONENT(ChangePolygonCollider)

namespace {

constexpr int tracedRows = 24;
constexpr uint8_t leastAlpha = 128;

// Down the left edge of what is opaque, and up its right edge.
std::vector<Vec2> Trace(const engine::Pixels& pixels) {
    const auto width = static_cast<float>(pixels.width);
    std::vector<Vec2> left, right;
    for (int row = 0; row < tracedRows; ++row) {
        // Spreads the rows evenly from the first to the last: in a picture 47 high, row 1 reads y
        // = 46 * 1 / 23 = 2 and row 23 reads y = 46.
        const int y = (pixels.height - 1) * row / (tracedRows - 1);
        int first = 0, end = pixels.width;
        while (first < end && pixels.At(first, y)[3] < leastAlpha)
            ++first;
        while (first < end && pixels.At(end - 1, y)[3] < leastAlpha)
            --end;
        if (first == end)
            continue;
        const float height = 1 - static_cast<float>(row) / (tracedRows - 1);
        left.push_back({static_cast<float>(first) / width, height});
        right.push_back({static_cast<float>(end) / width, height});
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

}  // namespace

void ChangePolygonCollider::OnCreate() {
    spriteRenderer = node->Get<engine::SpriteRenderer>();
    area = &node->GetOrAdd<engine::Area>();
    area->shape = engine::AreaShape::Polygon;
    area->SetEnabled(false);  // until it has a shape
}

int ChangePolygonCollider::FrameOf(const engine::Sprite& sprite) {
    if (const auto known = std::ranges::find(outlines, sprite, &Outline::sprite); known != outlines.end())
        return static_cast<int>(known - outlines.begin());
    Outline& made = outlines.emplace_back();
    made.sprite = sprite;
    // A sprite without a picture still gets an entry, with no corners, so that it too has a frame
    // number.
    if (sprite && sprite->picture)
        made.corners = Trace(sprite->picture->Read());
    return static_cast<int>(outlines.size()) - 1;
}

void ChangePolygonCollider::OnLateUpdate() {
    SetFrame(FrameOf(spriteRenderer->sprite));
}

void ChangePolygonCollider::SetFrame(int value) {
    frame = value >= 0 && value < std::ssize(outlines) ? value : FrameOf(spriteRenderer->sprite);
    const engine::Rect bounds = spriteRenderer->Bounds();
    // A negative extent mirrors the corners about the centre: in bounds 100 wide, a corner at 0.25
    // lies 25 to the left of it, and flipped 25 to the right.
    const Vec2 extent = bounds.size * Vec2(spriteRenderer->flipX ? -1 : 1, spriteRenderer->flipY ? -1 : 1);
    area->points.clear();
    for (const Vec2 corner : outlines[frame].corners)
        area->points.push_back(bounds.Center() + (corner - Vec2(0.5f, 0.5f)) * extent);
    // One opaque row gives only two corners, which enclose nothing, so the area stays off.
    area->SetEnabled(IsEnabled() && area->points.size() >= 3);
}

void ChangePolygonCollider::OnDisable() {
    if (area)
        area->SetEnabled(false);
}
