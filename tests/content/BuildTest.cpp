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
        Build build("", folder);
        for (const auto& [name, fingerprint] : files)
            build.Add(name, fingerprint, [this, name = name](const auto& path) {
                if (name == "broken")
                    throw std::runtime_error("cannot be made");
                std::scoped_lock lock(guard);
                made.insert(name);
                WriteFile(path, name);
            });
        return build.Run();
    }

    const std::filesystem::path folder = testing::TempDir() + "content_build";
    std::mutex guard;
    std::set<std::string> made;
};

TEST_F(BuildTest, MakesOnlyWhatChangedAndRemovesWhatIsGone) {
    EXPECT_TRUE(Run({{"a/one", 1}, {"a/two", 2}}));
    EXPECT_EQ(made, (std::set<std::string>{"a/one", "a/two"}));

    std::filesystem::remove(folder / "a/one");
    EXPECT_TRUE(Run({{"a/one", 1}, {"a/two", 2}, {"three", 3}}));
    EXPECT_EQ(made, (std::set<std::string>{"a/one", "three"}));

    EXPECT_TRUE(Run({{"a/two", 5}}));
    EXPECT_EQ(made, std::set<std::string>{"a/two"});
    EXPECT_FALSE(std::filesystem::exists(folder / "three"));
}

TEST_F(BuildTest, AFailedFileIsTriedAgain) {
    EXPECT_FALSE(Run({{"broken", 1}, {"fine", 1}}));
    EXPECT_FALSE(Run({{"broken", 1}, {"fine", 1}}));
    EXPECT_TRUE(made.empty());
    EXPECT_EQ(ReadFile(folder / "fine"), "fine");
}

}  // namespace content
