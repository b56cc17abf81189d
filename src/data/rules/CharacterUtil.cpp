#include "data/rules/CharacterUtil.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace N7::Utils {

using Battle::BattleMain::GroupType;
using Battle::BattleMain::PlayerCharaType;

namespace {

std::vector<int> MembersOf(GroupType group) {
    switch (group) {
        case GroupType::VORLA:
            return {1, 2, 3, 4, 5, 15};
        case GroupType::TOLLEN:
            return {6, 7, 8};
        case GroupType::MARSK:
            return {9, 10, 11, 12, 13, 18};
        case GroupType::KEMTA:
            return {20, 27, 28};
        case GroupType::DRUVE:
            return {21, 22, 23, 24, 25};
        case GroupType::FAYLE:
            return {16, 17};
    }
    engine::LogError("no group pattern");
    return {};
}

}  // namespace

bool CharacterUtil::CheckBattleGroupType(PlayerCharaType playerCharaType, GroupType groupType) {
    return std::ranges::count(MembersOf(groupType), static_cast<int>(playerCharaType)) > 0;
}

bool CharacterUtil::CheckOfCollaborationCharacter(PlayerCharaType playerCharaType) {
    return playerCharaType >= PlayerCharaType::CAST_50 && playerCharaType <= PlayerCharaType::CAST_58;
}

}  // namespace N7::Utils
