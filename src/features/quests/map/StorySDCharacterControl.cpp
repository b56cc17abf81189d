/*
 * Compares the node's place on every second fixed step with that on the step before, and swaps the
 * two animations only when the state changes.
 */
#include "features/quests/map/StorySDCharacterControl.h"

#include "engine/scene/Node.h"

COMPONENT(StorySDCharacterControl)

void StorySDCharacterControl::OnFixedUpdate() {
    if (!firstOfPair) {
        firstOfPair = node->At();
        return;
    }
    const State now = std::exchange(firstOfPair, {}) == node->At() ? State::Idle : State::Run;
    if (std::exchange(state, now) == now)
        return;
    (now == State::Run ? idle : moving)->EndAnimation();
    (now == State::Run ? moving : idle)->StartAnimation();
}
