/*
 * Gives access to the container's tables by member name and by item kind, and lists where each
 * stored table comes from. The member list of the container is walked to pair names with rows, and
 * lookup by name searches those pairs. The source list uses the same names, so it links a database
 * table to the member that receives its rows. Pointers and references handed out here lead into
 * the container itself and are good only while it lives.
 */
#include "data/master/MasterDataContainer.h"

#include "data/master/DatabasePath.h"

namespace N7::Data {
namespace {

// Takes the place of the usual collector of members.
struct TableList {
    // Both members are references, so Add writes straight into the caller's vector and takes
    // addresses inside the caller's container. The list must not outlive either of them.
    MasterDataContainer& container;
    std::vector<MasterDataContainer::Named>& tables;

    // The row type differs from table to table, so this is a template. ListMembers passes a name
    // and a pointer to member for each listed table, and the last argument is not needed here.
    template <class T>
    void Add(std::string_view name, MasterTable<T> MasterDataContainer::*table, int) {
        // The pointer to member is applied to this container, and the address is kept as the
        // common base MasterRows. That lets tables of different row types stand in one vector.
        tables.push_back({name, &(container.*table)});
    }
};

}  // namespace

MasterDataContainer::MasterDataContainer() = default;
MasterDataContainer::~MasterDataContainer() = default;

// Builds a new vector on each call, but the rows in it are the container's own: a change made
// through `rows` changes the table. Keep the result when several lookups follow one another.
std::vector<MasterDataContainer::Named> MasterDataContainer::Tables() {
    std::vector<Named> tables;
    TableList list{*this, tables};
    ListMembers(list);
    return tables;
}

// Compares whole names, with upper and lower case distinct, and returns the first match. It
// expects the member's name and not the one in the database: "cardLevels" is found, "card_levels"
// throws.
MasterRows& MasterDataContainer::Table(std::string_view name) {
    for (const Named& table : Tables())
        if (table.name == name)
            return *table.rows;
    // The view is copied into a string because the message is joined with +, and the exception
    // must own its text after `name` is gone.
    throw std::out_of_range("no master table " + std::string(name));
}

// Unlike Table, this answers an unsuitable argument with null instead of throwing, so callers must
// test the result. A new kind of item with rows needs a case here, or it ends in the default
// branch.
const MasterRows* MasterDataContainer::TableOf(ItemCategory kind) const {
    switch (kind) {
        case ItemCategory::Card:
            return &cards;
        case ItemCategory::Accessory:
            return &accessories;
        case ItemCategory::EnhancementItem:
            return &enhancementItems;
        case ItemCategory::EvolutionItem:
            return &evolutionItems;
        case ItemCategory::StaminaItem:
            return &staminaItems;
        // The tickets a player can own, not the `gachas` table that is stored in the same database
        // file.
        case ItemCategory::GachaTicket:
            return &gachaTickets;
        case ItemCategory::AdventureBook:
            return &adventures;
        case ItemCategory::BundleAdventureBook:
            return &bundleAdventures;
        // The item is the component. Its skills, recipes and effects have tables of their own,
        // which are not reached through an item kind.
        case ItemCategory::BraveSystem:
            return &braveSystemComponents;
        case ItemCategory::ClubWoirkingOrder:
            return &clubWorkingOrders;
        case ItemCategory::AutoClearTicket:
            return &autoClearTickets;
        case ItemCategory::BuffItem:
            return &buffItems;
        // Time-limited buffs. Their database table has another name, "time_limited_buffs", which
        // matters only to TableSources.
        case ItemCategory::InstantStaminaItem:
            return &instantStaminaItems;
        case ItemCategory::PackageItem:
            return &packageItems;
        case ItemCategory::BingoOpenItem:
            return &bingoOpenItems;
        case ItemCategory::EventItem:
            return &eventItems;
        case ItemCategory::RecordTitle:
            return &recordTitleItems;
        default:
            return nullptr;
    }
}

// The third text of a row must match a member of the container letter for letter, odd spellings
// included, because Table throws for any other name. For example, "evolution_recipes" in the cards
// database belongs to "evolutinRecipes". Rows of one database file stand next to each other.
const std::vector<TableSource>& TableSources() {
    using Path = DatabasePathConstants;
    // Built on the first call and then shared, so the returned reference stays good for the rest
    // of the program. The rows hold views and not copies, so their texts must last as long:
    // literals do.
    static const std::vector<TableSource> sources = {
        {Path::CardsDBPath, "cards", "cards"},
        {Path::CardsDBPath, "card_levels", "cardLevels"},
        {Path::CardsDBPath, "evolution_recipes", "evolutinRecipes"},
        {Path::CardsDBPath, "special_attack_cards", "specialAttackCards"},
        {Path::CharactersDBPath, "characters", "characters"},
        {Path::CharactersDBPath, "familiarity_levels", "familiarityLevels"},
        {Path::AccessoriesDBPath, "accessories", "accessories"},
        {Path::AccessoriesDBPath, "accessory_levels", "accessoryLevels"},
        {Path::ItemsDBPath, "time_limited_buffs", "buffItems"},
        {Path::ItemsDBPath, "enhancement_items", "enhancementItems"},
        {Path::ItemsDBPath, "evolution_items", "evolutionItems"},
        {Path::ItemsDBPath, "stamina_items", "staminaItems"},
        {Path::ItemsDBPath, "instant_stamina_items", "instantStaminaItems"},
        {Path::ItemsDBPath, "auto_clear_tickets", "autoClearTickets"},
        {Path::ItemsDBPath, "package_items", "packageItems"},
        {Path::ItemsDBPath, "gifts", "giftData"},
        {Path::ItemsDBPath, "bingo_open_items", "bingoOpenItems"},
        {Path::ItemsDBPath, "title_items", "recordTitleItems"},
        {Path::SkillDBPath, "active_skill", "activeSkills"},
        {Path::SkillDBPath, "passive_skill", "passiveSkills"},
        {Path::SkillDBPath, "skill_part", "skillParts"},
        {Path::SkillDBPath, "zoon_skill", "zoneSkills"},
        {Path::SkillDBPath, "area_skill", "areaSkills"},
        {Path::SkillDBPath, "active_skill_levels", "activeSkillsLevel"},
        {Path::SkillDBPath, "support_skill_levels", "supportSkillsLevel"},
        {Path::StoryDBPath, "stages", "stages"},
        {Path::StoryDBPath, "episodes", "episodes"},
        {Path::StoryDBPath, "stage_release_conditions", "stageRelaseConditions"},
        {Path::StoryDBPath, "chapter_release_conditions", "chapterReleaseConditions"},
        {Path::StoryDBPath, "episode_release_conditions", "episodeReleaseConditions"},
        {Path::StoryDBPath, "chapters", "chapters"},
        {Path::StoryDBPath, "episode_difficulties", "episodeDifficulties"},
        {Path::StoryDBPath, "stage_battles", "stageBattles"},
        {Path::StoryDBPath, "battle_limit_entries", "battleLimitEntries"},
        {Path::EnhanceDBPath, "noodles", "noodles"},
        {Path::EnhanceDBPath, "noodle_cookings", "noodleCookings"},
        {Path::BraveSystemDBPath, "brave_system_component_skills", "braveSystemSkills"},
        {Path::BraveSystemDBPath, "brave_system_component_recipes", "braveSystemResipes"},
        {Path::BraveSystemDBPath, "brave_system_components", "braveSystemComponents"},
        {Path::BraveSystemDBPath, "brave_system_component_effects", "braveSystemComponentEffects"},
        {Path::GachaTicketDBPath, "gacha_tickets", "gachaTickets"},
        {Path::GachaTicketDBPath, "gachas", "gachas"},
        {Path::AdventureBooksDBPath, "adventure_books", "adventures"},
        {Path::AdventureBooksDBPath, "bundle_adventure_books", "bundleAdventures"},
        {Path::UserLevelDBPath, "user_levels", "userLevels"},
        {Path::StoryEventDBPath, "special_stages", "event_stages"},
        {Path::StoryEventDBPath, "special_episodes", "event_episodes"},
        {Path::StoryEventDBPath, "special_stage_conditions", "event_stageRelaseConditions"},
        {Path::StoryEventDBPath, "special_episode_conditions", "event_episodeReleaseConditions"},
        {Path::StoryEventDBPath, "special_chapters", "event_chapters"},
        {Path::StoryEventDBPath, "special_episode_difficulties", "event_episodeDifficulties"},
        {Path::StoryEventDBPath, "special_stage_battles", "stageBattlesEvent"},
        {Path::StoryEventDBPath, "event_items", "eventItems"},
        {Path::StoryEventDBPath, "special_attack_characters", "specialAttackCharacters"},
        {Path::StackPointEventDBPath, "stack_point_event_rewards", "stack_point_event_rewards"},
        {Path::ClubWorkingDBPath, "club_orders", "clubWorkingOrders"},
        {Path::ClubWorkingDBPath, "club_order_reward_boxes", "clubWorkingOrderRewardBoxes"},
        {Path::CartoonDBPath, "cartoon_chapters", "cartoonChapters"},
        {Path::CartoonDBPath, "cartoon_stories", "cartoonStories"},
        {Path::CartoonDBPath, "cartoon_frames", "cartoonFrames"},
        {Path::CartoonDBPath, "bingo_sheets", "bingoSheets"},
        {Path::CartoonDBPath, "bingo_squares", "bingoSquares"},
    };
    return sources;
}

}  // namespace N7::Data
