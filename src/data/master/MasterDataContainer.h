/*
 * Holds the rows of each master table in a typed member and offers them through the untyped base
 * MasterRows, by member name or by item kind. Rows come in either from the databases named by
 * TableSources or from one enciphered message read by Deserialize. The RECORD list ties both ways
 * together: it supplies the names that Tables and Table work with. A new table therefore needs a
 * member and an entry in that list, and a TableSource if a database stores it.
 */
#pragma once

#include <string_view>

#include "data/master/AdventureTables.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/CardTables.h"
#include "data/master/CartoonTables.h"
#include "data/master/ClubTables.h"
#include "data/master/EventTables.h"
#include "data/master/GachaTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterTable.h"
#include "data/master/QuestTables.h"
#include "data/master/SkillTables.h"
#include "gk/Bytes.h"

namespace N7::Data {

// All master tables. Screens ask MasterDataStore instead of including this.
struct MasterDataContainer {
    // Declared here and defined in the source file, so that including this header does not make
    // each user build and destroy all the tables in its own code.
    MasterDataContainer();  // the one place that compiles all member lists
    ~MasterDataContainer();

    // The member names below are also lookup keys. Renaming one means changing its entry in
    // RECORD, its row in TableSources and each text passed to Table.
    MasterTable<MasterCardData> cards;
    MasterTable<MasterCardLevelData> cardLevels;
    // The spelling is part of the key: Table("evolutinRecipes") finds it, and a corrected spelling
    // would not.
    MasterTable<MasterEvolutionRecipe> evolutinRecipes;
    MasterTable<MasterCharacterData> characters;
    MasterTable<MasterFamiliarityLevelsData> familiarityLevels;
    MasterTable<MasterAccessoryData> accessories;
    MasterTable<MasterAccessoryLevelData> accessoryLevels;
    MasterTable<MasterBuffItemData> buffItems;
    MasterTable<MasterEnhancementItemData> enhancementItems;
    MasterTable<MasterEvolutionItemData> evolutionItems;
    MasterTable<MasterStaminaItemData> staminaItems;
    MasterTable<MasterInstantStaminaItemData> instantStaminaItems;
    MasterTable<MasterAutoClearTicketData> autoClearTickets;
    MasterTable<MasterPackageItemData> packageItems;
    // Gifts are plain records and not items, so TableOf has no kind that leads here.
    MasterTable<MasterGiftData> giftData;
    MasterTable<MasterActiveSkillData> activeSkills;
    MasterTable<MasterPassiveSkillData> passiveSkills;
    MasterTable<MasterSkillPartData> skillParts;
    // The record type and the database table say "zoon", while the key is "zoneSkills".
    MasterTable<MasterZoonSkillData> zoneSkills;
    MasterTable<MasterAreaSkillData> areaSkills;
    // Levels are kept apart from the skills themselves, and the key ends in "SkillsLevel", unlike
    // "cardLevels".
    MasterTable<MasterActiveSkillLevelData> activeSkillsLevel;
    MasterTable<MasterSupportSkillLevelData> supportSkillsLevel;
    MasterTable<MasterStageData> stages;
    MasterTable<MasterEpisodeData> episodes;
    // What must be met before a stage opens. Chapters and episodes have separate tables with
    // record types of their own.
    MasterTable<QuestReleaseMasterData> stageRelaseConditions;
    MasterTable<ChapterRelaseCondition> chapterReleaseConditions;
    MasterTable<EpisodeReleaseMasterData> episodeReleaseConditions;
    MasterTable<MasterChapterData> chapters;
    MasterTable<EpisodeDifficulties> episodeDifficulties;
    MasterTable<MasterStageBattleData> stageBattles;
    // The event counterpart of `stageBattles`. It is filled from the event database and has its
    // own record type, so the two are not interchangeable.
    MasterTable<MasterEventStageBattleData> stageBattlesEvent;
    // Event tables mirror those of the main story and carry the prefix `event_`, which keeps the
    // keys of both sets distinct.
    MasterTable<MasterEventStageData> event_stages;
    MasterTable<MasterEventEpisodeData> event_episodes;
    MasterTable<MasterBattleLimitEntries> battleLimitEntries;
    MasterTable<EventQuestReleaseMasterData> event_stageRelaseConditions;
    MasterTable<EventEpisodeReleaseMasterData> event_episodeReleaseConditions;
    MasterTable<MasterEventChapterData> event_chapters;
    MasterTable<EventEpisodeDifficulties> event_episodeDifficulties;
    MasterTable<Event::RewardData> stack_point_event_rewards;
    MasterTable<MasterNoodleData> noodles;
    MasterTable<MasterNoodleCookingData> noodleCookings;
    MasterTable<MasterBraveSystemSkillData> braveSystemSkills;
    MasterTable<MasterBraveSystemRecipeData> braveSystemResipes;
    MasterTable<MasterBraveSystemComponentData> braveSystemComponents;
    MasterTable<MasterBraveSystemComponentEffectData> braveSystemComponentEffects;
    MasterTable<Gacha::MasterGachaTicketData> gachaTickets;
    MasterTable<Gacha::MasterGachas> gachas;
    MasterTable<MasterAdventureData> adventures;
    MasterTable<MasterBundleAdventureData> bundleAdventures;
    MasterTable<MasterUserLevelData> userLevels;
    MasterTable<MasterClubActivityData> clubActivities;
    MasterTable<MasterClubWorkingOrderData> clubWorkingOrders;
    MasterTable<MasterClubWorkingOrderRewardBoxData> clubWorkingOrderRewardBoxes;
    MasterTable<MasterCartoonChapterData> cartoonChapters;
    // Comes from the items database, while the bingo sheets and squares come from the cartoon
    // database.
    MasterTable<MasterBingoOpenItemData> bingoOpenItems;
    MasterTable<MasterBingoSheetData> bingoSheets;
    MasterTable<MasterBingoSquareData> bingoSquares;
    MasterTable<MasterCartoonStoryData> cartoonStories;
    MasterTable<MasterCartoonFrameData> cartoonFrames;
    // Currencies of events. They are stored with the event chapters, yet TableOf serves them like
    // other items.
    MasterTable<MasterEventItemData> eventItems;
    MasterTable<MasterSpecialAttackCardsData> specialAttackCards;
    MasterTable<MasterSpecialAttackCharactersData> specialAttackCharacters;
    MasterTable<MasterRecordTitleData> recordTitleItems;

    struct Named {
        // A view, not a copy: the text belongs to whoever supplied the name.
        std::string_view name;
        // Not owned. It points at a member of the container that made the list, so it must not be
        // used after that container is gone.
        MasterRows* rows;
    };
    // By the names of the members, in their order.
    std::vector<Named> Tables();
    // Throws std::out_of_range when no member has this name. The reference allows changes, which
    // is how rows can be filled in by name.
    MasterRows& Table(std::string_view name);
    // That of the items of a kind. None for balances and for what has no rows.
    const MasterRows* TableOf(ItemCategory kind) const;

    // Sets the resolvers of the messages below. Reading does so by itself; writing throws before it.
    static void InitializeMessagePack();
    // All tables as one packed and enciphered message. Reading throws when anything in it is damaged.
    static gk::Bytes Serialize(MasterDataContainer& master);
    // The result is a new container that shares nothing with one already in use, so a failed read
    // leaves the old data as it was.
    static std::shared_ptr<MasterDataContainer> Deserialize(gk::ByteView encryptedBinary);

    // Follows the order of the declarations above. Tables returns its entries in this order, and a
    // member left out would be invisible to it and to Table.
    RECORD(MasterDataContainer, cards, cardLevels, evolutinRecipes, characters, familiarityLevels,
           accessories, accessoryLevels, buffItems, enhancementItems, evolutionItems, staminaItems,
           instantStaminaItems, autoClearTickets, packageItems, giftData, activeSkills, passiveSkills,
           skillParts, zoneSkills, areaSkills, activeSkillsLevel, supportSkillsLevel, stages, episodes,
           stageRelaseConditions, chapterReleaseConditions, episodeReleaseConditions, chapters,
           episodeDifficulties, stageBattles, stageBattlesEvent, event_stages, event_episodes,
           battleLimitEntries, event_stageRelaseConditions, event_episodeReleaseConditions, event_chapters,
           event_episodeDifficulties, stack_point_event_rewards, noodles, noodleCookings, braveSystemSkills,
           braveSystemResipes, braveSystemComponents, braveSystemComponentEffects, gachaTickets, gachas,
           adventures, bundleAdventures, userLevels, clubActivities, clubWorkingOrders,
           clubWorkingOrderRewardBoxes, cartoonChapters, bingoOpenItems, bingoSheets, bingoSquares,
           cartoonStories, cartoonFrames, eventItems, specialAttackCards, specialAttackCharacters,
           recordTitleItems)
};

// Where a table is stored: the database file, the table's name in it, and the container's name for it.
struct TableSource {
    // Several sources may share one file, so this alone does not identify a table; file and table
    // together do.
    std::string_view file;
    std::string_view table;
    // The key for MasterDataContainer::Table, often different from `table`: "gifts" is kept as
    // "giftData".
    std::string_view name;
};
// In the order in which the tables are loaded.
const std::vector<TableSource>& TableSources();

}  // namespace N7::Data
