/*
 * Checks the header and footer bars in the running game, and the pictures of the navigators. Many
 * tests set the player's values at the server, open home so that the bars fetch them, and compare
 * the texts. Others drive the bars directly, with entries pushed onto the scene history, badge
 * news or broken replies. Some state outlives a screen, such as the header itself, the stored
 * snack list and the kept pictures, so tests that lean on it clear or restore it.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "assets/NavigatorTextureContainer.h"
#include "data/api/Home.h"
#include "data/api/ScreenServices.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/play/Home.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::Scene::SceneTransfer;
using play::FindVisible;

namespace {

const std::string Values = "Header/Values/", Doors = "Doors/";

class Bars : public testing::Test {
protected:
    void Change(const std::function<void(server::Player&)>& change) {
        play.server.Change([&](server::Game& game) { change(game.players.begin()->second); });
    }
    void OpenHome() { play.OpenHome(); }
    void Close(const char* dialog) {
        // Waits at both ends, so that the tap reaches the button and the caller's next tap does
        // not land on this dialog.
        play.UntilReachable(std::string(dialog) + "/Buttons/ok");
        play.Tap(std::string(dialog) + "/Buttons/ok");
        play.UntilGone(dialog);
    }

    SettledPlay play;
};

}  // namespace

TEST_F(Bars, ShowThePlayerAndCountStaminaOn) {
    Change([](server::Player& player) {
        player.exp = 95;  // half of the second level, which lasts from 60 to 130
        // More than the header shows: it stops at 999,999,999.
        player.money = 2'000'000'000;
        player.billingPoint = 1234;
        player.titleItem = 3;
        // The last point is dated six seconds short of a full period ago, so the next falls due in
        // six seconds.
        player.stamina = {7, engine::Time::WallSeconds() - player.secondsPerStamina + 6};
    });
    OpenHome();
    play.Expect(Values + "Level", "2");
    // 130 - 95 = 35 points are missing, and (95 - 60) / (130 - 60) = 0.5 of the bar is full.
    play.Expect(Values + "Experience", "あと 35");
    EXPECT_FLOAT_EQ(FindVisible(Values + "Experience/Bar/Fill")->Get<engine::Image>()->fill, 0.5f);
    play.Expect(Values + "Coins", "999,999,999");
    play.Expect(Values + "Drops", "1,234");
    play.Until("Record/Plate");
    play.Expect(Values + "Stamina", "7/31");
    play.Wait(6);  // the next point is due
    play.Expect(Values + "Stamina/Label", "8/31");
    EXPECT_TRUE(FindVisible(Values + "Stamina/Time")->Get<engine::Text>()->text.starts_with("02:5"));
    // The steps add up. A point takes three minutes, so an hour brings twenty: 8 becomes 28, and
    // an hour back it is 8 again. Three more hours back the clock is behind the date of the
    // server's 7 points, and they stay as they are.
    const std::pair<int, const char*> clocks[] = {{3600, "28/31"}, {-3600, "8/31"}, {-3 * 3600, "7/31"}};
    for (const auto& [seconds, shown] : clocks) {  // the server says the same
        play.Later(seconds);
        play.Wait(1);
        play.Expect(Values + "Stamina/Label", shown);
    }
}

TEST_F(Bars, ASlowClockTakesNothingFromFullStamina) {
    play.serverAhead = 80'000;
    const std::tuple<int32_t, int32_t, std::string> cases[] = {{116, 9, "<color=#E95295>116</color>/30"},
                                                               {30, 5, "30/30"}};
    for (const auto& [points, daily, shown] : cases) {
        Change([&](server::Player& player) {
            // The date lies 80 seconds ahead, so the first check, after 2 seconds, comes before it
            // and the second, after 92, behind it. Neither may take points away or start a
            // countdown.
            player.stamina = {points, engine::Time::WallSeconds() + 80};
            player.weekdayStamina = {daily, engine::Time::WallSeconds() + 80};
        });
        OpenHome();
        for (const double seconds : {2, 90}) {
            play.Wait(seconds);
            play.Expect(Values + "Stamina", shown);
            play.Expect(Values + "Stamina", "00:00");
            const auto& weekday = UserManager::IData().WeekdayStamina;
            EXPECT_EQ(*weekday.CurrentWeekdayStamina, daily) << seconds;
            EXPECT_EQ(weekday.TimeLeft(), "00:00") << seconds;
        }
    }
}

TEST_F(Bars, EveryDoorLeadsToAScreen) {
    OpenHome();
    EXPECT_TRUE(FindVisible(Doors + "Home")->Get<FooterButton>()->IsCurrent());
    for (const auto* door : engine::FindAll<FooterButton>())
        EXPECT_GE(engine::Scenes::IndexOf(door->sceneName), 0) << door->node->name;
}

TEST_F(Bars, TheLastDoorTakenIsLitAgainWheneverTheFooterComesBack) {
    OpenHome();
    auto& footer = *FooterManager::Instance();
    // Names each lit door with its icon, so a second lit one would change the text too.
    const auto lit = [&] {
        std::string doors;
        for (const auto& door : footer.Buttons())
            if (door->IsCurrent())
                doors += door->node->name + " " + door->iconON->sprite->name;
        return doors;
    };
    play.Tap(Doors + "Menu");
    play.Until([&] { return lit() == "Menu icon/menu" && !SceneTransfer::SceneIsTransferring(); });
    SceneTransfer::PushHistory("FriendScene", engine::LoadMode::Additive);
    // No door leads to this screen, so none is lit; hiding and showing the bar then brings back
    // the last door taken.
    footer.SetCurrent("FriendScene");
    EXPECT_EQ(lit(), "");
    footer.SetActive(false);
    footer.SetActive(true);
    EXPECT_EQ(lit(), "Menu icon/menu");
}

TEST_F(Bars, TheLitDoorLeadsBackToTheFirstPage) {
    OpenHome();
    play.Tap(Doors + "Menu");
    play.Tap("Entries/System");
    play.Until("System/Board");
    play.Tap(Doors + "Menu");
    play.UntilReachable("Entries/System");
    EXPECT_FALSE(FindVisible("System/Board"));
}

TEST_F(Bars, AQuickSecondTapOpensNothingOnTheScreenThatGoes) {
    OpenHome();
    play.Tap(Doors + "Deck");
    play.UntilReachable("Sheet/LeaderSkill");
    play.UntilCalm();
    // There is no wait between these two taps, as the second has to come while the old screen is
    // still sliding away.
    play.Tap(Doors + "Home");
    play.Tap(950, 910);  // the leader's skill slides through there
    play.UntilCalm();
    EXPECT_FALSE(FindVisible("SkillDetail"));
}

TEST_F(Bars, StayAwayFromTheTitleAndComeBackWithNewValues) {
    OpenHome();
    const auto* header = HeaderManager::Instance();
    play.Back();
    play.Until("TapToStart");
    EXPECT_FALSE(FindVisible("Header/Window"));
    EXPECT_FALSE(FindVisible("Footer/Window"));
    Change([](server::Player& player) { player.money = 77; });
    OpenHome();
    // The same header is used again, so it has to fetch the coins anew and not show the earlier
    // ones.
    EXPECT_EQ(HeaderManager::Instance(), header);
    EXPECT_TRUE(FindVisible("Footer/Window"));
    play.Expect(Values + "Coins/Label", "77");
    play.Tap(Doors + "Home");
}

TEST_F(Bars, ShowTheWornTitleAlsoToWhoeverComesFromTheTitleScreen) {
    Change([](server::Player& player) { player.titleItem = 3; });
    OpenHome();
    play.Tap(Doors + "Menu");
    play.Scene("MenuScene");
    play.UntilCalm();
    play.Press("タイトルへ戻る");
    play.Until("TapToStart");
    play.UntilCalm();
    play.GoHome();
    play.UntilCalm();
    // Looks at every graphic in the plate, as a fade cut short on the way would leave some of them
    // half transparent.
    for (const auto* part : FindVisible("Record/Plate")->GetAllInChildren<engine::Graphic>())
        EXPECT_EQ(part->color.a, 1) << part->node->name;
}

TEST_F(Bars, NameTheScreenEverywhereButAtHome) {
    OpenHome();
    // PushHistory loads no scene, so the end of loading is announced by hand.
    const auto arrive = [&] {
        SceneTransfer::OnLoadComplete().Send();
        play.UntilCalm();
    };
    SceneTransfer::PushHistory("GachaScene", engine::LoadMode::Additive);
    arrive();
    play.Expect("Header/Title/Name", "ガチャ");
    EXPECT_EQ(FindVisible("Header/Title")->At().x, -790);
    // The title takes the place at -790 and moves the values to -404; at home they stand at -790
    // themselves.
    EXPECT_EQ(FindVisible("Header/Values")->At().x, -404);
    SceneTransfer::PushHistory("StoryScene", engine::LoadMode::Additive);
    // Not followed by a wait for calm, so the second name is still on its way when its screen is
    // dropped.
    SceneTransfer::OnLoadComplete().Send();
    SceneTransfer::PopLast();
    arrive();
    play.Expect("Header/Title/Name", "ガチャ");  // although another name was about to come
    SceneTransfer::PopLast();
    arrive();
    EXPECT_EQ(FindVisible("Header/Values")->At().x, -790);
}

TEST_F(Bars, HaveBadgesWhereSomethingWaits) {
    OpenHome();
    auto& footer = *FooterManager::Instance();
    const auto shown = [] {
        std::string doors;
        for (const char* door : {"Home", "Card", "Menu"})
            if (FindVisible(Doors + door + "/Badge"))
                doors += door;
        return doors;
    };
    EXPECT_EQ(shown(), "");
    N7::Entities::BadgeEntity news;
    // The fellow request and the finished club work light Home; the title and the new story light
    // the other two.
    news.badge.new_title = 3;
    news.badge.has_fellow_request = true;
    news.badge.has_complete_club_working = true;
    news.badge.new_album_categories["4"] = {12};
    footer.SetBadgeEntity(news);
    EXPECT_EQ(shown(), "HomeCardMenu");
    footer.HasFellowRequest = false;
    footer.HasCompleteClubWorking = false;
    EXPECT_EQ(shown(), "CardMenu");
    footer.HasRecordTitle = false;
    // Unlike the flags above, emptying the inner list does not reach the footer, so the badges are
    // worked out by a call.
    footer.NewStory["4"].clear();
    footer.UpdateMenuState();
    EXPECT_EQ(shown(), "");
}

TEST_F(Bars, LeadFromStaminaToTheSnacksAndThenToTheShop) {
    Change([](server::Player& player) {
        // Each of the two snacks gives 10 points, so using both leads from 5 to 25.
        player.stamina = {5, engine::Time::WallSeconds()};
        player.items[server::ItemCategory::StaminaItem] = {{1, 2}, {2, 0}};
    });
    OpenHome();
    const std::string dialog = "StaminaItemDialog";
    const auto open = [&] {
        play.Tap(Values + "Stamina");
        play.UntilReachable(dialog + "/Item(Clone)/Use");
    };
    open();
    play.Expect(dialog + "/Item(Clone)", "茶屋のだんご");
    play.Expect(dialog + "/Item(Clone)/UseMany", "2個使う");
    play.Tap(dialog + "/Item(Clone)/UseMany");
    Close("GenericMsgBoxOkCancel");
    play.UntilGone("Dialogs/Shade");
    play.See("25/30");
    play.Expect(Values + "Stamina", "25/30");
    Change([](server::Player& player) {
        EXPECT_EQ(player.items[server::ItemCategory::StaminaItem][1], 0);
        player.items[server::ItemCategory::StaminaItem][3] = 1;
    });
    EXPECT_EQ(play.server.Count("PUT /my/stamina_items/1/transactions/1"), 1);

    // Drops the game's stored list, so that the dialog asks the server and finds the third snack
    // just given. It adds 30: 25 becomes 55, which is above the maximum and therefore coloured.
    N7::Data::DataStore::SetStaminaItemData(nullptr);
    open();
    play.Tap(dialog + "/Item(Clone)/Use");
    Close("GenericMsgBoxOkCancel");
    play.UntilGone("Dialogs/Shade");
    play.Until([] {
        return FindVisible(Values + "Stamina/Label")->Get<engine::Text>()->text.starts_with("<color");
    });
    play.See("55/30");
    play.Expect(Values + "Stamina", "<color=#E95295>55</color>/30");
    // No snacks are left, so the same tap now leads to the shop.
    play.Tap(Values + "Stamina");
    play.Scene("ShopScene");
}

TEST_F(Bars, OpenTheSnacksOnceOnASlowServer) {
    OpenHome();
    N7::Data::DataStore::SetStaminaItemData(nullptr);
    Change([](server::Player& player) { player.items[server::ItemCategory::StaminaItem] = {{1, 2}}; });
    // Both taps fall into the two seconds before the reply. One cancel must clear the screen, and
    // the later wait of three seconds outlasts the delay, so a second dialog would be seen.
    play.server.Break("GET /my/stamina_items/", {.delay = 2});
    play.Tap(Values + "Stamina");
    play.Tap(Values + "Stamina");
    play.Run("tap StaminaItemDialog/cancel");
    play.UntilGone("Dialogs/Shade");
    play.Linger(3);
    EXPECT_FALSE(FindVisible("Dialogs/Shade"));
}

TEST_F(Bars, ShowALevelThatTheTablesLack) {
    OpenHome();
    play.server.Break("GET /my/header", {.reply = R"({"header": {"level": 9999}})"});
    HeaderManager::Instance()->LoadData();
    play.See("9,999");
}

TEST_F(Bars, KeepTheirNumbersWhenAReplyHasNone) {
    OpenHome();
    const int32_t coins = *UserManager::IData().GameCoinPoint;
    // If the player had no coins, a reset to 0 would go unnoticed below.
    ASSERT_GT(coins, 0);
    play.server.Break("GET /my/header", {.reply = "{}"});
    HeaderManager::Instance()->LoadData();
    play.UntilCalm();
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, coins);
    play.Expect(Values + "Level", "1");
}

TEST_F(Bars, RefuseSnacksWhoseNumberCannotBe) {
    OpenHome();
    N7::Data::DataStore::SetStaminaItemData(nullptr);
    // The quantity is the lowest 32-bit number, whose negative does not fit into 32 bits. The
    // whole reply is refused and nothing is stored.
    play.server.Break(
        "GET /my/stamina_items/",
        {.reply = R"({"stamina_items": {"1": {"id": 1, "master_id": 1, "quantity": -2147483648}}})"});
    play.Tap(Values + "Stamina");
    play.See("応答を読み取れませんでした");
    EXPECT_FALSE(N7::Data::DataStore::StaminaItemData());
}

TEST_F(Bars, NavigatorsComeFromTheListOfTheScreen) {
    using Navigators = N7::Utils::NavigatorTextureContainer;
    using Category = Navigators::NAVI_CATEGORY;
    using Ids = std::set<int64_t>;
    // With 30 equally likely pictures, a thousand draws miss one with a chance of about 30 times
    // (29/30)^1000, far below one in a billion. std::size counts the closing null too, so five
    // characters are cut: navi_005 leaves 005, read as 5.
    const auto seen = [](auto choose) {
        Ids ids;
        for (int i = 0; i < 1000; ++i)
            ids.insert(std::stoi(choose()->name.substr(std::size("navi"))));
        return ids;
    };
    const auto among = [&](int64_t id) { return seen([=] { return Navigators::GetRandomNavi({&id, 1}); }); };
    const auto on = [&](Category screen) {
        return seen([=] { return Navigators::GetNaviCharacterImage(screen); });
    };
    EXPECT_EQ(among(Navigators::ALL).size(), 30u);
    EXPECT_EQ(on(Category::ALBUM_MENU), among(Navigators::ALL));
    EXPECT_EQ(among(7), Ids{7});
    EXPECT_EQ(on(Category::ITEM_MENU), (Ids{15, 18, 19, 21, 28, 30, 31}));
    // This outlives the test, so the last line puts the real function back. Until then 1, 3 or 4
    // comes even where 7 was asked for.
    N7::Utils::ScreenServices::Current().isTutee = [] { return true; };
    EXPECT_EQ(among(7), (Ids{1, 3, 4}));
    EXPECT_EQ(on(Category::STORY), (Ids{1, 3, 4}));
    N7::Utils::ScreenServices::Current().isTutee = &N7::Tutorial::TutorialRootController::Tutee;
}

TEST_F(Bars, NavigatorsAreKeptUntilAScreenGivesItsPicturesBack) {
    using Navigators = N7::Utils::NavigatorTextureContainer;
    const auto isLoaded = [] {
        return N7::GameResourceManager::Downloader().Loaded("ui/navi_005") != nullptr;
    };
    // Clears what earlier screens have kept, so that the count below starts from 0.
    Navigators::UnLoadNavigatorTexture();
    const engine::Sprite first = Navigators::GetNaviSprite(5);
    EXPECT_EQ(Navigators::GetNaviSprite(26)->name, "ui/not_found");
    EXPECT_EQ(Navigators::GetCount(), 1) << "the question mark is not kept";
    Navigators::UnLoadNavigatorTexture();
    EXPECT_FALSE(isLoaded());

    EXPECT_EQ(Navigators::GetNaviSprite(5)->name, first->name);
    // Unloads the bundles but not the container's pictures. The picture still comes while its
    // bundle stays unloaded, so it was not fetched again.
    N7::GameResourceManager::Instance()->UnloadAllAssetBundles();
    EXPECT_EQ(Navigators::GetNaviSprite(5)->name, first->name);
    EXPECT_FALSE(isLoaded()) << "it was kept";

    // Going to this scene empties the container without a call from the test.
    SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Start);
    play.Scene("StartScene");
    EXPECT_EQ(Navigators::GetCount(), 0);
}
