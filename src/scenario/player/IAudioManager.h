#pragma once

#include <functional>
#include <string>

namespace pemmit::Scenario::Common {

// The sound of a story. Times are seconds, volumes 0 to 1; any callback may be empty.
class IAudioManager {
public:
    using Done = std::function<void()>;
    using PlayEnd = std::function<void(const std::string& name)>;

    virtual ~IAudioManager() = default;

    virtual void InitializeExt() = 0;

    virtual void PlayBGM(const std::string& name, float volume) = 0;
    virtual void StopBGM(float duration) = 0;
    virtual void PauseBGM(float duration) = 0;
    virtual void ResumeBGM(float duration) = 0;

    virtual void PlaySE(const std::string& name, float volume, float duration, bool loop,
                        PlayEnd endCallback) = 0;
    virtual void StopSE(const std::string& name, float duration) = 0;
    virtual void StopAllSE() = 0;

    // `endCallback` runs exactly once: when the voice has ended, inside the call that cuts it off, or in the
    // next frame when it can't start.
    virtual void PlayVoice(const std::string& name, float volume, float duration, bool loop,
                           PlayEnd endCallback) = 0;
    // For lips, 0 to 1; the same at any volume setting.
    virtual float GetCurrentVoiceVolume(const std::string& name) = 0;
    // Calls back exactly once, also for a voice that does not play.
    virtual void StopVoice(const std::string& name, float duration, Done endCallback) = 0;
    virtual void StopAllVoice() = 0;

    // Make a sound playable, and call back exactly once, also when there is no such sound.
    virtual void RegistBGM(const std::string& filename, Done onRegistered) = 0;
    virtual void RegistSE(const std::string& filename, Done onRegistered) = 0;
    virtual void RegistVoice(const std::string& filename, Done onRegistered) = 0;
    // Also stops it.
    virtual void UnRegistVoice(const std::string& filename) = 0;

    // Stops and releases everything.
    virtual void Cleanup() = 0;
};

}  // namespace pemmit::Scenario::Common
