/*
 * Decides which items a card can eat, whether they still help, how many make sense and how far the
 * experience bar stands. ItemsFor narrows the player's list down to a card, and CanProfit and
 * CountLimit then judge a single item from it. Pair items are tested before the other kinds,
 * because neither level nor skills limit them. The preview uses the same experience and chance
 * rules, so its figures agree with the limits.
 */
#include "features/growth/enhancement/EnhancementRules.h"

#include <cmath>

#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"

namespace N7::Card::Enhancement::Rules {

using namespace Data;
using Utils::LogicUtil;

namespace {

bool TrainsActiveSkill(const CardData& card) {
    return !card.IsAssist();
}
bool TrainsSupportSkill(const CardData& card) {
    return card.MasterData()->rarity == static_cast<int32_t>(CardRarity::SSR);
}

// Skill items need a card that trains that skill. Any item must also be in stock and open to the
// card's character.
bool Suits(const CardData& card, const EnhancementItemData& item) {
    const auto kind = item.MasterData();
    if ((kind->IsActiveSkillItem() && !TrainsActiveSkill(card)) ||
        (kind->IsSupportSkillItem() && !TrainsSupportSkill(card)))
        return false;
    return item.quantity > 0 && item.Available(card.MasterData()->character_id);
}

}  // namespace

std::vector<Item> ItemsFor(const CardData& card) {
    std::vector<Item> items;
    for (const auto& [id, item] : *DataStore::EnhancementItemData())
        if (Suits(card, *item)) {
            // Changes the shared record, not a copy: it keeps the character of the last card asked
            // about until the next call.
            item->SetChangeAvailableId(card.MasterData()->character_id);
            items.push_back(item);
        }
    // A stable sort, so items of equal priority keep the order of the player's list.
    std::ranges::stable_sort(items, {}, [](const Item& item) { return item->MasterData()->priority; });
    return items;
}

bool CanProfit(const CardData& card, const EnhancementItemData& item) {
    const auto kind = item.MasterData();
    if (item.PairItem())
        return true;
    if (kind->IsActiveSkillItem())
        return card.active_skill_level < ConstsSettings::MaxSkillLevel;
    if (kind->IsSupportSkillItem())
        return card.support_skill_level < ConstsSettings::MaxSupportSkillLevel;
    return card.level < card.MasterData()->max_level;
}

bool IsFullyGrown(const CardData& card) {
    // A skill the card cannot train does not hold it back: an assist card needs no active skill
    // level here.
    return card.level >= card.MasterData()->max_level &&
           (!TrainsActiveSkill(card) || card.active_skill_level >= ConstsSettings::MaxSkillLevel) &&
           (!TrainsSupportSkill(card) || card.support_skill_level >= ConstsSettings::MaxSupportSkillLevel);
}

int ExpToLastLevel(const CardData& card) {
    const auto master = card.MasterData();
    // A level begins one point after the one before it is complete.
    const int lastBegins =
        LogicUtil::GetExpFromLevel(master->level_category, master->max_level - 1)->max_exp + 1;
    // If the row before the last ends at 9999, the last level begins at 10000, and a card with
    // 9400 lacks 600. Past that point the answer is 0.
    return std::max(lastBegins - card.exp, 0);
}

int CountLimit(const CardData& card, const EnhancementItemData& item, int count) {
    const auto kind = item.MasterData();
    const int most = std::min(MostAtOnce, item.quantity);
    if (item.PairItem())
        return most;
    if (kind->IsActiveSkillItem() || kind->IsSupportSkillItem()) {
        // From certainty on, the count is cut in proportion: 4 items with a chance of 1.6 give
        // 2.5, rounded up to 3. Below 1 more items still help.
        const float chance = SkillChance(card, item, count);
        return chance >= 1 ? std::min(most, static_cast<int>(std::ceil(static_cast<float>(count) / chance)))
                           : most;
    }
    const int missing = ExpToLastLevel(card);
    // The first test also keeps zero out of the division. With 250 missing and 100 each, a count
    // of 2 leaves the limit at `most`, while 3 gives (250 + 99) / 100 = 3. With nothing missing
    // the limit is 0.
    if (kind->exp <= 0 || kind->exp * count < missing)
        return most;
    return std::min(most, (missing + kind->exp - 1) / kind->exp);
}

// Whatever is not an active skill item is reckoned as a support skill item, so callers check the
// kind first. The result is not capped at 1, and CountLimit relies on that.
float SkillChance(const CardData& card, const EnhancementItemData& item, int count) {
    if (item.MasterData()->IsActiveSkillItem())
        return LogicUtil::CalcEnchancementSkillLevelUpChance(item, card.active_skill_id,
                                                             card.active_skill_level, count);
    return LogicUtil::CalcEnchancementSupportSkillLevelUpChance(item, card.support_skill_level, count);
}

float BarValue(const CardData& card) {
    const auto row = LogicUtil::GetExpFromLevel(card.MasterData()->level_category, card.level);
    // The whole part is the level and the rest the progress within it: level 12 at 0.4 gives 12.4.
    // The cap limits the progress to FullBar.
    return static_cast<float>(card.level) + std::min(LogicUtil::GetLevelUpProgress(*row, card.exp), FullBar);
}

}  // namespace N7::Card::Enhancement::Rules
