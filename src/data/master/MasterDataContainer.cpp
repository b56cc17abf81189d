#include "data/master/MasterDataContainer.h"

namespace N7::Data {
namespace {

// Takes the place of the usual collector of members.
struct TableList {
    MasterDataContainer& container;
    std::vector<MasterDataContainer::Named>& tables;

    template <class T>
    void Add(std::string_view name, MasterTable<T> MasterDataContainer::*table, int) {
        tables.push_back({name, &(container.*table)});
    }
};

}  // namespace

MasterDataContainer::MasterDataContainer() = default;
MasterDataContainer::~MasterDataContainer() = default;

std::vector<MasterDataContainer::Named> MasterDataContainer::Tables() {
    std::vector<Named> tables;
    TableList list{*this, tables};
    ListMembers(list);
    return tables;
}

MasterRows& MasterDataContainer::Table(std::string_view name) {
    for (const Named& table : Tables())
        if (table.name == name)
            return *table.rows;
    throw std::out_of_range("no master table " + std::string(name));
}

const std::vector<TableSource>& TableSources() {
    static const std::vector<TableSource> sources = {
        {"cards.db", "cards", "cards"},
        {"cards.db", "card_levels", "cardLevels"},
        {"cards.db", "evolution_recipes", "evolutinRecipes"},
        {"cards.db", "special_attack_cards", "specialAttackCards"},
        {"characters.db", "characters", "characters"},
        {"characters.db", "familiarity_levels", "familiarityLevels"},
        {"accessories.db", "accessories", "accessories"},
        {"accessories.db", "accessory_levels", "accessoryLevels"},
        {"items.db", "time_limited_buffs", "buffItems"},
        {"items.db", "enhancement_items", "enhancementItems"},
        {"items.db", "evolution_items", "evolutionItems"},
        {"items.db", "stamina_items", "staminaItems"},
        {"items.db", "instant_stamina_items", "instantStaminaItems"},
        {"items.db", "auto_clear_tickets", "autoClearTickets"},
        {"items.db", "package_items", "packageItems"},
        {"items.db", "gifts", "giftData"},
        {"items.db", "bingo_open_items", "bingoOpenItems"},
        {"items.db", "title_items", "recordTitleItems"},
        {"skills.db", "active_skill", "activeSkills"},
        {"skills.db", "passive_skill", "passiveSkills"},
        {"skills.db", "skill_part", "skillParts"},
        {"skills.db", "zoon_skill", "zoneSkills"},
        {"skills.db", "area_skill", "areaSkills"},
        {"skills.db", "active_skill_levels", "activeSkillsLevel"},
        {"skills.db", "support_skill_levels", "supportSkillsLevel"},
        {"quests.db", "stages", "stages"},
        {"quests.db", "episodes", "episodes"},
        {"quests.db", "stage_release_conditions", "stageRelaseConditions"},
        {"quests.db", "chapter_release_conditions", "chapterReleaseConditions"},
        {"quests.db", "episode_release_conditions", "episodeReleaseConditions"},
        {"quests.db", "chapters", "chapters"},
        {"quests.db", "episode_difficulties", "episodeDifficulties"},
        {"quests.db", "stage_battles", "stageBattles"},
        {"quests.db", "battle_limit_entries", "battleLimitEntries"},
        {"enhancement.db", "noodles", "noodles"},
        {"enhancement.db", "noodle_cookings", "noodleCookings"},
        {"brave_system.db", "brave_system_component_skills", "braveSystemSkills"},
        {"brave_system.db", "brave_system_component_recipes", "braveSystemResipes"},
        {"brave_system.db", "brave_system_components", "braveSystemComponents"},
        {"brave_system.db", "brave_system_component_effects", "braveSystemComponentEffects"},
        {"gachas.db", "gacha_tickets", "gachaTickets"},
        {"gachas.db", "gachas", "gachas"},
        {"adventure_books.db", "adventure_books", "adventures"},
        {"adventure_books.db", "bundle_adventure_books", "bundleAdventures"},
        {"user_levels.db", "user_levels", "userLevels"},
        {"event_stories.db", "special_stages", "event_stages"},
        {"event_stories.db", "special_episodes", "event_episodes"},
        {"event_stories.db", "special_stage_conditions", "event_stageRelaseConditions"},
        {"event_stories.db", "special_episode_conditions", "event_episodeReleaseConditions"},
        {"event_stories.db", "special_chapters", "event_chapters"},
        {"event_stories.db", "special_episode_difficulties", "event_episodeDifficulties"},
        {"event_stories.db", "special_stage_battles", "stageBattlesEvent"},
        {"event_stories.db", "event_items", "eventItems"},
        {"event_stories.db", "special_attack_characters", "specialAttackCharacters"},
        {"stack_point_event.db", "stack_point_event_rewards", "stack_point_event_rewards"},
        {"club_workings.db", "club_orders", "clubWorkingOrders"},
        {"club_workings.db", "club_order_reward_boxes", "clubWorkingOrderRewardBoxes"},
        {"cartoons.db", "cartoon_chapters", "cartoonChapters"},
        {"cartoons.db", "cartoon_stories", "cartoonStories"},
        {"cartoons.db", "cartoon_frames", "cartoonFrames"},
        {"cartoons.db", "bingo_sheets", "bingoSheets"},
        {"cartoons.db", "bingo_squares", "bingoSquares"},
    };
    return sources;
}

}  // namespace N7::Data
