#pragma once

#include <any>
#include <string>
#include <vector>

#include "data/api/IApiFailures.h"
#include "engine/scene/Streams.h"
#include "screens/PageViewController.h"
#include "screens/SceneTransitionRoot.h"

namespace engine {
class Canvas;
}

namespace N7::Tutorial {

// What a screen is handed when the tutorial leads there.
struct TutorialSendData {
    std::string scenePath;
    std::any data;
};

}  // namespace N7::Tutorial

namespace N7::Scene {

// Base of every screen: sits on a root node of its scene. The loader calls OnLoaded with what the caller
// handed over, and OnUnload when another screen takes its place.
class SceneRootController : public View::PageViewController, public IApiFailures {
public:
    // The scene's own camera and input give way to those of the header.
    bool autoDisableCamera = true;
    bool autoDisableEventSystem = true;
    bool autoUnloadScene = true;
    engine::Ref<engine::Canvas> rootCanvas;  // holds the SceneTransitionRoot
    std::vector<engine::Ref<engine::Canvas>> additionalCanvas;
    MEMBERS(SceneRootController, PageViewController, autoDisableCamera, autoDisableEventSystem,
            autoUnloadScene, rootCanvas, additionalCanvas)

    TRANSITION_TYPE transIn = TRANSITION_TYPE::NONE;

    // Where the player is on this screen: a tab, a product, a party. It is asked when he leaves for another,
    // and the history keeps it.
    virtual std::any Place() { return {}; }
    // A screen that lies over others without a place in the history, such as the shop: whoever leaves it for
    // another finds it there again, and the door of the screen below closes it.
    virtual bool LiesOverOthers() const { return false; }
    // From OnLoaded on, when he has come back: where he was. Null on any other visit.
    template <class T>
    const T* PlaceBefore() const {
        return std::any_cast<T>(&placeBefore);
    }
    std::any openedWith, placeBefore;  // the loader writes these three
    bool isLeaving = false;
    // In OnLoaded, for a place that holds GetPageStacksAndHistory(): opens the page on which he was, with the
    // way back from there. Does nothing, and is false, for the first page, and when others were asked for.
    bool ReturnTo(const View::StringCollectionDictionary& pages);

    virtual void OnLoaded(const std::any& data);
    virtual void StartTutorial(const Tutorial::TutorialSendData&) {}
    virtual void OnUnload(TRANSITION_TYPE transType);
    virtual void ShowLoading();
    virtual void HideLoding();
    void ApiTimeoutCallback(const std::function<void()>& retry) override;
    void ApiErrorCallback(const ErrorInfo& error) override;
    // The path of the only scene in which this screen can stand; empty: any.
    virtual std::string OwnScene() const { return {}; }
    // Leads to the title from a scene that is not the screen's own.
    void OnStart() override;

    // Once, when the screen has slid in; never for a screen that does not slide.
    engine::Stream<> AsTweenInComplete() const { return onTweenInComplete; }
    void SetEventSystem(bool enable);
    void SetWorldCamera();
    void InitializeTutorialEventSystem();
    // Frees the bundles behind the pictures that no screen shows any more.
    void UnloadResource();

private:
    SceneTransitionRoot* FindTransitionRoot() const;
    engine::Subject<> onTweenInComplete;
};

}  // namespace N7::Scene
