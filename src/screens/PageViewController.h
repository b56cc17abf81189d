#pragma once

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "screens/ShortCuts.h"

namespace N7::Scene {
class SceneRootController;
}

namespace N7::View {

class BaseView;
class PageView;

// Which page a switch led to, and what it was handed.
struct PageStack {
    std::string target;
    std::any data;
};

// One switch of pages, as the way back needs it.
struct PageHistory {
    std::string currentId;  // where going back leads
    std::optional<PageStack> stack;
    std::string previousId;
    std::optional<PageStack> previousStack;
};
using PageHistories = std::vector<PageHistory>;  // the latest last

// A page to open with, in place of the initial one.
struct PageOverrideCommand {
    std::string targetStr;
    std::any data;
};

// The page histories of a screen while it is away.
struct StringCollectionDictionary {
    bool acrossScene = false;
    std::vector<PageHistories> history;
    std::string active;
};

// The pages of one screen: shows one at a time, remembers the way, and finds its way back.
class PageViewController : public engine::Component {
public:
    using AnimationCallback = std::function<engine::Tween(PageView&)>;
    using PageViews = engine::OrderedMap<std::string, engine::Ref<PageView>>;

    bool disablePageView = false;
    // Scenes loaded beside this one, whose pages join in.
    std::vector<Scene::ShortCuts> additionalSceneLoad;
    MEMBERS(PageViewController, Component, disablePageView, additionalSceneLoad)
    ACTIONS(OnCancel)

    // `sender` is the page to come back to; without one the way back doesn't change. A switch during a switch
    // is ignored.
    void SwitchWindow(const std::string& pageId, PageView* sender = nullptr, std::any data = {});
    void SwitchWindowAcrossScene(const std::string& pageId, PageView* sender = nullptr, std::any data = {});
    // Back to the page before; without data it gets what it had then.
    void PopWindow(std::any data = {});
    virtual void OnCancel() { PopWindow(); }

    bool IsStackEmpty() const { return pageHistory.empty() && !isAnimating; }
    void ClearHistory() { pageHistory.clear(); }
    PageView* GetCurrentActiveWindow();
    PageView* GetPageView(const std::string& pageId);
    const PageStack* GetStack(const std::string& pageId) const;
    const std::optional<PageViews>& PageViewList() const { return viewList; }

    // In all loaded scenes.
    struct Found {
        PageView* view = nullptr;
        PageViewController* controller = nullptr;
    };
    Found GetPageViewAcrossScene(const std::string& pageId);
    template <class T>
    T* GetSceneRootControllerAcrossScene() {
        SetupSceneRoots(false, false);
        for (const auto& root : sceneRoots)
            if (T* found = dynamic_cast<T*>(root.get()))
                return found;
        return nullptr;
    }
    void SetupSceneRoots(bool across, bool forced);

    // The loader calls it after OnLoaded.
    void SetupPageViews();
    // To be called before that; several lead one after the other, and back again.
    void AddPageOverride(PageOverrideCommand command);
    bool HasPageOverride() const { return !pageOverrideCmd.empty(); }

    StringCollectionDictionary GetPageStacksAndHistory();
    void LoadPageStacksAndHistory(StringCollectionDictionary data);

    static engine::Tween OnDefaultAppear(PageView& window);
    static engine::Tween OnDefaultDissapear(PageView& window);

private:
    void Switch(PageView& toActive, PageView* sender, std::any data, PageViewController* root);
    void Disappear(PageView& window, std::function<void()> then);
    void Appear(PageView& window, const std::any& data);
    void SettleAfter(const engine::Tween& tween, PageView& window);
    void LoadAdditionalScenes();
    void JoinAdditionalScenes();
    void RegisterWindows();
    void ShowInitial(PageView& window);
    void ReturnToInitial();
    void ApplyOverrides(const std::vector<PageOverrideCommand>& commands);
    void Restore(const StringCollectionDictionary& saved);

    std::optional<PageViews> viewList;
    PageHistories pageHistory;
    bool isAnimating = false;
    std::string initialView;
    std::optional<StringCollectionDictionary> loadingStacksAndHistory;
    std::vector<engine::Ref<Scene::SceneRootController>> sceneRoots;
    bool allLoaded = false;
    std::vector<PageOverrideCommand> pageOverrideCmd;
    bool isUsingAcrossScene = false;
};

}  // namespace N7::View
