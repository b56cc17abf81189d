/*
 * Checks the two kinds of singletons: components that live on a node in the world, and plain
 * objects shared by all threads. The component tests follow a Keeper through the change of scenes,
 * its destruction and the presence of a rival; the last test lets threads race for the first
 * Instance().
 */
#include <gtest/gtest.h>

#include <thread>

#include "app/Singleton.h"

using pemmit::Utils::Singleton;
using pemmit::Utils::SingletonComponent;

namespace N7 {
// Stands in a named namespace because the node's name is expected to contain N7::Keeper.
struct Keeper : SingletonComponent<Keeper> {
    // Counts for the whole program, so expecting exactly 1 below requires that no earlier test in
    // the same process has finalised a Keeper.
    static inline int finalized = 0;
    void OnFinalize() override { ++finalized; }
};
}  // namespace N7

namespace {
struct Counted {
    Counted() { ++made; }
    static inline std::atomic<int> made = 0;
};
}  // namespace

using N7::Keeper;

TEST(SingletonComponents, AreMadeOnceAndOutliveTheirScene) {
    engine::World world;
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("First"));
    const auto keeper = Keeper::Instance();
    EXPECT_EQ(keeper->node->name, "(SingletonComponent) N7::Keeper");
    EXPECT_EQ(keeper, Keeper::Instance());

    engine::Scene& second = engine::Scenes::CreateEmpty("Second");
    // The keeper was made while this scene was active, and would go with it if it belonged to it.
    engine::Scenes::Unload(engine::Scenes::Find("First"));
    engine::Scenes::SetActive(&second);
    world.Frame(0.02);
    EXPECT_TRUE(keeper);

    engine::Destroy(keeper->node);
    EXPECT_EQ(Keeper::finalized, 1);
    engine::CreateNode("Late").Add<Keeper>();
    // Once destroyed, the singleton stays gone for this world, even though another Keeper has been
    // added since.
    EXPECT_FALSE(Keeper::Instance());
}

TEST(SingletonComponents, AreTheFirstOfTheirKindInTheScenes) {
    engine::World world;
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Scene"));
    Keeper& first = engine::CreateNode("A").Add<Keeper>();
    engine::CreateNode("B").Add<Keeper>();
    EXPECT_EQ(Keeper::Instance(), &first);
    EXPECT_EQ(engine::FindAll<Keeper>().size(), 2u);
}

TEST(Singletons, AreMadeOnceForAllThreads) {
    engine::World world;
    std::vector<std::thread> threads;
    // Eight threads ask at once; a second construction would show in the atomic counter.
    for (int i = 0; i < 8; ++i)
        threads.emplace_back([] { Singleton<Counted>::Instance(); });
    for (auto& thread : threads)
        thread.join();
    EXPECT_EQ(Counted::made, 1);
}
