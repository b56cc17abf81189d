#include "engine/draw/Canvas.h"

#include "engine/draw/Camera.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Mask.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Flat.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// Of screens higher than this, in relation to their width, the canvas takes the width.
constexpr float highScreen = 0.62f;
constexpr float planeDistance = 10;

float PixelsPerUnit(const Canvas& canvas, Vec2 pixels) {
    const Vec2 fit{pixels.x / canvas.reference.x, pixels.y / canvas.reference.y};
    if (canvas.scaling == CanvasScaling::Expand)
        return std::min(fit.x, fit.y);
    return pixels.y / pixels.x > highScreen ? fit.x : fit.y;
}

Flat ShownAt(const Node& node) {
    const Canvas* canvas = Canvas::Of(node);
    const Camera* camera = canvas ? canvas->ShownBy() : Camera::Main();
    return Flat::Of(camera ? camera->ToPixels() * node.WorldMap() : node.WorldMap());
}

Global<std::vector<Canvas*>> all;
const EachWorld fitting(Stage::LateUpdate, Canvas::FitAll);
// They have their size before anybody asks for it.
const EachScene fittingNew([](const Scene& scene) {
    for (const Node* root : scene.Roots())
        for (Canvas* canvas : root->GetAllInChildren<Canvas>(true))
            canvas->Fit();
});

}  // namespace

COMPONENT(Canvas)
COMPONENT(CanvasGroup)
COMPONENT(Mask)

Canvas::Canvas() {
    all->push_back(this);
}

Canvas::~Canvas() {
    std::erase(*all, this);
}

void Canvas::FitAll() {
    // Originals of templates keep the size they were written with.
    for (Canvas* canvas : *all)
        if (canvas->IsAlive() && canvas->node && canvas->node->GetScene())
            canvas->Fit();
}

void Canvas::OnCreate() {
    Fit();
}

void Canvas::Fit() {
    if (mode == CanvasMode::World || IsNested())
        return;
    const engine::Camera* seenBy = ShownBy();
    const Vec2 pixels = seenBy ? seenBy->PixelSize() : Screen::Size();
    const float perUnit = PixelsPerUnit(*this, pixels);
    if (!(perUnit > 0))
        return;
    Vec3 place(pixels * 0.5f);
    Vec3 turned;
    float scale = perUnit;
    if (seenBy) {
        place = seenBy->ScreenToWorld(pixels * 0.5f, planeDistance);
        turned = seenBy->node->Rotation();
        scale = perUnit * seenBy->ViewSize().y / pixels.y;
    }
    const Vec2 half{0.5f, 0.5f};
    node->SetAnchoring({half, half, half, node->At(), pixels / perUnit});
    // Setting a place counts as a change below, even to the same one.
    if (node->Scale() != Vec3(scale, scale, scale))
        node->SetScale({scale, scale, scale});
    if (node->Rotation() != turned)
        node->SetRotation(turned);
    if (node->WorldPosition() != place)
        node->SetWorldPosition(place);
}

bool Canvas::IsNested() const {
    return node->Parent() && node->Parent()->GetInParents<Canvas>();
}

Canvas& Canvas::Outermost() {
    Canvas* outermost = this;
    for (Node* above = node->Parent(); above; above = above->Parent())
        if (Canvas* canvas = above->Get<Canvas>())
            outermost = canvas;
    return *outermost;
}

engine::Camera* Canvas::ShownBy() const {
    const Canvas& outermost = const_cast<Canvas*>(this)->Outermost();
    if (outermost.mode == CanvasMode::Overlay)
        return nullptr;
    return outermost.camera ? outermost.camera.get() : engine::Camera::Main();
}

Canvas* Canvas::Of(const Node& node) {
    return node.GetInParents<Canvas>();
}

Vec2 ScreenToLocal(const Node& node, Vec2 screenPoint) {
    return ShownAt(node).Inverse() * screenPoint;
}

Vec2 LocalToScreen(const Node& node, Vec2 localPoint) {
    return ShownAt(node) * localPoint;
}

// --- Groups

namespace {

// Every control asks in every frame, so this compares types by their address: there is one program.
const CanvasGroup* GroupOf(const Node& node) {
    for (const Component* component : node.Components())
        if (&typeid(*component) == &typeid(CanvasGroup))
            return static_cast<const CanvasGroup*>(component);
    return nullptr;
}

// Asks every group from the node upward, as far as they let their parents have a say.
template <class Ask>
void EachGroup(const Node& node, Ask ask) {
    for (const Node* at = &node; at; at = at->Parent())
        if (const auto* group = GroupOf(*at); group && group->IsEnabled()) {
            ask(*group);
            if (group->ignoresParents)
                return;
        }
}

}  // namespace

float CanvasGroup::AlphaAt(const Node& node) {
    float alpha = 1;
    EachGroup(node, [&](const CanvasGroup& group) { alpha *= group.alpha; });
    return alpha;
}

bool CanvasGroup::IsInteractable(const Node& node) {
    bool interactable = true;
    EachGroup(node, [&](const CanvasGroup& group) { interactable &= group.interactable; });
    return interactable;
}

}  // namespace engine
