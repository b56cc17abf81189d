/*
 * Shows the waves only from a sound wave until idling, and remembers the state that decides
 * whether a shake may start.
 */
#include "battle/views/effects/BGSoundWaveToggle.h"

#include "engine/motion/Animator.h"

namespace Battle {

COMPONENT(BGSoundWaveToggle)

void BGSoundWaveToggle::OnIdle() {
    state = State::Idling;
    waves->SetActive(false);
}

void BGSoundWaveToggle::OnSoundWave() {
    waves->SetActive(true);
    Enter(State::SoundWave, "IsSoundWave");
}

void BGSoundWaveToggle::Shake(const char* trigger) {
    // A sound wave or quake keeps its motion; a running shake can be triggered again.
    if (state != State::SoundWave && state != State::Quake)
        Enter(State::Shake, trigger);
}

void BGSoundWaveToggle::Enter(State next, const char* trigger) {
    state = next;
    node->Get<engine::Animator>()->SetTrigger(trigger);
}

}  // namespace Battle
