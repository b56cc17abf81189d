#pragma once

#include "battle/touch/TouchProcess.h"

namespace Battle {

// Where the battle's gestures are registered.
class InputManager : public engine::Component {
public:
    static const engine::Ref<InputManager>& Instance();  // empty outside a battle
    void Initialize();
    void RegisterGesture(std::shared_ptr<TouchListener> gesture);

    engine::Ref<TouchProcess> touchProsess;
    MEMBERS(InputManager, Component, required(touchProsess))
};

}  // namespace Battle
