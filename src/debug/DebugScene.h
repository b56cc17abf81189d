#pragma once

#include "engine/controls/Toggle.h"

// The first screen for developers: what must be chosen before the game starts. A player's build goes straight
// to the splash.
class DebugScene : public engine::Component {
public:
    engine::Ref<engine::Node> panel;
    engine::Ref<engine::Toggle> loginModeVELK;
    MEMBERS(DebugScene, Component, panel, loginModeVELK)
    ACTIONS(OpenSplash)

    static inline bool isDevelopmentBuild = false;

    void OnCreate() override;
    void OpenSplash();
};

namespace N7::Utils {

// Begins the present screen again from scratch, without all others.
class SceneReplayButton : public engine::Component {
public:
    std::string sceneName;  // reloaded last
    MEMBERS(SceneReplayButton, Component, sceneName)
    ACTIONS(Replay)

    void Replay();
};

}  // namespace N7::Utils
