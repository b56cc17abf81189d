#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// A lesson that the player can deepen level by level.
struct MasterBraveSystemComponentData : MasterItemData {
    int32_t kind = 0;
    int32_t max_level = 0;
    int32_t skill_category = 0;
    std::optional<std::string> description;

    // Empty for a level without an effect.
    std::string GetDescription(int level) const;

    MEMBERS(MasterBraveSystemComponentData, MasterItemData, kind, max_level, skill_category, description)
};

struct MasterBraveSystemComponentEffectData : BaseMasterData {
    std::optional<std::string> effect;
    int32_t level = 0;
    int64_t brave_system_component_id = 0;

    MEMBERS(MasterBraveSystemComponentEffectData, BaseMasterData, effect, level, brave_system_component_id)
};

struct MasterBraveSystemRecipeData : RecipeMasterData {
    MEMBERS(MasterBraveSystemRecipeData, RecipeMasterData)
};

// Which recipe leads on from a level.
struct MasterBraveSystemSkillData : BaseMasterData {
    int64_t category = 0;
    int32_t level = 0;
    int64_t brave_system_component_recipe_id = 0;

    MEMBERS(MasterBraveSystemSkillData, BaseMasterData, category, level, brave_system_component_recipe_id)
};

// What the player has at a level; `max_exp` completes it.
struct MasterUserLevelData : BaseMasterData {
    int32_t level = 0, max_stamina = 0, max_fellow = 0;
    int64_t max_exp = 0;
    int32_t enhancement_item_capacity = 0;

    MEMBERS(MasterUserLevelData, BaseMasterData, level, max_stamina, max_fellow, max_exp,
            enhancement_item_capacity)
};

}  // namespace N7::Data
