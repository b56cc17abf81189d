#pragma once

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/Singleton.h"
#include "app/time/DateTime.h"
#include "engine/scene/Streams.h"
#include "screens/SceneTransitionRoot.h"
#include "screens/ScrolledLists.h"

namespace N7::Scene {

class SceneRootController;

// A load on its way; 0 names none.
using Guid = uint64_t;

// One screen the player came through: how it was loaded, by which name, and what it needs to be again as he
// left it.
struct History {
    engine::LoadMode mode = engine::LoadMode::Single;
    std::string scenePath;
    std::any data = {};   // what it was opened with
    std::any place = {};  // SceneRootController::Place
    ScrolledLists lists = {};
    std::vector<History> above = {};  // the screens that lay over it, such as the shop
};

// What a screen leaves behind to look the same when the player comes back.
struct CacheObject {
    DateTime savedTime;
    std::any value;
    std::string key;  // empty: the name of the screen's scene
};

// Implemented by root controllers that can be left and come back to.
struct ICacheable {
    virtual ~ICacheable() = default;
    virtual CacheObject Cache() = 0;
    virtual void OnRestore(const CacheObject& cache) = 0;
};

struct SceneCacheStore {
    static void Save(CacheObject cache);
    static bool HasCache(const std::string& key);
    static const CacheObject& Get(const std::string& key);
    static void Restore(ICacheable& target, const std::string& key);
    static void Delete(const CacheObject& cache);
    static void DeleteAll();
};

// The only way the game changes screens: loads, the history of screens, and the way back.
class SceneTransfer : public pemmit::Utils::SingletonComponent<SceneTransfer> {
public:
    using Callback = std::function<void(engine::Scene*)>;

    // In place of all other scenes. The first steps run inside the call: the history is written when it
    // returns. `data` reaches the new screen's OnLoaded.
    static Guid LoadSceneSingle(const std::string& scenePath, Callback callback = {}, std::any data = {},
                                bool addHistory = true, bool isAppendScene = false);
    // Beside the others, which then slide out; an appended scene leaves them alone.
    static Guid LoadSceneAdditive(const std::string& scenePath, Callback callback = {}, std::any data = {},
                                  bool addHistory = true, bool isAppendScene = false,
                                  bool startOnLoad = true);
    static void StartSceneLoad(Guid guid);
    // Sends the loaded scene and completes; with an instance there already, sends null and loads nothing.
    static engine::Stream<engine::Scene*> LoadSceneAdditiveRx(const void* instanceToCheck,
                                                              const std::string& scenePath, std::any data,
                                                              bool addHistory, bool isAppendScene);
    static void JumpScene(const std::string& scenePath, Callback callback = {}, std::any data = {});
    // To the screen before this one, which finds its place again. Without data it gets what it was opened
    // with, unless it is an ICacheable, which looks after itself. 0 when there is none or it is still there.
    static Guid Back(Callback callback = {}, std::any data = {});
    static void Kill(Guid guid);
    static void KillAll();

    static std::vector<History>& Histories();  // the current screen last
    static void PushHistory(const std::string& scenePath, engine::LoadMode mode);
    static void PopLast();
    static void ClearHistory();
    static std::string LatestScenePath();
    static std::string PreviousScenePath();

    // Any load is registered, also one that waits for StartSceneLoad.
    static bool SceneIsTransferring();
    // A load is between its first step and its end.
    static bool DoingTransition();
    static const engine::Subject<>& OnLoadStart();
    static const engine::Subject<>& OnLoadComplete();
    // Sends the name of each scene that is gone, such as "ShopScene", a frame later at most. Screens that
    // stayed below it show then what it has changed.
    static const engine::Subject<std::string>& OnSceneLeft();

    static SceneRootController* GetSceneRootController(const engine::Scene* scene);
    // The first of that kind on the scene's root nodes; null when there is none.
    template <class T>
    static T* GetSceneRootController(const engine::Scene* scene) {
        if (scene)
            for (engine::Node* root : scene->Roots())
                if (T* controller = root->Get<T>())
                    return controller;
        return nullptr;
    }
    static std::vector<SceneRootController*> GetUnloadTargets();
    static void UnloadScene(const engine::Scene* scene);
    static void TrySaveSceneCache(SceneRootController& controller);
    // Which way the new screen comes in and the old one goes out.
    static std::pair<TRANSITION_TYPE, TRANSITION_TYPE> Transition(engine::LoadMode mode,
                                                                  std::string_view scenePath);

    void OnUpdate() override;

private:
    struct Load {
        std::string scenePath;
        Callback callback;
        std::any data;
        engine::LoadMode mode;
        bool addHistory;
        bool isAppendScene;
        std::optional<History> before = {};  // the player comes back to it
    };
    static Guid Register(Load load);
    static engine::Routine LoadScene(Load load, Guid guid);
};

}  // namespace N7::Scene
