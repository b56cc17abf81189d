#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "tests/TempFolder.h"

namespace engine {
namespace {

struct FilesTest : testing::Test {
    TempFolder folder;
};

TEST_F(FilesTest, AFailedWriteLeavesTheOldContent) {
    std::filesystem::path path = Files::Persistent() / "deep" / "file";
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

TEST_F(FilesTest, PreferencesLastAndSurviveDamageAndThreads) {
    EXPECT_EQ(Preferences::Get("link"), "");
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

    std::ofstream(Files::Persistent() / "preferences.json") << "{\"key4\": ";
    EXPECT_EQ(Preferences::Get("key4"), "");
    Preferences::Set("key4", "again");
    EXPECT_EQ(Preferences::Get("key4"), "again");
}

}  // namespace
}  // namespace engine
