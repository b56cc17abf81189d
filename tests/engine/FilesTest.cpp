/*
 * Checks that files and preferences survive failed writes, damage and several threads, and where
 * the program keeps its data when the environment names no home. The last needs a user entry the
 * test can choose, so getpwuid is defined here and answers from `user`. StartWithoutHome fills
 * that entry and ends its process with a code that the death tests read.
 */
#include <gtest/gtest.h>
#include <pwd.h>

#include <fstream>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "tests/TempFolder.h"

// The system's entry of whoever runs this.
static passwd user{};
// Takes the place of the C library's function in the whole test program. Until a test sets pw_dir,
// it is null.
extern "C" passwd* getpwuid(uid_t) {
    return &user;
}

namespace engine {
namespace {

struct FilesTest : testing::Test {
    TempFolder folder;
};

// In a process of its own, as the folders are chosen once.
void StartWithoutHome(bool hasEntry) {
    // The process id keeps two runs at the same time out of each other's folders.
    const std::string root =
        std::filesystem::temp_directory_path() / ("verdane_homeless_" + std::to_string(getpid()));
    const std::filesystem::path home = root + "/home", temporary = root + "/temporary";
    std::filesystem::create_directories(home);
    for (const char* variable : {"HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME"})
        unsetenv(variable);
    setenv("TMPDIR", temporary.c_str(), 1);
    // Must stay alive while `user` points into it, which holds because _exit ends the process
    // before this function returns.
    std::string entry = hasEntry ? home.string() : "/nonexistent";
    user.pw_dir = entry.data();

    // Written before Files::Persistent is asked, so that there is an account to bring along.
    Files::Write(temporary / "verdane/account", "begun by an earlier version");
    // With an entry the account has to have moved from the temporary folder into the user's home;
    // without one it is found where it was.
    const auto data = hasEntry ? home / ".local/share/verdane" : temporary / "verdane";
    const bool isRight = Files::Persistent() == data && Files::Read(data / "account").starts_with("begun");
    std::filesystem::remove_all(root);
    // Leaves without running exit handlers or destructors of statics, with 0 for success.
    _exit(isRight ? 0 : 1);
}

TEST_F(FilesTest, AFailedWriteLeavesTheOldContent) {
    std::filesystem::path path = Files::Persistent() / "deep" / "file";
    // The length is given because the text holds a null byte, at which a plain literal would end
    // after "old".
    Files::Write(path, std::string("old\0content", 11));
    EXPECT_EQ(Files::Read(path), std::string("old\0content", 11));
    Files::Write(path, "new");
    EXPECT_EQ(Files::Read(path), "new");

    // Nothing can be written beside the file where a folder has that name already.
    std::filesystem::create_directory(path.string() + ".new");
    EXPECT_THROW(Files::Write(path, "newest"), std::filesystem::filesystem_error);
    EXPECT_EQ(Files::Read(path), "new");
    EXPECT_THROW(Files::Read(folder.path / "none"), std::filesystem::filesystem_error);
}

TEST(Files, WithoutHomeAnAccountLiesWhereTheSystemKnowsTheUserAndComesAlong) {
    // This style starts the test program afresh for each child, so no choice of folders made by an
    // earlier test is carried over.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(StartWithoutHome(true), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(StartWithoutHome(false), testing::ExitedWithCode(0), "");
}

TEST_F(FilesTest, PreferencesLastAndSurviveDamageAndThreads) {
    EXPECT_EQ(Preferences::Get("link"), "");
    // Eight writers share one store, so a write that lost another's key would show in the loop
    // below.
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i)
        threads.emplace_back(
            [i] { Preferences::Set("key" + std::to_string(i), "値\n" + std::to_string(i)); });
    for (std::thread& thread : threads)
        thread.join();
    for (int i = 0; i < 8; ++i)
        EXPECT_EQ(Preferences::Get("key" + std::to_string(i)), "値\n" + std::to_string(i));
    Preferences::Delete("key3");
    EXPECT_EQ(Preferences::Get("key3"), "");

    // Cuts the file off in the middle of a value. The stream is closed at the end of the
    // statement, so the next Get meets the damage, must answer "" instead of the value set before,
    // and Set must still work afterwards.
    std::ofstream(Files::Persistent() / "preferences.json") << "{\"key4\": ";
    EXPECT_EQ(Preferences::Get("key4"), "");
    Preferences::Set("key4", "again");
    EXPECT_EQ(Preferences::Get("key4"), "again");
}

}  // namespace
}  // namespace engine
