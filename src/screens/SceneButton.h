#pragma once

#include "engine/scene/Component.h"
#include "screens/ShortCuts.h"

namespace N7::Scene {

// Stands beside a button and leads to a screen, or back.
class SceneButton : public engine::Component {
public:
    ShortCuts sortcuts = ShortCuts::None;
    std::string sceneName;  // a bare name; the short cut's when it is empty
    std::string data;       // handed to the new screen
    MEMBERS(SceneButton, Component, sortcuts, sceneName, data)

    void OnStart() override;

protected:
    virtual void OnClick();
};

}  // namespace N7::Scene
