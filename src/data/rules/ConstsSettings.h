#pragma once

#include <string>
#include <vector>

#include "app/text/TextData.h"
#include "data/master/BaseMasterData.h"
#include "data/rules/BattleTypes.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"

namespace N7::Data {

struct AbstractMasterStageData;
struct MasterChapterData;
struct MasterEnhancementItemData;

// Limits and small mappings that many screens share.
struct ConstsSettings {
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;

    static constexpr int LimitBreakThreshold = 6;
    static constexpr int MaxSkillLevel = 20;
    static constexpr int MaxSupportSkillLevel = 20;
    static constexpr int WeekdayRecoveryTime = 3600;            // seconds
    static constexpr int ClubForceCompleteBillingPerHour = 10;  // premium points for each started hour

    static const engine::OrderedMap<Element, Utils::TextData::IDs> displayNames;
    static const engine::OrderedMap<Element, engine::Color> colors;
    // The order of characters in sort and filter lists.
    static const std::vector<PlayerCharaType> playerCharaTypeSortList;

    static std::string AttackType2String(int type);
    // Places in the lists of icons and frames.
    static int Element2Index(Element element);
    static int Rarity2Index(CardRarity rarity);
    static int Rarity2Index(AccessoryRarity rarity);
    static int Rarity2Index(ItemRarity rarity);

    // The row behind a reward; nothing for categories without rows.
    static Row<BaseMasterData> GetMasterData(ItemCategory category, int64_t itemId);
    static bool IsHighRareItem(const MasterEnhancementItemData& item);

    // Whether the player has a card of the character; always true for All.
    static bool IsContainCharacter(PlayerCharaType type);
    static bool IsAssistCharacter(PlayerCharaType type);
    // The board on which a character's name stands.
    static engine::Color GetCharaNameBoardColor(PlayerCharaType type);
    static engine::Color GetCharaNameBoardOutlineColor(PlayerCharaType type);

    // What a character adds to the remaining time of a club errand, and says when it begins and ends.
    static const std::string& GetClubCharacterSuffix(int64_t characterId);
    static const std::string& GetClubWorkingStartMessage(int64_t characterId);
    static const std::string& GetClubWorkingCompleteMessage(int64_t characterId);
    static const std::string& GetClubCharacterSuffix(PlayerCharaType type) {
        return GetClubCharacterSuffix(static_cast<int64_t>(type));
    }
    static const std::string& GetClubWorkingStartMessage(PlayerCharaType type) {
        return GetClubWorkingStartMessage(static_cast<int64_t>(type));
    }
    static const std::string& GetClubWorkingCompleteMessage(PlayerCharaType type) {
        return GetClubWorkingCompleteMessage(static_cast<int64_t>(type));
    }

    // Beginners gain more in normal chapters, on the first difficulty. Chapter and stage may be missing.
    static bool CheckBeginnerCampaign(int levelEffect, const MasterChapterData* chapter,
                                      const AbstractMasterStageData* stage);
};

}  // namespace N7::Data
