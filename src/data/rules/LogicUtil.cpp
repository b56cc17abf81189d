/*
 * Works out stats, bonuses, prices, chances and progress bars from master rows and the player's
 * data. Growth curves share one path: the position between two ends becomes a share, is clamped to
 * 0 to 1, raised to a growth exponent, stretched over the range of values and made an integer. The
 * preview functions change a copy and leave the caller's object alone. Lookups scan or query
 * MasterDataStore, and how a missing row shows differs by function: a null row, an empty optional,
 * a chance of 0 or a default row. Where a float cast stands between two double steps, it decides
 * how the last point rounds.
 */
#include "data/rules/LogicUtil.h"

#include <algorithm>
#include <cmath>

#include "app/time/DateTime.h"
#include "app/time/UnixTime.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/BraveSystemComponentData.h"
#include "data/player/CardData.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "data/rules/CardParameterRankData.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/DeckConstants.h"
#include "data/rules/GameConstants.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

namespace N7::Utils {

using Data::MasterDataStore;
using Data::ToInt;

namespace {

// How far `value` has come from `from` to `to`, in single precision. Where there is no way to go it has
// arrived.
float Progress(int64_t value, int64_t from, int64_t to) {
    // Equal ends are caught here because they would divide by zero. The result is not limited: a
    // value outside the ends gives less than 0 or more than 1, so curves pass it through Clamped.
    return to == from ? 1 : static_cast<float>(value - from) / static_cast<float>(to - from);
}

float Clamped(float share) {
    return std::clamp(share, 0.0f, 1.0f);
}

// Returns the letter of the first rank whose range holds `param`, both ends included. The
// fallbacks read the first and last entries, so the ranks must not be empty and must run from low
// to high. A value in a gap between two ranks gets an empty string.
std::string Find(std::span<const Data::CardParameterRankData::Rank> ranks, int param) {
    for (const auto& rank : ranks)
        if (param >= rank.low && param <= rank.high)
            return std::string(rank.letter);
    if (param < ranks.front().low)
        return std::string(ranks.front().letter);
    return param > ranks.back().high ? std::string(ranks.back().letter) : "";
}

// For stats that follow the plain curve; potential and the bonus at the highest level do not
// enter.
int StatOf(const Data::MasterCardData& m, int level, int lowest, int highest) {
    return LogicUtil::CalcParamByLevel(level, m.min_level, m.max_level, lowest, highest,
                                       Data::GrowthKind::GetValue(m.growth_kind));
}

// Takes the level apart from the card so that a preview can ask for another one; potential still
// comes from the card. It leaves card.level as it was.
void SetLifeAndAttack(Data::CardData& card, const Data::MasterCardData& m, int level) {
    const float growth = Data::GrowthKind::GetValue(m.growth_kind);
    card.hit_point = LogicUtil::CalcHitpointByLevel(
        level, m.min_level, m.max_level, m.min_hit_point, m.max_hit_point, growth, card.potential,
        m.level_max_hit_point_bonus, m.potential_hit_point_argument);
    card.attack =
        LogicUtil::CalcAttackByLevel(level, m.min_level, m.max_level, m.min_attack, m.max_attack, growth,
                                     card.potential, m.level_max_attack_bonus, m.potential_attack_argument);
}

// The category column is passed as a member pointer, so one search serves both the active and the
// support skill tables.
template <class Levels, class Category>
float LevelUpChance(const Levels& levels, Category category, int64_t wanted, int level, int64_t potential,
                    int count) {
    const auto row = std::ranges::find_if(
        levels, [&](const auto& row) { return (*row).*category == wanted && row->level == level; });
    // A row with a requirement of 0 or less counts as missing, which also keeps the division below
    // from dividing by zero.
    if (row == levels.end() || (*row)->level_up_param <= 0) {
        engine::LogInfo("param not found!");
        return 0;
    }
    // The product is 64-bit and the division runs in double before the result is narrowed. Nothing
    // caps it at 1: 3 items of potential 50 against a requirement of 100 give 1.5.
    return static_cast<float>(static_cast<double>(count * potential) /
                              static_cast<double>((*row)->level_up_param));
}

}  // namespace

// From level 1 to 11 and values 100 to 200, level 6 has a share of 0.5. Growth 1 gives 150; growth
// 1.25 gives 0.42 of the range, so 142. Levels outside the range get the value of the nearer end.
int LogicUtil::CalcParamByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                float growth) {
    const float share = Clamped(Progress(targetLevel, minLevel, maxLevel));
    // Only the gain is cut to an integer; minValue is added afterwards as a whole number.
    return ToInt(std::pow(static_cast<double>(share), static_cast<double>(growth)) * (maxValue - minValue)) +
           minValue;
}

// With a curve value of 1000, a bonus of 100, potential 3 and argument 0.5, the coefficient is 4
// to the power 0.5, or 2, and the result is 2200.
int LogicUtil::CalcHitpointByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                   float growth, int potential, int levelMaxBonus, float potentialArgument) {
    int value = CalcParamByLevel(targetLevel, minLevel, maxLevel, minValue, maxValue, growth);
    // The bonus for the highest level goes in before the multiplication, so potential raises it
    // too.
    if (targetLevel >= maxLevel)
        value += levelMaxBonus;
    // The product is narrowed to float before rounding up. A tiny excess left by the double
    // arithmetic would otherwise add a whole point.
    return ToInt(
        std::ceil(static_cast<float>(CalcPotentialCoefficient(potential, potentialArgument) * value)));
}

// Attack follows the same formula as hit points; only the ranges, bonus and argument that the
// caller passes differ.
int LogicUtil::CalcAttackByLevel(int targetLevel, int minLevel, int maxLevel, int minValue, int maxValue,
                                 float growth, int potential, int levelMaxBonus, float potentialArgument) {
    return CalcHitpointByLevel(targetLevel, minLevel, maxLevel, minValue, maxValue, growth, potential,
                               levelMaxBonus, potentialArgument);
}

// The base is potential plus one, so potential 0 means a factor of 1 and leaves the stat
// unchanged.
double LogicUtil::CalcPotentialCoefficient(int potential, float potentialArgument) {
    return potential == 0 ? 1 : std::pow(potential + 1.0, static_cast<double>(potentialArgument));
}

// Reads the card's level and potential, so both must be set before the call.
void LogicUtil::SetStats(Data::CardData& card, const Data::MasterCardData& m) {
    SetLifeAndAttack(card, m, card.level);
    card.footing_point = StatOf(m, card.level, m.min_weight, m.max_weight);
    card.agility = StatOf(m, card.level, m.min_agility, m.max_agility);
    card.critical = StatOf(m, card.level, m.min_critical, m.max_critical);
}

// Recomputes hit points and attack only. The other stats and the level field of the copy stay
// those of the original card.
Data::CardData LogicUtil::CalcParamByLevel(int targetLevel, const Data::CardData& cardData) {
    Data::CardData preview = cardData;
    // At the card's own level the stored stats are kept as they are, not worked out again.
    if (targetLevel != cardData.level)
        SetLifeAndAttack(preview, *cardData.MasterData(), targetLevel);
    return preview;
}

// `m` is the row of the card it evolves into, while c.MasterData() is still the row before. Level
// and potential carry over into the new stats.
Data::CardData LogicUtil::GetStatusAfterEvolution(const Data::CardData& c, const Data::MasterCardData& m) {
    Data::CardData preview = c;
    SetStats(preview, m);
    preview.evolution_level = m.evolution_level;
    // Moves by the difference between the two rows, so points the card has gained beyond its base
    // survive: 12 on a base of 10 becomes 17 on a base of 15.
    preview.support_point += m.support_point - c.MasterData()->support_point;
    return preview;
}

// Accessories start at level 1 and always use growth kind 3, the straight line. At the present
// level the copy is returned untouched, and the level field is not changed at any target.
Data::AccessoryData LogicUtil::CalcAccessoryParamByLevel(int targetLevel, const Data::AccessoryData& data) {
    Data::AccessoryData preview = data;
    if (targetLevel == data.level)
        return preview;
    const auto m = data.MasterData();
    const auto stat = [&](int lowest, int highest) {
        return CalcParamByLevel(targetLevel, 1, m->max_level, lowest, highest, Data::GrowthKind::GetValue(3));
    };
    preview.hit_point = stat(m->min_hit_point, m->max_hit_point);
    preview.attack = stat(m->min_attack, m->max_attack);
    preview.cost = stat(m->min_cost, m->max_cost);
    return preview;
}

int LogicUtil::GetAccessoryCountByEvolution(const Data::CardData& card) {
    return card.potential + 1;
}

int LogicUtil::GetBraveCoinAfterEvolution(const Data::MasterCardData& cardMaster) {
    return cardMaster.evolution_reward_brave_coin;
}

int LogicUtil::assist_level_hit_point_bonus(int assist_level) {
    // The steady part adds 2 per level and stops at 20000, which level 10000 reaches; beyond that
    // only the power term grows. Level 0 gives 0 and level 1 gives 2 + 200 = 202.
    const float steady = assist_level < 10001 ? 2.0f * static_cast<float>(assist_level) : 20000.0f;
    return ToInt(std::floor(steady + 200 * std::pow(static_cast<float>(assist_level), 0.3f)));
}

int LogicUtil::assist_level_attack_bonus(int assist_level) {
    return ToInt(std::floor(100 * std::pow(static_cast<float>(assist_level), 0.3f)));
}

std::pair<int, int> LogicUtil::CalcAssistBonus(int assistLevel) {
    return {assist_level_hit_point_bonus(assistLevel), assist_level_attack_bonus(assistLevel)};
}

// The product is made in double and narrowed to float before rounding down. 100 times 0.29 is
// 28.999999999999996 in double and would fall to 28; as a float it is 29.
int LogicUtil::CalcAddedFamiliarityAndAssist(float original, float assist_bonus, double fam_coff) {
    const float sum = original + assist_bonus;
    return ToInt(std::floor(static_cast<float>(sum * fam_coff)));
}

// A rank begins where the one before it ends, and the first begins at 0. Between 100 and 300, a
// familiarity of 150 gives 0.25.
float LogicUtil::GetFamiliarityPercentage(int rank, int familiarity) {
    const auto level = MasterDataStore::GetFamiliarityLevelData(rank);
    const int64_t lower = level->level >= 2 ? MasterDataStore::GetFamiliarityLevelData(rank - 1)->max_exp : 0;
    // A rank whose max_exp does not lie above its lower end has nothing left to fill and shows as
    // full. The result is not clamped.
    return lower < level->max_exp ? Progress(familiarity, lower, level->max_exp) : 1;
}

int LogicUtil::CalcRequiredEnhacementMoney(int useUdonNum, const Data::CardData& card,
                                           const Data::EnhancementItemData& item) {
    return CalcRequiredEnhacementMoney(useUdonNum, card.level, item.MasterData()->cost_coefficient);
}

// The price of one item is rounded down before it is multiplied by the count. Level 10 with
// coefficient 0.33 costs 280 * 0.33 = 92 each, so three cost 276, not 277.
int LogicUtil::CalcRequiredEnhacementMoney(int useUdonNum, int level, double costCoefficient) {
    return useUdonNum * ToInt(std::floor((level * 20 + 80) * costCoefficient));
}

// The skill supplies the category and the item supplies the potential. An unknown skill id gives a
// chance of 0.
float LogicUtil::CalcEnchancementSkillLevelUpChance(const Data::EnhancementItemData& data, int64_t skillId,
                                                    int level, int count) {
    const auto skill = MasterDataStore::GetActiveSkillData(skillId);
    return skill ? LevelUpChance(MasterDataStore::GetActiveSkillLevelData(),
                                 &Data::MasterActiveSkillLevelData::level_categoy, skill->level_category,
                                 level, data.active_skill_level_potential, count)
                 : 0;
}

// Unlike active skills, the category comes from the item's own master row, so no skill id is
// needed.
float LogicUtil::CalcEnchancementSupportSkillLevelUpChance(const Data::EnhancementItemData& item, int level,
                                                           int count) {
    const auto master = item.MasterData();
    return LevelUpChance(MasterDataStore::GetSupportSkillLevelData(),
                         &Data::MasterSupportSkillLevelData::support_skill_level_category,
                         master->support_skill_level_category, level, master->support_skill_level_potential,
                         count);
}

// Levels outside 1 to max_level are held at the nearer end. A skill with a single level has no way
// to go and gets `to` at once.
float LogicUtil::CalcValuePassiveSkill(int level, int max_level, float from, float to) {
    return from + (to - from) * Clamped(Progress(level, 1, max_level));
}

// Keeps `digit` decimals and rounds toward negative infinity: 1.29 with one digit becomes 1.2, but
// -1.21 becomes -1.3.
float LogicUtil::ToRoundDown(float val, int digit) {
    const float scale = std::pow(10.0f, static_cast<float>(digit));
    return std::floor(scale * val) / scale;
}

// Goes from the component to the steps of its skill category, then to the step's recipe; a miss at
// any stage ends with an empty result.
std::optional<BraveSystemEnhamcementRequireData> LogicUtil::GetBraveSystemEnhacementRequire(
    const Data::BraveSystemComponentData& comp) {
    const auto component = comp.MasterData();
    if (!component)
        return {};
    const auto steps = MasterDataStore::GetBraveSystemSkillByCategory(component->skill_category);
    // The row of the component's present level, not of the one after it, names the recipe.
    const auto step = std::ranges::find_if(steps, [&](const auto& row) { return row->level == comp.level; });
    if (step == steps.end())
        return {};
    const auto recipe = MasterDataStore::GetBraveSystemRecipe((*step)->brave_system_component_recipe_id);
    if (!recipe)
        return {};
    // canEnhance is not listed, so it keeps its default of false until the caller sets it.
    return BraveSystemEnhamcementRequireData{recipe->cost, recipe->resource_1_id, recipe->resource_1_amount};
}

// Needs the rows of a category in ascending order of level. With max_exp 100, 250 and -1,
// experience 100 is still the first level, 101 the second, and 300 passes both and ends on the
// last row. A category without rows gives null.
Data::Row<Data::MasterCardLevelData> LogicUtil::GetLevelFromExp(int levelCategory, int exp) {
    Data::Row<Data::MasterCardLevelData> last;
    for (const auto& row : MasterDataStore::GetCardLevelData()) {
        if (row->level_category != levelCategory)
            continue;
        last = row;
        if (row->max_exp >= exp)
            break;
    }
    return last;
}

// Finds the row by exact match, and gives null when the category has no such level.
Data::Row<Data::MasterCardLevelData> LogicUtil::GetExpFromLevel(int levelCategory, int level) {
    const auto rows = MasterDataStore::GetCardLevelData();
    const auto row = std::ranges::find_if(
        rows, [&](const auto& row) { return row->level_category == levelCategory && row->level == level; });
    return row == rows.end() ? nullptr : *row;
}

// Level 1 has no row below it and counts from 0. Later levels count from the max_exp of the level
// before, whose row must exist: between 100 and 250, experience 175 gives 0.5.
float LogicUtil::GetLevelUpProgress(const Data::MasterCardLevelData& currentLevel, int exp) {
    if (currentLevel.level == 1)
        return GetLevelUpProgress(exp, 0, currentLevel.max_exp);
    // A max_exp of -1 marks a level without an end, so its bar is full.
    if (currentLevel.max_exp == -1)
        return 1;
    const auto below = GetExpFromLevel(currentLevel.level_category, currentLevel.level - 1);
    return GetLevelUpProgress(exp, below->max_exp, currentLevel.max_exp);
}

// Not clamped, so experience outside the two ends gives a value below 0 or above 1.
float LogicUtil::GetLevelUpProgress(int exp, int minEXP, int maxEXP) {
    return Progress(exp, minEXP, maxEXP);
}

std::string LogicUtil::ConvertAgilityRank(int param) {
    return Find(Data::CardParameterRankData::AgilityRanks, param);
}

std::string LogicUtil::ConvertCriticalRank(int param) {
    return Find(Data::CardParameterRankData::CriticalRanks, param);
}

std::string LogicUtil::ConvertWeightRank(int param) {
    return Find(Data::CardParameterRankData::WeightRanks, param);
}

// Places add up with evolution: level 3 gives 1 + 2 + 4 = 7, level 4 gives 15. ASSIST is not among
// the bits set here.
int LogicUtil::CheckOpenSlotByEvolution(const Data::CardData* d) {
    if (!d)
        return 0;
    using Slots = Deck::DeckConstants;
    const int evolutionLevel = d->evolution_level;
    int open = Slots::MAIN;
    if (evolutionLevel >= 2)
        open |= Slots::SUPPORTER;
    if (evolutionLevel >= 3)
        open |= Slots::ACC_1;
    if (evolutionLevel >= 4)
        open |= Slots::ACC_2;
    // Needs both evolution level 5 and rarity UR. The master row is read only once the level is
    // high enough.
    if (evolutionLevel >= 5 && d->MasterData()->rarity == static_cast<int>(Data::CardRarity::UR))
        open |= Slots::SUPPORT_HELPER;
    return open;
}

namespace {

// The server's tables may know more levels than ours.
Data::MasterUserLevelData UserLevelNear(int level) {
    // Bounds the walk below, which makes one lookup per level until a row turns up.
    constexpr int beyondAny = 10'000;
    // Steps down to the nearest level the table has: if it ends at 200, level 250 gets the row of
    // 200. Levels below 1 are treated as 1.
    for (level = std::clamp(level, 1, beyondAny); level > 0; --level)
        if (const auto row = MasterDataStore::GetUserLevel(level))
            return *row;
    return {};
}

}  // namespace

int LogicUtil::GetFriendCapacity(int playerLevel) {
    return UserLevelNear(playerLevel).max_fellow;
}

int LogicUtil::GetDefaultEnhancementItemCapacity(int playerLevel) {
    return UserLevelNear(playerLevel).enhancement_item_capacity;
}

// `quantity` counts from 1, so the first purchase costs firstPrice. Purchases past the limit stay
// at lastPrice.
int LogicUtil::CalcPriceByQuantity(int quantity, int limitQuantity, int firstPrice, int lastPrice,
                                   float growth) {
    if (limitQuantity <= 1)
        return firstPrice;
    const double share = Clamped(Progress(quantity, 1, limitQuantity));
    const auto rise =
        static_cast<float>(std::pow(share, static_cast<double>(growth)) * (lastPrice - firstPrice));
    // The rise is rounded to the nearest integer, not cut as stats are, and halves go to the even
    // side in the default rounding mode. From 10 to 15 over 5 purchases on a straight line, the
    // third rises by 2.5, which becomes 2, so it costs 12.
    return firstPrice + ToInt(std::nearbyint(rise));
}

int LogicUtil::CalcForceCompleteClubWorkingBillingPoint(int64_t time) {
    // A time already past counts as 0 seconds left, so the price is 0 and never negative.
    const int64_t left = std::max<int64_t>(time - UnixTime::Now(), 0);
    // Each hour begun is charged in full: 3601 seconds count as 2 hours.
    return ToInt(std::ceil(static_cast<float>(left) / 3600)) *
           Data::ConstsSettings::ClubForceCompleteBillingPerHour;
}

bool LogicUtil::IsTobbleDay() {
    // Once the user data has come from the API its flag alone decides, and the date is not looked
    // at.
    if (UserManager::Instance()->IsUpdatedFromAPI())
        return *UserManager::IData().IsTobbleDay;
    const int day = DateTime::Now().Day();
    engine::LogDebug("is tobble?:" + std::to_string(day));
    return day == 3 || day == 13 || day == 23;
}

}  // namespace N7::Utils
