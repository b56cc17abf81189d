#pragma once

#include <array>
#include <map>

#include "app/Singleton.h"
#include "engine/io/Sound.h"
#include "scenario/files/IDataLoader.h"
#include "scenario/stage/IAudioManager.h"

namespace pemmit::Scenario::Common {

// The stage's own sound, for hosts that bring none: plays the clips of the DataLoader, each after it has been
// registered under its file's name.
class AudioManager : public Utils::SingletonComponent<AudioManager>, public IAudioManager {
public:
    static constexpr int seSlotNum = 5, voiceSlotNum = 5;

    void InitializeExt() override {}
    void Cleanup() override;

    void PlayBGM(const std::string& name, float volume) override;
    void StopBGM(float duration) override;
    void PauseBGM(float duration) override;
    void ResumeBGM(float duration) override;
    float BgmLoudness() const { return bgm.source.Loudness(); }

    // Calls back after the clip's length, also when it loops.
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
    using Clips = std::map<std::string, AudioClip>;

    // One player.
    struct Slot {
        std::string name;  // of the sound that began last
        engine::Sound source;
        float volume = 0;
        engine::RoutineRef fade;
        // Of voices only.
        engine::RoutineRef endCheckCB;
        std::vector<Callback> waiting;  // for its end
        float voiceLoudness = 0;

        void Play(const std::string& sound, AudioClip clip, float startVolume, bool loop);
        void SetVolume(float wanted);
        void Stop();
    };

    // In place of the fade that the slot is in.
    void StartFade(Slot& slot, float time, float to, Callback end = {});
    static engine::Routine Fade(Slot* slot, float time, float to, Callback end);
    engine::Routine EndVoiceAfter(Slot* slot, double seconds);
    void EndVoice(Slot& slot);
    Slot* VoiceNamed(const std::string& name);
    static void Regist(Clips& table, const std::string& filename, AudioClip clip,
                       const Callback& onRegistered);

    Slot bgm;
    float defaultBGMVolume = 1;
    std::array<Slot, seSlotNum> seSlot;
    std::array<Slot, voiceSlotNum> voiceSlot;
    Clips resourceBGM, resourceSE, resourceVoice;
};

}  // namespace pemmit::Scenario::Common
