#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

namespace engine {

enum class LoadMode { Single, Additive };
ENUM_NAMES(LoadMode, Single, Additive)

// A loaded scene: a name, the place in the list of scenes, root nodes in order.
class Scene final : public Object {
public:
    std::string name;  // "HomeScene"
    std::string path;  // "Assets/App/Scenes/Home/HomeScene.scene"
    int index = -1;    // in Scenes::All()

    std::span<Node* const> Roots() const { return roots; }

private:
    friend struct NodeAccess;
    std::vector<Node*> roots;
};

// A scene on its way. Routines that await it run on before the first OnStart of its nodes.
class SceneLoad : public Awaitable<SceneLoad> {
public:
    struct State {
        Ref<Scene> scene;
        std::string error;
        bool done = false;
        std::vector<Resumer> waiting;
    };
    bool IsDone() const { return state->done; }
    bool await_ready() const { return state->done; }
    void Suspend(Resumer resume) { state->waiting.push_back(std::move(resume)); }
    Scene* await_resume() const { return state->scene.get(); }  // null when it could not be loaded
    const std::string& Error() const { return state->error; }

    std::shared_ptr<State> state = std::make_shared<State>();
};

// Scenes lie at content/scenes/<relative part>.xml; their path is "Assets/App/Scenes/" + relative part +
// ".scene". Full path, relative part and bare name find the same scene.
struct Scenes {
    static SceneLoad Load(std::string_view name, LoadMode mode = LoadMode::Single);
    // In two steps, for callers that must know that the scene can be loaded before they let go of the old
    // one. Who lets go of the draft meanwhile calls the load off.
    struct Draft;
    static std::shared_ptr<Draft> Read(std::string_view name);  // throws DataError
    static SceneLoad Load(const std::shared_ptr<Draft>& draft, LoadMode mode);
    static std::vector<const Node*> NodesOf(const Draft& draft);
    static SceneLoad Unload(Scene* scene);         // await it: the nodes are gone when it ends
    static int IndexOf(std::string_view name);     // -1 when there is no such scene
    static const std::vector<std::string>& All();  // full paths
    static std::span<Scene* const> Loaded();       // in the order of loading
    static Scene* Find(std::string_view name);
    static Scene* Active();
    static void SetActive(Scene* scene);
    // The node and all below it outlive single loads from now on.
    static void Keep(Node* root);
    // A scene without a file, for nodes made by tests.
    static Scene& CreateEmpty(std::string_view name);
};

// The steps of a frame, in order. Systems that are no components (input, drawing, tweens) hang themselves in.
enum class Stage {
    Input,
    Results,
    Start,
    Fixed,
    Update,
    Routines,
    Animation,
    Motion,
    LateUpdate,
    Draw,
    EndOfFrame
};

// Everything that lives during one run of the program: scenes, routines, what waits for a moment. There is
// one at a time; tests make a fresh one for each case.
class World {
public:
    World();
    ~World();
    static World& Current();
    static bool Exists();

    // One frame of so many real seconds.
    void Frame(double realSeconds);
    void Pause(bool paused);  // tells every component
    void Quit() { quitting = true; }
    bool IsQuitting() const { return quitting; }

    // Runs in every frame at the end of its stage, in the order of hanging in.
    void On(Stage stage, std::function<void()> system);

    struct Data;
    Data& Inner() { return *data; }

private:
    std::unique_ptr<Data> data;
    bool quitting = false;
};

// Hangs a system into every world from its first frame on: static const EachWorld steps(Stage::Motion, Step);
struct EachWorld {
    EachWorld(Stage stage, std::function<void()> system);
};

// Is called for every scene that has entered the tree, before any OnCreate in it.
struct EachScene {
    explicit EachScene(std::function<void(const Scene&)> call);
};

// From any thread: runs on the main thread in the next frame's results stage, or never if the world ends
// first.
void Post(std::function<void()> result);
// Runs work on a worker thread, then done on the main thread, unless the world has ended meanwhile. Work must
// not touch nodes.
void RunAsync(std::function<void()> work, std::function<void()> done);

// Calls back once, after so many seconds, as long as the owner lives (nullptr: always).
void After(double seconds, const Owner& owner, std::function<void()> call);
void AfterReal(double seconds, const Owner& owner, std::function<void()> call);

// --- Making and ending

// A new node: below the parent, or a root of the active scene.
Node& CreateNode(std::string_view name, Node* parent = nullptr);
// Copies a live subtree with its wired references; OnCreate has run when it returns. The copy is active if
// the original's own flag is, even where the original's parents are not.
Node& Instantiate(const Node& original, Node* parent = nullptr);
template <class T>
T* Instantiate(const Ref<T>& original, Node* parent = nullptr);
// Takes the node out of the tree at once and frees it after the frame. Ends its routines, tweens and
// subscriptions without calling their ends.
void Destroy(Node* node);
void Destroy(Component* component);
void Destroy(Node* node, double seconds);
template <class T>
void Destroy(const Ref<T>& target) {
    Destroy(target.get());
}

// --- Searching, through all loaded scenes and the kept nodes, in tree order

void VisitAll(bool inactiveToo, const std::function<bool(Node&)>& visit);
Node* FindNode(std::string_view path);  // "/Canvas/News", also inactive ones; null when there is none

template <class T>
T* Find(bool inactiveToo = false) {
    T* found = nullptr;
    VisitAll(inactiveToo, [&](Node& node) { return (found = node.Get<T>()) != nullptr; });
    return found;
}
template <class T>
std::vector<T*> FindAll(bool inactiveToo = false) {
    std::vector<T*> found;
    VisitAll(inactiveToo, [&](Node& node) {
        for (T* match : node.GetAll<T>())
            found.push_back(match);
        return false;
    });
    return found;
}

template <class T>
T* Instantiate(const Ref<T>& original, Node* parent) {
    if constexpr (std::is_same_v<T, Node>) {
        return &Instantiate(*original, parent);
    } else {
        // The copy's component at the same place among those of this type.
        const auto all = original->node->template GetAll<T>();
        const size_t place = std::find(all.begin(), all.end(), original.get()) - all.begin();
        return Instantiate(*original->node, parent).template GetAll<T>()[place];
    }
}

// A value that belongs to one run of the program: every World begins with a fresh one.
template <class T>
class Global;

class GlobalBase {
protected:
    GlobalBase();
    ~GlobalBase();

private:
    friend class World;
    virtual void Reset() = 0;
};

template <class T>
class Global : GlobalBase {
public:
    Global() : Global([] { return T{}; }) {}
    explicit Global(std::function<T()> first)
        : first(std::move(first)), value(std::make_unique<T>(this->first())) {}
    T& operator*() { return *value; }
    T* operator->() { return value.get(); }

private:
    void Reset() override {
        value.reset();
        value = std::make_unique<T>(first());
    }
    std::function<T()> first;
    std::unique_ptr<T> value;
};

}  // namespace engine
