/*
 * Checks how rows get from SQLite databases into typed master tables, and how the whole set is
 * loaded from enciphered files. The first tests build a database in memory from SQL and read it
 * through SqlDataStore, covering conversions, refusals and memory limits. The MasterFolder tests
 * write all databases to a temporary cache folder and drive MasterDataStore::Init, which either
 * installs a complete new set or keeps the old one. That installed set is global, so the fixture
 * clears it when a test ends.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "Master.h"
#include "data/master/MasterLoader.h"
#include "data/master/SqlDataStore.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tests/Errors.h"

using namespace N7::Data;

namespace {

template <class T>
MasterTable<T> Fetch(const std::string& table, const std::string& sql) {
    // Errors from the store pass through to the caller, which the tests of refused tables rely on.
    const auto bytes = DatabaseOf(sql);
    MasterTable<T> rows;
    SqlDataStore(bytes).Fetch(table, rows);
    return rows;
}

// The defaults that are not zero tell two cases apart: a member without a column keeps its
// default, while a null in a column resets it. neighbour has no column and follows tiny, so a
// write wider than one byte would show up there.
struct Mixed : BaseMasterData {
    int8_t tiny = 0;
    int8_t neighbour = 9;
    uint16_t small = 0;
    int32_t count = 5;
    std::string words = "first";
    std::optional<float> rate;
    std::vector<uint8_t> bytes;
    std::vector<int32_t> list;
    MEMBERS(Mixed, BaseMasterData, tiny, neighbour, small, count, words, rate, bytes, list)
};

}  // namespace

TEST(MasterLoad, FillsMembersByTheExactNamesOfTheirColumns) {
    // NAME_ and Priority differ from the members name and priority only in spelling, so their
    // values 'x' and 5 must not arrive anywhere.
    const auto chapters = Fetch<MasterChapterData>(
        "chapters",
        "create table chapters (id, name, NAME_, is_event, layout_id, Priority, banner_id);"
        "insert into chapters values (7, '', 'x', ' tRUE ', null, 5, null), (2, null, 'x', 'False', 0, 5, "
        "3)");
    // Null leaves an optional member empty but turns a plain one into 0: layout_id of row 7 is
    // nullopt, its banner_id is 0. An empty text is not null, so the name of row 7 is "". The
    // flags are read without regard to case or surrounding spaces.
    const auto seven = chapters.Find(7), two = chapters.Find(2);
    EXPECT_EQ(seven->name, "");
    EXPECT_EQ(two->name, std::nullopt);
    EXPECT_TRUE(seven->is_event);
    EXPECT_FALSE(two->is_event);
    EXPECT_EQ(seven->layout_id, std::nullopt);
    EXPECT_EQ(two->layout_id, 0);
    EXPECT_EQ(seven->priority, 0);
    EXPECT_EQ(seven->banner_id, 0);
    EXPECT_EQ(chapters.All().front()->id, 7) << "rows keep the order of the file";
}

TEST(MasterLoad, GivesEventRowsTheSameMembersAsNormalOnes) {
    // The special_ columns fill the plain members and win over a plain column of the same meaning:
    // episode_id becomes 5, not 9.
    const auto stages = Fetch<MasterEventStageData>("s",
                                                    "create table s (id, special_episode_id, episode_id, "
                                                    "special_chapter_id); insert into s values (1, 5, 9, 6)");
    EXPECT_EQ(stages.Find(1)->episode_id, 5);
    EXPECT_EQ(stages.Find(1)->chapter_id, 6);
    const auto releases =
        Fetch<EventEpisodeReleaseMasterData>("s",
                                             "create table s (id, special_episode_id, "
                                             "finish_special_episode_id); insert into s values (1, null, 3)");
    EXPECT_EQ(releases.Find(1)->episode_id, 0);
    EXPECT_EQ(releases.Find(1)->finish_episode_id, 3);
}

TEST(MasterLoad, ReadsMoments) {
    // A date alone means midnight, and both separators are accepted; either way the result is in
    // UTC.
    const auto rows =
        Fetch<MasterSpecialAttackCharactersData>("s",
                                                 "create table s (id, start_at, end_at); insert into s "
                                                 "values (1, '2025-01-31', '2025/02/01T09:30:05Z')");
    EXPECT_EQ(rows.Find(1)->start_at, DateTime::Of(2025, 1, 31, 0, 0, 0, DateTimeKind::Utc));
    EXPECT_EQ(rows.Find(1)->end_at, DateTime::Of(2025, 2, 1, 9, 30, 5, DateTimeKind::Utc));
}

TEST(MasterLoad, ConvertsEveryKindOfColumn) {
    // Numbers too large for their member keep the low bits: 258 is 256 + 2 and gives 2, 65537 is
    // 65536 + 1 and gives 1. The list is JSON text stored as a blob.
    const auto rows =
        Fetch<Mixed>("t",
                     "create table t (id, tiny, small, count, words, rate, bytes, list);"
                     "insert into t values (1, 258, 65537, 3, 'a', 0.5, x'0100ff', cast('[4,2]' as blob)),"
                     "(2, null, null, null, null, null, null, null)");
    EXPECT_EQ(engine::ToJson(*rows.Find(1)), R"({"id":1,"tiny":2,"neighbour":9,"small":1,"count":3,)"
                                             R"("words":"a","rate":0.5,"bytes":[1,0,255],"list":[4,2]})");
    EXPECT_EQ(engine::ToJson(*rows.Find(2)), R"({"id":2,"tiny":0,"neighbour":9,"small":0,"count":0,)"
                                             R"("words":"","rate":null,"bytes":[],"list":[]})");
    // The same kind of list as plain text instead of a blob is refused.
    EXPECT_THROW(Fetch<Mixed>("t", "create table t (id, list); insert into t values (1, '[4]')"),
                 engine::DataError);
}

TEST(MasterLoad, ParsesNumberedValuesInTheirOrder) {
    // The order is that of the text, not of the numbers: 7 comes before 2 here, so "a" comes
    // first.
    EXPECT_THAT(SqlDataStore::Parse<std::string>(R"({"7":"a","2":"b"})"), testing::ElementsAre("a", "b"));
    // Refused are a number given twice (7 and 07), a key that is no number, and 4294967296, which
    // is 2^32 and needs more than 32 bits.
    for (const char* text : {R"({"7":"a","07":"b"})", R"({"seven":"a"})", R"({"4294967296":"a"})"})
        EXPECT_THROW(SqlDataStore::Parse<std::string>(text), engine::DataError) << text;
}

TEST(MasterLoad, NeverWritesAndAnswersNothingOnceClosed) {
    const auto bytes = DatabaseOf("create table t (id primary key)");
    SqlDataStore store(bytes);
    const BaseMasterData row;
    // A null row is passed over without an error; only a real row reaches the database and meets
    // its write protection.
    store.InsertOrReplace<BaseMasterData>("t", nullptr);
    EXPECT_THAT([&] { store.InsertOrReplace("t", &row); },
                testing::ThrowsMessage<engine::DataError>(testing::HasSubstr("readonly")));
    // Closing twice is allowed, but any query afterwards throws.
    store.Close();
    store.Close();
    EXPECT_THROW(store.DatabaseTables(), engine::DataError);
}

TEST(MasterLoad, RowsTakeRoomAlsoForTextsThatTheyHaveOnlyByDefault) {
    constexpr size_t count = 1000;
    std::string words;
    // Each sign takes three bytes in UTF-8, so the text has 102 bytes. As a column default it
    // stands once in the schema, yet every one of the 1000 loaded rows holds its own copy, and the
    // room counted must include them.
    for (int i = 0; i < 34; ++i)
        words += "灯";
    const auto bytes = DatabaseOf(
        "create table t (id integer primary key); with recursive n (id) as (select 1 union all select id + 1 "
        "from n where id < " +
        std::to_string(count) + ") insert into t select id from n; alter table t add name default '" + words +
        "'");
    const SqlDataStore store(bytes);
    MasterTable<MasterChapterData> rows;
    const size_t taken = store.Fetch("t", rows);
    EXPECT_EQ(rows.Find(count)->name, words);
    EXPECT_GT(taken, count * (sizeof(MasterChapterData) + words.size()));
    // One byte less than the load needs is enough to refuse it.
    EXPECT_THAT([&] { store.Fetch("t", rows, taken - 1); },
                testing::ThrowsMessage<engine::DataError>(testing::HasSubstr("too much memory")));
}

TEST(MasterLoad, RefusesATableThatDoesNotFit) {
    const auto fails = [](const std::string& sql) {
        EXPECT_THROW(Fetch<MasterChapterData>("t", sql), engine::DataError) << sql;
    };
    fails("create table other (id)");
    // A flag must come as text, so the number 1 is refused, as is a word other than true or false
    // in the next case.
    fails("create table t (id, is_event); insert into t values (1, 1)");
    fails("create table t (id, is_event); insert into t values (1, 'perhaps')");
    fails("create table t (id); insert into t values (3), (3)");
    // The recursion selects the same id again and never ends, so the fetch itself has to stop it
    // with an error.
    fails("create view t as with recursive n (id) as (select 1 union all select id from n) select id from n");
    // Refused although the computed text would be only nine letters long.
    fails("create table t (id, name text as (printf('%.*c', 9, 'x'))); insert into t (id) values (1)");
    MasterTable<MasterChapterData> rows;
    const std::vector<uint8_t> noise(4096, 7);
    EXPECT_THROW(SqlDataStore(noise).Fetch("t", rows), engine::DataError);
}

TEST(MasterLoad, ShowsDatabasesToTools) {
    ExpectErrors("SQLRegistery");
    const auto bytes = DatabaseOf(
        "create table cards (id, name); create table \"a\"\"b\" (x); insert into cards values (1, null), (2, "
        "'two')");
    // The process id keeps test runs at the same time from sharing a file.
    const std::string path = testing::TempDir() + "tools_" + std::to_string(getpid()) + ".db";
    engine::Files::Write(path, gk::AsText(bytes));
    EXPECT_THROW(SqlDataStore::Load(path + "x"), engine::DataError);
    SqlDataStore::Load(path, "cards.db");
    MasterTable<MasterCardData> cards;
    EXPECT_TRUE(SqlDataStore::FetchMap(cards));
    EXPECT_EQ(cards.Find(2)->name, "two");
    MasterTable<MasterClubActivityData> nowhere;
    EXPECT_FALSE(SqlDataStore::FetchMap(nowhere));
    MasterTable<MasterChapterData> unregistered;
    EXPECT_FALSE(SqlDataStore::FetchMap(unregistered));

    // The file goes away while the store is open, and the queries below must still answer.
    const SqlDataStore store(path);
    std::filesystem::remove(path);
    EXPECT_THAT(store.DatabaseTables(), testing::ElementsAre("cards", "a\"b"));
    // The first line holds the column names, so a table without rows has size 1. The quote in the
    // name also checks that names are escaped when put into SQL.
    EXPECT_EQ(store.TableData("a\"b").size(), 1);
    using Line = std::vector<SqlDataStore::Cell>;
    EXPECT_THAT(store.TableData("cards"),
                testing::ElementsAre(Line{"id", "name"}, Line{"1", std::nullopt}, Line{"2", "two"}));
    EXPECT_EQ(store.CalculateHash(), "7+jsSIEcueYrdfRYjx6SLhZNlsM=");
}

// A folder with all fifteen databases, every table empty but for the cards.
class MasterFolder : public testing::Test {
protected:
    MasterFolder() {
        engine::Files::SetFolders(root / "data", root / "cache");
        std::map<std::string, std::string> files;
        // Several tables can live in one file, so their statements are appended and the database
        // is written once per file.
        for (const auto& source : TableSources())
            files[std::string(source.file)] += "create table " + std::string(source.table) + " (id, name);";
        files["cards.db"] += "insert into cards values (100010, 'a')";
        for (const auto& [file, sql] : files)
            Write(file, sql);
    }
    // The tables are global and would otherwise be seen by the next test.
    ~MasterFolder() override {
        MasterDataStore::Install(nullptr);
        std::filesystem::remove_all(root);
    }
    void Write(const std::string& file, const std::string& sql) {
        engine::Files::Write(Path(file), gk::AsText(EncipherDatabase(DatabaseOf(sql))));
    }
    std::filesystem::path Path(const std::string& file) {
        return root / "cache/verdane/mdb" / (file + ".compress");
    }

    const std::filesystem::path root =
        std::filesystem::temp_directory_path() / ("master-load-" + std::to_string(getpid()));
};

TEST_F(MasterFolder, LoadsAllTablesOnceAndLeavesNoReadableCopy) {
    MasterDataStore::Init(false);
    const auto card = MasterDataStore::GetCardData(100010);
    EXPECT_EQ(card->name, "a");

    // The other tables of cards.db must come along, even if empty, because a missing table makes a
    // load fail.
    Write("cards.db",
          "create table cards (id, name); create table card_levels (id); create table evolution_recipes (id);"
          "create table special_attack_cards (id); insert into cards values (100010, 'b')");
    // Without force the changed file is not read again; Init(true) below picks it up.
    MasterDataStore::Init(false);
    EXPECT_EQ(MasterDataStore::GetCardData(100010)->name, "a");
    MasterDataStore::Init(true);
    EXPECT_EQ(MasterDataStore::GetCardData(100010)->name, "b");
    EXPECT_EQ(card->name, "a") << "a screen may still show the old row";

    // One enciphered file per database makes fifteen; a deciphered copy left behind would make
    // sixteen.
    size_t files = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
        files += entry.is_regular_file();
    EXPECT_EQ(files, 15);
}

TEST_F(MasterFolder, KeepsTheOldTablesWhenALoadFails) {
    ExpectErrors("Write Cache DB Failed.");
    ExpectErrors("INVALID_STREAM_LENGTH");
    ExpectErrors("CHECKSUM_INCORRECT");
    MasterDataStore::Init(false);
    // Read before the file is removed, since the cut and the damaged versions are made from it.
    std::string cartoons = engine::Files::Read(Path("cartoons.db"));
    // Each failed load must name the file at fault and leave the card from the first load in
    // place.
    const auto fails = [&](const char* why) {
        try {
            MasterDataStore::Init(true);
            ADD_FAILURE() << why;
        } catch (const MasterDBNotCreateException& error) {
            EXPECT_STREQ(error.what(), "DB Create Abort : cartoons.db");
        }
        EXPECT_EQ(MasterDataStore::GetCardData(100010)->name, "a");
    };
    std::filesystem::remove(Path("cartoons.db"));
    fails("missing");
    engine::Files::Write(Path("cartoons.db"), cartoons.substr(0, 1000));
    fails("cut off");
    // The length stays the same and only bytes from 100 on change, so this fails on content,
    // unlike the cut file.
    for (size_t i = 100; i < cartoons.size(); ++i)
        cartoons[i] = static_cast<char>(cartoons[i] ^ 1);
    engine::Files::Write(Path("cartoons.db"), cartoons);
    fails("damaged");
}

TEST_F(MasterFolder, AllTablesShareTheirRoom) {
    ExpectErrors("too much memory");
    // 1000 rows times MostMemory / 1500 bytes is two thirds of the limit. One such table fits, two
    // need four thirds and do not, though each would pass alone.
    const auto most = [](const std::string& table) {  // two thirds of it
        return "create table " + table +
               " (id integer primary key); with recursive n (id) as (select 1 union all " +
               "select id + 1 from n where id < 1000) insert into " + table +
               " select id from n; alter table " + table + " add name default '" +
               std::string(SqlDataStore::MostMemory / 1500, 'x') + "';";
    };
    Write("cards.db", most("cards") +
                          "create table card_levels (id); create table evolution_recipes (id);"
                          "create table special_attack_cards (id)");
    EXPECT_NO_THROW(MasterDataStore::Init(true));
    // The large cards.db is still in the folder, so this load meets both tables.
    Write("characters.db", most("characters") + "create table familiarity_levels (id)");
    EXPECT_THROW(MasterDataStore::Init(true), MasterDBNotCreateException);
}

TEST_F(MasterFolder, GivesToolsAReadableCopyUnderAnotherName) {
    const std::filesystem::path copy = WriteDBTemporary("cards.db");
    EXPECT_EQ(copy.parent_path(), root / "cache/verdane");
    EXPECT_EQ(SqlDataStore(copy.string()).TableData("cards").at(1).at(0), "100010");
    EXPECT_EQ(WriteDBTemporary("other.db"), "");

    // A set drops duplicates, so a size of fifteen proves that no two databases share a cache
    // name.
    std::set<std::string> names;
    for (const auto& source : TableSources())
        names.insert(MakeCacheFileName(source.file));
    EXPECT_THAT(names, testing::SizeIs(15));
    EXPECT_THAT(names, testing::Each(testing::MatchesRegex("[_a-zA-Z1-9]{16}")));
    EXPECT_TRUE(names.contains(MakeCacheFileName("stack_point_even")));
}
