#pragma once

#include <string>

#include "data/rules/BattleTypes.h"

namespace N7::Utils {

struct CharacterUtil {
    static constexpr const char* NoName = "名無しの旅人";
    // As items and battles call a character, in one word; needs no tables.
    static std::string DisplayName(Battle::BattleMain::PlayerCharaType playerCharaType);
    // Whether the character comes from the town.
    static bool CheckBattleGroupType(Battle::BattleMain::PlayerCharaType playerCharaType,
                                     Battle::BattleMain::GroupType groupType);
    // Guests of a collaboration.
    static bool CheckOfCollaborationCharacter(Battle::BattleMain::PlayerCharaType playerCharaType);
};

}  // namespace N7::Utils
