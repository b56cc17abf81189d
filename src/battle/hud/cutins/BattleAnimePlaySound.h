#pragma once

#include "engine/scene/Component.h"

namespace Battle {

// The sounds of an effect, each after its own delay. They also come when the effect is gone by then.
class BattleAnimePlaySound : public engine::Component {
public:
    struct SoundSet {
        std::string SoundName;
        float Delay = 0;
        RECORD(SoundSet, SoundName, Delay)
    };

    void Play();
    void PlayDirect(const std::string& soundName);
    void AddSound(std::string soundName, float delay) { soundList.push_back({std::move(soundName), delay}); }
    ACTIONS(Play, PlayDirect)

    void OnEnable() override;

    bool IsOnEnable = false;
    std::vector<SoundSet> soundList;
    MEMBERS(BattleAnimePlaySound, Component, IsOnEnable, soundList)
};

}  // namespace Battle
