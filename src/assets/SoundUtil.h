#pragma once

#include <string>
#include <vector>

#include "engine/scene/Streams.h"

namespace N7::Sound {

// Who says what, and when. All of it returns the place the voice plays on, or -1 when nobody speaks.
struct SoundUtil {
    static int PlayVoice(const std::string& voiceName);
    static void StopVOICE(int index);
    // The place of each voice that was played here and has come to its end.
    static engine::Stream<int> AsPlayVoiceObserver();

    // A line of the card or its character, not the same twice in a row.
    static int PlayCardDetailVoice(int64_t master_card_id, bool evolved);
    static int PlayHomeVoice(int64_t master_card_id);
    static int PlayGetVoice(int64_t master_card_id);
    static int PlayEvolutionVoice(int64_t cardMasterId);
    // Those whose cue is named chapter_select_01_...; the button's sound when a chapter has none.
    static int PlayChapterSelectVoice(int64_t chapterId);
    static int PlayShopThanksRandom();
    static std::string GetAccessoryEnhacementVoice(int64_t id);

    static void PlayHomeBGM();
};

}  // namespace N7::Sound
