/*
 * Runs content::Build against a scratch folder and checks what it makes, keeps and removes. Each
 * Run creates a new Build over the same out folder, so whatever one run knows of the last has to
 * come from disk: from that folder or, once a test sets it, from the cache folder. Run empties
 * made first and the makers put their names into it, so afterwards it holds what that one run made
 * anew. Makers write their own name as the file's text, which lets a test recognise the bytes
 * later.
 */
#include <gtest/gtest.h>

#include <mutex>
#include <set>

#include "content/Build.h"

namespace content {

class BuildTest : public testing::Test {
protected:
    void TearDown() override { std::filesystem::remove_all(folder); }

    bool Run(std::map<std::string, uint64_t> files) {
        made.clear();
        Build build("", folder / "out", cache);
        for (const auto& [name, fingerprint] : files)
            build.Add(name, fingerprint, [this, name = name](const auto& path) {
                if (name == "broken")
                    throw std::runtime_error("cannot be made");
                // Keeps made whole if makers run at the same time. The throw for "broken" comes
                // before it, so that name never gets into made.
                std::scoped_lock lock(guard);
                made.insert(name);
                WriteFile(path, name);
            });
        return build.Run();
    }

    const std::filesystem::path folder = testing::TempDir() + "content_build" + std::to_string(getpid());
    // Stays empty unless a test sets it before calling Run; those that do place it inside folder,
    // so TearDown removes it as well.
    std::filesystem::path cache;
    std::mutex guard;
    std::set<std::string> made;
};

TEST_F(BuildTest, MakesOnlyWhatChangedAndRemovesWhatIsGone) {
    EXPECT_TRUE(Run({{"a/one", 1}, {"a/two", 2}}));
    EXPECT_EQ(made, (std::set<std::string>{"a/one", "a/two"}));

    // Both old fingerprints stay the same, so "a/one" is made again only because its file is
    // missing.
    std::filesystem::remove(folder / "out/a/one");
    EXPECT_TRUE(Run({{"a/one", 1}, {"a/two", 2}, {"three", 3}}));
    EXPECT_EQ(made, (std::set<std::string>{"a/one", "three"}));

    EXPECT_TRUE(Run({{"a/two", 5}}));
    EXPECT_EQ(made, std::set<std::string>{"a/two"});
    EXPECT_FALSE(std::filesystem::exists(folder / "out/three"));
}

TEST_F(BuildTest, TakesFromTheCacheWhatWasMadeElsewhere) {
    cache = folder / "cache";
    EXPECT_TRUE(Run({{"one", 1}, {"two", 2}}));
    // With the outputs gone, "one" can be had without its maker only from the cache, while "two"
    // changes from 2 to 3 and has no entry there.
    std::filesystem::remove_all(folder / "out");
    EXPECT_TRUE(Run({{"one", 1}, {"two", 3}}));
    EXPECT_EQ(made, std::set<std::string>{"two"});
    EXPECT_EQ(ReadFile(folder / "out/one"), "one");
}

TEST_F(BuildTest, ADamagedCacheIsMadeGoodAgain) {
    cache = folder / "cache";
    const auto damage = [&](const char* text) {
        for (const auto& entry : std::filesystem::directory_iterator(cache))
            if (entry.path().extension() != ".sum") {
                // Removing first makes the damaged entry a new file, so another hard link to the
                // old one would keep its bytes. The .sum files stay as they were.
                std::filesystem::remove(entry.path());
                WriteFile(entry.path(), text);
            }
    };
    // An empty entry has the wrong size, but "ome" is as long as "one", so only a look at the
    // bytes tells them apart.
    for (const char* damaged : {"", "ome"}) {
        EXPECT_TRUE(Run({{"one", 1}}));
        damage(damaged);
        // The first pass meets the damage and must call the maker, giving a size of 1; the second
        // must find the entry mended and give 0.
        for (const bool isMade : {true, false}) {
            std::filesystem::remove_all(folder / "out");
            EXPECT_TRUE(Run({{"one", 1}}));
            EXPECT_EQ(made.size(), isMade);
            EXPECT_EQ(ReadFile(folder / "out/one"), "one");
        }
    }
}

TEST_F(BuildTest, AFailedFileIsTriedAgain) {
    EXPECT_FALSE(Run({{"broken", 1}, {"fine", 1}}));
    EXPECT_FALSE(Run({{"broken", 1}, {"fine", 1}}));
    EXPECT_TRUE(made.empty());
    EXPECT_EQ(ReadFile(folder / "out/fine"), "fine");
}

TEST_F(BuildTest, FilesMadeOfOthersComeAfterThemAndChangeWithThem) {
    const auto run = [&](uint64_t fingerprint, bool breaks) {
        Build build("", folder / "out", cache);
        build.Add("part", fingerprint, [=](const auto& path) {
            if (breaks)
                throw std::runtime_error("cannot be made");
            WriteFile(path, std::to_string(fingerprint));
        });
        // The fingerprint of "whole" is 1 in every run, so only a change of "part" can cause it to
        // be made again.
        build.AddFrom({"part"}, "whole", 1, [this](const auto& path) {
            WriteFile(path, "made of " + ReadFile(folder / "out/part"));
        });
        EXPECT_THROW(build.AddFrom({"nothing"}, "other", 1, {}), std::runtime_error);
        return build.Run();
    };
    EXPECT_TRUE(run(1, false));
    EXPECT_TRUE(run(2, false));
    EXPECT_EQ(ReadFile(folder / "out/whole"), "made of 2");
    // Not of an old part under a new fingerprint.
    EXPECT_FALSE(run(3, true));
    // If the failed run had noted "whole" as current for part 3, this run would leave "made of 2"
    // standing.
    EXPECT_TRUE(run(3, false));
    EXPECT_EQ(ReadFile(folder / "out/whole"), "made of 3");
}

}  // namespace content
