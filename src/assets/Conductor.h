#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "assets/SoundObject.h"

namespace N7::Sound {

// The sound director: one piece of music, six effects and four voices at a time, each at its own volume.
// A cue is found by its name alone, among the sheets that are registered; one that is missing is a warning.
struct Conductor {
    using PlayEnd = std::function<void(const std::string& cue)>;
    using Category = Config::SoundConfig::Category;

    // Takes over the player's volumes; false when that has happened before. Calls back either way.
    static bool Initialize(const std::function<void()>& callback = {});

    // The bank's path, or the bare name of one that came with the game; ".acb" may be left out. A bank holds
    // its waves itself, so `awbName` is not read. The first sheet of a name stays.
    static void AddCueSheet(const std::string& acbName, const std::string& awbName,
                            const std::string& sheetName);
    static void RemoveCueSheet(const std::string& sheetName);
    static bool HasCueSheet(const std::string& sheetName);
    static std::vector<std::string> CuesOf(const std::string& sheetName);

    // Times in milliseconds. The piece that plays already goes on; another one is faded over.
    static void PlayBGM(const std::string& bgmName, int crossFadeTime);
    static void StopBGM(int fadeOutTime);
    // Pauses are counted: as many resumes bring the music back. A stop, or another piece, ends them all.
    static void PauseBGM(int fadeOutTime);
    static void ResumeBGM(int fadeInTime);
    static bool IsPlayingBGM();  // also while it is paused
    static float BgmLoudness();  // 0 to 1, with all volumes and fades

    // The place it plays on, or -1 when all are taken. Only a sound that plays to its end calls back.
    static int PlaySE(const std::string& seName, PlayEnd playEndCallback = {});
    static int PlaySE(const std::string& seName, bool loop, PlayEnd playEndCallback, int fadeInTime = 0);
    // An effect as loud as it would be at a volume that isn't set yet.
    static int PlaySample(const std::string& seName, float volume);
    // When all places are taken, the effect that is nearest to its end fades out for the next one. Loops
    // stay, and so do those whose end somebody awaits.
    static void MakeRoomForSE();
    // An effect that the player must hear, such as a notice's or a touch's: makes room first.
    static void PlaySignal(const std::string& seName);
    static void StopAllSE();
    static void StopSE(int index);
    static void StopSE(std::string_view name, int fadeOutTime = 0);

    // A voice that is missing or finds no place calls back too, in the next frame; a stopped one never does.
    static int PlayVOICE(const std::string& voiceName, PlayEnd playEndCallback = {});
    static void MakeRoomForVOICE();  // likewise
    static void StopAllVOICE();
    static void StopVOICE(int index);
    static void StopVOICE(std::string_view name);
    // How loud that voice is right now, for moving lips: speech reads 1 to 10 at any volume, silence 0.
    static float VoiceLevel(std::string_view voiceName);

    // The player's own, 0 to 1.
    static void SetBgmVolume(float volume);
    static void SetSeVolume(float volume);
    static void SetVoiceVolume(float volume);
    static void SetCategoryVolume(Category category, float volume);
};

}  // namespace N7::Sound
