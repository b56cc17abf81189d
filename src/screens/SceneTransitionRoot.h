#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/scene/Component.h"

enum class TRANSITION_TYPE {
    NONE,
    RIGHT_TO_CENTER,
    CENTER_TO_RIGHT,
    LEFT_TO_CENTER,
    CENTER_TO_LEFT,
    BOTTOM_TO_CENTER,
    CENTER_TO_BOTTOM,
    UP_TO_CENTER,
    CENTER_TO_UP
};
ENUM_NAMES(TRANSITION_TYPE, NONE, RIGHT_TO_CENTER, CENTER_TO_RIGHT, LEFT_TO_CENTER, CENTER_TO_LEFT,
           BOTTOM_TO_CENTER, CENTER_TO_BOTTOM, UP_TO_CENTER, CENTER_TO_UP)

// The part of a screen that slides in and out when screens change.
class SceneTransitionRoot : public engine::Component {
public:
    using Callback = std::function<void()>;

    float BASE_TRANSITION = 0.3f;  // seconds
    float BASE_X_MOVE = 2100;
    float BASE_Y_MOVE = 1200;
    MEMBERS(SceneTransitionRoot, Component, BASE_TRANSITION, BASE_X_MOVE, BASE_Y_MOVE)

    // False when the kind is no way in: the callback has then run already.
    bool SceneIn(TRANSITION_TYPE kind, const Callback& callback);
    // False when the kind is no way out: the callback will not run.
    bool SceneOut(TRANSITION_TYPE kind, const Callback& callback);
};

// The order of the screens from left to right, which decides the way they slide.
struct SceneBuildIndex {
    static std::optional<int> SceneIndex(std::string_view name);
};
