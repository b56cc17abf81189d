/*
 * Runs IncludeAssetExporter and checks which files it puts on the device, where it puts them and
 * what it logs. The first test feeds it a small list with good and bad lines from a folder of its
 * own. The second uses the built content, then takes the bundle lists away and goes through the
 * title, to see that an exported file isn't fetched again while a missing one is. Both drive the
 * exporter through Export, which returns only when the work is complete.
 */
#include <gmock/gmock.h>

#include "app/storage/PathUtil.h"
#include "assets/GameResourceManager.h"
#include "assets/IncludeAssetExporter.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"
#include "tests/play/samples/Logged.h"

namespace fs = std::filesystem;
using engine::Files;
using N7::Utils::IncludeAssetExporter;
using testing::HasSubstr;

namespace {

// The exporter and the flag live on this stack while the routine uses them, so the wait must last
// until the callback has come.
void Export(Play& play) {
    IncludeAssetExporter exporter;
    bool isComplete = false;
    engine::Start(exporter.Export([&] { isComplete = true; }));
    play.Until([&] { return isComplete; });
}

}  // namespace

TEST(Export, InstallsWhatIsMissingAndPassesOverBadLines) {
    const TempFolder folder;
    const fs::path shipped = folder.path / "shipped/inner";
    // The test's own folder stands first among the content, so that its file_list.txt is found
    // before any other. The temporary folder is declared before the play and so outlives it.
    Play play(
        {.hidden = true, .content = {shipped, BUILT_CONTENT, "content"}, .folder = folder.path / "device"});
    // The file outside really exists, so only the check of its path can keep it out. assets/lost
    // is in the list but isn't written.
    for (const char* name : {"assets/a/new", "assets/old", "snd/bank.acb", "../outside"})
        Files::Write(shipped / name, "shipped");
    // A tab parts the name from its hash. Both kinds of line end are mixed, and the last line has
    // none.
    Files::Write(
        shipped / "file_list.txt",
        "assets/a/new\tH1\r\nassets/old\tH2\nno tab\n../outside\tH3\nassets/lost\tH4\nsnd/bank.acb\tH5");
    // A file that is already there is kept as it is and gets no .meta, though the list names it.
    Files::Write(Files::Cache() / "assets/old", "own");

    Logged log;
    Export(play);
    EXPECT_THAT(log.Take(), testing::ElementsAre("--Expand--", "new", "<color=red>Ext</color>old",
                                                 HasSubstr("no tab"), HasSubstr("../outside"),
                                                 HasSubstr("assets/lost"), "bank.acb", "--COMPLETE--"));
    // Files below assets go to the cache, those below snd to the persistent folder; each .meta
    // holds the hash from the list.
    EXPECT_EQ(Files::Read(Files::Cache() / "assets/a/new"), "shipped");
    EXPECT_EQ(Files::Read(Files::Cache() / "assets/a/new.meta"), "H1");
    EXPECT_EQ(Files::Read(Files::Persistent() / "snd/bank.acb.meta"), "H5");
    EXPECT_EQ(Files::Read(Files::Cache() / "assets/old"), "own");
    for (const char* name : {"assets/old.meta", "assets/lost", "assets/lost.meta", "../outside"})
        EXPECT_FALSE(fs::exists(Files::Cache() / name)) << name;
}

TEST(Export, NoExportedFileIsDownloadedAgain) {
    SettledPlay play;
    play.OpenHome();
    const fs::path exported = Files::Cache() / "assets/item/item_10001";
    const fs::path fetched = Files::Cache() / "assets/item/item_10003";
    // Both start out missing. The first has to come back through Export, as reading its time below
    // would throw otherwise; the second need only be there at the end.
    fs::remove(exported);
    fs::remove(fetched);
    Export(play);
    // Set back by an hour, the time gives away any later write to the file.
    const auto longAgo = fs::last_write_time(exported) - std::chrono::hours(1);
    fs::last_write_time(exported, longAgo);
    IncludeAssetExporter::RemoveAssetBundleLists();
    auto& downloads = N7::GameResourceManager::Downloader();
    // Without the lists no bundle can be named, so the answer is empty until the title has brought
    // them back.
    EXPECT_EQ(downloads.LoadAssetBundle("item/item_10001"), "");

    // The title notices that the lists are gone.
    play.Open("StartScene");
    play.Until("TapToStart");
    play.Tap("TapArea");
    play.Press("OK");
    play.Scene("HomeScene", 120);
    EXPECT_EQ(downloads.LoadAssetBundle("item/item_10001"), "item/item_10001");
    EXPECT_EQ(fs::last_write_time(exported), longAgo);
    EXPECT_TRUE(fs::exists(fetched));
}
