#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Streams.h"

namespace N7::Sound {

// Which sheets the screens need, and who says what. What plays a voice returns the place it plays on, or -1
// when nobody speaks.
struct SoundUtil {
    static constexpr const char* SOUND_DIR = "snd/";
    static constexpr const char* QUE_SHEET_CARD = "card_{0:000000}.acb";
    static constexpr const char* QUE_SHEET_CARACTER = "character_{0:00}.acb";

    // A downloaded bank under its own name: AddCueSheet("battle_se").
    static void AddCueSheet(const std::string& sheet);
    // Music, effects, jingles and voices of the screens outside battle and stories.
    static void AddCommonCueSheet();
    static void RemoveCommonCueSheet();
    // What every character says on those screens.
    static void AddDlSystemVoiceCueSheet();
    static void RemoveSystemVoiceCueSheet();
    // Removes the sheets that PlayVoice has registered; every change of screens does.
    static void CleanCueSheet();
    static void Dump(const std::string& queSheetName);

    // Whoever speaks on a screen does so by this: it ends the words of everybody else. In battles and stories
    // several may speak at a time.
    static int Speak(const std::string& voiceName,
                     const std::function<void(const std::string& cue)>& playEndCallback = {});
    // Registers the sheet, whose name is that of its file, until the screen changes.
    static int PlayVoice(const std::string& voiceName, const std::string& queSheetName);
    static void StopVOICE(int index);
    // The place of each voice of PlayVoice that has come to its end.
    static engine::Stream<int> AsPlayVoiceObserver();

    // A line of the card or its character, not the same twice in a row.
    static int PlayRandomVoice(int64_t master_card_id, bool evolved, bool isHome);
    static int PlayCardDetailVoice(int64_t master_card_id, bool evolved);
    static int PlayHomeVoice(int64_t master_card_id);
    static int PlayGetVoice(int64_t master_card_id);
    static int PlayEvolutionVoice(int64_t cardMasterId);
    // One of the cues of "system_voice" named chapter_select_01_...; the button's sound when there is none.
    static int PlayChapterSelectVoice(int64_t chapterId);
    static int PlayShopThanksRandom();
    static std::string GetAccessoryEnhacementVoice(int64_t id);
    static std::string GetRandam(const std::vector<std::string>& voices);  // empty of none

    static void PlayHomeBGM();
};

}  // namespace N7::Sound
