/*
 * Checks what the game tells the device and hears from it: its description, web pages, links into
 * the game, notifications, the push token and tracking. Each test installs a Phone as the
 * Platform, calls the app's static interfaces, and reads in Record() what has reached the device.
 * The folder comes before the world, so files have their place before the world starts and until
 * after it has ended.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "app/device/AdSdkManager.h"
#include "app/device/Device.h"
#include "app/device/LocalNotification.h"
#include "app/device/PushNotification.h"
#include "app/device/UrlSchemeAction.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "tests/TempFolder.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Answers from plain fields, so that a test can turn it into another device halfway through.
struct Phone : Platform {
    std::string name = "Android", system = "Android OS 8.0.0 / API-26 (build)",
                model = "Lantern (64-bit) \"Pro\"";
    std::string Name() const override { return name; }
    std::string OperatingSystem() const override { return system; }
    std::string Model() const override { return model; }
    bool canNotify = false;
    void InitializeNotifications() override { canNotify = true; }
};

struct Devices : testing::Test {
    TempFolder folder;
    // Optional, so that a test can end the world and begin another, as a new start of the game
    // does.
    std::optional<engine::World> world{std::in_place};
    // Platform takes over the ownership, so this may only be used while the Phone is installed.
    Phone* phone = nullptr;

    void SetUp() override {
        auto installed = std::make_unique<Phone>();
        phone = installed.get();
        Platform::Install(std::move(installed));
    }
    void TearDown() override { Platform::Install(nullptr); }

    // Returns the target followed by its arguments. An empty link receives nothing and only asks
    // what is still waiting. The single empty text that the tests expect then shows that the
    // callback runs even without a link, with an empty target.
    std::vector<std::string> Follow(const std::string& link) {
        std::vector<std::string> found;
        if (!link.empty())
            UrlSchemeAction::Receive(link);
        UrlSchemeAction::Perse([&](const std::string& target, const std::vector<std::string>& arguments) {
            found = arguments;
            found.insert(found.begin(), target);
        });
        return found;
    }
};

}  // namespace

TEST_F(Devices, DescribeThemselves) {
    using pemmit::App::Device;
    // Only the name and the version are kept of "Android OS 8.0.0 / API-26 (build)". In the full
    // name the model's round brackets become square and its double quotes single.
    EXPECT_EQ(Device::PlatformName(true), "Android 8.0.0");
    EXPECT_EQ(Device::FullName(), "Android 8.0.0 Lantern [64-bit] 'Pro'");
    phone->name = "iOS";
    phone->system = "iOS 12.1";
    EXPECT_EQ(Device::PlatformName(true), "iOS 12.1");
    Platform::Install(nullptr);
    EXPECT_EQ(Device::PlatformName(true), "Other 0.0.0");
}

TEST_F(Devices, OpenWebPagesOnly) {
    phone->OpenLink("https://example.org/?a=1;b");
    phone->OpenLink("file:///etc/passwd");
    phone->OpenLink("--help");
    // Only the web address reaches the record; the file and the text that looks like a command
    // line option are dropped.
    EXPECT_THAT(phone->Record(), ElementsAre("open https://example.org/?a=1;b"));
}

TEST_F(Devices, LinksIntoTheGameAreFollowedOnce) {
    EXPECT_THAT(Follow("verdane://gacha/10/20"), ElementsAre("gacha", "10", "20"));
    EXPECT_THAT(Follow(""), ElementsAre(""));
    for (const auto* wrong : {"other://gacha", "verdane", "verdane:", "verdane:/gacha", "verdane://", ":"})
        EXPECT_THAT(Follow(wrong), ElementsAre("")) << wrong;
    UrlSchemeAction::Receive("verdane://gacha");
    // Drops a link that was received but not yet followed.
    UrlSchemeAction::ClearUrlScheme();
    EXPECT_THAT(Follow(""), ElementsAre(""));
}

TEST_F(Devices, NotifyWhenTheTimeHasCome) {
    using N7Native::LocalNotification;
    engine::Time::SetVirtualWall(1'000'000);
    LocalNotification::Initialize();
    EXPECT_TRUE(phone->canNotify);
    LocalNotification::Register("Errand", "replaced", 5, 1);
    // The same id 1 replaces the notification before it. That one would have been due after 5
    // seconds, yet nothing is recorded after 9.
    LocalNotification::Register("Errand", "done", 10, 1);
    LocalNotification::Register("Other", "cancelled", 10, 2);
    LocalNotification::Cancel(2);
    world->Frame(9);
    EXPECT_THAT(phone->Record(), IsEmpty());
    world->Frame(2);
    // One more frame after the notification was due shows that it is not repeated.
    world->Frame(2);
    EXPECT_THAT(phone->Record(), ElementsAre("notify Errand: done"));
    // With -1 for the id, the call chooses one itself and returns it.
    EXPECT_NE(LocalNotification::Register({}, 1, -1), -1);

    LocalNotification::Register("Errand", "while minimised", 10, 1);
    // The clock jumps without a frame, as when the game is minimised; NotifyDue has to find what
    // fell due by the clock alone.
    engine::Time::SetVirtualWall(2'000'000);
    phone->NotifyDue();
    EXPECT_THAT(phone->Record(), Contains("notify Errand: while minimised"));

    LocalNotification::Register("Errand", "after a new start", 10, 1);
    LocalNotification::Register("Other", "cancelled after a new start", 10, 2);
    world.reset();
    world.emplace();
    // The new world has registered nothing itself. What was registered before the restart is taken
    // up here, and can still be cancelled by its id afterwards.
    phone->TakeUpNotifications();
    LocalNotification::Cancel(2);
    phone->NotifyDue();
    // The clock still stands where it stood at registering, so the 10 seconds are not over until
    // it is moved to 3'000'000.
    EXPECT_FALSE(phone->Record().back().ends_with("new start"));
    engine::Time::SetVirtualWall(3'000'000);
    phone->NotifyDue();
    EXPECT_EQ(phone->Record().back(), "notify Errand: after a new start");
    // The clock is shared by the whole program, so it is set back for the tests that follow.
    engine::Time::SetVirtualWall(0);
}

TEST_F(Devices, KeepThePushToken) {
    PushNotification::Register();
    EXPECT_EQ(PushNotification::GetToken(), "");
    phone->onPushToken("first");
    // The token may come from another thread. Joining it first makes sure that the second token
    // has arrived before it is compared.
    std::thread([this] { phone->onPushToken("second"); }).join();
    EXPECT_EQ(PushNotification::GetToken(), "second");
}

TEST_F(Devices, ReportMilestones) {
    using N7::AdSdkManager;
    AdSdkManager::Create();
    // A second call adds no further component, but it does track another login.
    AdSdkManager::Create();
    AdSdkManager::SendLevelAchieved(10);
    // Not every step is a milestone: level 10 is recorded and 11 is not, and of the two tutorial
    // states only one leaves an entry.
    AdSdkManager::SendLevelAchieved(11);
    AdSdkManager::SendQuestProgress(3, 12);
    AdSdkManager::SendTutorialProgress(static_cast<N7::Tutorial::TutorialState>(421));
    AdSdkManager::SendTutorialProgress(static_cast<N7::Tutorial::TutorialState>(422));
    EXPECT_EQ(engine::FindAll<AdSdkManager>().size(), 1u);
    EXPECT_THAT(phone->Record(),
                ElementsAre("start tracking", "track login", "track login", "track level_achieved level=10",
                            "track quest_completion cleared_quest=3-12", "track tutorial progress_value=50"));
}
