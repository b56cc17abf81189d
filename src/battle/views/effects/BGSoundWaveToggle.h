#pragma once

#include "battle/views/IBackgroundView.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace Battle {

// Switches the animator of the field's background, whose clips call OnIdle when they are over. A shake never
// interrupts a wave of sound or a quake.
class BGSoundWaveToggle : public engine::Component, public IBackgroundView {
public:
    enum class State { Idling, Shake, SoundWave, Quake };

    engine::Ref<engine::Node> waves;  // shown during a wave of sound
    MEMBERS(BGSoundWaveToggle, Component, waves)
    ACTIONS(OnIdle)
    State state = State::Idling;

    void OnIdle();
    void OnDamageL() { Shake("IsShakeL"); }
    void OnDamageM() { Shake("IsShakeM"); }
    void OnDamageS() { Shake("IsShakeS"); }
    void OnSoundWave() override;
    void OnQuake() override { Enter(State::Quake, "IsQuake"); }

private:
    void Shake(const char* trigger);
    void Enter(State next, const char* trigger);
};

}  // namespace Battle
