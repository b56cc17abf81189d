/*
 * Runs changes of screen as coroutines and keeps what must outlive them in one shared State: the
 * loads under way, the history and the caches. Register files a routine under a new Guid and
 * StartSceneLoad sets it going. LoadScene then reads the scene, notes where the player was, writes
 * the history, loads, sets the new screen up and lets the old ones leave. Back takes the top entry
 * off the history and loads the one below with its saved place. OnUpdate compares the loaded
 * scenes with those it knew and reports the ones that went.
 */
#include "screens/SceneTransfer.h"

#include <algorithm>
#include <map>

#include "app/text/Format.h"
#include "assets/SoundUtil.h"
#include "data/api/Busy.h"
#include "data/api/ScreenServices.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Preload.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneRootController.h"

namespace N7::Scene {
namespace {

using engine::LoadMode;
using engine::Scenes;
using Screens = std::vector<engine::Ref<SceneRootController>>;

// Shared by the static methods below. The history has the current screen last, and the caches are
// found by their own key.
struct State {
    // Loads that have not ended. One that nobody has started yet still holds its routine.
    struct Process {
        std::optional<engine::Routine> waiting;
        engine::RoutineRef running;
    };
    std::map<Guid, Process> processes;
    // Register counts up before it uses this, so the first load is 1 and 0 stays free to mean
    // none.
    Guid last = 0;
    std::vector<History> history;
    // A count and not a flag, because loads can overlap: with two Holds alive, the end of one
    // leaves 1 and the transition still counts as running.
    int transitions = 0;
    engine::Subject<> onLoadStart, onLoadComplete;
    engine::Subject<std::string> onSceneLeft;
    std::vector<std::pair<engine::Ref<engine::Scene>, std::string>> present;  // as of the last frame
    std::map<std::string, CacheObject> caches;
};
engine::Global<State> state;

// What a load takes from the player while it runs, and gives back however it ends.
class Hold {
public:
    // The input is remembered here and not looked up again later, since another EventSystem may be
    // the current one by then. If its scene goes meanwhile, the reference reads null and there is
    // nothing to give back.
    Hold() : input(engine::EventSystem::Current()) {
        ++state->transitions;
        if (input)
            input->SetEnabled(false);
    }
    ~Hold() {
        GiveInputBack();
        --state->transitions;
    }
    // A copy would lower the count a second time without having raised it.
    Hold(const Hold&) = delete;

    void GiveInputBack() {
        if (input)
            input->SetEnabled(true);
        // Makes a second call do nothing. LoadScene gives the input back early, and the destructor
        // must not switch it on again if someone has turned it off since.
        input = nullptr;
    }

private:
    engine::Ref<engine::EventSystem> input;
};

// A negative index stands for a path without a scene and finds nothing.
engine::Scene* LoadedAs(int index) {
    for (engine::Scene* scene : Scenes::Loaded())
        if (index >= 0 && scene->index == index)
            return scene;
    return nullptr;
}

// A bare name and a full path can mean the same scene, so unequal strings are compared by index.
// Two different unknown paths both have a negative index and must not count as equal for that.
bool IsSameScene(const std::string& a, const std::string& b) {
    return a == b || (Scenes::IndexOf(a) >= 0 && Scenes::IndexOf(a) == Scenes::IndexOf(b));
}

// "ShopScene" is a bare name; the same name with a folder and a slash before it is not.
bool IsBareName(const std::string& scenePath) {
    return scenePath.find('/') == std::string::npos;
}

// Calls that fail may lead back to the title.
[[maybe_unused]] const bool servesCalls = [] {
    // Runs during static initialisation, so the services can change screens without knowing
    // SceneTransfer.
    auto& services = Utils::ScreenServices::Current();
    services.openScene = [](const std::string& scene) { SceneTransfer::JumpScene(scene); };
    services.replaceScene = [](const std::string& scene) {
        SceneTransfer::ClearHistory();
        // Has to come before the load, which puts its own entry on top within the call. Home then
        // lies below the new screen, and Back has somewhere to lead.
        SceneTransfer::PushHistory(ScenePathList::Home, LoadMode::Single);
        SceneTransfer::LoadSceneSingle(scene);
    };
    services.forgetScenes = [] {
        SceneTransfer::KillAll();
        SceneTransfer::ClearHistory();
    };
    return true;
}();

bool IsBeginning(const std::string& scenePath) {
    const int scene = Scenes::IndexOf(scenePath);
    return scene >= 0 && (scene == Scenes::IndexOf(ScenePathList::Start) ||
                          scene == Scenes::IndexOf(ScenePathList::Splash));
}

// Without a slash rfind gives npos, and npos + 1 wraps round to 0, so a bare name comes back
// whole.
std::string_view LastPart(std::string_view path) {
    return path.substr(path.rfind('/') + 1);
}

// Null, and a logged error, for one that can't be read.
std::shared_ptr<Scenes::Draft> ReadScreen(const std::string& scenePath) {
    try {
        return Scenes::Read(scenePath);
    } catch (const std::exception& error) {
        engine::LogError("screen " + scenePath + ": " + error.what());
        return nullptr;
    }
}

void Leave(SceneRootController& screen, TRANSITION_TYPE kind) {
    // Set before OnUnload, because a screen that slides out stays loaded for a while; ScreensOver
    // leaves it out by this flag.
    screen.isLeaving = true;
    engine::TellGuarded(screen, [&] { screen.OnUnload(kind); });
}

// The screens that make way save how they look; those that go at once are told so.
Screens TakeLeave(LoadMode mode) {
    // Kept as references that turn null, since LoadScene holds the list while it waits and a
    // screen may go in that time.
    Screens leaving;
    for (SceneRootController* screen : SceneTransfer::GetUnloadTargets()) {
        leaving.emplace_back(screen);
        engine::TellGuarded(*screen, [&] { SceneTransfer::TrySaveSceneCache(*screen); });
        if (mode == LoadMode::Single)
            Leave(*screen, TRANSITION_TYPE::NONE);
    }
    return leaving;
}

// The screen on top of the history, while it is there; null for one that has made way for a show.
engine::Scene* TopScene() {
    return state->history.empty() ? nullptr : LoadedAs(Scenes::IndexOf(state->history.back().scenePath));
}

void KeepPlace(History& entry, SceneRootController& screen) {
    // Emptied first, so that a Place that fails leaves no place instead of an outdated one.
    entry.place = {};
    engine::TellGuarded(screen, [&] { entry.place = screen.Place(); });
    entry.lists = ScrolledListsOf(screen.node->GetScene());
}

std::vector<History> ScreensOver(const engine::Scene* top) {
    std::vector<History> above;
    for (SceneRootController* screen : SceneTransfer::GetUnloadTargets())
        if (const engine::Scene* scene = screen->node->GetScene();
            scene != top && screen->LiesOverOthers() && !screen->isLeaving) {
            // The entry keeps what the screen was opened with, so that LoadScene can open it again
            // over the screen below when the player returns.
            above.push_back({LoadMode::Additive, scene->name, screen->openedWith});
            KeepPlace(above.back(), *screen);
        }
    return above;
}

void KeepPlaces() {
    const engine::Scene* const top = TopScene();
    SceneRootController* const screen = SceneTransfer::GetSceneRootController(top);
    if (!screen)
        return;
    // There is an entry here: with an empty history TopScene is null, no controller is found, and
    // the method has returned.
    History& entry = state->history.back();
    KeepPlace(entry, *screen);
    entry.above = ScreensOver(top);
}

// A screen that fails while it sets itself up must not keep the player from going on.
void SetUp(SceneRootController& screen, const std::string& scenePath, std::any data,
           const std::optional<History>& before) {
    // The cache is restored before OnLoaded, which can then build on it. The steps are guarded one
    // by one, so a failure in one does not skip the next.
    auto* const cacheable = dynamic_cast<ICacheable*>(&screen);
    engine::TellGuarded(screen, [&] {
        if (cacheable && SceneCacheStore::HasCache(scenePath))
            SceneCacheStore::Restore(*cacheable, scenePath);
    });
    if (before) {
        // Written ahead of OnLoaded, where PlaceBefore is first asked.
        screen.placeBefore = before->place;
        // Data handed to Back wins. Without it the screen gets what it was opened with the last
        // time, except for an ICacheable, whose OnLoaded then receives an empty value.
        if (!data.has_value() && !cacheable)
            data = before->data;
        // The door by which he came here is lit, not that by which he left.
        if (const auto& footer = Neighbours::Instance().footer)
            for (const History& screen : state->history)
                footer->SetButtonInteractable(screen.scenePath);
    }
    // Holds the data after the fallback above, so a screen that is restored again and again still
    // knows what it was opened with.
    screen.openedWith = data;
    engine::TellGuarded(screen, [&] { screen.OnLoaded(data); });
    engine::TellGuarded(screen, [&] { screen.SetupPageViews(); });
    if (before)
        screen.Start(ScrollAgain(before->lists));
}

}  // namespace

Neighbours& Neighbours::Instance() {
    static engine::Global<Neighbours> neighbours;
    return *neighbours;
}

bool Neighbours::IsBusy() const {
    // A dialog shown after the newest hold lies over it and can be used. With the newest hold from
    // frame 100, a dialog from frame 120 gives false, while one from frame 100 or earlier leaves
    // it busy.
    return Busy::IsHeld() && !(dialogs && dialogs->TopShownAt() > Busy::NewestFrame());
}

// --- Loads

Guid SceneTransfer::Register(Load load) {
    // The load is listed before it runs, so a caller can start it later or kill it by its Guid.
    const Guid guid = ++state->last;
    state->processes[guid].waiting = LoadScene(std::move(load), guid);
    return guid;
}

Guid SceneTransfer::LoadSceneSingle(const std::string& scenePath, Callback callback, std::any data,
                                    bool addHistory, bool isAppendScene) {
    // Covers and locks outlive scenes, and whoever would have lifted them does not.
    if (IsBeginning(scenePath))
        Utils::ScreenServices::Current().liftLocks();
    // The load can end within StartSceneLoad, for instance when the screen is on top already or
    // can't be read. The Guid returned then names nothing any more, and Kill ignores it.
    const Guid guid = Register(
        {scenePath, std::move(callback), std::move(data), LoadMode::Single, addHistory, isAppendScene});
    StartSceneLoad(guid);
    return guid;
}

Guid SceneTransfer::LoadSceneAdditive(const std::string& scenePath, Callback callback, std::any data,
                                      bool addHistory, bool isAppendScene, bool startOnLoad) {
    const Guid guid = Register(
        {scenePath, std::move(callback), std::move(data), LoadMode::Additive, addHistory, isAppendScene});
    if (startOnLoad)
        StartSceneLoad(guid);
    return guid;
}

void SceneTransfer::StartSceneLoad(Guid guid) {
    const auto process = state->processes.find(guid);
    // A second start of the same load finds no waiting routine and does nothing.
    if (process == state->processes.end() || !process->second.waiting)
        return;
    // Moved out of the list first: the routine takes its first step inside Start and may end
    // there, which erases its entry. For the same reason the entry is looked up anew afterwards,
    // and the old iterator is not used again.
    engine::Routine routine = std::move(*process->second.waiting);
    process->second.waiting.reset();
    const auto running = Instance()->Start(std::move(routine));
    if (const auto still = state->processes.find(guid); still != state->processes.end())
        still->second.running = running;
    else
        engine::Stop(running);  // killed in its first step, if it has not ended by itself
}

engine::Stream<engine::Scene*> SceneTransfer::LoadSceneAdditiveRx(const void* instanceToCheck,
                                                                  const std::string& scenePath, std::any data,
                                                                  bool addHistory, bool isAppendScene) {
    if (instanceToCheck)
        return engine::Stream<engine::Scene*>::Of(nullptr);
    // Held by the load's callback alone: whoever waits hears of a load that ended without a scene, too.
    struct Result {
        engine::Subject<engine::Scene*> subject;
        bool sent = false;
        void Send(engine::Scene* scene) {
            // The first result counts. After a successful load the destructor's null is dropped
            // here.
            if (std::exchange(sent, true))
                return;
            subject.Send(scene);
            subject.Complete();
        }
        ~Result() { Send(nullptr); }
    };
    auto loaded = std::make_shared<Result>();
    // Taken before the pointer moves into the callback, which from then on is the sole owner of
    // the Result.
    const engine::Stream<engine::Scene*> stream = loaded->subject;
    const Guid guid =
        Register({scenePath, [loaded = std::move(loaded)](engine::Scene* scene) { loaded->Send(scene); },
                  std::move(data), LoadMode::Additive, addHistory, isAppendScene});
    StartSceneLoad(guid);
    // A load that ended inside the start has sent its result before the caller could listen, so he
    // gets a stream that sends null instead.
    return state->processes.contains(guid) ? stream : engine::Stream<engine::Scene*>::Of(nullptr);
}

void SceneTransfer::JumpScene(const std::string& scenePath, Callback callback, std::any data) {
    LoadSceneSingle(scenePath, std::move(callback), std::move(data), true, false);
}

engine::Routine SceneTransfer::LoadScene(Load load, Guid guid) {
    // However the load ends, it leaves the list.
    struct Entry {
        Guid guid;
        ~Entry() { state->processes.erase(guid); }
    } entry{guid};

    // Must be worked out before the history changes: it compares the new path with the latest one,
    // which after the push would be the same.
    const auto [transIn, transOut] = Transition(load.mode, load.scenePath);
    engine::LogDebug(Format("{0} -> <color=blue>{1}</color> [history:{2}]", LatestScenePath(), load.scenePath,
                            load.addHistory));
    auto& history = state->history;
    const bool isOnTop = !history.empty() && IsSameScene(history.back().scenePath, load.scenePath);
    // A screen that a button opened can be loaded anew by its path: a show without history leads back so.
    const bool isAskedAnew = isOnTop && IsBareName(history.back().scenePath) && !IsBareName(load.scenePath);
    // What brings data from a screen above it, such as a card's character, opens it once more.
    const bool isAskedFromAbove =
        isOnTop && load.data.has_value() && TopScene() && !ScreensOver(TopScene()).empty();
    // Pressing the button of the screen on top ends here with nothing changed. With the bare
    // "ShopScene" on top, a load of "ShopScene" without data stops, while one by its full path
    // goes on.
    if (load.addHistory && isOnTop && !isAskedAnew && !isAskedFromAbove)
        co_return;

    // Nothing is given up for a screen that can't be shown.
    const auto draft = ReadScreen(load.scenePath);
    if (!draft)
        co_return;
    const int index = Scenes::IndexOf(load.scenePath);
    Sound::SoundUtil::CleanCueSheet();
    // Writes into the top entry, so it has to precede the push below. On the way back the entry of
    // the screen being left is already off the history, and the saved place of the target must
    // stay as it is.
    if (!load.isAppendScene && !load.before)
        KeepPlaces();
    // Done before the first co_await, so the history is up to date when the call that started the
    // load returns. An entry asked for anew is replaced, and the history does not grow.
    if (load.addHistory) {
        if (isAskedAnew && !isAskedFromAbove)
            history.pop_back();
        history.push_back({load.mode, load.scenePath, load.data});
    }
    // A copy of this scene that is still loaded goes first, so that the new one does not stand
    // beside it. Appended loads without history skip this.
    if (engine::Scene* old = load.addHistory || load.before ? LoadedAs(index) : nullptr)
        co_await Scenes::Unload(old);
    // Sent before the Hold exists, so a listener that asks DoingTransition does not yet find this
    // load counted.
    state->onLoadStart.Send();
    Hold hold;
    // The old screen lives on meanwhile, so that the new one's first frame does not stall.
    constexpr double longestWait = 0.5;
    // The wait follows real time and ends at the latest with the first frame past the limit: begun
    // at 10.0, it gives up from 10.5 on, and the load continues with whatever pictures are there.
    for (const double end = engine::Time::real + longestWait;
         engine::ArePicturesLoading() && engine::Time::real < end;)
        co_await engine::NextFrame();
    co_await engine::BringLargePictures(Scenes::NodesOf(*draft));

    // Collected before the new scene is loaded; afterwards its own controller would be among those
    // told to leave.
    const Screens targets = load.isAppendScene ? Screens() : TakeLeave(load.mode);

    engine::Scene* const scene = co_await Scenes::Load(draft, load.mode);
    SceneRootController* const controller = GetSceneRootController(scene);
    auto& neighbours = Neighbours::Instance();
    // Comes before SetUp, so a screen that shows the header while it is set up is not overruled.
    if (load.mode == LoadMode::Single && neighbours.header)
        neighbours.header->Show(false);
    if (controller) {
        // OnLoaded passes this to the slide, so it has to be set before SetUp.
        controller->transIn = transIn;
        SetUp(*controller, load.scenePath, load.data, load.before);
    }
    // The player can act again before the callback runs, yet DoingTransition stays true until the
    // routine ends.
    hold.GiveInputBack();
    if (load.callback)
        engine::TellGuarded(*Instance(), [&] { load.callback(scene); });
    // The screens that lay over this one come back as appended loads, which make nobody leave, and
    // without entries of their own in the history. Their saved entry goes along as the one to
    // return to, which gives them their data and place.
    if (load.before)
        for (const History& screen : load.before->above)
            StartSceneLoad(Register({screen.scenePath, {}, {}, screen.mode, false, true, screen}));
    // The old screens slide out only now that the new one is set up and sliding in. Those that
    // went during the waits read null and are passed over.
    if (load.mode == LoadMode::Additive)
        for (const auto& target : targets)
            if (target)
                Leave(*target, transOut);
    // Erased ahead of the signal, so that listeners who ask SceneIsTransferring no longer find
    // this load. The later erase by Entry then has nothing to do.
    state->processes.erase(guid);
    state->onLoadComplete.Send();
}

Guid SceneTransfer::Back(Callback callback, std::any data) {
    auto& history = state->history;
    if (history.size() < 2)
        return 0;
    // Copies, because the pop below and the load itself change the vector. The target keeps its
    // entry and becomes the top.
    const History left = history.back(), target = history[history.size() - 2];
    // Twice in a row: it was opened once more from above itself.
    if (LoadedAs(Scenes::IndexOf(target.scenePath)) && !IsSameScene(left.scenePath, target.scenePath))
        return 0;
    engine::LogDebug(Format("<color=blue>Back</color>:{0} -> {1}", left.scenePath, target.scenePath));
    history.pop_back();
    const Guid guid =
        Register({target.scenePath, std::move(callback), std::move(data), target.mode, false, false, target});
    StartSceneLoad(guid);
    // Still listed means that the load got past its first checks and is under way.
    if (state->processes.contains(guid))
        return guid;
    history.push_back(left);  // that screen cannot be shown: the player stays
    return 0;
}

void SceneTransfer::Kill(Guid guid) {
    const auto process = state->processes.find(guid);
    if (process == state->processes.end())
        return;
    // Taken off the list before the stop, since the routine's Entry erases the same Guid as it
    // ends and would leave the iterator dangling. A routine that was still waiting is dropped with
    // the local. An entry the load has already put on the history stays there.
    const auto killed = std::move(process->second);
    state->processes.erase(process);
    engine::Stop(killed.running);
}

void SceneTransfer::KillAll() {
    // Starts from the front each time, because Kill erases the entry and may set off code that
    // changes the list.
    while (!state->processes.empty())
        Kill(state->processes.begin()->first);
}

// --- History

std::vector<History>& SceneTransfer::Histories() {
    return state->history;
}

void SceneTransfer::PushHistory(const std::string& scenePath, LoadMode mode) {
    // The entry has no data or place yet; KeepPlaces fills in the place when the player leaves
    // that screen.
    state->history.push_back({mode, scenePath});
}

void SceneTransfer::PopLast() {
    if (!state->history.empty())
        state->history.pop_back();
}

void SceneTransfer::ClearHistory() {
    state->history.clear();
}

std::string SceneTransfer::LatestScenePath() {
    return state->history.empty() ? "" : state->history.back().scenePath;
}

std::string SceneTransfer::PreviousScenePath() {
    const auto& history = state->history;
    return history.size() < 2 ? "" : history[history.size() - 2].scenePath;
}

bool SceneTransfer::SceneIsTransferring() {
    return !state->processes.empty();
}
bool SceneTransfer::DoingTransition() {
    return state->transitions > 0;
}
const engine::Subject<>& SceneTransfer::OnLoadStart() {
    return state->onLoadStart;
}
const engine::Subject<>& SceneTransfer::OnLoadComplete() {
    return state->onLoadComplete;
}

// --- Screens that are there

const engine::Subject<std::string>& SceneTransfer::OnSceneLeft() {
    return state->onSceneLeft;
}

// Whoever unloads scenes need not know of it.
void SceneTransfer::OnUpdate() {
    std::vector<std::string> gone;
    // A reference that reads null means that the scene is gone. It can't be asked for its name any
    // more, which is why the name is stored beside it.
    std::erase_if(state->present, [&](const auto& known) {
        if (known.first)
            return false;
        gone.push_back(known.second);
        return true;
    });
    for (engine::Scene* scene : Scenes::Loaded())
        if (!std::ranges::count(state->present, scene, [](const auto& known) { return known.first.get(); }))
            state->present.emplace_back(scene, scene->name);
    // Sent last, from a local list, so a listener that loads or unloads scenes does not disturb
    // the loops above.
    for (const std::string& name : gone)
        state->onSceneLeft.Send(name);
}

SceneRootController* SceneTransfer::GetSceneRootController(const engine::Scene* scene) {
    return GetSceneRootController<SceneRootController>(scene);
}

std::vector<SceneRootController*> SceneTransfer::GetUnloadTargets() {
    std::vector<SceneRootController*> targets;
    for (const engine::Scene* scene : Scenes::Loaded())
        if (auto* controller = GetSceneRootController(scene); controller && controller->autoUnloadScene)
            targets.push_back(controller);
    return targets;
}

void SceneTransfer::UnloadScene(const engine::Scene* scene) {
    SceneRootController* const controller = GetSceneRootController(scene);
    if (!controller || !controller->autoUnloadScene)
        return;
    // Saved first, because after Leave the scene may be gone.
    TrySaveSceneCache(*controller);
    Leave(*controller, TRANSITION_TYPE::NONE);
}

void SceneTransfer::TrySaveSceneCache(SceneRootController& controller) {
    auto* cacheable = dynamic_cast<ICacheable*>(&controller);
    if (!cacheable)
        return;
    CacheObject cache = cacheable->Cache();
    // Caches are stored by key, so screens that leave it empty would otherwise overwrite one
    // another.
    if (cache.key.empty())
        cache.key = controller.node->GetScene()->name;
    SceneCacheStore::Save(std::move(cache));
}

std::pair<TRANSITION_TYPE, TRANSITION_TYPE> SceneTransfer::Transition(LoadMode mode,
                                                                      std::string_view scenePath) {
    const std::string latest = LatestScenePath();
    // Only bare names stand in the order of screens: whoever loads by the full path gets no slide.
    const auto from = SceneBuildIndex::SceneIndex(LastPart(latest));
    const auto to = SceneBuildIndex::SceneIndex(LastPart(scenePath));
    if (mode == LoadMode::Single || !from || !to)
        return {TRANSITION_TYPE::NONE, TRANSITION_TYPE::NONE};
    // A screen further on in the order comes in from the right: from 2 to 4 the old one leaves to
    // the left. On the way back the target is already on top of the history, both positions are
    // equal, and the new screen comes from the left.
    if (*from < *to)
        return {TRANSITION_TYPE::RIGHT_TO_CENTER, TRANSITION_TYPE::CENTER_TO_LEFT};
    return {TRANSITION_TYPE::LEFT_TO_CENTER, TRANSITION_TYPE::CENTER_TO_RIGHT};
}

// --- Caches

void SceneCacheStore::Save(CacheObject cache) {
    // Stamped here, whatever time the caller had filled in. An earlier cache with the same key is
    // replaced.
    cache.savedTime = DateTime::Now();
    state->caches[cache.key] = cache;
}
bool SceneCacheStore::HasCache(const std::string& key) {
    return state->caches.contains(key);
}
const CacheObject& SceneCacheStore::Get(const std::string& key) {
    // Throws std::out_of_range for an unknown key, so HasCache has to be asked first, as SetUp
    // does. The reference is good until that entry is deleted.
    return state->caches.at(key);
}
void SceneCacheStore::Restore(ICacheable& target, const std::string& key) {
    target.OnRestore(Get(key));
}
void SceneCacheStore::Delete(const CacheObject& cache) {
    // Goes by the key alone; the value and time of the cache passed in play no part.
    state->caches.erase(cache.key);
}
void SceneCacheStore::DeleteAll() {
    state->caches.clear();
}

}  // namespace N7::Scene
