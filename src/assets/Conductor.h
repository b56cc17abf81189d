#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/io/Sound.h"

namespace N7::Sound {

// The sound director: one piece of music, six effects and four voices at a time, each at its own volume.
// A cue is found by its name alone.
struct Conductor {
    using PlayEnd = std::function<void(const std::string& cue)>;

    // Takes over the player's volumes; false when that has happened before. Calls back either way.
    static bool Initialize(const std::function<void()>& callback = {});

    // Times in milliseconds. The piece that plays already goes on; another one is faded over.
    static void PlayBGM(const std::string& bgmName, int crossFadeTime);
    static void StopBGM(int fadeOutTime);
    // Pauses are counted: as many resumes bring the music back.
    static void PauseBGM(int fadeOutTime);
    static void ResumeBGM(int fadeInTime);
    static bool IsPlayingBGM();

    // The place it plays on, or -1 when all are taken. Only a sound that plays to its end calls back.
    static int PlaySE(const std::string& seName, PlayEnd playEndCallback = {});
    static int PlaySE(const std::string& seName, bool loop, PlayEnd playEndCallback);
    // An effect as loud as it would be at a volume that isn't set yet.
    static int PlaySample(const std::string& seName, float volume);
    static void StopAllSE();
    static void StopSE(int index);
    static void StopSE(std::string_view name);

    static int PlayVOICE(const std::string& voiceName, PlayEnd playEndCallback = {});
    static void StopAllVOICE();
    static void StopVOICE(int index);
    static void StopVOICE(std::string_view name);
    // How loud that voice is right now, for moving lips; 0 when it does not play.
    static float VoiceLevel(std::string_view voiceName);

    // Frees the voices that only the last screen needed.
    static void ForgetVoices();

    static void SetBgmVolume(float volume);
    static void SetSeVolume(float volume);
    static void SetVoiceVolume(float volume);
};

}  // namespace N7::Sound
