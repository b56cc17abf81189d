#pragma once

#include <map>

#include "app/Singleton.h"
#include "scenario/stage/IAudioManager.h"

namespace N7::Scenario {

// A story's sound through the game's director. Names are cues of the sheets that the scene has registered;
// how loud they are is the player's setting.
class AudioManager : public pemmit::Utils::SingletonComponent<AudioManager>,
                     public pemmit::Scenario::Common::IAudioManager {
public:
    using Callback = pemmit::Scenario::Callback;

    void OnCreate() override;
    void InitializeExt() override;
    void Cleanup() override;

    void PlayBGM(const std::string& name, float volume) override;
    void StopBGM(float duration) override;
    void PauseBGM(float duration) override;
    void ResumeBGM(float duration) override;

    void PlaySE(const std::string& name, float volume, float duration, bool loop, Ended endCallback) override;
    void StopSE(const std::string& name, float duration) override;
    void StopAllSE() override;

    void PlayVoice(const std::string& name, float volume, float duration, bool loop,
                   Ended endCallback) override;
    float GetCurrentVoiceVolume(const std::string& name) override;
    void StopVoice(const std::string& name, float duration, Callback endCallback) override;
    void StopAllVoice() override;

    void RegistBGM(const std::string& filename, Callback onRegistered) override;
    void RegistSE(const std::string& filename, Callback onRegistered) override;
    void RegistVoice(const std::string& filename, Callback onRegistered) override;
    void UnRegistVoice(const std::string& filename) override;

private:
    struct Voice {
        std::string name;
        Ended ended;
    };

    void EndVoice(int number);

    std::map<int, Voice> voices;  // that have not ended yet, by the order of their beginning
    int lastVoice = 0;
};

}  // namespace N7::Scenario
