#pragma once

// The inside of World, shared by the engine's own source files only.

#include <deque>
#include <mutex>
#include <queue>
#include <unordered_map>

#include "engine/scene/World.h"

namespace engine {

struct RoutineState : std::enable_shared_from_this<RoutineState> {
    Routine::Handle root;
    std::coroutine_handle<> leaf;  // the innermost routine, which waits
    uint64_t wait = 0;             // counts the waits, so that an old resumer does nothing
    Component* host = nullptr;
    bool running = false;  // code of it is on the stack
    bool again = false;    // what it waits for came while it was still on the way to wait
    bool stopped = false;
    std::vector<Resumer> waiting;

    ~RoutineState();
    void Resume();
    bool Ask(Until& until);  // the question may stop the routine that asks it
    void End();
};

// Something due at a moment of one of the two clocks.
struct Due {
    double time;
    uint64_t order;
    int64_t frame;
    std::function<void()> call;
    bool operator<(const Due& other) const {
        return time != other.time ? time > other.time : order > other.order;
    }
};

struct World::Data {
    enum Hook { Update, Late, Fixed, HookCount };

    std::vector<std::unique_ptr<Scene>> scenes;
    std::vector<Scene*> loaded;
    Scene kept;
    Ref<Scene> active;

    std::vector<Component*> starting;
    std::vector<Component*> hooks[HookCount];
    std::vector<std::unique_ptr<Node>> deadNodes;
    std::vector<std::unique_ptr<Component>> deadComponents;
    std::vector<std::unique_ptr<Scene>> deadScenes;

    std::unordered_map<Component*, std::vector<std::shared_ptr<RoutineState>>> hosted;
    std::vector<std::pair<int64_t, Resumer>> nextFrame;
    std::vector<Resumer> endOfFrame;
    std::vector<std::pair<Until*, Resumer>> polled;
    std::priority_queue<Due> game, real;
    uint64_t order = 0;

    // A running system may hang in another one: it must not move meanwhile.
    std::deque<std::function<void()>> systems[static_cast<int>(Stage::EndOfFrame) + 1];
    std::vector<std::function<void()>> sceneWork;
    double fixedLeft = 0;

    void AddDue(std::priority_queue<Due>& clock, double time, std::function<void()> call);
};

// What the tree's functions may do inside nodes, components and scenes.
struct NodeAccess {
    static void Attach(Node& node, Node* parent, Scene* scene, int index);
    static void Detach(Node& node);
    static void RefreshActivity(Node& node);
    // Makes it a root of the scene without waking anything; the caller lists it.
    static Node* Settle(Node& node, Scene& scene);
    static void Awaken(const std::vector<Component*>& components);
    static void Sleep(Component& component);
    static void Retire(Node& node);  // asleep for good
    static void End(Node& node);
    static void End(Component& component);
    static void EndScene(Scene& scene);
    static void StartWaiting(World::Data& data);
    static void RunHooks(World::Data& data, World::Data::Hook hook);
    static void Bury(World::Data& data);
    static void Add(Component& component, Node& node);
    static void Remove(Component& component);
    static bool IsEnding(const Node& node) { return node.ending; }
    static bool IsEnding(const Component& component) { return component.ending; }
    // Pairs up what was copied with its copy.
    static Node* Copy(const Node& original, std::unordered_map<const Object*, Object*>& pairs);
    // In a tree outside of any scene: the heir, of a derived class, gets the place, the members and the
    // references.
    static Component& Replace(Component& base, std::unique_ptr<Component> heir);
    static std::vector<Node*>& RootsOf(Scene& scene) { return scene.roots; }
    // As it was written last, without asking rows and fitters.
    static Anchoring RectOf(const Node& node) { return node.anchoring.value_or(Anchoring()); }
    static void SetActiveQuietly(Node& node, bool active) { node.active = active; }
};

// A copy outside of any scene, references wired: nothing of it runs until it is attached.
std::unique_ptr<Node> CopyDetached(const Node& original);

// Runs a hook or callback; an exception ends it, is logged with the place, and goes no further.
void Guarded(const Node* node, std::string_view what, const std::function<void()>& call);

}  // namespace engine
