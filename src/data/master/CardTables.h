#pragma once

#include <array>

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// A card: whose it is, what it can become, how strong it gets. The last digit of its id is its evolution
// index.
struct MasterCardData : BaseMasterData {
    int64_t image_id = 0, base_card_id = 0, character_id = 0;
    std::optional<std::string> name, nickname;
    int64_t leader_skill_id = 0, active_skill_id = 0, support_skill_id = 0;
    int32_t attack_type = 0, level_category = 0, growth_kind = 0;
    int32_t min_level = 0, max_level = 0;
    int32_t element = 0, cost = 0, support_point = 0, rarity = 0;
    int32_t min_hit_point = 0, max_hit_point = 0;
    int32_t min_attack = 0, max_attack = 0;
    int32_t min_evasion = 0, max_evasion = 0;
    int32_t min_critical = 0, max_critical = 0;
    int32_t min_agility = 0, max_agility = 0;
    int32_t min_dexterity = 0, max_dexterity = 0;
    int32_t min_weight = 0, max_weight = 0;
    int64_t evolution_recipe_id = 0, evolution_card_id = 0;
    int32_t evolution_level = 0;
    int64_t evolution_reward_accessory_1_id = 0, evolution_reward_accessory_2_id = 0,
            evolution_reward_accessory_3_id = 0, evolution_reward_accessory_4_id = 0,
            evolution_reward_accessory_5_id = 0;
    int32_t evolution_reward_brave_coin = 0;
    int64_t limit_break_reward_accessory_id = 0;
    std::optional<std::string> limit_break_reward_text;
    float potential_hit_point_argument = 0, potential_attack_argument = 0;
    int32_t level_max_hit_point_bonus = 0, level_max_attack_bonus = 0;
    std::optional<std::string> get_voice;
    std::optional<std::string> home_voice_01, home_voice_02, home_voice_03;
    std::optional<std::string> active_skill_voice_id, active_skill_voice_id1;
    int32_t extra_image_potential = 0;
    int64_t potential_gift_id = 0;
    std::optional<std::string> potential_gift_text;
    int32_t potential_gift_border = 0, scaling = 0;
    std::optional<std::string> description;

    // Voice cues for the home screen; there may be none.
    std::vector<std::string> GetHomeVoice() const;
    // Places in the lists of rarity and element pictures.
    int IndexRarity() const;
    int IndexElement() const;
    std::string GetAttackName() const;
    // The highest evolution index of the card's rarity.
    int EvolutionMaxIndex(bool includeLimitBreak) const;
    int64_t GetMaxEvolutionCardId() const;
    int64_t GetLimitbreakCardId() const;
    // What reaching this card's evolution level, or the one at `index`, grants; -1 for nothing.
    int64_t GetEvolutionRewardAccessoryId() const;
    int64_t GetEvolutionRewardAccessoryId(int index) const;
    // The epithet, if there is one, and the character's name.
    std::string GetDetailName(bool isNewLine) const;

    MEMBERS(MasterCardData, BaseMasterData, image_id, base_card_id, character_id, name, nickname,
            leader_skill_id, active_skill_id, support_skill_id, attack_type, level_category, growth_kind,
            min_level, max_level, element, cost, support_point, rarity, min_hit_point, max_hit_point,
            min_attack, max_attack, min_evasion, max_evasion, min_critical, max_critical, min_agility,
            max_agility, min_dexterity, max_dexterity, min_weight, max_weight, evolution_recipe_id,
            evolution_card_id, evolution_level, evolution_reward_accessory_1_id,
            evolution_reward_accessory_2_id, evolution_reward_accessory_3_id, evolution_reward_accessory_4_id,
            evolution_reward_accessory_5_id, evolution_reward_brave_coin, limit_break_reward_accessory_id,
            limit_break_reward_text, potential_hit_point_argument, potential_attack_argument,
            level_max_hit_point_bonus, level_max_attack_bonus, get_voice, home_voice_01, home_voice_02,
            home_voice_03, active_skill_voice_id, active_skill_voice_id1, extra_image_potential,
            potential_gift_id, potential_gift_text, potential_gift_border, scaling, noColumn(description))
};

// The experience at which a level is complete, for each growth curve.
struct MasterCardLevelData : BaseMasterData {
    int32_t level_category = 0, level = 0, max_exp = 0;

    MEMBERS(MasterCardLevelData, BaseMasterData, level_category, level, max_exp)
};

struct MasterEvolutionRecipe : RecipeMasterData {
    MEMBERS(MasterEvolutionRecipe, RecipeMasterData)
};

struct MasterCharacterData : BaseMasterData {
    std::optional<std::string> name, cv_name, self_voice_id, morning_voice_id, daytime_voice_id,
        night_voice_id, sleep_voice_id, a_word_voice_id;

    // By the clock of the device: morning from 4, daytime from 10, night from 16, sleep from 22.
    const std::optional<std::string>& GetGreetingVoiceId() const;
    // The first call settles the list, with the greeting of that moment.
    const std::vector<std::string>& GetHomeVoice(bool idEvolved) const;

    MEMBERS(MasterCharacterData, BaseMasterData, name, cv_name, self_voice_id, morning_voice_id,
            daytime_voice_id, night_voice_id, sleep_voice_id, a_word_voice_id)

private:
    mutable std::optional<std::vector<std::string>> home_voice;
};

// What a pair of characters gains by knowing each other: `max_exp` completes the level.
struct MasterFamiliarityLevelsData : BaseMasterData {
    int32_t level = 0;
    int64_t max_exp = 0;
    int32_t support_point_bonus = 0;
    double hit_point_coefficient = 0, attack_coefficient = 0;

    MEMBERS(MasterFamiliarityLevelsData, BaseMasterData, level, max_exp, support_point_bonus,
            hit_point_coefficient, attack_coefficient)
};

struct MasterAccessoryData : BaseMasterData {
    std::optional<std::string> name;
    AccessoryRarity rarity{};
    Element element{};
    int32_t max_level = 0;
    int32_t min_cost = 0, max_cost = 0;
    int32_t min_hit_point = 0, max_hit_point = 0;
    int32_t min_attack = 0, max_attack = 0;
    int32_t skill_id = 0;
    int64_t unique_id = 0;

    int IndexRarity() const;
    int IndexElement() const;

    MEMBERS(MasterAccessoryData, BaseMasterData, name, rarity, element, max_level, min_cost, max_cost,
            min_hit_point, max_hit_point, min_attack, max_attack, skill_id, unique_id)
};

// How many copies an accessory of a rarity needs to reach a level.
struct MasterAccessoryLevelData : BaseMasterData {
    int32_t rarity = 0, level = 0, need_amount = 0, money = 0;

    MEMBERS(MasterAccessoryLevelData, BaseMasterData, rarity, level, need_amount, money)
};

}  // namespace N7::Data

namespace N7::Familiarity {

// What a pair of characters says to each other at six stages of knowing each other.
struct MasterFamiliaritySerifData {
    int64_t mainCharaId = 0, pairCharaId = 0;
    std::string familiarity_serif1, familiarity_serif2, familiarity_serif3, familiarity_serif4,
        familiarity_serif5, familiarity_serif6;

    std::array<std::string, 6> familiarity_serifs() const {
        return {familiarity_serif1, familiarity_serif2, familiarity_serif3,
                familiarity_serif4, familiarity_serif5, familiarity_serif6};
    }
};

}  // namespace N7::Familiarity
