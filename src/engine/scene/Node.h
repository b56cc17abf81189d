#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Ref.h"

namespace engine {

class Arranger;
class Component;
class Scene;

// What a rectangle below a canvas is measured from. Anchors are parts (0 to 1) of the parent's rectangle;
// where they differ, `size` adds to the stretch between them. `at` moves the pivot from its anchor.
struct Anchoring {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 at, size{100, 100};

    bool operator==(const Anchoring&) const = default;
};

// One thing of a scene: a name, a place, children, components. The tree owns its nodes; destroy them with
// Destroy (World.h), never with delete.
class Node final : public Object {
public:
    std::string name;
    std::string layer = "Default";  // render layer: which cameras draw it, which touch rays meet it

    Node() = default;
    ~Node() override;

    // --- Tree. Lists hold the living only, in order.
    Node* Parent() const { return parent; }
    std::span<Node* const> Children() const { return children; }
    Node* Child(std::string_view path) const;  // "Body/Eye"; null when there is none
    // keepPlace: the place on the screen stays; else position, rotation and scale stay as they are.
    void SetParent(Node* parent, bool keepPlace = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const Node* ancestor) const;  // also true for itself
    Node* Root();
    Scene* GetScene() const;
    std::string Path() const;  // "/Canvas/News", for logs and scripts

    // --- Activity: the own flag, and whether all above are active too.
    bool IsActive() const { return active; }
    bool IsActiveInTree() const { return activeInTree; }
    void SetActive(bool active);

    // --- Components
    template <class T>
    T* Get() const {
        for (Component* component : components)
            if (T* found = dynamic_cast<T*>(component))
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    T* GetInParents() const;  // itself first, then upward
    template <class T>
    T* GetInChildren(bool inactiveToo = false) const;  // itself first, then in tree order
    template <class T>
    std::vector<T*> GetAllInChildren(bool inactiveToo = false) const;
    template <class T>
    T& Add() {
        return static_cast<T&>(Attach(std::make_unique<T>()));
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    Component& Attach(std::unique_ptr<Component> component);
    std::span<Component* const> Components() const { return components; }

    // --- Place, relative to the parent's pivot
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 Rotation() const { return rotation; }
    void SetRotation(Vec3 degrees);
    Vec3 Scale() const { return scale; }
    void SetScale(Vec3 factors);
    Affine LocalMap() const;
    Affine WorldMap() const;
    Vec3 WorldPosition() const { return WorldMap().move; }
    void SetWorldPosition(Vec3 position);

    // --- Rectangle
    bool HasRect() const { return anchoring.has_value(); }
    const Anchoring& GetAnchoring() const;
    void SetAnchoring(const Anchoring& anchoring);
    Vec2 At() const { return GetAnchoring().at; }
    void SetAt(Vec2 at);
    Vec2 Size() const;               // zero without a rectangle
    void SetSize(Vec2 size);         // keeps the anchors
    engine::Rect LocalRect() const;  // around the own pivot
    void FillParent(float margin = 0);

    // Rises with each change of place, size, children or activity at or below this node.
    uint32_t Changes() const { return changes; }
    // The same without what lies below.
    uint32_t OwnChanges() const { return ownChanges; }
    void Touch();
    // Rises only when children, components or activity at or below this node change.
    uint32_t Structure() const { return structure; }
    void TouchStructure();

private:
    friend struct NodeAccess;

    // Lets rows, grids and fitters compute this node's rectangle before somebody reads it.
    void Settle() const;

    Node* parent = nullptr;
    Scene* scene = nullptr;  // of roots
    std::vector<Node*> children;
    std::vector<Component*> components;
    std::vector<Arranger*> arrangers;  // those among the components
    std::optional<Anchoring> anchoring;
    Vec3 position, rotation, scale{1, 1, 1};
    uint32_t changes = 0;
    uint32_t ownChanges = 0;
    uint32_t structure = 0;
    bool active = true;
    bool activeInTree = false;
    bool ending = false;
};

// Calls visit for this node and everything below it in tree order until it returns true; tells whether it
// did.
bool Visit(const Node& node, bool inactiveToo, const std::function<bool(Node&)>& visit);

template <class T>
std::vector<T*> Node::GetAll() const {
    std::vector<T*> found;
    for (Component* component : components)
        if (T* match = dynamic_cast<T*>(component))
            found.push_back(match);
    return found;
}

template <class T>
T* Node::GetInParents() const {
    for (const Node* node = this; node; node = node->parent)
        if (T* found = node->Get<T>())
            return found;
    return nullptr;
}

template <class T>
T* Node::GetInChildren(bool inactiveToo) const {
    T* found = nullptr;
    Visit(*this, inactiveToo, [&](Node& node) { return (found = node.Get<T>()) != nullptr; });
    return found;
}

template <class T>
std::vector<T*> Node::GetAllInChildren(bool inactiveToo) const {
    std::vector<T*> found;
    Visit(*this, inactiveToo, [&](Node& node) {
        for (T* match : node.GetAll<T>())
            found.push_back(match);
        return false;
    });
    return found;
}

}  // namespace engine
