/*
 * Runs the one World of the program: its frames, timers and routines, the coming and going of
 * scenes, and searches through their nodes. Other code leaves work in queues (mail from worker
 * threads, scene work, timers, resumers), and Frame empties them at fixed places between its
 * stages. What is due is taken out of its queue before it is called, so calls may add more.
 */
#include "engine/scene/World.h"

#include <thread>

#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

constexpr std::string_view pathStart = "Assets/App/Scenes/", pathEnd = ".scene";

World* current = nullptr;
// Serves as the number of the current run: RunAsync notes it at the start and compares it before
// calling done.
uint64_t worldsEnded = 0;

// A static inside a function is made at first use, so objects in other source files can register
// before main, whatever order the files are initialized in.
std::vector<GlobalBase*>& Globals() {
    static std::vector<GlobalBase*> list;
    return list;
}

std::vector<std::pair<Stage, std::function<void()>>>& SystemsOfAll() {
    static std::vector<std::pair<Stage, std::function<void()>>> list;
    return list;
}

std::vector<std::function<void(const Scene&)>>& CallsForScenes() {
    static std::vector<std::function<void(const Scene&)>> list;
    return list;
}

// Results of other threads. Outlives every World, since a worker may end late.
struct Mailbox {
    std::mutex lock;
    std::vector<std::function<void()>> results;
};
Mailbox& Mail() {
    static Mailbox mailbox;
    return mailbox;
}

// Takes the list under the lock and hands it out without it: a result may call Post itself, which
// would otherwise block on the same mutex.
std::vector<std::function<void()>> TakeMail() {
    std::lock_guard guard(Mail().lock);
    return std::exchange(Mail().results, {});
}

std::vector<std::string> scenePaths;

// Due::operator< is reversed, so top() is the earliest entry. A call runs in a later frame than
// the one that added it: After(0, ...) during Update of frame 7 goes to early and back into the
// clock, and runs in frame 8.
void RunDue(std::priority_queue<Due>& clock, double now) {
    // First all that is due, then its calls: what they add waits for a later frame.
    std::vector<Due> due, early;
    while (!clock.empty() && clock.top().time <= now) {
        auto& group = clock.top().frame < Time::frame ? due : early;
        group.push_back(clock.top());
        clock.pop();
    }
    for (auto& entry : early)
        clock.push(std::move(entry));
    for (const auto& entry : due)
        Guarded(nullptr, "timer", entry.call);
}

void RunRoutines(World::Data& data) {
    const auto waiting = std::exchange(data.nextFrame, {});
    for (const auto& [frame, resume] : waiting)
        if (frame < Time::frame)
            resume();
        else
            data.nextFrame.emplace_back(frame, resume);
    RunDue(data.game, Time::now);
    RunDue(data.real, Time::real);
    for (auto& [until, resume] : std::exchange(data.polled, {})) {
        const auto routine = resume.Waiting();
        if (!routine)
            continue;  // and the question has gone with it
        if (routine->Ask(*until))
            resume();
        else
            data.polled.emplace_back(until, std::move(resume));
    }
}

std::string_view BareName(std::string_view path) {
    path = path.substr(path.rfind('/') + 1);
    return path.ends_with(pathEnd) ? path.substr(0, path.size() - pathEnd.size()) : path;
}

// Scenes come and go between frames. Whoever waits runs on, also after a failure.
SceneLoad BetweenFrames(std::string name, std::function<Scene*()> work) {
    SceneLoad load;
    World::Current().Inner().sceneWork.push_back(
        [name = std::move(name), work = std::move(work), state = load.state] {
            try {
                state->scene = work();
            } catch (const std::exception& error) {
                state->error = error.what();
                LogError("scene " + name + ": " + state->error);
            }
            // Set before anyone is resumed, so that a routine awaiting the same load again passes
            // straight through instead of joining a list that is no longer read.
            state->done = true;
            for (const auto& resume : std::exchange(state->waiting, {}))
                resume();
        });
    return load;
}

}  // namespace

struct Scenes::Draft {
    std::unique_ptr<Scene> scene;
    std::vector<std::unique_ptr<Node>> nodes;
};

namespace {

Scene* Enter(Scenes::Draft& draft, LoadMode mode) {
    auto& data = World::Current().Inner();
    // Ends the old scenes, the last loaded first. Kept nodes survive because data.kept is not
    // listed in loaded.
    if (mode == LoadMode::Single)
        while (!data.loaded.empty())
            NodeAccess::EndScene(*data.loaded.back());
    Scene* const made = data.scenes.emplace_back(std::move(draft.scene)).get();
    data.loaded.push_back(made);
    if (mode == LoadMode::Single || !data.active)
        data.active = made;
    // All are in the tree before the first OnCreate runs, so that searches find them.
    auto& roots = NodeAccess::RootsOf(*made);
    for (auto& node : draft.nodes)
        roots.push_back(NodeAccess::Settle(*node.release(), *made));
    for (const auto& call : CallsForScenes())
        call(*made);
    // Walks a copy, as OnCreate may add or destroy roots. Destroyed ones can still be asked
    // IsAlive, since Bury frees them at the end of the frame.
    for (Node* root : std::vector<Node*>(roots))
        if (root->IsAlive())
            NodeAccess::RefreshActivity(*root);
    return made;
}

}  // namespace

void World::Data::AddDue(std::priority_queue<Due>& clock, double time, std::function<void()> call) {
    clock.push({time, order++, Time::frame, std::move(call)});
}

World::World() : data(std::make_unique<Data>()) {
    if (current)
        throw std::logic_error("there is one world at a time");
    current = this;
    Time::scale = 1;
    Time::delta = Time::realDelta = 0;
    Time::now = Time::real = 0;
    // Frame counts up first, so the first frame has number 2. What is queued before it carries 1
    // and is not held back as added in the same frame.
    Time::frame = 1;
    data->kept.name = "Kept";
    scenePaths.clear();
    for (const auto& [stage, system] : SystemsOfAll())
        On(stage, system);
}

// current is cleared last, because code that runs while scenes, routines and globals end may still
// call World::Current().
World::~World() {
    while (!data->loaded.empty())
        NodeAccess::EndScene(*data->loaded.back());
    NodeAccess::EndScene(data->kept);
    while (!data->hosted.empty()) {
        // Taken out first: each routine that ends strikes itself off its host's list.
        const auto routines = std::move(data->hosted.begin()->second);
        data->hosted.erase(data->hosted.begin());
        for (const auto& routine : routines)
            Stop(RoutineRef(routine));
    }
    TakeMail();
    ++worldsEnded;
    // In reverse: what came up later may hold on to what was there before.
    for (size_t i = Globals().size(); i-- > 0;)
        Globals()[i]->Reset();
    // Freeing one thing may end another, so this repeats until all three lists are empty.
    while (!data->deadNodes.empty() || !data->deadComponents.empty() || !data->deadScenes.empty())
        NodeAccess::Bury(*data);
    current = nullptr;
}

World& World::Current() {
    if (!current)
        throw std::logic_error("no world exists");
    return *current;
}

bool World::Exists() {
    return current != nullptr;
}

void World::On(Stage stage, std::function<void()> system) {
    data->systems[static_cast<int>(stage)].push_back(std::move(system));
}

void World::Frame(double realSeconds) {
    ++Time::frame;
    Time::realDelta = static_cast<float>(realSeconds);
    Time::delta = Time::realDelta * Time::scale;
    Time::real += realSeconds;
    Time::now += realSeconds * Time::scale;
    const auto end = [&](Stage stage) {
        auto& systems = data->systems[static_cast<int>(stage)];
        for (size_t i = 0; i < systems.size(); ++i)
            Guarded(nullptr, "frame", systems[i]);
    };

    end(Stage::Input);
    for (const auto& result : TakeMail())
        Guarded(nullptr, "result", result);
    // Comes after the mail, so a load asked for by a result happens in the same frame; one asked
    // for by scene work itself waits for the next.
    for (const auto& work : std::exchange(data->sceneWork, {}))
        Guarded(nullptr, "scene", work);
    end(Stage::Results);
    NodeAccess::StartWaiting(*data);
    end(Stage::Start);
    data->fixedLeft += Time::delta;
    // A long frame must not bring ever more steps with it.
    for (int steps = 0; data->fixedLeft >= Time::fixedStep && steps < 25; ++steps) {
        data->fixedLeft -= Time::fixedStep;
        NodeAccess::RunHooks(*data, Data::Fixed);
        end(Stage::Fixed);
    }
    // Time beyond the 25 steps is dropped, except for one step. If fixedStep were 0.02, a frame of
    // one second would run 25 steps, and the remaining 0.5 would be cut to 0.02.
    data->fixedLeft = std::min<double>(data->fixedLeft, Time::fixedStep);
    NodeAccess::RunHooks(*data, Data::Update);
    end(Stage::Update);
    RunRoutines(*data);
    end(Stage::Routines);
    end(Stage::Animation);
    end(Stage::Motion);
    NodeAccess::RunHooks(*data, Data::Late);
    end(Stage::LateUpdate);
    end(Stage::Draw);
    for (const auto& resume : std::exchange(data->endOfFrame, {}))
        resume();
    end(Stage::EndOfFrame);
    NodeAccess::Bury(*data);
}

void World::Pause(bool paused) {
    for (Component* component : FindAll<Component>())
        if (component->IsAlive())
            Guarded(component->node, "OnPause", [&] { component->OnPause(paused); });
}

// World's constructor copies from this list, so a world that already exists does not get the
// system.
EachWorld::EachWorld(Stage stage, std::function<void()> system) {
    SystemsOfAll().emplace_back(stage, std::move(system));
}

EachScene::EachScene(std::function<void(const Scene&)> call) {
    CallsForScenes().push_back(std::move(call));
}

void Post(std::function<void()> result) {
    std::lock_guard guard(Mail().lock);
    Mail().results.push_back(std::move(result));
}

// done runs even when work threw, after the log entry, so it has to learn of a failure from what
// work left behind.
void RunAsync(std::function<void()> work, std::function<void()> done) {
    // A late result is let go of on the main thread too: it may hold references.
    std::function<void()> result = [done = std::move(done), world = worldsEnded] {
        if (world == worldsEnded)
            done();
    };
    // mutable lets the result be moved into the mailbox. From a const capture std::move would
    // copy, and the copy left behind would be destroyed on the worker thread.
    std::thread([work = std::move(work), result = std::move(result)]() mutable {
        try {
            work();
        } catch (const std::exception& error) {
            LogError(std::string("worker: ") + error.what());
        }
        Post(std::move(result));
    }).detach();
}

// Counts on the game clock: at a scale of 0.5, two seconds take four real ones, and at 0 the call
// waits.
void After(double seconds, const Owner& owner, std::function<void()> call) {
    auto& data = World::Current().Inner();
    data.AddDue(data.game, Time::now + seconds, WhenAlive(owner, std::move(call)));
}

void AfterReal(double seconds, const Owner& owner, std::function<void()> call) {
    auto& data = World::Current().Inner();
    data.AddDue(data.real, Time::real + seconds, WhenAlive(owner, std::move(call)));
}

// --- Scenes

std::shared_ptr<Scenes::Draft> Scenes::Read(std::string_view name) {
    const auto draft = std::make_shared<Draft>();
    draft->scene = std::make_unique<Scene>();
    Scene& scene = *draft->scene;
    scene.index = IndexOf(name);
    if (scene.index < 0)
        throw DataError("there is no scene " + std::string(name));
    scene.path = All()[scene.index];
    scene.name = BareName(scene.path);
    // Turns "Assets/App/Scenes/Home/HomeScene.scene" into "scenes/Home/HomeScene.xml" by cutting
    // off both ends and putting on new ones.
    const auto file =
        "scenes/" +
        scene.path.substr(pathStart.size(), scene.path.size() - pathStart.size() - pathEnd.size()) + ".xml";
    draft->nodes = Layout::ReadScene(Content::Read(file), file);
    return draft;
}

SceneLoad Scenes::Load(std::string_view name, LoadMode mode) {
    // Read is finished before Enter begins, so an unknown name or a file that cannot be read
    // leaves the loaded scenes standing.
    return BetweenFrames(std::string(name),
                         [name = std::string(name), mode] { return Enter(*Read(name), mode); });
}

SceneLoad Scenes::Load(const std::shared_ptr<Draft>& draft, LoadMode mode) {
    // Holds the draft weakly: if the caller has let go of it, the load ends with a null scene and
    // no error text.
    return BetweenFrames(draft->scene->name, [draft = std::weak_ptr(draft), mode] {
        const auto wanted = draft.lock();
        return wanted ? Enter(*wanted, mode) : nullptr;
    });
}

std::vector<const Node*> Scenes::NodesOf(const Draft& draft) {
    std::vector<const Node*> nodes;
    for (const auto& node : draft.nodes)
        nodes.push_back(node.get());
    return nodes;
}

SceneLoad Scenes::Unload(Scene* scene) {
    return BetweenFrames("to unload", [scene = Ref<Scene>(scene)]() -> Scene* {
        if (scene)
            NodeAccess::EndScene(*scene);
        return nullptr;
    });
}

const std::vector<std::string>& Scenes::All() {
    // The listed files look like "scenes/Home/HomeScene.xml": 7 characters of folder in front and
    // 4 of extension behind, 11 together, leave "Home/HomeScene".
    if (scenePaths.empty())
        for (const auto& file : Content::List("scenes", ".xml"))
            scenePaths.push_back(std::string(pathStart) + file.substr(7, file.size() - 11) +
                                 std::string(pathEnd));
    return scenePaths;
}

int Scenes::IndexOf(std::string_view name) {
    const auto& all = All();
    for (size_t i = 0; i < all.size(); ++i) {
        const std::string_view path = all[i];
        const auto relative = path.substr(pathStart.size(), path.size() - pathStart.size() - pathEnd.size());
        // The first match in list order wins, which matters for bare names that occur in two
        // folders.
        if (path == name || relative == name || BareName(path) == name)
            return static_cast<int>(i);
    }
    return -1;
}

// A view of the live list: loading or ending a scene can make it invalid, so loops that do so need
// a copy.
std::span<Scene* const> Scenes::Loaded() {
    return World::Current().Inner().loaded;
}

Scene* Scenes::Find(std::string_view name) {
    for (Scene* scene : Loaded())
        if (scene->name == name || scene->path == name)
            return scene;
    return nullptr;
}

// Does not return null: it falls back to the first loaded scene, or makes an empty one. Asking can
// therefore change the world.
Scene* Scenes::Active() {
    auto& data = World::Current().Inner();
    if (!data.active)
        data.active = data.loaded.empty() ? &CreateEmpty("Empty") : data.loaded.front();
    return data.active.get();
}

void Scenes::SetActive(Scene* scene) {
    World::Current().Inner().active = scene;
}

void Scenes::Keep(Node* root) {
    if (root->Parent())
        throw std::logic_error("only root nodes can be kept");
    auto& data = World::Current().Inner();
    // Taken off the old list first. For a node that is kept already this is the same list, and it
    // would stand there twice otherwise.
    if (Scene* from = root->GetScene())
        std::erase(NodeAccess::RootsOf(*from), root);
    NodeAccess::RootsOf(data.kept).push_back(NodeAccess::Settle(*root, data.kept));
}

Scene& Scenes::CreateEmpty(std::string_view name) {
    auto& data = World::Current().Inner();
    Scene* const scene = data.scenes.emplace_back(std::make_unique<Scene>()).get();
    scene->name = name;
    scene->path = std::string(pathStart) + std::string(name) + std::string(pathEnd);
    data.loaded.push_back(scene);
    if (!data.active)
        data.active = scene;
    return *scene;
}

// --- Searching

void VisitAll(bool inactiveToo, const std::function<bool(Node&)>& visit) {
    // Works on copies of both lists, so visit may change them. Kept nodes come last, and the
    // search stops as soon as Visit returns true.
    auto& data = World::Current().Inner();
    std::vector<Scene*> scenes = data.loaded;
    scenes.push_back(&data.kept);
    for (Scene* scene : scenes)
        for (Node* root : std::vector<Node*>(scene->Roots().begin(), scene->Roots().end()))
            if (root->IsAlive() && Visit(*root, inactiveToo, visit))
                return;
}

Node* FindNode(std::string_view path) {
    if (path.starts_with('/'))
        path.remove_prefix(1);
    // For "/Canvas/News/Title" first is "Canvas" and Child gets "News/Title". A root whose Child
    // gives null does not end the search: the next root of that name is tried.
    const auto first = path.substr(0, path.find('/'));
    Node* found = nullptr;
    auto& data = World::Current().Inner();
    std::vector<Scene*> scenes = data.loaded;
    scenes.push_back(&data.kept);
    for (Scene* scene : scenes)
        for (Node* root : scene->Roots())
            if (!found && root->name == first)
                found = first.size() == path.size() ? root : root->Child(path.substr(first.size() + 1));
    return found;
}

// --- Globals

GlobalBase::GlobalBase() {
    Globals().push_back(this);
}
GlobalBase::~GlobalBase() {
    std::erase(Globals(), this);
}

}  // namespace engine
