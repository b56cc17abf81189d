/*
 * Holds one layer, loaded from its template when Instance finds none, and hangs nodes above or
 * below it. Exists asks without making one, so callers that merely want to hide the layer should
 * ask it first.
 */
#include "ui/overlays/BlockInputManager.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace {

engine::Global<engine::Ref<BlockInputManager>> instance;

void PutBelow(engine::Node& node, engine::Node* parent) {
    // Scale and position are set after the move, so that they count from the new parent.
    node.SetParent(parent, false);
    node.SetScale({1, 1, 1});
    node.SetPosition({});
}

}  // namespace

COMPONENT(BlockInputManager)

BlockInputManager& BlockInputManager::Instance() {
    if (!*instance)
        *instance = engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Common/BlockInput"))
                        .Get<BlockInputManager>();
    return **instance;
}

bool BlockInputManager::Exists() {
    return static_cast<bool>(*instance);
}

BlockInputManager& BlockInputManager::SetParent(engine::Node* parent) {
    PutBelow(*node, parent);
    return *this;
}

void BlockInputManager::AddChild(engine::Node* child) {
    PutBelow(*child, node);
}

void BlockInputManager::Hide() {
    engine::Destroy(node);
}
