/*
 * Derives a card's stats, friendship bonus and evolution state from its master row and the
 * player's other data. The constructor settles the level first and then lets Setparams() fill in
 * stats and skills. ApplyFriendshipBonus() is a separate step that Setparams() does not run, and
 * its results go to fields of their own. The rest reads what these steps left behind, for display,
 * logs and the evolution check.
 */
#include "data/player/CardData.h"

#include <algorithm>

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "data/player/ItemData.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Log.h"

namespace N7::Data {

using Utils::LogicUtil;

namespace {

// How many of an evolution item the player has.
int Owned(int64_t masterId) {
    // Without an item list the answer is 0, as for an item the player lacks. The first entry with
    // this master id decides; quantities of several entries are not added up.
    if (const auto items = DataStore::EvolutionItemData())
        for (const auto& [id, item] : *items)
            if (item->master_id == masterId)
                return item->quantity;
    return 0;
}

}  // namespace

CardData::CardData(int64_t id, int64_t masterId, int lv) : id(id), master_id(masterId) {
    // Any negative `lv` asks for the lowest level of the card. The lookup works here because
    // `master_id` is already set by the initializer list.
    level = lv < 0 ? MasterData()->min_level : lv;
    Setparams();
}

Row<MasterCardData> CardData::MasterData() const {
    return MasterDataStore::GetCardData(master_id);
}

Row<MasterCharacterData> CardData::CharacterData() const {
    return MasterDataStore::GetCharacterCardData(MasterData()->character_id);
}

void CardData::Setparams() {
    const auto master = MasterData();
    // The minimum values of the master row hold only for a card at its lowest level without
    // potential; any other card has its stats calculated.
    if (level != master->min_level || potential != 0) {
        UpdateParams();
    } else {
        hit_point = master->min_hit_point;
        attack = master->min_attack;
        footing_point = master->min_weight;
        agility = master->min_agility;
        critical = master->min_critical;
    }
    leader_skill_id = master->leader_skill_id;
    active_skill_id = master->active_skill_id;
    support_skill_id = master->support_skill_id;
    // Skill levels start over at 1 on every call, so calling this on a card with trained skills
    // loses their levels.
    active_skill_level = support_skill_level = 1;
    evolution_level = master->evolution_level;
    cost = master->cost;
    support_point = master->support_point;
}

void CardData::UpdateParams() {
    LogicUtil::SetStats(*this, *MasterData());
}

CardData& CardData::ApplyFriendshipBonus(std::optional<int64_t> supportCardId) {
    // A default card supplies the neutral values. Resetting before the lookups means that each
    // early return below leaves the card without a bonus, not with that of an earlier partner.
    const CardData neutral;
    additional_hit_point = neutral.additional_hit_point;
    additional_attack = neutral.additional_attack;
    additional_support_point = bonus_hit_point = bonus_attack = FamiliarRank = 0;
    CurrentFamiliarityPercentage = 0;

    const auto partner = DataStore::GetCardData(supportCardId);
    if (!partner)
        return *this;
    // Familiarity belongs to the two characters, not to the two cards, so different cards of the
    // same characters share it.
    const auto familiar =
        DataStore::GetFamiliarData(MasterData()->character_id, partner->MasterData()->character_id);
    if (!familiar)
        return *this;

    const auto rank = MasterDataStore::GetFamiliarityLevelData(familiar->rank);
    if (!rank)
        return *this;  // a level that our tables lack
    additional_hit_point = rank->hit_point_coefficient;
    additional_attack = rank->attack_coefficient;
    additional_support_point = rank->support_point_bonus;
    // This part follows the assist level, while the coefficients above follow the familiarity
    // rank.
    std::tie(bonus_hit_point, bonus_attack) = LogicUtil::CalcAssistBonus(familiar->assist_level);
    FamiliarRank = rank->level;

    // The level below ends where this one begins; level 1 begins at 0.
    const int64_t lower =
        rank->level >= 2 ? MasterDataStore::GetFamiliarityLevelData(familiar->rank - 1)->max_exp : 0;
    // A fraction of the way through the current level: with 100 as the lower bound, a `max_exp` of
    // 300 and a familiarity of 150 it is 50 / 200 = 0.25. A level without any span counts as full,
    // which also avoids dividing by zero.
    CurrentFamiliarityPercentage =
        lower < rank->max_exp
            ? static_cast<double>(familiar->familiarity - lower) / static_cast<double>(rank->max_exp - lower)
            : 1;
    return *this;
}

bool CardData::IsAssist() const {
    return MasterData()->attack_type == static_cast<int>(Range::Assist);
}

EvolutionState CardData::GetEvolutionState() const {
    const auto master = MasterData();
    // A recipe id of 0 marks a card that does not evolve, so it is not looked up or logged as a
    // missing recipe.
    if (master->evolution_recipe_id == 0)
        return EvolutionState::Unavailable;
    const auto recipe =
        IfKnown([&] { return MasterDataStore::GetEvolutionRecipe(master->evolution_recipe_id); });
    // An id without a recipe is only logged; the next check then treats the card as one that
    // cannot evolve.
    if (!recipe)
        engine::LogInfo(
            Format("{0},id:{1},recipt:{2}", OrEmpty(master->name), master->id, master->evolution_recipe_id));
    if (!recipe || evolution_level > master->EvolutionMaxIndex(true))
        return EvolutionState::Unavailable;
    // `Available` also covers cards that have a recipe but are not ready: below the top level
    // here, or short of material in the next check.
    if (level < master->max_level)
        return EvolutionState::Available;

    // One short material is enough to hold the card back: 4 owned of 5 needed fails. An unused
    // slot with amount 0 passes, since 0 < 0 is false.
    if (Owned(recipe->resource_1_id) < recipe->resource_1_amount ||
        Owned(recipe->resource_2_id) < recipe->resource_2_amount ||
        Owned(recipe->resource_3_id) < recipe->resource_3_amount)
        return EvolutionState::Available;
    // Reached only at the top level with all three materials in hand.
    return EvolutionState::AvailableAttention;
}

std::string CardData::PotentialDisplayName() const {
    // Without potential the text is empty; with 2 it is " +2", the leading space letting it follow
    // a name directly.
    return potential < 1 ? "" : " +" + std::to_string(potential);
}

std::string CardData::AgilityDisplayName() const {
    return LogicUtil::ConvertAgilityRank(agility);
}

std::string CardData::WeightDisplayName() const {
    return LogicUtil::ConvertWeightRank(footing_point);
}

std::string CardData::CriticalDisplayName() const {
    return LogicUtil::ConvertCriticalRank(critical);
}

std::string CardData::ToString() const {
    return Format("id:{0},Lv:{1},Hp:{2},Atk:{3},Weight:{4},Spd:{5},Crt:{6},Exp:{7}, Sp:{8}", id, level,
                  hit_point, attack, footing_point, agility, critical, exp, support_point);
}

std::string CardData::ToStringN() const {
    std::string text = ToString();
    // Relies on ToString() putting commas only between its fields, so that each field gets a line
    // of its own.
    std::ranges::replace(text, ',', '\n');
    return text;
}

std::string CardData::ToStringEvoDebug() const {
    return Format("id:{0}, master_id:{1}, evolution_level:{2}, character_id:{3}", id, master_id,
                  evolution_level, MasterData()->character_id);
}

std::string CardData::GetParamInfo() const {
    std::string info = "Card Param : ";
    const auto line = [&](std::string_view label, int64_t value) {
        // The line break goes before each entry, so the text ends without one.
        info.append("\n").append(label).append(std::to_string(value));
    };
    line("id   ", id);
    line("master_id   ", master_id);
    line("level   ", level);
    line("exp   ", exp);
    line("evolution_level   ", evolution_level);
    line("potential   ", potential);
    line("hit_point   ", hit_point);
    line("attack   ", attack);
    line("weight   ", footing_point);
    line("agility   ", agility);
    line("critical   ", critical);
    line("support_point   ", support_point);
    line("cost   ", cost);
    line("leader_skill_id  ", leader_skill_id);
    line("active_skill_id   ", active_skill_id);
    line("active_skill_level  ", active_skill_level);
    line("support_skill_id  ", support_skill_id);
    line("support_skill_level  ", support_skill_level);
    return info;
}

}  // namespace N7::Data
