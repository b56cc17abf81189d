/*
 * Switches between the pages of a screen, keeps the history for going back, and puts that history
 * back after the screen was away. SwitchWindow, SwitchWindowAcrossScene and PopWindow lead to
 * Switch, which hides the shown page with Disappear and brings the next with Appear. isAnimating
 * is set there and cleared once the new page has settled; until then further switches are ignored.
 * A switch needs viewList, which RegisterWindows fills from the scene's views. Overrides and saved
 * histories wait in coroutines until the additional scenes have joined, then write pageHistory and
 * show their page without an animation. sceneRoots caches the controllers used for lookups across
 * scenes.
 */
#include "screens/PageViewController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/controls/EventSystem.h"
#include "engine/scene/Streams.h"
#include "engine/scene/World.h"
#include "screens/BaseView.h"
#include "screens/PageHistoryText.h"
#include "screens/ScenePathList.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::View {
namespace {

using Scene::SceneTransfer;

void CreateAndPush(PageHistories& history, std::string targetId, std::optional<PageStack> stack,
                   const PageHistories& previous) {
    // `previous` may be the same vector as `history`. Its last entry is therefore copied before
    // push_back, which could move the elements and would make the new entry the last one.
    PageHistory entry{std::move(targetId), std::move(stack), {}, {}};
    if (!previous.empty()) {
        entry.previousId = previous.back().currentId;
        entry.previousStack = previous.back().stack;
    }
    engine::LogDebug(ToString(entry));
    history.push_back(std::move(entry));
}

// The tween that a page's event asks for; none when the page has no animation.
engine::Tween Choose(PageView& window, const CreateAnimationEvent& event,
                     PageViewController::AnimationCallback byDefault) {
    if (window.transitionType == PageViewTransitionTypeEnum::Enum::Empty)
        return {};
    // A listener replaces the default even if it answers with nothing; then there is no tween.
    // With several answers the last one counts. They have to come during Invoke, since the
    // callback writes into this call's parameter.
    if (event.HasListeners()) {
        byDefault = {};
        event.Invoke([&](PageViewController::AnimationCallback wanted) { byDefault = std::move(wanted); });
    }
    return byDefault ? byDefault(window) : engine::Tween();
}

// Also after one that somebody has ended early.
void AfterTween(const engine::Tween& tween, std::function<void()> then) {
    // For an inactive tween `then` runs inside this call, so a whole switch can be over before
    // Switch returns. Waiting for the end of such a tween would leave isAnimating set.
    if (tween.IsActive())
        tween.OnEnd(std::move(then));
    else
        then();
}

void Show(PageView& window, const std::any& data) {
    window.node->SetActive(true);
    window.TellAppear(data);
}

// What led to the page that was open last; null for the initial one.
const PageStack* LatestOf(const PageHistories& history) {
    // Points into the history, so it holds only until that history is changed.
    return history.empty() || !history.back().stack ? nullptr : &*history.back().stack;
}

std::vector<BaseView*> ViewsOf(const engine::Scene& scene) {
    std::vector<BaseView*> views;
    for (engine::Node* root : scene.Roots())
        for (BaseView* view : root->GetAllInChildren<BaseView>(true))
            views.push_back(view);
    return views;
}

PageView& AddWindow(PageViewController::PageViews& windows, BaseView& view) {
    view.node->SetActive(true);
    PageView& window = *view.SetupPageView();
    // Two views may carry the same id. The later one tries GetDefaultId(1), GetDefaultId(2) and so
    // on until the map has no such key, and view and window both take the id found.
    for (int n = 1; windows.contains(view.windowId.Id); ++n) {
        engine::LogError("PageViewID [" + view.windowId.Id + "] " + view.node->name +
                         " が同じものが存在します。直してください！");
        view.windowId.Id = window.pageId = view.GetDefaultId(n);
    }
    windows[window.pageId] = &window;
    return window;
}

}  // namespace

// Changes nothing on the page and takes 0 seconds. Choose falls back on it when nobody listens to
// the page's event.
engine::Tween PageViewController::OnDefaultAppear(PageView& window) {
    return engine::Animate(&window, 0, [](float) {});
}
engine::Tween PageViewController::OnDefaultDissapear(PageView& window) {
    return engine::Animate(&window, 0, [](float) {});
}

// --- Switching

void PageViewController::SwitchWindow(const std::string& pageId, PageView* sender, std::any data) {
    if (!viewList)
        return;
    const auto found = viewList->find(pageId);
    if (found != viewList->end() && found->second)
        Switch(*found->second, sender, std::move(data), nullptr);
}

void PageViewController::SwitchWindowAcrossScene(const std::string& pageId, PageView* sender, std::any data) {
    if (!viewList)
        return;
    const Found found = GetPageViewAcrossScene(pageId);
    if (!found.view)
        return;
    // Both controllers are marked, so that a later PopWindow on either of them looks for its page
    // in all loaded scenes and not just in its own list.
    found.controller->isUsingAcrossScene = isUsingAcrossScene = true;
    Switch(*found.view, sender, std::move(data), found.controller);
}

void PageViewController::Switch(PageView& toActive, PageView* sender, std::any data,
                                PageViewController* root) {
    // With a page of another scene both controllers have to be idle and set up, because the switch
    // runs on this one while the history may grow in the other.
    if (isAnimating || !viewList || (root && (root->isAnimating || !root->viewList)))
        return;
    // The entry goes to the controller that owns the new page, as going back starts there. From
    // page A here to page B of `root`, root's history gets currentId A and target B, while the
    // part about the page before comes from this controller's history.
    if (sender)
        CreateAndPush(root ? root->pageHistory : pageHistory, sender->pageId,
                      PageStack{toActive.pageId, data}, pageHistory);
    isAnimating = true;
    // Looks through this controller's own pages and takes the first active one, even when the
    // target belongs to another scene.
    const auto shown = std::find_if(viewList->begin(), viewList->end(), [](const auto& entry) {
        return entry.second && entry.second->node->IsActive();
    });
    if (shown != viewList->end()) {
        Disappear(*shown->second,
                  engine::WhenAlive(&toActive, [this, &toActive, data] { Appear(toActive, data); }));
    } else {
        toActive.SetTouchable(true);  // it was locked when it last went away
        Show(toActive, data);
        isAnimating = false;
    }
}

void PageViewController::Disappear(PageView& window, std::function<void()> then) {
    window.SetTouchable(false);
    // The page stays visible but locked while its tween runs. If this controller goes away in the
    // meantime, the steps after it are dropped.
    AfterTween(Choose(window, window.baseView->dissappearAnim, OnDefaultDissapear),
               engine::WhenAlive(this, [&window, then = std::move(then)] {
                   // The page is told while its node is still active. It is switched off before
                   // `then` brings the next one, so that the two don't show together.
                   window.TellDissapear();
                   window.node->SetActive(false);
                   then();
               }));
}

void PageViewController::Appear(PageView& window, const std::any& data) {
    window.SetTouchable(false);
    // The page gets its data before its tween is chosen, so listeners of the animation find it
    // already active and filled.
    Show(window, data);
    SettleAfter(Choose(window, window.baseView->appearAnim, OnDefaultAppear), window);
}

// The page takes touches from then on, and others may follow it.
void PageViewController::SettleAfter(const engine::Tween& tween, PageView& window) {
    // The page is held by a Ref because it may be destroyed while the tween runs. isAnimating is
    // cleared even then, or no further switch would be possible.
    AfterTween(tween, engine::WhenAlive(this, [this, window = engine::Ref<PageView>(&window)] {
                   if (window)
                       window->SetTouchable(true);
                   isAnimating = false;
               }));
}

void PageViewController::PopWindow(std::any data) {
    if (pageHistory.empty() || isAnimating)
        return;
    // After A led to B with data 1, and B to C with data 2, the last entry has currentId B and
    // previousStack {B, 1}. Popping from C thus leads to B with data 1. Popping again leads to A
    // without data, since the first entry has no previousStack. No sender is passed on, so going
    // back adds no entry.
    const PageHistory entry = std::move(pageHistory.back());
    pageHistory.pop_back();
    if (!data.has_value() && entry.previousStack)
        data = entry.previousStack->data;
    if (isUsingAcrossScene)
        SwitchWindowAcrossScene(entry.currentId, nullptr, std::move(data));
    else
        SwitchWindow(entry.currentId, nullptr, std::move(data));
}

// --- Finding

PageView* PageViewController::GetCurrentActiveWindow() {
    SetupSceneRoots(false, false);
    const auto visible = [](const PageViewController& controller) -> PageView* {
        if (controller.viewList)
            for (const auto& [id, view] : *controller.viewList)
                if (view && view->node->IsActive())
                    return view.get();
        return nullptr;
    };
    // Across scenes the first root with an active page wins. When none has one, this controller's
    // own list is still tried.
    if (isUsingAcrossScene)
        for (const auto& root : sceneRoots)
            if (PageView* found = root ? visible(*root) : nullptr)
                return found;
    return visible(*this);
}

PageView* PageViewController::GetPageView(const std::string& pageId) {
    // The own list comes first, so a page here wins over one with the same id in another scene.
    if (viewList)
        if (const auto found = viewList->find(pageId); found != viewList->end() && found->second)
            return found->second.get();
    return GetPageViewAcrossScene(pageId).view;
}

PageViewController::Found PageViewController::GetPageViewAcrossScene(const std::string& pageId) {
    SetupSceneRoots(false, false);
    for (const auto& root : sceneRoots)
        if (root && root->viewList)
            if (const auto found = root->viewList->find(pageId);
                found != root->viewList->end() && found->second)
                return {found->second.get(), root.get()};
    return {};
}

const PageStack* PageViewController::GetStack(const std::string& pageId) const {
    // Searched from the latest entry back, so a page visited twice gives the data of its last
    // visit. The pointer holds until the history changes.
    for (auto entry = pageHistory.rbegin(); entry != pageHistory.rend(); ++entry)
        if (entry->stack && entry->stack->target == pageId)
            return &*entry->stack;
    return nullptr;
}

void PageViewController::SetupSceneRoots(bool across, bool forced) {
    // Filled once and then kept; scenes loaded later are found only after a forced call.
    // Controllers are looked for on the root nodes alone, not further down.
    if (sceneRoots.empty() || forced) {
        sceneRoots.clear();
        for (const engine::Scene* scene : engine::Scenes::Loaded())
            for (engine::Node* root : scene->Roots())
                if (auto* controller = root->Get<Scene::SceneRootController>())
                    sceneRoots.emplace_back(controller);
    }
    if (across)
        for (const auto& root : sceneRoots)
            if (root)
                root->isUsingAcrossScene = true;
}

// --- Setting up

void PageViewController::SetupPageViews() {
    if (disablePageView)
        return;
    // With additional scenes this runs twice. The first pass starts the loads and registers the
    // pages already here; JoinAdditionalScenes then sets allLoaded and calls again, which takes
    // the other branch.
    if (!allLoaded && !additionalSceneLoad.empty())
        LoadAdditionalScenes();
    else
        allLoaded = true;
    RegisterWindows();
}

void PageViewController::LoadAdditionalScenes() {
    if (auto* screen = dynamic_cast<Scene::SceneRootController*>(this))
        screen->ShowLoading();
    // Goes with the last of the loads, whether they have brought their scenes or not.
    const std::shared_ptr<void> last(nullptr, engine::WhenAlive(this, [this](const void*) {
                                         engine::TellGuarded(*this, [this] { JoinAdditionalScenes(); });
                                     }));
    std::vector<Scene::Guid> loads;
    // The callbacks do nothing but hold a copy of `last`. With two scenes, JoinAdditionalScenes
    // runs when both callbacks and the local copy are gone.
    for (const auto shortCut : additionalSceneLoad)
        loads.push_back(SceneTransfer::LoadSceneAdditive(
            Scene::ScenePathList::GetScenePath(shortCut), [last](engine::Scene*) {}, {}, false, true, false));
    // The loads start later, not within this call. If the controller is gone by then, they are
    // killed instead of left waiting.
    engine::After(0, nullptr, [owner = engine::Ref<PageViewController>(this), loads] {
        for (const auto load : loads)
            owner ? SceneTransfer::StartSceneLoad(load) : SceneTransfer::Kill(load);
    });
}

void PageViewController::JoinAdditionalScenes() {
    if (auto* screen = dynamic_cast<Scene::SceneRootController*>(this))
        screen->HideLoding();
    allLoaded = true;
    // Forced, because the cache may have been filled before the additional scenes arrived.
    SetupSceneRoots(false, true);
    viewList.reset();
    SetupPageViews();
}

void PageViewController::RegisterWindows() {
    // Their pages may stand in additional scenes. Once no more come, the way is laid.
    const auto applyLater = [](PageViewController* self,
                               std::vector<PageOverrideCommand> commands) -> engine::Routine {
        size_t count = 0;
        do {
            // Goes on once the number of pages is above zero, has stayed the same for a frame and
            // allLoaded is set. With 0, 3 and 3 pages in successive frames it waits through the
            // first and applies after the 3 has held.
            count = self->viewList->size();
            co_await engine::NextFrame();
        } while (count == 0 || count != self->viewList->size() || !self->allLoaded);
        self->ApplyOverrides(commands);
    };
    // Has to be worked out before the exchange below empties pageOverrideCmd, or the initial page
    // would show up before the override.
    const bool hideAll = !pageOverrideCmd.empty() || loadingStacksAndHistory;
    if (!viewList) {
        viewList.emplace();
        if (!pageOverrideCmd.empty())
            Start(applyLater(this, std::exchange(pageOverrideCmd, {})));
    }
    for (BaseView* view : ViewsOf(*node->GetScene())) {
        if (!view->pagingEnable)
            continue;
        // Already set up by an earlier pass: it is entered in the new list, but its active state
        // and initial appearance are left alone.
        if (view->pageView) {
            (*viewList)[view->windowId.Id] = view->pageView;
            view->pageView->Controller = this;
            continue;
        }
        PageView& window = AddWindow(*viewList, *view);
        window.Controller = this;
        window.node->SetActive(view->isIntialView && !hideAll);
        if (view->isIntialView && hideAll)
            initialView = window.pageId;
        else if (view->isIntialView)
            ShowInitial(window);
    }
}

void PageViewController::ShowInitial(PageView& window) {
    window.TellAppear({});
    if (!window.baseView || !window.baseView->executeInitialAnimation)
        return;
    window.SetTouchable(false);
    isAnimating = true;
    // The tween moves nothing; for half a second it keeps touches locked and switches ignored.
    SettleAfter(engine::Animate(&window, 0.5f, [](float) {}), window);
}

void PageViewController::ReturnToInitial() {
    pageHistory.clear();
    if (PageView* window = GetPageView(initialView))
        Show(*window, {});
}

void PageViewController::AddPageOverride(PageOverrideCommand command) {
    pageOverrideCmd.push_back(std::move(command));
}

void PageViewController::ApplyOverrides(const std::vector<PageOverrideCommand>& commands) {
    // Needs at least one command; RegisterWindows starts the routine only when there are some.
    const PageOverrideCommand& last = commands.back();
    PageView* const window = GetPageView(last.targetStr);
    if (!window) {
        engine::LogWarning("there is no page for " + ToString(last));
        return ReturnToInitial();
    }
    std::string current = initialView;
    // With initial page H and commands S and D, the history becomes H to S, S to D. Only D is
    // shown, and going back leads to S, then H.
    for (const auto& command : commands) {
        CreateAndPush(pageHistory, current, PageStack{command.targetStr, command.data}, pageHistory);
        current = command.targetStr;
    }
    Show(*window, last.data);
}

// --- Keeping the way while the screen is away

StringCollectionDictionary PageViewController::GetPageStacksAndHistory() {
    if (!isUsingAcrossScene)
        return {false, {pageHistory}, {}};
    StringCollectionDictionary saved{true, {}, {}};
    const PageView* const current = GetCurrentActiveWindow();
    for (const auto& root : sceneRoots)
        if (root) {
            saved.history.push_back(root->pageHistory);
            const PageStack* const latest = LatestOf(root->pageHistory);
            // Marks the controller that holds the visible page, by the target of its latest entry.
            // Restore uses it to pick which of several histories gets its page shown.
            if (latest && current && root->viewList && root->viewList->contains(current->pageId))
                saved.active = latest->target;
        }
    return saved;
}

void PageViewController::LoadPageStacksAndHistory(StringCollectionDictionary data) {
    // To be called before SetupPageViews: the value makes RegisterWindows keep the initial page
    // hidden, and the list created here is what the loop below reads.
    loadingStacksAndHistory = std::move(data);
    viewList.emplace();
    // The controller is a parameter and not a capture, because the coroutine outlives this
    // temporary lambda. Parameters are kept in the coroutine's frame, captures are not.
    Start([](PageViewController* self) -> engine::Routine {
        do
            co_await engine::NextFrame();
        while (SceneTransfer::SceneIsTransferring() || !self->allLoaded || self->viewList->empty());
        co_await engine::NextFrame();
        const auto saved = std::exchange(self->loadingStacksAndHistory, {});
        self->Restore(*saved);
    }(this));
}

void PageViewController::Restore(const StringCollectionDictionary& saved) {
    if (saved.acrossScene)
        SetupSceneRoots(true, false);
    for (const auto& history : saved.history) {
        const PageStack* const latest = LatestOf(history);
        const Found found = !latest             ? Found()
                            : saved.acrossScene ? GetPageViewAcrossScene(latest->target)
                                                : Found{GetPageView(latest->target), this};
        if (!found.view)
            continue;
        // Across scenes a history goes back to its controller even if that one lacks the active
        // page; the loop then moves on to find the one to show.
        found.controller->pageHistory = history;
        if (saved.acrossScene && !found.controller->viewList->contains(saved.active))
            continue;
        return Show(*found.view, latest->data);
    }
    // Reached when no history names a page that can be shown, as when the screen was left on its
    // initial page.
    ReturnToInitial();
}

}  // namespace N7::View
