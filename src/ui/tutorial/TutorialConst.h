#pragma once

#include <cstdint>

namespace N7::Tutorial {

// What every new player plays with, and the templates that lead him.
struct TutorialConst {
    static constexpr int64_t CardId = 100010, SupportCardId = 100020, NormalEnhancementItemId = 1;  // rows
    static constexpr int EvolutionGameCoinPoint = 4000, FriendPoint = 200, NeedUdonNum = 10;
    // What the deck list is handed once the supporter is chosen.
    static constexpr const char* SupportSet = "SupportSet";

    static constexpr const char* RegulationAgreePopup = "Layouts/Prefabs/Tutorial/RegulationAgreePopup";
    static constexpr const char* InputNamePopup = "Layouts/Prefabs/Tutorial/InputNamePopup";
    static constexpr const char* BaseDialogPath = "Layouts/Prefabs/Tutorial/TutorialBaseDialog";
    static constexpr const char* ImageDialogPath = "Layouts/Prefabs/Tutorial/TutorialImageDialog";
    static constexpr const char* CommonUIPath = "Layouts/Prefabs/Tutorial/TutorialCommonUI";
    static constexpr const char* DialogDotTemplate = "Layouts/Prefabs/Tutorial/DialogDot";
    static constexpr const char* CoverPath = "Layouts/Prefabs/Tutorial/TutorialCover";
};

}  // namespace N7::Tutorial
