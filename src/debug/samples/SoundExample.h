#pragma once

#include "assets/Conductor.h"

// Music and voices of banks of its own, with and without fades. It has them only where it is the first to
// wake the sound director.
class SoundExample : public engine::Component {
public:
    using Conductor = N7::Sound::Conductor;
    using SoundConfig = N7::Config::SoundConfig;

    MEMBERS(SoundExample, Component)
    ACTIONS(StartBGM1, StartBGM2, StartBGM3, StartBGM4, StopBGM, StopBGMWithFade, PauseBGM, PauseBGMWithFade,
            ResumeBGM, ResumeBGMWithFade, PlayVoice1, PlayVoice2, PlayVoice3, StopVoiceAll, OnBgmVolumeChange,
            OnVoiceVolumeChange)

    void StartBGM1() { Conductor::PlayBGM("bgm_normal", 0); }
    void StartBGM2() { Conductor::PlayBGM("bgm_boss", 0); }
    void StartBGM3() { FadeOverTo("bgm_wave3", 500); }
    void StartBGM4() { FadeOverTo("bgm_bloom", 5000); }
    void StopBGM() { Conductor::StopBGM(0); }
    void StopBGMWithFade() { Conductor::StopBGM(1000); }
    void PauseBGM() { Conductor::PauseBGM(0); }
    void PauseBGMWithFade() { Conductor::PauseBGM(90); }
    void ResumeBGM() { Conductor::ResumeBGM(0); }
    void ResumeBGMWithFade() { Conductor::ResumeBGM(90); }

    void PlayVoice1();  // logs its end
    void PlayVoice2() { Conductor::PlayVOICE("voice_02"); }
    void PlayVoice3();  // two that overlap
    void StopVoiceAll() { Conductor::StopAllVOICE(); }

    void OnBgmVolumeChange(float val) { SoundConfig::SetVolume(SoundConfig::Category::BGM, val); }
    void OnVoiceVolumeChange(float val) { SoundConfig::SetVolume(SoundConfig::Category::VOICE, val); }

    void OnStart() override;

private:
    static void FadeOverTo(const std::string& cue, int milliseconds);
};
