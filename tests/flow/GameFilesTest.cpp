/*
 * Builds small file trees in a temporary folder and checks what GameFiles removes from them and
 * what it leaves. The fixture points engine::Files at a data and a cache folder of its own, and
 * the tests then look at the disk itself. One test covers the removal of story files by name, the
 * other the clearing of the whole cache and the refusal of folders outside the game.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/scene/World.h"
#include "flow/download/GameFiles.h"
#include "tests/Errors.h"
#include "tests/TempFolder.h"

namespace fs = std::filesystem;

namespace {

struct GameFilesTest : testing::Test {
    GameFilesTest() { engine::Files::SetFolders(data, cache); }

    static void Make(const fs::path& path) { engine::Files::Write(path, "x"); }

    // Has to be declared before data and cache: members are initialized in this order, and both
    // paths are derived from it.
    TempFolder folder;
    const fs::path data = folder.path / "data", cache = folder.path / "cache";
};

}  // namespace

TEST_F(GameFilesTest, OnlyWhatStoriesLeftBehindGoes) {
    const fs::path gone[] = {cache / "assets/scenario/any",
                             cache / "verdane/ss001_m001_a/sub/file",
                             cache / "verdane/ab123_456_c789_d/file",
                             cache / "verdane/v_lists/ss001_m001_a_r_v.json",
                             cache / "verdane/v_lists/old_ab123_456_c789_d_r_v.json",
                             data / "snd/ss001_m001_a.acb",
                             data / "snd/ab123_456_c.acb"};
    // Near misses of the names above: capital letters, a list without the _r_v ending, an id that
    // lacks its last part, another extension. Loosening a pattern shows up here.
    const fs::path kept[] = {cache / "verdane/game/file",
                             cache / "verdane/SS001_m001_a/file",
                             cache / "verdane/v_lists/game_r_v.json",
                             cache / "verdane/v_lists/ss001_m001_a.json",
                             cache / "verdane/v_lists/ab123_456_c_r_v.json",
                             data / "snd/common_bgm.acb",
                             data / "snd/ss001_m001_a.awb",
                             cache / "assets/common/file"};
    for (const auto& path : gone)
        Make(path);
    for (const auto& path : kept)
        Make(path);
    GameFiles::RemoveScenarioResource();
    for (const auto& path : gone)
        EXPECT_FALSE(fs::exists(path)) << path;
    for (const auto& path : kept)
        EXPECT_TRUE(fs::exists(path)) << path;
    // The emptied story folder has to go too, not just the file inside it.
    EXPECT_FALSE(fs::exists(cache / "verdane/ss001_m001_a"));
}

TEST_F(GameFilesTest, ClearingStaysInsideTheGame) {
    ExpectErrors("not a folder of the game");
    const fs::path outside = folder.path / "photos";
    Make(outside / "holiday");
    Make(data / "identity");
    Make(cache / "verdane/mdb/cards");
    Make(data / "snd/voice");
    // One link lies inside a folder to be cleared, the other takes the place of such a folder.
    // Clearing must remove the links without following them, or the holiday file outside would be
    // lost.
    fs::create_directory_symlink(outside, cache / "verdane/link");
    fs::create_directory_symlink(outside, cache / "assets");
    EXPECT_THAT(GameFiles::DeleteCache(), testing::IsEmpty());
    EXPECT_FALSE(fs::exists(cache / "verdane"));
    EXPECT_FALSE(fs::exists(data / "snd"));
    EXPECT_FALSE(fs::is_symlink(cache / "assets"));

    GameFiles::DeleteGameData(outside);
    // Leads to the same outside folder as the line before, although the path begins with the cache
    // folder, so comparing prefixes would not be enough to refuse it.
    GameFiles::DeleteGameData(cache / "../photos");
    // The data folder itself is refused as well; otherwise the identity file would go with it.
    GameFiles::DeleteGameData(data);
    EXPECT_TRUE(fs::exists(outside / "holiday"));
    EXPECT_TRUE(fs::exists(data / "identity"));
}
