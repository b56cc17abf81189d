#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Looks along its node's z axis at the world, without perspective, and fills the screen or a picture.
class Camera : public Component {
public:
    Camera();
    ~Camera() override;

    Color clear{0, 0, 0, 1};
    bool clears = true;               // false: draws over what cameras of less depth left
    float depth = 0;                  // cameras of less depth draw first
    float halfHeight = 5.4f;          // world units from the middle to the upper edge
    std::vector<std::string> layers;  // the nodes' layers that it sees; none named: all
    std::string target;               // draws into the picture of that name, for a RawImage to show
    Vec2 targetSize{512, 512};
    MEMBERS(Camera, Component, clear, clears, depth, halfHeight, layers, target, targetSize)

    Vec2 ViewSize() const;  // world units
    Vec2 PixelSize() const;
    // A screen point on the plane that lies so far in front of the camera.
    Vec3 ScreenToWorld(Vec2 point, float distance = 10) const;
    Vec2 WorldToScreen(Vec3 point) const;
    Affine ToPixels() const;  // from the world to the pixels it draws on
    bool Sees(const Node& node) const;

    // The first active one whose node is called "Main Camera" or "MainCamera", else the one of least depth;
    // null when there is none.
    static Camera* Main();
    static std::vector<Camera*> Active();
};

}  // namespace engine
