/*
 * Runs the tables' own checks and compares the faults they tell, word for word or in part. The
 * built content must give none. Broken files are then laid into a temporary folder that stands
 * first among the content roots, so they are read in place of the built ones. The roots are shared
 * by the whole process, so a test that changes them sets them back at its end.
 */
#include <gmock/gmock.h>

#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "server/Item.h"
#include "server/Server.h"
#include "server/Table.h"
#include "tests/TempFolder.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The check runs inside a change of a server made for this call alone, and its result is carried
// out through the captured list.
std::vector<std::string> Faults() {
    std::vector<std::string> faults;
    server::Server({.master = BUILT_CONTENT "/master"}).Change([&](server::Game&) {
        faults = server::AnyTable::CheckAll();
    });
    return faults;
}

struct Prize {
    int64_t id = 0;
    std::vector<server::Item> items;
    RECORD(Prize, id, items)
};

}  // namespace

TEST(Tables, AllRowsOfTheServerAreSound) {
    EXPECT_THAT(Faults(), IsEmpty());
}

TEST(Tables, FaultsAreToldWithTheirPlace) {
    TempFolder folder;
    engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
    const std::pair<const char*, const char*> cases[] = {
        {"id,prize\n", "server/prizes.csv:1: no column \"prize\""},
        {"id,items\n1\n", "server/prizes.csv:2: 1 cells for 2 columns"},
        {"\xEF\xBB\xBFid,items\r\n1,\"Card:1\r\n2,\r\n", "server/prizes.csv:2: 3 cells for 2 columns"},
        {"id,items\n1,\"Card:1\n2,\"Card:1\"\n", "server/prizes.csv:2: 3 cells for 2 columns"},
        {"id,items\n# note\n1,Coins*5\n", "server/prizes.csv:3: items cannot be \"Coins*5\""},
        {"id,items\n1,GameCoinPoint*5 StaminaItem:77\n", "server/prizes.csv:2: there is no StaminaItem:77"},
        {"id,items\n1,Card:100010*2\n1,\n", "server/prizes.csv:3: the id 1 is taken"},
    };
    for (const auto& [text, fault] : cases) {
        engine::Files::Write(folder.path / "server/prizes.csv", text);
        // The table lives for one turn of the loop, so after the loop the last file is still there
        // but no table reads it, which is a fault too.
        const server::Table<Prize> prizes{"prizes"};
        EXPECT_THAT(Faults(), ElementsAre(fault));
    }
    EXPECT_THAT(Faults(), ElementsAre("server/prizes.csv: no table reads it"));
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
}

TEST(Tables, AMissionThatIsGoneIsToldAndSoIsAMilestoneOutOfReach) {
    TempFolder folder;
    engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
    std::string missions = engine::Content::Read("server/missions/missions.csv");
    // The search begins at a line break so that "12," inside another row is not taken, and the 1
    // steps over that break to the start of the row.
    const size_t twelfth = missions.find("\n12,") + 1;
    // The row goes together with its own line break: one that starts at 100 and breaks at 140
    // loses 41 characters, and no blank line stays behind.
    missions.erase(twelfth, missions.find('\n', twelfth) + 1 - twelfth);
    engine::Files::Write(folder.path / "server/missions/missions.csv", missions);
    EXPECT_THAT(Faults(), ElementsAre(HasSubstr("missions.csv:15: number 12 is gone"),
                                      HasSubstr("milestones.csv:7: there are only 29 missions to report")));
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    EXPECT_THAT(Faults(), IsEmpty());
}
