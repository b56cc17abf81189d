#pragma once

#include <functional>
#include <string>

#include "scenario/stage/Callback.h"

namespace pemmit::Scenario::Common {

// Music, effects and voices of a scenario. A sound is registered under its file name before it is played.
// Durations are the seconds of a fade.
class IAudioManager {
public:
    using Ended = std::function<void(const std::string& name)>;

    virtual ~IAudioManager() = default;

    virtual void InitializeExt() = 0;

    virtual void PlayBGM(const std::string& name, float volume) = 0;
    virtual void StopBGM(float duration) = 0;
    virtual void PauseBGM(float duration) = 0;
    virtual void ResumeBGM(float duration) = 0;

    virtual void PlaySE(const std::string& name, float volume, float duration, bool loop,
                        Ended endCallback) = 0;
    virtual void StopSE(const std::string& name, float duration) = 0;
    virtual void StopAllSE() = 0;

    // endCallback also comes for a voice that cannot start or is cut off: auto mode waits for it.
    virtual void PlayVoice(const std::string& name, float volume, float duration, bool loop,
                           Ended endCallback) = 0;
    virtual float GetCurrentVoiceVolume(const std::string& name) = 0;  // 0 to 1, for the lips
    virtual void StopVoice(const std::string& name, float duration, Callback endCallback) = 0;
    virtual void StopAllVoice() = 0;

    virtual void RegistBGM(const std::string& filename, Callback onRegistered) = 0;
    virtual void RegistSE(const std::string& filename, Callback onRegistered) = 0;
    virtual void RegistVoice(const std::string& filename, Callback onRegistered) = 0;
    virtual void UnRegistVoice(const std::string& filename) = 0;  // stops it too

    virtual void Cleanup() = 0;
};

}  // namespace pemmit::Scenario::Common
