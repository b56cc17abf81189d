#pragma once

#include "app/Singleton.h"
#include "screens/Neighbours.h"

namespace N7::Utils {
class UILoading;
}

// The cover over the whole screen while the game waits for its server. One hide ends it, whatever the number
// of shows before. Dialogs stay above it: an error that nobody could confirm would end the game.
class LoadingManager : public pemmit::Utils::SingletonComponent<LoadingManager>, public N7::Scene::ILoading {
public:
    MEMBERS(LoadingManager, Component)

    bool isDisplaying = false;

    void Show() override;
    void Hide() override;
    bool IsShown() const override { return isDisplaying; }

    void OnCreate() override;

private:
    void CreateCover();

    engine::Ref<N7::Utils::UILoading> uiloading;
};
