#pragma once

#include "app/Singleton.h"
#include "screens/Neighbours.h"

namespace engine {
class Canvas;
}

namespace N7::Utils {
class UILoading;
}

// The cover over the whole screen while the game waits for its server. One hide ends it, whatever the number
// of shows before. Urgent dialogs stay above it: an error that nobody could confirm would end the game.
class LoadingManager : public pemmit::Utils::SingletonComponent<LoadingManager>, public N7::Scene::ILoading {
public:
    MEMBERS(LoadingManager, Component)

    bool isDisplaying = false;

    void Show() override;
    void Hide() override;
    bool IsShown() const override { return isDisplaying; }
    // For a canvas that a camera shows: gives it that of the first loaded scene, else the header's, and puts
    // it in front. The cover itself lies over all cameras.
    static void SetWorldCamera(engine::Canvas& canvas);

    void OnCreate() override;

private:
    engine::Ref<N7::Utils::UILoading> uiloading;
};
