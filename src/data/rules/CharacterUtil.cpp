/*
 * Answers questions about a character from fixed lists in the code: the town, whether it is a
 * collaboration guest, and the name to display. The lists hold plain numbers, so the enumerators
 * are cast to int before they are compared. Each list must be extended by hand when a character is
 * added.
 */
#include "data/rules/CharacterUtil.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace N7::Utils {

using Battle::BattleMain::GroupType;
using Battle::BattleMain::PlayerCharaType;

namespace {

// No character stands in two towns, and some, such as 14, 19, 30 and 31, stand in none.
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
    // A number outside the enum is logged and yields an empty list, so CheckBattleGroupType
    // answers false for it.
    engine::LogError("no group pattern");
    return {};
}

}  // namespace

bool CharacterUtil::CheckBattleGroupType(PlayerCharaType playerCharaType, GroupType groupType) {
    return std::ranges::count(MembersOf(groupType), static_cast<int>(playerCharaType)) > 0;
}

bool CharacterUtil::CheckOfCollaborationCharacter(PlayerCharaType playerCharaType) {
    // Relies on the guests being numbered 50 to 58 without a gap; All is 100 and stays outside.
    return playerCharaType >= PlayerCharaType::CAST_50 && playerCharaType <= PlayerCharaType::CAST_58;
}

std::string CharacterUtil::DisplayName(Battle::BattleMain::PlayerCharaType playerCharaType) {
    static constexpr std::pair<int, const char*> names[] = {
        {1, "灯野ミオリ"},  {2, "霧笛ソラネ"},      {3, "陽坂トトカ"},      {4, "苗代ルチカ"},
        {5, "緋縄カガネ"},  {6, "帳場リツカ"},      {7, "赤銅マコモ"},      {8, "紫門イスミ"},
        {9, "浅瀬シズリ"},  {10, "柿渋オリベ"},     {11, "灰田クヌギ"},     {12, "蓮沼ベニオ"},
        {13, "桃瀬ポポリ"}, {14, "風切ヒバル"},     {15, "藤棚ノノメ"},     {16, "黒塚ヨドミ"},
        {17, "白鷺ユラギ"}, {18, "蜜森コガネ"},     {19, "苔石ウルリ"},     {20, "刻野クルリ"},
        {21, "麦穂ルフナ"}, {22, "蔓草ツタエ"},     {23, "櫨木レモネ"},     {24, "房園シノワ"},
        {25, "露原シトネ"}, {27, "刻野クルリ(中)"}, {28, "刻野クルリ(小)"}, {30, "夕路ダイダ"},
        {31, "宵町ララバ"}, {50, "夜市ベニ"},       {51, "夜市ルリ"},       {52, "夜市カキ"},
        {53, "夜市ミズ"},   {54, "夜市キンカ"},     {55, "夜市スミレ"},     {56, "夜市アカネ"},
        {57, "夜市ワカバ"}, {58, "夜市アサギ"},     {100, "みんな"}};
    for (const auto& [id, name] : names)
        if (id == static_cast<int>(playerCharaType))
            return name;
    // Numbers without a row, such as 26 or 29, end here.
    return NoName;
}

}  // namespace N7::Utils
