/*
 * Keeps the tree of nodes, works out their places, and leads components through their lives.
 * Places are computed on request up the chain of parents, after arrangers have had their turn,
 * while changes raise counters from the node up to its root. NodeAccess first settles which nodes
 * are active and only then runs hooks, since a hook may change the tree again. Destroying runs the
 * last hooks at once but leaves the memory to Bury, so pointers held by running loops stay
 * readable until then.
 */
#include "engine/scene/Node.h"

#include "engine/base/Log.h"
#include "engine/scene/Arranger.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

// GetAnchoring returns a reference, so nodes without a rectangle need a lasting object to refer
// to.
const Anchoring noRect{};

// The parent's rectangle as its children see it; a parent without one is a point.
Rect AreaOf(const Node* parent) {
    return parent && parent->HasRect() ? parent->LocalRect() : Rect{};
}

// The point that `at` is measured from. With an area from -50 to 50, anchors 0 and 1 and pivot
// 0.25 it is -50 + 100 * 0.25 = -25; where both anchors are equal, the pivot drops out.
Vec2 AnchorPoint(const Node* parent, const Anchoring& own) {
    const Rect area = AreaOf(parent);
    return area.min + area.size * (own.anchorMin + (own.anchorMax - own.anchorMin) * own.pivot);
}

}  // namespace

// A node owns its components and children through plain pointers. No hooks run here; End has to
// call them before.
Node::~Node() {
    for (Component* component : components)
        delete component;
    for (Node* child : children)
        delete child;
}

Node* Node::Child(std::string_view path) const {
    const size_t slash = path.find('/');
    const auto first = path.substr(0, slash);
    for (Node* child : children)
        if (child->name == first) {
            if (slash == std::string_view::npos)
                return child;
            // Siblings may share a name: when the first "a" has no "b" below it, the next "a" is
            // tried for "a/b".
            if (Node* found = child->Child(path.substr(slash + 1)))
                return found;
        }
    return nullptr;
}

void Node::SetParent(Node* newParent, bool keepPlace) {
    if (newParent == parent || ending)
        return;
    // IsBelow is true for the node itself, so this also refuses a node as its own parent.
    if (newParent && newParent->IsBelow(this))
        throw std::logic_error("a node cannot move below itself");
    // Both have to be read before Detach cuts the way up to the old parent and scene. Without a
    // new parent the node becomes a root of the same scene.
    const Affine place = WorldMap();
    Scene* const home = GetScene();
    // Detach leaves the activity as it was and Attach refreshes it, so a move between two active
    // places runs neither OnDisable nor OnEnable.
    NodeAccess::Detach(*this);
    NodeAccess::Attach(*this, newParent, newParent ? nullptr : home, -1);
    if (keepPlace) {
        const Affine local = newParent ? newParent->WorldMap().Inverse() * place : place;
        const Affine now = LocalMap();
        // Compares the lengths of an axis: wanted 3 and present 1.5 double the scale. An axis of
        // length zero can't be stretched, so its scale stays and nothing is divided by zero.
        const auto ratio = [](Vec3 wanted, Vec3 have) {
            return have.Length() > 0 ? wanted.Length() / have.Length() : 1;
        };
        SetScale({scale.x * ratio(local.x, now.x), scale.y * ratio(local.y, now.y),
                  scale.z * ratio(local.z, now.z)});
        SetPosition(local.move);
        // Only the turn in the plane is made up for. LocalMap is read anew because the scale,
        // whose sign also turns an axis, has been set since.
        const float turned = std::atan2(local.x.y, local.x.x) - std::atan2(LocalMap().x.y, LocalMap().x.x);
        if (std::abs(turned) > 1e-5f)
            SetRotation(rotation + Vec3(0, 0, turned * 57.29577951f));
    }
}

int Node::SiblingIndex() const {
    const auto& siblings = parent ? parent->children : scene ? NodeAccess::RootsOf(*scene) : children;
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    if (!parent && !scene)
        return;
    auto& siblings = parent ? parent->children : NodeAccess::RootsOf(*scene);
    const auto place = std::find(siblings.begin(), siblings.end(), this);
    if (place == siblings.end())
        return;
    // The index counts without the node itself: in A B C, moving A to 1 gives B A C. Indices out
    // of range go to the nearest end.
    siblings.erase(place);
    siblings.insert(siblings.begin() + std::clamp<int>(index, 0, static_cast<int>(siblings.size())), this);
    TouchStructure();
}

// A node counts as below itself; SetParent and the layout reader's Remove build on that.
bool Node::IsBelow(const Node* ancestor) const {
    for (const Node* node = this; node; node = node->parent)
        if (node == ancestor)
            return true;
    return false;
}

Node* Node::Root() {
    Node* node = this;
    while (node->parent)
        node = node->parent;
    return node;
}

// Only the top node knows its scene; Attach sets null for nodes with a parent.
Scene* Node::GetScene() const {
    const Node* node = this;
    while (node->parent)
        node = node->parent;
    return node->scene;
}

std::string Node::Path() const {
    return (parent ? parent->Path() : "") + "/" + name;
}

void Node::SetActive(bool wanted) {
    if (active == wanted || ending)
        return;
    active = wanted;
    TouchStructure();
    NodeAccess::RefreshActivity(*this);
}

// Takes ownership. In an active node OnCreate and, if enabled, OnEnable run before this returns;
// OnStart waits for StartWaiting.
Component& Node::Attach(std::unique_ptr<Component> made) {
    Component* component = made.release();
    NodeAccess::Add(*component, *this);
    TouchStructure();
    if (activeInTree)
        NodeAccess::Awaken({component});
    return *component;
}

// The getters of place and size call this first, so they answer with what the arrangers want now.
// The node's own arrangers go first, then those of the parent, which deal with its children.
void Node::Settle() const {
    for (Arranger* arranger : arrangers)
        if (arranger->IsEnabled())
            arranger->ArrangeOwn();
    if (parent)
        for (Arranger* arranger : parent->arrangers)
            if (arranger->IsEnabled())
                arranger->ArrangeChildren();
}

Vec3 Node::Position() const {
    Settle();
    if (!anchoring)
        return position;
    // With a rectangle, x and y come from the anchors and only the depth from `position`.
    return Vec3(AnchorPoint(parent, *anchoring) + anchoring->at, position.z);
}

void Node::SetPosition(Vec3 wanted) {
    // The reverse of Position: the offset is what remains after the anchor point, so reading back
    // gives the wanted place.
    if (anchoring)
        anchoring->at = wanted.XY() - AnchorPoint(parent, *anchoring);
    position = wanted;
    Touch();
}

void Node::SetRotation(Vec3 degrees) {
    rotation = degrees;
    Touch();
}

void Node::SetScale(Vec3 factors) {
    scale = factors;
    Touch();
}

Affine Node::LocalMap() const {
    return Affine::Of(Position(), rotation, scale);
}

// Nothing is kept between calls; each walks to the root, so the cost grows with depth.
Affine Node::WorldMap() const {
    return parent ? parent->WorldMap() * LocalMap() : LocalMap();
}

void Node::SetWorldPosition(Vec3 wanted) {
    SetPosition(parent ? parent->WorldMap().Inverse() * wanted : wanted);
}

const Anchoring& Node::GetAnchoring() const {
    Settle();
    return anchoring ? *anchoring : noRect;
}

void Node::SetAnchoring(const Anchoring& wanted) {
    // Setting the same again must not count as a change, or repeated arranging would keep raising
    // the counters.
    if (anchoring == wanted)
        return;
    anchoring = wanted;
    Touch();
}

void Node::SetAt(Vec2 at) {
    // Works on a copy. A node without a rectangle starts from the default one and has its own
    // afterwards.
    Anchoring changed = GetAnchoring();
    changed.at = at;
    SetAnchoring(changed);
}

Vec2 Node::Size() const {
    Settle();
    if (!anchoring)
        return {};
    const Vec2 stretch = anchoring->anchorMax - anchoring->anchorMin;
    // Where the anchors differ, `size` is what is added to the spanned part: a parent 200 wide,
    // stretch 1 and size -20 give 180. Without stretch the parent need not be asked.
    return stretch == Vec2{} ? anchoring->size : AreaOf(parent).size * stretch + anchoring->size;
}

void Node::SetSize(Vec2 size) {
    Anchoring changed = GetAnchoring();
    // The reverse of Size: 180 wanted in a parent 200 wide with full stretch stores -20.
    changed.size = size - AreaOf(parent).size * (changed.anchorMax - changed.anchorMin);
    SetAnchoring(changed);
}

Rect Node::LocalRect() const {
    const Vec2 size = Size();
    // The pivot is the origin of the node's own space: 100 wide with pivot 0.25 reaches from -25
    // to 75.
    return {-(size * GetAnchoring().pivot), size};
}

void Node::FillParent(float margin) {
    SetAnchoring({{0, 0}, {1, 1}, GetAnchoring().pivot, {}, {-2 * margin, -2 * margin}});
}

// `ownChanges` tells of this node alone, `changes` of it and all below it.
void Node::Touch() {
    ++ownChanges;
    for (Node* node = this; node; node = node->parent)
        ++node->changes;
}

// For changes of children, components or activity, which `structure` counts besides `changes`.
void Node::TouchStructure() {
    for (Node* node = this; node; node = node->parent) {
        ++node->changes;
        ++node->structure;
    }
}

// Goes depth first, each node before its children, and stops at the first true. An inactive node
// hides all below it unless inactive ones are wanted too.
bool Visit(const Node& node, bool inactiveToo, const std::function<bool(Node&)>& visit) {
    if (!inactiveToo && !node.IsActiveInTree())
        return false;
    if (visit(const_cast<Node&>(node)))
        return true;
    // The visit may add or destroy children, so the loop runs over a copy and passes over those
    // that have ended meanwhile.
    const std::vector<Node*> children(node.Children().begin(), node.Children().end());
    for (Node* child : children)
        if (child->IsAlive() && Visit(*child, inactiveToo, visit))
            return true;
    return false;
}

// --- Inside the tree

void Guarded(const Node* node, std::string_view what, const std::function<void()>& call) {
    // An exception out of a hook ends in the log, so the other components still get their turn.
    try {
        call();
    } catch (const std::exception& error) {
        LogError((node ? node->Path() : std::string("no node")) + ": " + std::string(what) + ": " +
                 error.what());
    }
}

// A negative index means the end. With neither parent nor scene the node stands alone, is
// inactive, and belongs to the caller.
void NodeAccess::Attach(Node& node, Node* parent, Scene* scene, int index) {
    node.parent = parent;
    node.scene = parent ? nullptr : scene;
    if (parent || scene) {
        auto& siblings = parent ? parent->children : scene->roots;
        siblings.insert(index < 0 ? siblings.end() : siblings.begin() + index, &node);
    }
    node.TouchStructure();
    // Comes last because it may run hooks, which should find the node in its place.
    RefreshActivity(node);
}

// Owner of the node is the caller from here on. Activity is not refreshed; that is left to Attach
// or Retire.
void NodeAccess::Detach(Node& node) {
    if (node.parent) {
        std::erase(node.parent->children, &node);
        node.parent->TouchStructure();
    } else if (node.scene) {
        std::erase(node.scene->roots, &node);
    }
    node.parent = nullptr;
    node.scene = nullptr;
}

// Sets the scene only: unlike Attach it neither enters the node among the roots nor wakes
// anything.
Node* NodeAccess::Settle(Node& node, Scene& scene) {
    node.scene = &scene;
    return &node;
}

// Flags are set for the whole subtree before the first hook runs, so hooks never meet a
// half-switched tree. Those going to sleep come before those waking.
void NodeAccess::RefreshActivity(Node& top) {
    std::vector<Component*> woken, slept;
    const std::function<void(Node&)> spread = [&](Node& node) {
        const bool above = node.parent ? node.parent->activeInTree : node.scene != nullptr;
        const bool now = node.active && above && !node.ending;
        // What is below depends on this flag alone, so where it stays the same the walk can stop.
        if (node.activeInTree == now)
            return;
        node.activeInTree = now;
        auto& changed = now ? woken : slept;
        changed.insert(changed.end(), node.components.begin(), node.components.end());
        for (Node* child : node.children)
            spread(*child);
    };
    spread(top);
    for (Component* component : slept)
        if (!component->node->activeInTree)  // another one's hook may have switched it on again
            Sleep(*component);
    Awaken(woken);
}

// All OnCreate run before the first OnEnable, so components woken together can find each other
// created. The conditions are tested anew before each hook, since the one before may have
// destroyed or switched off others.
void NodeAccess::Awaken(const std::vector<Component*>& components) {
    if (components.empty())
        return;
    auto& data = World::Current().Inner();
    const auto awake = [](Component* component) {
        return !component->ending && component->node->activeInTree;
    };
    for (Component* component : components)
        if (awake(component) && !component->created) {
            component->created = true;
            Guarded(component->node, "OnCreate", [&] { component->OnCreate(); });
        }
    for (Component* component : components)
        if (awake(component) && component->enabled && !component->running) {
            component->running = true;
            if (!component->started)
                data.starting.push_back(component);
            for (int hook = 0; hook < World::Data::HookCount; ++hook) {
                const int bit = 1 << hook;
                // A bit in `idle` keeps the component off that hook's list, one in `listed` says
                // it is on it. For hook 2 the bit is 4; idle 1 and listed 2 make 3, which lacks
                // it, so the component is added.
                if (!((component->idle | component->listed) & bit)) {
                    component->listed |= bit;
                    data.hooks[hook].push_back(component);
                }
            }
            Guarded(component->node, "OnEnable", [&] { component->OnEnable(); });
        }
}

void NodeAccess::Sleep(Component& component) {
    if (component.running) {
        component.running = false;
        Guarded(component.node, "OnDisable", [&] { component.OnDisable(); });
    }
    // A component that is merely disabled in an active node keeps what StopAll would stop.
    if (!component.node->activeInTree)
        component.StopAll();
}

void NodeAccess::End(Component& component) {
    // One of its last hooks may destroy what is around it, and so come here again.
    if (std::exchange(component.ending, true))
        return;
    Sleep(component);
    component.StopAll();
    // A component that never woke had no OnCreate, so it gets no OnDestroy either.
    if (component.created)
        Guarded(component.node, "OnDestroy", [&] { component.OnDestroy(); });
    component.EndLife();
}

void NodeAccess::Add(Component& component, Node& node) {
    component.node = &node;
    node.components.push_back(&component);
    // Arrangers are listed a second time so that Settle, called on each read, needs no casts.
    if (auto* arranger = dynamic_cast<Arranger*>(&component))
        node.arrangers.push_back(arranger);
}

void NodeAccess::Remove(Component& component) {
    std::erase(component.node->components, &component);
    std::erase(component.node->arrangers, &component);
    component.node->TouchStructure();
}

// `ending` makes the node inactive for good, so OnDisable runs through the whole subtree while it
// is still in place.
void NodeAccess::Retire(Node& node) {
    node.ending = true;
    RefreshActivity(node);
}

void NodeAccess::End(Node& node) {
    node.ending = true;
    // Hooks may change these lists; whom that hides here is found when the node is buried.
    for (size_t i = 0; i < node.components.size(); ++i)
        End(*node.components[i]);
    for (size_t i = 0; i < node.children.size(); ++i)
        End(*node.children[i]);
    node.EndLife();
}

void NodeAccess::EndScene(Scene& scene) {
    auto& data = World::Current().Inner();
    while (!scene.roots.empty())
        Destroy(scene.roots.back());
    std::erase(data.loaded, &scene);
    scene.EndLife();
    const auto own =
        std::find_if(data.scenes.begin(), data.scenes.end(), [&](auto& s) { return s.get() == &scene; });
    if (own != data.scenes.end()) {
        // The scene object stays in memory until Bury, like the nodes that were in it.
        data.deadScenes.push_back(std::move(*own));
        data.scenes.erase(own);
    }
}

void NodeAccess::StartWaiting(World::Data& data) {
    while (!data.starting.empty()) {
        std::vector<Component*> batch;
        // OnStart may wake further components; they gather in the emptied list and the outer loop
        // takes them next.
        batch.swap(data.starting);
        // One disabled before its start is dropped here; as `started` is still false, Awaken
        // queues it again.
        for (Component* component : batch)
            if (component->IsAlive() && component->running && !component->started) {
                component->started = true;
                Guarded(component->node, "OnStart", [&] { component->OnStart(); });
            }
    }
}

void NodeAccess::RunHooks(World::Data& data, World::Data::Hook hook) {
    const auto call = [hook](Component* component) {
        switch (hook) {
            case World::Data::Update:
                return component->OnUpdate();
            case World::Data::Late:
                return component->OnLateUpdate();
            default:
                return component->OnFixedUpdate();
        }
    };
    // Indexed by the hook, so the order must be that of the Hook values.
    static constexpr std::string_view names[] = {"OnUpdate", "OnLateUpdate", "OnFixedUpdate"};
    auto& list = data.hooks[hook];
    const int bit = 1 << hook;
    bool stale = false;
    // By index, as hooks may append to this list. Nothing is erased until the loop is over, or
    // components would be skipped.
    for (size_t i = 0; i < list.size(); ++i) {
        Component* component = list[i];
        if (component->IsAlive() && component->running && component->started)
            Guarded(component->node, names[hook], [&] { call(component); });
        stale |= !component->IsAlive() || !component->running || component->idle & bit;
    }
    if (stale)
        std::erase_if(list, [&](Component* component) {
            const bool gone = !component->IsAlive() || !component->running || component->idle & bit;
            // Without clearing the bit, Awaken would take the component for listed and never add
            // it again.
            if (gone)
                component->listed &= ~bit;
            return gone;
        });
}

void NodeAccess::Bury(World::Data& data) {
    // What was put below a destroyed node goes with it.
    for (size_t i = 0; i < data.deadNodes.size(); ++i)
        End(*data.deadNodes[i]);
    if (!data.deadNodes.empty() || !data.deadComponents.empty()) {
        const auto dead = [](Component* component) { return !component->IsAlive(); };
        // The lists hold plain pointers, so the dead must leave them before their memory goes.
        std::erase_if(data.starting, dead);
        for (auto& list : data.hooks)
            std::erase_if(list, dead);
    }
    // What a destructor destroys in its turn waits for the next frame.
    const auto nodes = std::move(data.deadNodes);
    const auto components = std::move(data.deadComponents);
    const auto scenes = std::move(data.deadScenes);
    // A moved-from vector is not promised to be empty, so it is cleared. The locals free their
    // contents when the function returns.
    data.deadNodes.clear();
    data.deadComponents.clear();
    data.deadScenes.clear();
}

Node& CreateNode(std::string_view name, Node* parent) {
    auto* node = new Node();
    node->name = name;
    NodeAccess::Attach(*node, parent, parent ? nullptr : Scenes::Active(), -1);
    return *node;
}

void Destroy(Node* node) {
    // A node may be asked to go again by one of its own last hooks.
    if (!node || !node->IsAlive() || NodeAccess::IsEnding(*node))
        return;
    // The node's hooks still see their place; the rest of the tree no longer sees the node.
    NodeAccess::Retire(*node);
    // Hooks first, then out of the tree, and last into `deadNodes`, which becomes the owner once
    // the parent no longer is.
    NodeAccess::End(*node);
    NodeAccess::Detach(*node);
    World::Current().Inner().deadNodes.emplace_back(node);
}

void Destroy(Component* component) {
    if (!component || NodeAccess::IsEnding(*component))
        return;
    NodeAccess::End(*component);
    // Off the node's list at once, but in memory until Bury, so a component may destroy itself
    // from its own hook.
    NodeAccess::Remove(*component);
    World::Current().Inner().deadComponents.emplace_back(component);
}

void Destroy(Node* node, double seconds) {
    After(seconds, node, [node] { Destroy(node); });
}

}  // namespace engine
