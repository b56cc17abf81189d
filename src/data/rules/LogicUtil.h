#pragma once

#include <optional>
#include <string>
#include <utility>

#include "data/master/BaseMasterData.h"

namespace N7::Data {
struct AccessoryData;
struct BraveSystemComponentData;
struct CardData;
struct EnhancementItemData;
struct MasterCardData;
struct MasterCardLevelData;
}  // namespace N7::Data

namespace N7::Utils {

// What the next level of a lesson needs.
struct BraveSystemEnhamcementRequireData {
    int32_t cost = 0;
    int64_t itemIdType = 0;  // an evolution item
    int32_t itemQuantity = 0;
    bool canEnhance = false;  // the screen knows what the player has
};

// The rules of the game that the client works out itself, for previews and labels; the server decides.
// "Single" and "double" precision are part of the rules: results must agree with the server's to the last
// point.
struct LogicUtil {
    // Stats between the lowest and the highest level. `growth` bends the curve; 1 is a straight line.
    static int CalcParamByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                float growth);
    static int CalcHitpointByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                   float growth, int potential, int levelMaxBonus, float potentialArgument);
    static int CalcAttackByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                 float growth, int potential, int levelMaxBonus, float potentialArgument);
    static double CalcPotentialCoefficient(int potential, float potentialArgument);
    // All five stats of a card, at its level and potential, as the row of a card has them.
    static void SetStats(Data::CardData& card, const Data::MasterCardData& m);

    // Copies for previews: at another level, and as the next card of the evolution chain.
    static Data::CardData CalcParamByLevel(int targetLevel, const Data::CardData& cardData);
    static Data::CardData GetStatusAfterEvolution(const Data::CardData& c, const Data::MasterCardData& m);
    static Data::AccessoryData CalcAccessoryParamByLevel(int targetLevel, const Data::AccessoryData& data);

    // What growing brings.
    static int GetBraveCoinAfterEvolution(const Data::MasterCardData& cardMaster);
    static int GetAccessoryCountByEvolution(const Data::CardData& card);
    static int GetBraveCoinByAccessoryEnhacement(const Data::AccessoryData&) { return 1; }

    // What two characters who know each other add.
    static int assist_level_hit_point_bonus(int assist_level);
    static int assist_level_attack_bonus(int assist_level);
    static std::pair<int, int> CalcAssistBonus(int assistLevel);  // hit points, attack
    static int CalcAssitLvByUsingNum(int asitLv, int usingNum) { return asitLv + usingNum; }
    static int CalcAddedFamiliarityAndAssist(float original, float assist_bonus, double fam_coff);
    // From 0 to 1 within a rank.
    static float GetFamiliarityPercentage(int rank, int familiarity);

    static int CalcRequiredEnhacementMoney(int useUdonNum, const Data::CardData& card,
                                           const Data::EnhancementItemData& item);
    static int CalcRequiredEnhacementMoney(int useUdonNum, int level, double costCoefficient);
    // Chances that `count` items raise a skill by a level; 1 is certain, and more is possible.
    static float CalcEnchancementSkillLevelUpChance(const Data::EnhancementItemData& data, int64_t skillId,
                                                    int level, int count);
    static float CalcEnchancementSupportSkillLevelUpChance(const Data::EnhancementItemData& item, int level,
                                                           int count);
    // From `from` at level 1 to `to` at the highest level.
    static float CalcValuePassiveSkill(int level, int max_level, float from, float to);
    static float ToRoundDown(float val, int digit);
    // Nothing when the component does not exist or has no next level.
    static std::optional<BraveSystemEnhamcementRequireData> GetBraveSystemEnhacementRequire(
        const Data::BraveSystemComponentData& comp);

    // The level that this experience has reached; the last one when it is beyond all.
    static Data::Row<Data::MasterCardLevelData> GetLevelFromExp(int levelCategory, int exp);
    static Data::Row<Data::MasterCardLevelData> GetExpFromLevel(int levelCategory, int level);
    // From 0 to 1 within a level.
    static float GetLevelUpProgress(const Data::MasterCardLevelData& currentLevel, int exp);
    static float GetLevelUpProgress(int exp, int minEXP, int maxEXP);

    // Letters; see CardParameterRankData.
    static std::string ConvertAgilityRank(int param);
    static std::string ConvertCriticalRank(int param);
    static std::string ConvertWeightRank(int param);

    // The places that a card opens around it in a deck, as a set of DeckConstants::SlotType; none without a
    // card.
    static int CheckOpenSlotByEvolution(const Data::CardData* d);
    static bool CheckIsSlotOpen(int slot, int flag) { return (slot & flag) > 0; }

    static int GetFriendCapacity(int playerLevel);
    static int GetDefaultEnhancementItemCapacity(int playerLevel);
    // The price of the `quantity`-th purchase, from the first price to the last one at the limit.
    static int CalcPriceByQuantity(int quantity, int limitQuantity, int firstPrice, int lastPrice,
                                   float growth);
    // Premium points that end an errand now instead of at `time` (Unix seconds).
    static int CalcForceCompleteClubWorkingBillingPoint(int64_t time);
    // The mascot visits when the server says so; before it has spoken, on the 3rd, 13th and 23rd.
    static bool IsTobbleDay();
};

}  // namespace N7::Utils
