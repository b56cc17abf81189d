#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// The gain that a time-limited item raises.
enum class BuffKind : int32_t { None, GameCoinPoint = 10, UserExp = 20, CardExp = 30, ExchangePoint = 40 };
ENUM_NAMES(BuffKind, None, GameCoinPoint, UserExp, CardExp, ExchangePoint)

// What `stamina` of a stamina item means: points, or percent of the player's maximum.
enum class StaminaItemType : int32_t { Normal = 1, Percent = 2 };

// The ids of the two kinds of tickets.
enum class AutoClearTicketKind : int32_t { Normal = 1, Premium = 2 };

// Food for cards. Some of it is for one character, or for a pair of them; some raises skills.
struct MasterEnhancementItemData : MasterItemData {
    int32_t exp = 0, disposal_price = 0, active_skill_level_potential = 0;
    double cost_coefficient = 0;
    std::optional<std::string> description;
    int32_t rarity = 0;
    int64_t available_character_id_1 = 0, available_character_id_2 = 0;
    int32_t priority = 0, support_skill_level_category = 0, support_skill_level_potential = 0;

    bool IsActiveSkillItem() const { return active_skill_level_potential > 0; }
    bool IsSupportSkillItem() const { return support_skill_level_potential > 0; }
    // Place in the list of item frames.
    int GetFrameIndex() const;

    MEMBERS(MasterEnhancementItemData, MasterItemData, exp, disposal_price, active_skill_level_potential,
            cost_coefficient, description, rarity, available_character_id_1, available_character_id_2,
            priority, support_skill_level_category, support_skill_level_potential)
};

struct MasterEvolutionItemData : MasterItemData {
    std::optional<std::string> type_name, category, description;
    int32_t quantity_limit = 0;

    MEMBERS(MasterEvolutionItemData, MasterItemData, type_name, category, description, quantity_limit)
};

struct MasterStaminaItemData : MasterItemData {
    int32_t stamina = 0, add_type = 0;
    std::optional<std::string> description;
    int32_t multi_use = 0, priority = 0;

    // What one item gives back to a player with this maximum.
    int32_t Recovery(int32_t maxStamina) const;

    MEMBERS(MasterStaminaItemData, MasterItemData, stamina, add_type, description, multi_use, priority)
};

struct MasterInstantStaminaItemData : MasterItemData {
    int32_t stamina = 0;

    MEMBERS(MasterInstantStaminaItemData, MasterItemData, stamina)
};

struct MasterBuffItemData : MasterItemData {
    BuffKind kind{};
    float rate = 0;

    MEMBERS(MasterBuffItemData, MasterItemData, kind, rate)
};

struct MasterAutoClearTicketData : MasterItemData {
    std::optional<std::string> description;

    MEMBERS(MasterAutoClearTicketData, MasterItemData, description)
};

struct MasterPackageItemData : MasterItemData {
    MEMBERS(MasterPackageItemData, MasterItemData)
};

struct MasterRecordTitleData : MasterItemData {
    int64_t rarity = 0;
    std::optional<std::string> description;
    int64_t board_image_id = 0, text_image_id = 0;

    MEMBERS(MasterRecordTitleData, MasterItemData, rarity, description, board_image_id, text_image_id)
};

// `quantity` of the thing `content_id`, with the words that go with it.
struct MasterGiftData : BaseMasterData {
    int64_t content_id = 0;
    std::optional<std::string> content_type;
    int64_t quantity = 0;
    std::optional<std::string> title, message;

    MEMBERS(MasterGiftData, BaseMasterData, content_id, content_type, quantity, title, message)
};

// A currency of an event: `content_id` 41, 42 and 43 are its first, second and third balance.
struct MasterEventItemData : MasterItemData {
    int32_t special_chapter_id = 0, exchange_booth_id = 0, content_id = 0, rarity = 0;

    // The chapter whose pictures the item uses.
    int32_t ChapterId() const;

    MEMBERS(MasterEventItemData, MasterItemData, special_chapter_id, exchange_booth_id, content_id, rarity)
};

struct MasterBingoOpenItemData : MasterItemData {
    MEMBERS(MasterBingoOpenItemData, MasterItemData)
};

// A dish of the enhancement scene.
struct MasterNoodleData : BaseMasterData {
    std::optional<std::string> name;
    int32_t exp_coefficient = 0;
    int64_t image_id = 0;

    MEMBERS(MasterNoodleData, BaseMasterData, name, exp_coefficient, image_id)
};

// What a character cooks: usually `noodle_id`, sometimes the special dish.
struct MasterNoodleCookingData : BaseMasterData {
    int64_t enhancement_item_id = 0, character_id = 0, noodle_id = 0, special_noodle_id = 0;
    int32_t special_hit_percent = 0;

    MEMBERS(MasterNoodleCookingData, BaseMasterData, enhancement_item_id, character_id, noodle_id,
            special_noodle_id, special_hit_percent)
};

// No table holds these two kinds.
struct MasterMiscItemData : MasterItemData {
    std::optional<std::string> description;
};
struct MasterRoomItemData : MasterItemData {
    std::optional<std::string> description;
};

}  // namespace N7::Data
