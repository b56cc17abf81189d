/*
 * Converts between world units and the pixels that a camera draws on, and finds the active cameras
 * and the main one. Cameras list themselves when constructed and leave the list when destroyed.
 * The height of the view is fixed by halfHeight, while its width follows from the shape of the
 * screen or picture.
 */
#include "engine/draw/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// The camera's place and direction, whatever scale its node has.
Affine FrameOf(const Node& node) {
    Affine frame = node.WorldMap();
    // An axis of length 0 stays as it is, since it can't be brought to length 1.
    for (Vec3* axis : {&frame.x, &frame.y, &frame.z})
        if (const float length = axis->Length(); length > 0)
            *axis = *axis * (1 / length);
    return frame;
}

Global<std::vector<Camera*>> all;

}  // namespace

COMPONENT(Camera)

Camera::Camera() {
    all->push_back(this);
}

Camera::~Camera() {
    std::erase(*all, this);
}

std::vector<Camera*> Camera::Active() {
    std::vector<Camera*> active;
    for (Camera* camera : *all)
        if (camera->IsActive())
            active.push_back(camera);
    return active;
}

Vec2 Camera::PixelSize() const {
    return target.empty() ? Screen::Size() : targetSize;
}

Vec2 Camera::ViewSize() const {
    const Vec2 pixels = PixelSize();
    // With a halfHeight of 5.4 and 1920 by 1080 pixels, this gives 19.2 by 10.8 units.
    return {2 * halfHeight * pixels.x / std::max(pixels.y, 1.0f), 2 * halfHeight};
}

Vec3 Camera::ScreenToWorld(Vec2 point, float distance) const {
    const Vec2 pixels = PixelSize();
    const Vec2 seen = (point - pixels * 0.5f) * (2 * halfHeight / std::max(pixels.y, 1.0f));
    return FrameOf(*node) * Vec3(seen, distance);
}

Vec2 Camera::WorldToScreen(Vec3 point) const {
    return (ToPixels() * point).XY();
}

Affine Camera::ToPixels() const {
    const Vec2 pixels = PixelSize();
    // The inverse of the factor in ScreenToWorld: 1080 pixels over 10.8 units make 100 pixels per
    // unit.
    const float scale = pixels.y / std::max(2 * halfHeight, 1e-6f);
    const Affine toScreen{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, pixels * 0.5f};
    return toScreen * FrameOf(*node).Inverse();
}

bool Camera::Sees(const Node& seen) const {
    if (layers.empty())
        return true;
    // A node that names no layer lies in that of its parent.
    const Node* named = &seen;
    while (named->Parent() && named->layer == "Default")
        named = named->Parent();
    return std::find(layers.begin(), layers.end(), named->layer) != layers.end();
}

Camera* Camera::Main() {
    Camera* main = nullptr;
    for (Camera* camera : Active()) {
        if (!camera->target.empty())
            continue;
        if (camera->node->name == "Main Camera" || camera->node->name == "MainCamera")
            return camera;
        // Of equal depths, the camera listed first stays.
        if (!main || camera->depth < main->depth)
            main = camera;
    }
    return main;
}

}  // namespace engine
