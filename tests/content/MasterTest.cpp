/*
 * Checks the game's master tables, which are written as CSV text, and also the checker that guards
 * them. MasterText reads a folder into a container, CheckMaster goes over it, and the faults are
 * read from errors. The first test expects the real tables to have none; the tests of single
 * faults rely on that, since FaultsWith adds rows to a copy of those tables and whatever is then
 * reported comes from the added rows. Another test sends the tables through their databases and
 * compares both ends.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "content/Build.h"
#include "content/Databases.h"
#include "content/MasterText.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/SqlDataStore.h"

using N7::Data::MasterDataContainer;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace content {
namespace {

const std::filesystem::path Tables = "content/master";

// The real tables, one of them with something added.
std::vector<std::string> FaultsWith(const std::string& table, const std::string& rows) {
    const std::filesystem::path folder = testing::TempDir() + "master_text_" + std::to_string(getpid());
    // A run that threw before its last line leaves the folder behind, and copying onto files that
    // exist would fail.
    std::filesystem::remove_all(folder);
    std::filesystem::copy(Tables, folder);
    // The rows are appended as they are, so the table must end with a line break, and the tests
    // end their rows with one too.
    WriteFile(folder / table, ReadFile(folder / table) + rows);
    MasterText text(folder);
    CheckMaster(text);
    std::filesystem::remove_all(folder);
    return text.errors;
}

}  // namespace

TEST(Master, TheGamesOwnTablesHaveNoFaults) {
    MasterText text(Tables);
    CheckMaster(text);
    EXPECT_THAT(text.errors, IsEmpty());
}

TEST(Master, AMemoryIsNewWhenItIsOffered) {
    MasterText text(Tables);
    const auto& tables = *text.container;
    // Gathers the scenarios told by normal and event stages alike. A stage without one adds an
    // empty string, which does no harm as long as an offered memory names its file.
    std::set<std::string> told;
    const auto take = [&](const N7::Data::AbstractMasterStageData& stage) {
        told.insert({stage.scenario_id_a.value_or(""), stage.scenario_id_b.value_or("")});
    };
    for (const auto& stage : tables.stages.All())
        take(*stage);
    for (const auto& stage : tables.event_stages.All())
        take(*stage);
    // An id of 0 means that the bundle offers no memory, and the condition skips it.
    for (const auto& bundle : tables.bundleAdventures.All())
        if (const int64_t offered = bundle->adventure_book_1_id)
            EXPECT_FALSE(told.contains(*tables.adventures.Find(offered)->file_id)) << *bundle->name;
}

TEST(Master, EveryTableComesOutOfItsDatabaseAsItWasWritten) {
    MasterText text(Tables);
    MasterDataContainer loaded;
    for (const auto& source : N7::Data::TableSources()) {
        const auto bytes = MakeDatabase(*text.container, source.file);
        N7::Data::SqlDataStore(bytes).Fetch(source.table, loaded.Table(source.name));
    }
    MasterDataContainer::InitializeMessagePack();
    EXPECT_EQ(MasterDataContainer::Serialize(loaded), MasterDataContainer::Serialize(*text.container));
    // Fixed values from the tables, as the comparison above would also hold if both sides were
    // empty or wrong in the same way.
    EXPECT_EQ(loaded.skillParts.All().front()->id, 101);
    // An absent number must come back as absent and not as 0.
    EXPECT_EQ(loaded.gachas.Find(3)->pickup_id, std::nullopt);
}

TEST(Master, SaysWhereAFaultStands) {
    const auto lines = [](const char* table) { return std::ranges::count(ReadFile(Tables / table), '\n'); };
    const std::string nextLine = std::to_string(lines("noodles.csv") + 1);
    const std::string next = ":" + nextLine + ": ";

    EXPECT_THAT(FaultsWith("noodles.csv", "9,x,many,1\n"),
                Contains("noodles.csv" + next + "exp_coefficient cannot be \"many\""));
    // ElementsAre allows no second fault, so a row with too few cells must not also be reported
    // for the cells it lacks.
    EXPECT_THAT(FaultsWith("noodles.csv", "9,x\n"),
                ElementsAre("noodles.csv" + next + "2 cells for 4 columns"));
    // The second row is at fault, but the message names the line of the first, which took the id.
    EXPECT_THAT(FaultsWith("noodles.csv", "9,x,1,1\n9,y,1,1\n"),
                Contains(testing::EndsWith("the id 9 is taken by noodles.csv:" + nextLine)));
    EXPECT_THAT(FaultsWith("noodle_cookings.csv", "99,1,1,77,1,0\n"),
                Contains(HasSubstr("noodle_id is 77, which noodles lack")));
    EXPECT_THAT(FaultsWith("special_chapters.csv", "1,1,x,True,6,,0,0,0,0\n"),
                Contains(HasSubstr("the id is one of the normal chapters too")));
    EXPECT_THAT(FaultsWith("episodes.csv", "999,1,x,1,9,1,,3,10101\n"),
                Contains(HasSubstr("element must be -1, as the stages have it")));
    const std::string stages = ReadFile(Tables / "stages.csv");
    // Repeats everything from the last 20223 to the end of the file under the new id 20224, so the
    // new stage has the same position as the one it copies.
    EXPECT_THAT(FaultsWith("stages.csv", "20224" + stages.substr(stages.rfind("20223") + 5)),
                Contains(HasSubstr("position is another stage's")));
    EXPECT_THAT(FaultsWith("stage_release_conditions.csv", "77,10101,10101\n"),
                Contains(HasSubstr("the id must be the stage's own")));
    EXPECT_THAT(FaultsWith("special_episode_conditions.csv", "90301,90301,0,,2027-02-01 03:00:00\n"),
                ElementsAre(HasSubstr("end_at needs a start_at before it")));
    // The row from before with a start filled in has no fault, and dates may leave out the time of
    // day.
    EXPECT_THAT(FaultsWith("special_episode_conditions.csv", "90301,90301,0,2027-01-01,2027-02-01\n"),
                IsEmpty());
    EXPECT_THAT(FaultsWith("episode_difficulties.csv", "9,101,2,5,1,77,0,0,0\n"),
                ElementsAre(HasSubstr("score_completed_reward_1 is of the kind 77, which doesn't exist")));
}

TEST(Master, RefusesSkillsThatNoBattleSurvives) {
    // Each row is well formed and is refused for what it would do in a battle. The 99 further
    // hits, for instance, break the limit of 10 both in a passive skill and in a zoon skill. In
    // the skill_part row the 20 commas skip over empty cells, so that 999999 lands in effect_time.
    const struct {
        std::string table, row, fault;
    } cases[] = {
        {"passive_skill.csv", "9999,x,x,1,1,0,0,0,624,0.5,1,,,,,,", "the game-over mode 2 leaves a boss"},
        {"passive_skill.csv", "9999,x,x,1,1,0,0,0,333,1,99,,,,,,", "a blow has at most 10 further hits"},
        {"zoon_skill.csv", "9999,x,x,,1,333,99,99", "a blow has at most 10 further hits"},
        {"skill_part.csv", "9999,x,1" + std::string(20, ',') + "999999,,,,",
         "effect_time counts the further hits"},
    };
    for (const auto& [table, row, fault] : cases) {
        const auto line = std::ranges::count(ReadFile(Tables / table), '\n') + 1;
        // The message must begin with the table and the line of the added row, and it must be the
        // only one.
        EXPECT_THAT(FaultsWith(table, row + "\n"),
                    ElementsAre(StartsWith(table + ":" + std::to_string(line) + ": " + fault)));
    }
}

}  // namespace content
