#pragma once

#include <string>

#include "engine/scene/Component.h"

// Stands beside a camera that draws into a picture, and frees that picture when it goes.
class RemoveRenderTexture : public engine::Component {
public:
    MEMBERS(RemoveRenderTexture, Component)

    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    std::string target;  // the camera may end first
};
