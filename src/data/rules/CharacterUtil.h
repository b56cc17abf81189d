#pragma once

#include "data/rules/BattleTypes.h"

namespace N7::Utils {

struct CharacterUtil {
    // Whether the character comes from the town.
    static bool CheckBattleGroupType(Battle::BattleMain::PlayerCharaType playerCharaType,
                                     Battle::BattleMain::GroupType groupType);
    // Guests of a collaboration.
    static bool CheckOfCollaborationCharacter(Battle::BattleMain::PlayerCharaType playerCharaType);
};

}  // namespace N7::Utils
