/*
 * Keeps one global reference to the battle's InputManager, which Initialize sets and a later call
 * replaces, and hands gestures on to its TouchProcess.
 */
#include "battle/touch/InputManager.h"

#include "engine/scene/World.h"

namespace Battle {

COMPONENT(InputManager)

namespace {

engine::Global<engine::Ref<InputManager>> instance;

}  // namespace

const engine::Ref<InputManager>& InputManager::Instance() {
    return *instance;
}

void InputManager::Initialize() {
    *instance = this;
}

void InputManager::RegisterGesture(std::shared_ptr<TouchListener> gesture) {
    touchProsess->RegisterGesture(std::move(gesture));
}

}  // namespace Battle
