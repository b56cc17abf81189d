#pragma once

#include <source_location>

#include "data/master/BaseMasterData.h"

namespace N7::Gacha {
struct MasterGachas;
struct MasterGachaTicketData;
}  // namespace N7::Gacha
namespace N7::Event {
struct RewardData;
}
namespace N7::Familiarity {
struct MasterFamiliaritySerifData;
}

namespace N7::Data {

struct AbstractEpisodeDifficulties;
struct AbstractEpisodeReleaseMasterData;
struct AbstractMasterEpisodeData;
struct AbstractMasterStageData;
struct AbstractQuestReleaseMasterData;
struct ChapterRelaseCondition;
struct MasterAccessoryData;
struct MasterAccessoryLevelData;
struct MasterActiveSkillData;
struct MasterActiveSkillLevelData;
struct MasterAdventureData;
struct MasterAreaSkillData;
struct MasterAutoClearTicketData;
struct MasterBattleLimitEntries;
struct MasterBingoOpenItemData;
struct MasterBingoSheetData;
struct MasterBingoSquareData;
struct MasterBraveSystemComponentData;
struct MasterBraveSystemComponentEffectData;
struct MasterBraveSystemRecipeData;
struct MasterBraveSystemSkillData;
struct MasterBuffItemData;
struct MasterBundleAdventureData;
struct MasterCardData;
struct MasterCardLevelData;
struct MasterCartoonChapterData;
struct MasterCartoonFrameData;
struct MasterCartoonStoryData;
struct MasterChapterData;
struct MasterCharacterData;
struct MasterClubWorkingOrderData;
struct MasterClubWorkingOrderRewardBoxData;
struct MasterDataContainer;
struct MasterEnhancementItemData;
struct MasterEventItemData;
struct MasterEvolutionItemData;
struct MasterEvolutionRecipe;
struct MasterFamiliarityLevelsData;
struct MasterGiftData;
struct MasterInstantStaminaItemData;
struct MasterNoodleCookingData;
struct MasterNoodleData;
struct MasterPackageItemData;
struct MasterPassiveSkillData;
struct MasterRecordTitleData;
struct MasterRoomItemData;
struct MasterSkillPartData;
struct MasterSpecialAttackCardsData;
struct MasterSpecialAttackCharactersData;
struct MasterStageData;
struct MasterStaminaItemData;
struct MasterSupportSkillLevelData;
struct MasterUserLevelData;
struct MasterZoonSkillData;

// All reading of the game's fixed definitions: cards, skills, stages, items, levels. Include the header of a
// table to use its rows.
//
// Before the first load every lookup warns and gives nothing. A missing id gives nothing, too, except where
// the comment says that the lookup throws. Lists are in the order of the tables.
//
// Each thread has tables of its own: the local server's may be newer than the player's.
struct MasterDataStore {
    // Reads all tables from the downloaded databases; does nothing when they are loaded and `reload` is
    // false. When it throws, everything is as before. The log tells who asked.
    static void Init(bool reload, const std::source_location& caller = std::source_location::current());
    // For tests and tools.
    static void Install(std::shared_ptr<const MasterDataContainer> tables);

    // These throw std::invalid_argument when there is no such row.
    static Row<MasterCardData> GetCardData(int64_t id);
    static Row<MasterEvolutionRecipe> GetEvolutionRecipe(int64_t id);
    static Row<MasterCharacterData> GetCharacterCardData(int64_t id);
    static Row<MasterAccessoryData> GetAccessoryData(int64_t id);
    static Row<MasterEnhancementItemData> GetEnhancementItemData(int64_t id);
    static Row<MasterEvolutionItemData> GetEvolutionItemData(int64_t id);
    static Row<MasterGiftData> GetGiftData(int64_t id);
    static Row<MasterNoodleData> GetNoodleData(int64_t id);
    static Row<MasterRecordTitleData> GetRecordTitleData(int64_t id);
    static Row<MasterBuffItemData> GetBuffItemData(int64_t id);
    // Coins and points, by the numbers under which rewards name them.
    static Row<MasterItemData> GetItemData(int64_t id);

    // Whether there is no such row, or no such kind. Never before the first load.
    static bool Lacks(ItemCategory kind, int64_t id);
    static bool LacksCard(int64_t id);
    // As the row has it. Nothing when there is no row.
    static std::optional<std::string> NameOf(ItemCategory kind, int64_t id);

    // Whole tables, for rules that go over all their rows. Empty while none are installed.
    static Rows<MasterCardData> AllCards();
    static Rows<MasterAccessoryData> AllAccessories();
    // For searching such lists.
    template <class T>
    static bool CheckId(const Row<T>& obj, int64_t id) {
        return obj->id == id;
    }

    // These throw std::out_of_range when there is no such row.
    static Row<MasterClubWorkingOrderData> GetClubWorkingOrder(int64_t id);
    static Row<MasterClubWorkingOrderRewardBoxData> GetClubWorkingOrderRewardBox(int64_t id);
    static Row<MasterBattleLimitEntries> GetBattleLimitEntries(int64_t id);

    // Cards and characters
    static Row<MasterCardLevelData> GetCardLevelData(int64_t id);
    static Rows<MasterCardLevelData> GetCardLevelData();
    static Row<MasterFamiliarityLevelsData> GetFamiliarityLevelData(int level);
    static Row<MasterSpecialAttackCardsData> GetSpecialAttackCardsData(int64_t id);
    static Rows<MasterSpecialAttackCardsData> GetSpecialAttackCardsData();
    static Row<MasterSpecialAttackCharactersData> GetSpecialAttackCharactersData(int64_t id);
    static Rows<MasterSpecialAttackCharactersData> GetSpecialAttackCharactersData();
    static Row<MasterAccessoryLevelData> GetAccessoryLevelData(int64_t id);
    static Rows<MasterAccessoryLevelData> GetAccessoryLevelData();
    static Row<MasterUserLevelData> GetUserLevel(int64_t level);
    // The same lines for every pair.
    static Familiarity::MasterFamiliaritySerifData GetFamiliaritySerifData(int64_t mainCharaId,
                                                                           int64_t pairCharaId);

    // Skills
    static Row<MasterActiveSkillData> GetActiveSkillData(int64_t id);
    static Rows<MasterActiveSkillData> GetActiveSkillData();
    static Row<MasterPassiveSkillData> GetPassiveSkillData(int64_t id);
    static Rows<MasterPassiveSkillData> GetPassiveSkillData();
    static Row<MasterSkillPartData> GetSkillPartData(int64_t id);
    static Rows<MasterSkillPartData> GetSkillPartData();
    static Row<MasterZoonSkillData> GetZoneSkillData(int64_t id);
    static Rows<MasterZoonSkillData> GetZoneSkillData();
    static Row<MasterAreaSkillData> GetAreaSkillData(int64_t id);
    static Rows<MasterAreaSkillData> GetAreaSkillData();
    static Rows<MasterActiveSkillLevelData> GetActiveSkillLevelData();
    static Rows<MasterSupportSkillLevelData> GetSupportSkillLevelData();

    // Items
    static Rows<MasterEvolutionItemData> GetEvolutionItemData();
    static Row<MasterStaminaItemData> GetStaminaItemData(int64_t id);
    static Row<MasterInstantStaminaItemData> GetInstantStaminaItemData(int64_t id);
    static Row<MasterAutoClearTicketData> GetAutoClearTicketData(int64_t id);
    static Row<MasterPackageItemData> GetPackageItemData(int64_t id);
    static Row<MasterBingoOpenItemData> GetBingoOpenItemData(int64_t id);
    static Row<MasterEventItemData> GetEventItemData(int64_t id);
    static Rows<MasterEventItemData> GetEventItemData();
    static Rows<MasterNoodleCookingData> NoodleCookingData();
    // There are none: reports whoever asks.
    static Row<MasterRoomItemData> GetRoomItemData(int64_t id);

    // Quests. With `isEvent` the event tree is searched first and the normal one after it, unless the comment
    // says otherwise.
    static Row<MasterChapterData> GetChapterData(int64_t id, bool isEvent);
    // Events: those of the highest priority first, then by id.
    static Rows<MasterChapterData> GetAllChapterData(bool isEvent);
    // Event chapters have none.
    static Row<ChapterRelaseCondition> GetChapterReleaseCondition(int64_t id, bool isEvent);
    static Rows<ChapterRelaseCondition> GetAllChapterReleaseCondition(bool isEvent);
    static Row<AbstractMasterEpisodeData> GetEpisodeData(int64_t id, bool isEvent);
    // The episode after this number in a normal chapter.
    static Row<AbstractMasterEpisodeData> GetNextEpisode(int64_t chapterId, int number);
    // The first episode of a chapter, in one tree only.
    static Row<AbstractMasterEpisodeData> GetEpisodeDataByChapter(int64_t chapterId, bool isEvent);
    static Row<AbstractEpisodeReleaseMasterData> GetEpisodeReleaseCondition(int64_t id, bool isEvent);
    static Rows<AbstractEpisodeReleaseMasterData> GetAllEpisodeReleaseCondition(bool isEvent);
    // The rewards of an episode at a difficulty.
    static Row<AbstractEpisodeDifficulties> GetChapterDifficult(int64_t episodeId, int difficulty,
                                                                bool isEvent);
    static Row<AbstractMasterStageData> GetStageData(int64_t id, bool isEvent);
    static Rows<MasterStageData> GetAllStages();
    static Row<AbstractQuestReleaseMasterData> GetStageReleaseData(int64_t id, bool isEvent);
    // The stage, if it belongs to the episode.
    static Row<AbstractMasterStageData> FindHeader(int64_t episode_id, int64_t stage_id, bool isEvent);
    // The stages of one tree that clearing the stage `id` opens.
    static Rows<AbstractMasterStageData> FindNextStages(int64_t id, bool isEvent);
    // Seconds, in one tree only; 0 for a stage without a speed goal.
    static int64_t GetScoreSpeedExpeditionTime(int64_t stageId, bool isEvent);
    static Row<MasterBattleLimitEntries> GetLimitID(int64_t id);
    static Rows<Event::RewardData> GetStackPointEventRewards();

    // Gachas, album, brave system
    static Row<Gacha::MasterGachaTicketData> GetGachaTicketData(int64_t id);
    static Row<Gacha::MasterGachas> GetGachas(int64_t id);
    static Row<MasterAdventureData> GetAdventureData(int64_t id);
    static Rows<MasterAdventureData> GetAdventureData();
    static Row<MasterBundleAdventureData> GetBundleAdventureData(int64_t id);
    static Row<MasterBraveSystemSkillData> GetBraveSystemSkill(int64_t id);
    static Rows<MasterBraveSystemSkillData> GetBraveSystemSkillByCategory(int64_t category);
    static Row<MasterBraveSystemRecipeData> GetBraveSystemRecipe(int64_t id);
    static Row<MasterBraveSystemComponentData> GetBraveSystemComponent(int64_t id);
    static Row<MasterBraveSystemComponentEffectData> GetBraveSystemComponentEffectData(int64_t componentId,
                                                                                       int level);

    // Cartoons and bingo
    static Row<MasterCartoonChapterData> GetCartoonChapterData(int64_t id);
    static Rows<MasterCartoonChapterData> GetCartoonChapterData();
    static Row<MasterCartoonStoryData> GetCartoonStoryData(int64_t id);
    static Rows<MasterCartoonStoryData> GetCartoonStoryData();
    static Row<MasterCartoonFrameData> GetCartoonFrameData(int64_t id);
    static Rows<MasterCartoonFrameData> GetCartoonFrameData();
    static Row<MasterBingoSheetData> GetBingoSheetData(int64_t id);
    static Rows<MasterBingoSheetData> GetBingoSheetData();
    static Row<MasterBingoSquareData> GetBingoSquareData(int64_t id);
    static Rows<MasterBingoSquareData> GetBingoSquareData();
    static Rows<MasterBingoSquareData> GetBingoSquareDataByBingoSheetId(int64_t bingoSheetId);
};

}  // namespace N7::Data
