/*
 * Answers lookups of master data rows from one set of tables that the current thread holds in
 * `loaded`. Init or Install puts the set there, and the small templates at the top do the
 * searching: Find, All, First and Where are the plain forms, Require and Index throw on a missing
 * id, and EventFirst tries two tables in turn. Most public methods just hand one of these a
 * pointer to a table member and, where needed, a condition. Since `loaded` is the only state, a
 * thread has to fill it before its lookups can find rows. Until then they return empty results
 * instead of throwing.
 */
#include "data/master/MasterDataStore.h"

#include "app/text/TextRows.h"
#include "data/master/EventTables.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterLoader.h"
#include "data/master/ReportTime.h"
#include "engine/base/Log.h"

namespace N7::Data {
namespace {

using Container = MasterDataContainer;

// Starts as null in each new thread, so an Init on one thread does nothing for another. The tables
// are const and shared, so Install can give several threads the same set.
thread_local std::shared_ptr<const Container> loaded;

// Warns on each call while nothing is loaded. Code that has already gone through here, or that
// should stay silent, tests `loaded` directly, which avoids a second warning for one lookup.
const Container* Loaded() {
    if (!loaded)
        engine::LogWarning("MasterDataStore Uninitialized.");
    return loaded.get();
}

// The table is chosen by a pointer to a member, so it can be named before it is known whether a
// container exists. The pointer is applied only after the null check.
template <class T>
Row<T> Find(MasterTable<T> Container::*table, int64_t id) {
    const Container* tables = Loaded();
    return tables ? (tables->*table).Find(id) : Row<T>();
}

template <class T>
Rows<T> All(MasterTable<T> Container::*table) {
    const Container* tables = Loaded();
    return tables ? (tables->*table).All() : Rows<T>();
}

// For keys other than the row's id. `holds` gets a row by reference, and no match gives an empty
// row, just as a missing id does in Find.
template <class T, class Condition>
Row<T> First(MasterTable<T> Container::*table, Condition holds) {
    const Container* tables = Loaded();
    return tables ? (tables->*table).First(holds) : Row<T>();
}

template <class T, class Condition>
Rows<T> Where(MasterTable<T> Container::*table, Condition holds) {
    const Container* tables = Loaded();
    return tables ? (tables->*table).Where(holds) : Rows<T>();
}

// The two texts differ by a blank for some tables, and players' reports are searched for them.
template <class T>
Row<T> Require(MasterTable<T> Container::*table, int64_t id, const char* name, const char* blank = "") {
    Row<T> row = Find(table, id);
    // An empty row has two causes, and only a missing id may throw. With nothing loaded, Find has
    // already warned and the empty row goes back to the caller.
    if (row || !loaded)
        return row;
    // The log text has a blank before the id in every case, the exception only when `blank`
    // supplies one. For id 12, a gift throws "Not Found MasterGiftData12" and a card "Not Found
    // MasterCardData 12", while both logs have the blank.
    const std::string missing = std::string("Not Found ") + name;
    engine::LogError(missing + " " + std::to_string(id));
    throw std::invalid_argument(missing + blank + std::to_string(id));
}

// Like Require, but with another exception type, a fixed text without the id, and no log entry.
template <class T>
Row<T> Index(MasterTable<T> Container::*table, int64_t id) {
    Row<T> row = Find(table, id);
    // Throws only when the table is there and has no such row. With nothing loaded, or with a
    // table that is marked absent, the caller gets an empty row and must test for it.
    if (!row && loaded && !((*loaded).*table).IsAbsent())
        throw std::out_of_range("The given key was not present in the dictionary.");
    return row;
}

// A list of rows of a derived type is not itself a list of base rows, so a new list is built and
// each element converted. The order stays the same.
template <class Base, class T>
Rows<Base> As(const Rows<T>& rows) {
    return {rows.begin(), rows.end()};
}

// The event tree first when it is asked for, then the normal one.
template <class Base, class InEvents, class InNormal>
Row<Base> EventFirst(bool isEvent, InEvents event, InNormal normal) {
    // The searches come as callables so that the normal one runs only when needed. If an id is in
    // both trees, the event row wins when `isEvent` is true, and the event tree is not touched
    // when it is false. Before the first load an event request searches twice and so warns twice.
    if (isEvent)
        if (Row<Base> row = event())
            return row;
    return normal();
}

// E and N may be unrelated to each other, but rows of both must convert to rows of Base, the only
// type the caller sees.
template <class Base, class E, class N>
Row<Base> FindEventFirst(bool isEvent, MasterTable<E> Container::*events, MasterTable<N> Container::*normal,
                         int64_t id) {
    return EventFirst<Base>(
        isEvent, [&] { return Find(events, id); }, [&] { return Find(normal, id); });
}

}  // namespace

// The default argument is evaluated at the call, so the log names the place that called Init. It
// is written before the check below, so calls that load nothing are logged too.
void MasterDataStore::Init(bool reload, const std::source_location& caller) {
    engine::LogDebug(std::string("### Init ") + caller.file_name() + ":" + std::to_string(caller.line()) +
                     " " + caller.function_name());
    if (loaded && !reload)
        return;
    const Utils::ExecutionTimer timer("Init");
    // Loads into a local first. If this throws, `loaded` has not been touched and the thread goes
    // on with its former tables, or with none.
    auto tables = LoadMasterData(MasterDataFolder());
    ReportTime("MasterDataStore.Init LoadMaster. time elapsed: {0:0.00} ms.", timer);
    loaded = std::move(tables);
    ReportTime("MasterDataStore.Init done. time elapsed: {0:0.00} ms.", timer);
}

// Replaces the set of the calling thread only. Passing null brings the thread back to the unloaded
// state, after which Init loads even without `reload`.
void MasterDataStore::Install(std::shared_ptr<const MasterDataContainer> tables) {
    loaded = std::move(tables);
}

Row<MasterCardData> MasterDataStore::GetCardData(int64_t id) {
    return Require(&Container::cards, id, "MasterCardData", " ");
}
// Reads `loaded` directly, so asking before the first load is silent and answers false. A false
// therefore does not prove that the row exists.
bool MasterDataStore::Lacks(ItemCategory kind, int64_t id) {
    if (!loaded)
        return false;
    // An absent table cannot tell whether an id is valid, so it counts as lacking nothing. Only a
    // table that is there and has no such row gives true.
    if (const MasterRows* table = loaded->TableOf(kind))
        return !table->IsAbsent() && !table->Find(id);
    // Reached only by kinds without a table. Inside the range from None to RecordTitle the answer
    // is false whatever the id; a number outside it is no known kind and gives true. A kind
    // without a table that is added after RecordTitle would be reported as lacking until this
    // bound is moved.
    return kind < ItemCategory::None || kind > ItemCategory::RecordTitle;  // the others need no row
}
bool MasterDataStore::LacksCard(int64_t id) {
    return Lacks(ItemCategory::Card, id);
}
// Works for any kind through the common MasterRows interface, without knowing the row's type. No
// table for the kind, no row and nothing loaded all give an empty optional, without a warning.
std::optional<std::string> MasterDataStore::NameOf(ItemCategory kind, int64_t id) {
    const MasterRows* table = loaded ? loaded->TableOf(kind) : nullptr;
    const auto* row = table ? table->Find(id) : nullptr;
    if (!row)
        return {};
    // The member is looked up by its name at run time and used without a check. Each table that
    // TableOf can return must therefore have a row class with a member called "name".
    const engine::Member& name = *table->RecordClass().Find("name");
    return engine::WriteText(name.type(), name.In(row->get()));
}
Row<MasterEvolutionRecipe> MasterDataStore::GetEvolutionRecipe(int64_t id) {
    return Require(&Container::evolutinRecipes, id, "MasterEvolutionRecipe", " ");
}
Row<MasterCharacterData> MasterDataStore::GetCharacterCardData(int64_t id) {
    return Require(&Container::characters, id, "MasterCharacterData");
}
Row<MasterAccessoryData> MasterDataStore::GetAccessoryData(int64_t id) {
    return Require(&Container::accessories, id, "MasterAccessoryData");
}
Row<MasterEnhancementItemData> MasterDataStore::GetEnhancementItemData(int64_t id) {
    return Require(&Container::enhancementItems, id, "MasterEnhancementItemData");
}
Row<MasterEvolutionItemData> MasterDataStore::GetEvolutionItemData(int64_t id) {
    return Require(&Container::evolutionItems, id, "MasterEvolutionItemData");
}
Row<MasterGiftData> MasterDataStore::GetGiftData(int64_t id) {
    return Require(&Container::giftData, id, "MasterGiftData");
}
Row<MasterNoodleData> MasterDataStore::GetNoodleData(int64_t id) {
    return Require(&Container::noodles, id, "MasterNoodleData");
}
Row<MasterRecordTitleData> MasterDataStore::GetRecordTitleData(int64_t id) {
    return Require(&Container::recordTitleItems, id, "MasterRecordTitleData", " ");
}
Row<MasterBuffItemData> MasterDataStore::GetBuffItemData(int64_t id) {
    // Unlike the others it leaves the log to its caller.
    Row<MasterBuffItemData> row = Find(&Container::buffItems, id);
    // The id follows the name without a blank, as in "Not Found MasterBuffItemData12". Going
    // through Require would give the same exception but also write an error to the log.
    if (!row && loaded)
        throw std::invalid_argument("Not Found MasterBuffItemData" + std::to_string(id));
    return row;
}

// No table is searched. The id is put into a reward of a fixed content type, the reward works out
// its item category, and Currency turns that category into the item.
Row<MasterItemData> MasterDataStore::GetItemData(int64_t id) {
    // Nothing below needs the tables. The check makes this lookup warn and return nothing before
    // the first load, as the others do.
    if (!Loaded())
        return {};
    Event::RewardData resource;
    resource.content_type = "ConsumptionResourceItem";
    resource.content_id = id;
    // An empty result means the id stands for no currency. For 77 the log then says "Not Found
    // MasterItemData 77" and the exception "Not Found MasterItemData77".
    if (auto item = MasterItemData::Currency(resource.item_category()))
        return item;
    engine::LogError("Not Found MasterItemData " + std::to_string(id));
    throw std::invalid_argument("Not Found MasterItemData" + std::to_string(id));
}

Row<MasterClubWorkingOrderData> MasterDataStore::GetClubWorkingOrder(int64_t id) {
    return Index(&Container::clubWorkingOrders, id);
}
Row<MasterClubWorkingOrderRewardBoxData> MasterDataStore::GetClubWorkingOrderRewardBox(int64_t id) {
    return Index(&Container::clubWorkingOrderRewardBoxes, id);
}
// Throws for an unknown id. GetLimitID reads the same table and returns an empty row instead.
Row<MasterBattleLimitEntries> MasterDataStore::GetBattleLimitEntries(int64_t id) {
    return Index(&Container::battleLimitEntries, id);
}

// Searches by the `level` column, not by row id. A level beyond the table gives an empty row, not
// the highest one.
Row<MasterFamiliarityLevelsData> MasterDataStore::GetFamiliarityLevelData(int level) {
    return First(&Container::familiarityLevels, [=](const auto& row) { return row.level == level; });
}
Row<MasterUserLevelData> MasterDataStore::GetUserLevel(int64_t level) {
    return First(&Container::userLevels, [=](const auto& row) { return row.level == level; });
}
// Takes its lines from the text rows "rooms" and not from the master tables, so it also works
// before Init. The two ids are only passed on into the result and do not affect which lines are
// chosen.
Familiarity::MasterFamiliaritySerifData MasterDataStore::GetFamiliaritySerifData(int64_t mainCharaId,
                                                                                 int64_t pairCharaId) {
    const auto stages = Utils::ReadTextRows("rooms");
    // Returns a copy, so the text outlives the local `stages`. Six rows are needed, 0 to 5, each
    // with at least one entry.
    const auto line = [&](size_t stage) { return stages.at(stage)[0]; };
    return {mainCharaId, pairCharaId, line(0), line(1), line(2), line(3), line(4), line(5)};
}

// Here, as in the other plain lookups by id that follow, a missing row is neither logged nor
// thrown, so callers must test the result before using it.
Row<MasterCardLevelData> MasterDataStore::GetCardLevelData(int64_t id) {
    return Find(&Container::cardLevels, id);
}
Rows<MasterCardLevelData> MasterDataStore::GetCardLevelData() {
    return All(&Container::cardLevels);
}
Row<MasterSpecialAttackCardsData> MasterDataStore::GetSpecialAttackCardsData(int64_t id) {
    return Find(&Container::specialAttackCards, id);
}
Rows<MasterSpecialAttackCardsData> MasterDataStore::GetSpecialAttackCardsData() {
    return All(&Container::specialAttackCards);
}
Row<MasterSpecialAttackCharactersData> MasterDataStore::GetSpecialAttackCharactersData(int64_t id) {
    return Find(&Container::specialAttackCharacters, id);
}
Rows<MasterSpecialAttackCharactersData> MasterDataStore::GetSpecialAttackCharactersData() {
    return All(&Container::specialAttackCharacters);
}
Row<MasterAccessoryLevelData> MasterDataStore::GetAccessoryLevelData(int64_t id) {
    return Find(&Container::accessoryLevels, id);
}
Rows<MasterCardData> MasterDataStore::AllCards() {
    return All(&Container::cards);
}
Rows<MasterAccessoryData> MasterDataStore::AllAccessories() {
    return All(&Container::accessories);
}
Rows<MasterAccessoryLevelData> MasterDataStore::GetAccessoryLevelData() {
    return All(&Container::accessoryLevels);
}
Row<MasterActiveSkillData> MasterDataStore::GetActiveSkillData(int64_t id) {
    return Find(&Container::activeSkills, id);
}
Rows<MasterActiveSkillData> MasterDataStore::GetActiveSkillData() {
    return All(&Container::activeSkills);
}
Row<MasterPassiveSkillData> MasterDataStore::GetPassiveSkillData(int64_t id) {
    return Find(&Container::passiveSkills, id);
}
Rows<MasterPassiveSkillData> MasterDataStore::GetPassiveSkillData() {
    return All(&Container::passiveSkills);
}
Row<MasterSkillPartData> MasterDataStore::GetSkillPartData(int64_t id) {
    return Find(&Container::skillParts, id);
}
Rows<MasterSkillPartData> MasterDataStore::GetSkillPartData() {
    return All(&Container::skillParts);
}
Row<MasterZoonSkillData> MasterDataStore::GetZoneSkillData(int64_t id) {
    return Find(&Container::zoneSkills, id);
}
Rows<MasterZoonSkillData> MasterDataStore::GetZoneSkillData() {
    return All(&Container::zoneSkills);
}
Row<MasterAreaSkillData> MasterDataStore::GetAreaSkillData(int64_t id) {
    return Find(&Container::areaSkills, id);
}
Rows<MasterAreaSkillData> MasterDataStore::GetAreaSkillData() {
    return All(&Container::areaSkills);
}
Rows<MasterActiveSkillLevelData> MasterDataStore::GetActiveSkillLevelData() {
    return All(&Container::activeSkillsLevel);
}
Rows<MasterSupportSkillLevelData> MasterDataStore::GetSupportSkillLevelData() {
    return All(&Container::supportSkillsLevel);
}
// The overload with an id goes through Require and throws; this one only lists, and gives an empty
// list when nothing is loaded.
Rows<MasterEvolutionItemData> MasterDataStore::GetEvolutionItemData() {
    return All(&Container::evolutionItems);
}
Row<MasterStaminaItemData> MasterDataStore::GetStaminaItemData(int64_t id) {
    return Find(&Container::staminaItems, id);
}
Row<MasterAutoClearTicketData> MasterDataStore::GetAutoClearTicketData(int64_t id) {
    return Find(&Container::autoClearTickets, id);
}
Row<MasterPackageItemData> MasterDataStore::GetPackageItemData(int64_t id) {
    return Find(&Container::packageItems, id);
}
Row<MasterBingoOpenItemData> MasterDataStore::GetBingoOpenItemData(int64_t id) {
    return Find(&Container::bingoOpenItems, id);
}
Row<MasterEventItemData> MasterDataStore::GetEventItemData(int64_t id) {
    return Find(&Container::eventItems, id);
}
Rows<MasterEventItemData> MasterDataStore::GetEventItemData() {
    return All(&Container::eventItems);
}
Rows<MasterNoodleCookingData> MasterDataStore::NoodleCookingData() {
    return All(&Container::noodleCookings);
}
// Covers the normal tree only. Event stages are in a table of their own and do not appear here.
Rows<MasterStageData> MasterDataStore::GetAllStages() {
    return All(&Container::stages);
}
Row<MasterBattleLimitEntries> MasterDataStore::GetLimitID(int64_t id) {
    return Find(&Container::battleLimitEntries, id);
}
Rows<Event::RewardData> MasterDataStore::GetStackPointEventRewards() {
    return All(&Container::stack_point_event_rewards);
}
Row<Gacha::MasterGachaTicketData> MasterDataStore::GetGachaTicketData(int64_t id) {
    return Find(&Container::gachaTickets, id);
}
Row<Gacha::MasterGachas> MasterDataStore::GetGachas(int64_t id) {
    return Find(&Container::gachas, id);
}
Row<MasterAdventureData> MasterDataStore::GetAdventureData(int64_t id) {
    return Find(&Container::adventures, id);
}
Rows<MasterAdventureData> MasterDataStore::GetAdventureData() {
    return All(&Container::adventures);
}
Row<MasterBundleAdventureData> MasterDataStore::GetBundleAdventureData(int64_t id) {
    return Find(&Container::bundleAdventures, id);
}
Row<MasterBraveSystemSkillData> MasterDataStore::GetBraveSystemSkill(int64_t id) {
    return Find(&Container::braveSystemSkills, id);
}
Row<MasterBraveSystemRecipeData> MasterDataStore::GetBraveSystemRecipe(int64_t id) {
    return Find(&Container::braveSystemResipes, id);
}
Row<MasterBraveSystemComponentData> MasterDataStore::GetBraveSystemComponent(int64_t id) {
    return Find(&Container::braveSystemComponents, id);
}
Row<MasterCartoonChapterData> MasterDataStore::GetCartoonChapterData(int64_t id) {
    return Find(&Container::cartoonChapters, id);
}
Rows<MasterCartoonChapterData> MasterDataStore::GetCartoonChapterData() {
    return All(&Container::cartoonChapters);
}
Row<MasterCartoonStoryData> MasterDataStore::GetCartoonStoryData(int64_t id) {
    return Find(&Container::cartoonStories, id);
}
Rows<MasterCartoonStoryData> MasterDataStore::GetCartoonStoryData() {
    return All(&Container::cartoonStories);
}
Row<MasterCartoonFrameData> MasterDataStore::GetCartoonFrameData(int64_t id) {
    return Find(&Container::cartoonFrames, id);
}
Rows<MasterCartoonFrameData> MasterDataStore::GetCartoonFrameData() {
    return All(&Container::cartoonFrames);
}
Row<MasterBingoSheetData> MasterDataStore::GetBingoSheetData(int64_t id) {
    return Find(&Container::bingoSheets, id);
}
Rows<MasterBingoSheetData> MasterDataStore::GetBingoSheetData() {
    return All(&Container::bingoSheets);
}
Row<MasterBingoSquareData> MasterDataStore::GetBingoSquareData(int64_t id) {
    return Find(&Container::bingoSquares, id);
}
Rows<MasterBingoSquareData> MasterDataStore::GetBingoSquareData() {
    return All(&Container::bingoSquares);
}

Row<MasterInstantStaminaItemData> MasterDataStore::GetInstantStaminaItemData(int64_t id) {
    const auto row = Find(&Container::instantStaminaItems, id);
    // Find has already warned when nothing is loaded, and the size could not be read then. With 3
    // rows in the table, a missing id logs "3,False" at debug level and still returns an empty
    // row.
    if (!row && loaded)
        engine::LogDebug(std::to_string(loaded->instantStaminaItems.Size()) + ",False");
    return row;
}
// Logs an error on every call, whatever the id and whether or not tables are loaded.
Row<MasterRoomItemData> MasterDataStore::GetRoomItemData(int64_t) {
    engine::LogError("Don't use RoomItem!");
    return {};
}

Row<MasterChapterData> MasterDataStore::GetChapterData(int64_t id, bool isEvent) {
    return FindEventFirst<MasterChapterData>(isEvent, &Container::event_chapters, &Container::chapters, id);
}
Rows<MasterChapterData> MasterDataStore::GetAllChapterData(bool isEvent) {
    if (!isEvent)
        return All(&Container::chapters);
    // The sort works on this new list of rows, so the table keeps its own order for other callers.
    auto chapters = As<MasterChapterData>(All(&Container::event_chapters));
    // Sorting is not stable, so the id decides between equal priorities and keeps the result the
    // same each time. Ids 7, 3 and 2 with priorities 1, 5 and 1 come out as 3, 2, 7.
    std::ranges::sort(chapters, [](const auto& a, const auto& b) {
        return a->priority != b->priority ? a->priority > b->priority : a->id < b->id;
    });
    return chapters;
}
Row<ChapterRelaseCondition> MasterDataStore::GetChapterReleaseCondition(int64_t id, bool isEvent) {
    // Loaded() is tested first so that an event request also warns when nothing is loaded. There
    // is no fallback to the normal tree: an event chapter that shares an id with a normal one must
    // not get its condition.
    if (!Loaded() || isEvent)
        return {};
    return Find(&Container::chapterReleaseConditions, id);
}
Rows<ChapterRelaseCondition> MasterDataStore::GetAllChapterReleaseCondition(bool isEvent) {
    if (!Loaded() || isEvent)
        return {};
    return All(&Container::chapterReleaseConditions);
}

Row<AbstractMasterEpisodeData> MasterDataStore::GetEpisodeData(int64_t id, bool isEvent) {
    return FindEventFirst<AbstractMasterEpisodeData>(isEvent, &Container::event_episodes,
                                                     &Container::episodes, id);
}
// For chapter 4 and number 2 it looks for number 3 in chapter 4. After the last episode, or where
// the numbering has a gap, the result is empty; it does not go on to another chapter.
Row<AbstractMasterEpisodeData> MasterDataStore::GetNextEpisode(int64_t chapterId, int number) {
    return First(&Container::episodes,
                 [=](const auto& row) { return row.chapter_id == chapterId && row.number == number + 1; });
}
Row<AbstractMasterEpisodeData> MasterDataStore::GetEpisodeDataByChapter(int64_t chapterId, bool isEvent) {
    // The parameter is generic because the two trees have different row types. Only the chapter is
    // compared, so the order of the table decides which episode is found, not its number.
    const auto inChapter = [=](const auto& row) { return row.chapter_id == chapterId; };
    if (isEvent)
        return First(&Container::event_episodes, inChapter);
    return First(&Container::episodes, inChapter);
}
Row<AbstractEpisodeReleaseMasterData> MasterDataStore::GetEpisodeReleaseCondition(int64_t id, bool isEvent) {
    return FindEventFirst<AbstractEpisodeReleaseMasterData>(
        isEvent, &Container::event_episodeReleaseConditions, &Container::episodeReleaseConditions, id);
}
Rows<AbstractEpisodeReleaseMasterData> MasterDataStore::GetAllEpisodeReleaseCondition(bool isEvent) {
    // Both branches are converted because a conditional expression needs one common type. An empty
    // event table gives an empty list, not the normal one.
    return isEvent ? As<AbstractEpisodeReleaseMasterData>(All(&Container::event_episodeReleaseConditions))
                   : As<AbstractEpisodeReleaseMasterData>(All(&Container::episodeReleaseConditions));
}
Row<AbstractEpisodeDifficulties> MasterDataStore::GetChapterDifficult(int64_t episodeId, int difficulty,
                                                                      bool isEvent) {
    // Both values must match in the same row. If the event tree has the episode but not this
    // difficulty, the normal tree is searched for the same pair.
    const auto matches = [=](const auto& row) {
        return row.episode_id == episodeId && row.difficulty == difficulty;
    };
    return EventFirst<AbstractEpisodeDifficulties>(
        isEvent, [&] { return First(&Container::event_episodeDifficulties, matches); },
        [&] { return First(&Container::episodeDifficulties, matches); });
}

Row<AbstractMasterStageData> MasterDataStore::GetStageData(int64_t id, bool isEvent) {
    return FindEventFirst<AbstractMasterStageData>(isEvent, &Container::event_stages, &Container::stages, id);
}
Row<AbstractQuestReleaseMasterData> MasterDataStore::GetStageReleaseData(int64_t id, bool isEvent) {
    return FindEventFirst<AbstractQuestReleaseMasterData>(isEvent, &Container::event_stageRelaseConditions,
                                                          &Container::stageRelaseConditions, id);
}
Row<AbstractMasterStageData> MasterDataStore::FindHeader(int64_t episode_id, int64_t stage_id, bool isEvent) {
    // The episode is part of the search and not checked afterwards. An event stage with the right
    // id but another episode is passed over, and the normal tree can still supply a match.
    const auto matches = [=](const auto& row) { return row.id == stage_id && row.episode_id == episode_id; };
    return EventFirst<AbstractMasterStageData>(
        isEvent, [&] { return First(&Container::event_stages, matches); },
        [&] { return First(&Container::stages, matches); });
}
Rows<AbstractMasterStageData> MasterDataStore::FindNextStages(int64_t id, bool isEvent) {
    // The link is stored in the later stage, which names the one to be finished first. If stages
    // 11 and 12 both give 10 as their FinishStageId, asking for 10 returns both; a stage that
    // nothing follows gives an empty list.
    const auto follows = [=](const auto& row) { return row.FinishStageId() == id; };
    return isEvent ? As<AbstractMasterStageData>(Where(&Container::event_stages, follows))
                   : As<AbstractMasterStageData>(Where(&Container::stages, follows));
}
int64_t MasterDataStore::GetScoreSpeedExpeditionTime(int64_t stageId, bool isEvent) {
    if (isEvent) {
        // The event table calls its key `special_stage_id` and the normal one `stage_id`, so each
        // needs its own condition. A stage missing here gives 0 without a look at the normal
        // table.
        const auto battle = First(&Container::stageBattlesEvent,
                                  [=](const auto& row) { return row.special_stage_id == stageId; });
        return battle ? battle->score_speed_expedition_second : 0;
    }
    const auto battle =
        First(&Container::stageBattles, [=](const auto& row) { return row.stage_id == stageId; });
    // A caller cannot tell apart a stage with no battle row, a row that holds 0, and tables not
    // yet loaded.
    return battle ? battle->score_speed_expedition_second : 0;
}

Rows<MasterBraveSystemSkillData> MasterDataStore::GetBraveSystemSkillByCategory(int64_t category) {
    return Where(&Container::braveSystemSkills, [=](const auto& row) { return row.category == category; });
}
// The level must match exactly. A level without a row of its own gives an empty row, not the
// effect of the level below.
Row<MasterBraveSystemComponentEffectData> MasterDataStore::GetBraveSystemComponentEffectData(
    int64_t componentId, int level) {
    return First(&Container::braveSystemComponentEffects, [=](const auto& row) {
        return row.brave_system_component_id == componentId && row.level == level;
    });
}
// An unknown sheet gives an empty list. The squares keep the order of the table and are not sorted
// by any position.
Rows<MasterBingoSquareData> MasterDataStore::GetBingoSquareDataByBingoSheetId(int64_t bingoSheetId) {
    return Where(&Container::bingoSquares,
                 [=](const auto& row) { return row.bingo_sheet_id == bingoSheetId; });
}

}  // namespace N7::Data
