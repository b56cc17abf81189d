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
    // These count from the next Play on.
    void SetSoundList(std::vector<SoundSet> list) { soundList = std::move(list); }
    void AddSoundList(SoundSet soundSet) { soundList.push_back(std::move(soundSet)); }
    void AddSound(std::string soundName, float delay) { AddSoundList({std::move(soundName), delay}); }
    void Clear() { soundList.clear(); }
    ACTIONS(Play, PlayDirect)

    void OnEnable() override;

    bool IsOnEnable = false;
    std::vector<SoundSet> soundList;
    MEMBERS(BattleAnimePlaySound, Component, IsOnEnable, soundList)

private:
    int64_t enabledAt = -1;  // in which frame
};

}  // namespace Battle
