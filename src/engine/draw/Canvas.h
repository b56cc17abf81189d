#pragma once

#include "engine/base/Math.h"
#include "engine/draw/SortingLayer.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;

enum class CanvasMode : uint8_t {
    Overlay,  // over everything that cameras draw; world coordinates are screen pixels
    Camera,   // fills the view of its camera, in world units
    World,    // keeps the place and size its node has in the world
};
ENUM_NAMES(CanvasMode, Overlay, Camera, World)

enum class CanvasScaling : uint8_t {
    ByWidthOrHeight,  // as wide as the reference on screens that are rather high, else as high as it
    Expand,           // the whole reference fits in, the rest is more room
};
ENUM_NAMES(CanvasScaling, ByWidthOrHeight, Expand)

// The sheet on which pictures, texts and controls lie. It gives its node the rectangle, place and scale that
// fit the screen, so that nodes below measure in units of the reference size. A canvas below another one only
// has its own order.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    CanvasMode mode = CanvasMode::Overlay;
    Ref<engine::Camera> camera;  // for CanvasMode::Camera; none: the main camera
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;  // below another canvas: 0 stays within that one's order
    Vec2 reference{1600, 1080};
    CanvasScaling scaling = CanvasScaling::Expand;
    MEMBERS(Canvas, Component, mode, camera, sortingLayer, order, reference, scaling)

    void OnCreate() override;
    // Takes on the screen's present size and its camera's place. Happens by itself before a scene's first
    // OnCreate, when the screen changes, and after all updates of a frame.
    void Fit();
    static void FitAll();

    bool IsNested() const;
    Canvas& Outermost();
    // The camera that shows it; null in overlay mode and when there is none.
    engine::Camera* ShownBy() const;

    static Canvas* Of(const Node& node);
};

// The point of the screen in the node's own space (its pivot is the origin), through the canvas or camera
// that shows the node.
Vec2 ScreenToLocal(const Node& node, Vec2 screenPoint);
Vec2 LocalToScreen(const Node& node, Vec2 localPoint);

}  // namespace engine
