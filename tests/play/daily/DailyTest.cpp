/*
 * Plays the daily login bonuses and the missions against a simulated server. Daily switches the
 * bonuses on and offers two ways to a login: NextDay moves the clock and lets the server decide,
 * while LogInWith puts a made-up list into one check-in reply. For missions, Did reports deeds
 * straight to the server, and the tests then compare the order of the rows and the coins the
 * server holds. A broken reply must be set before the scene that asks for it is opened.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/player/DataStore.h"
#include "engine/controls/LayoutGroups.h"
#include "features/daily/LoginBonusRootController.h"
#include "features/missions/MissionNodeView.h"
#include "features/missions/MissionSceneRootController.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Hooks.h"
#include "tests/play/Home.h"

using N7::Data::LoginBonusData;
using N7::Mission::MissionNodeView;
using testing::ElementsAre;

namespace {

class Daily : public testing::Test {
protected:
    Daily() {
        play.server.Change([](server::Game& game) { game.settings.loginBonuses = true; });
    }
    // Returns right after the tap, without waiting for what follows, because the next scene
    // depends on whether a bonus is due.
    void LogIn() {
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Tap("TapArea");
    }
    // Only the next check-in gets this list; later ones are answered by the server itself.
    void LogInWith(const std::vector<LoginBonusData>& bonuses) {
        play.server.Break("POST /my/checkin",
                          {.times = 1, .reply = "{\"login_bonuses\":" + engine::ToJson(bonuses) + "}"});
        LogIn();
        play.Scene("LoginBonusScene");
    }
    // Only the item of day 1 has its flag set, and the last number runs two ahead of the day:
    // Bonus(2, 2) has items ending in 3 and 4.
    static LoginBonusData Bonus(int category, int days) {
        LoginBonusData bonus{
            .bonus_category_id = category, .first_message = "ひとこと", .second_message = "ふたこと"};
        for (int day = 1; day <= days; ++day)
            bonus.items.push_back({13, 100, 0, day == 1, day + 2});
        return bonus;
    }
    // Takes all that the day brings, and tells the titles of the cards.
    std::vector<std::string> NextDay(int days = 1) {
        // The loop below lasts as long as the bonus scene exists. A bonus without a name has no
        // card to turn, so it is read as "" and goes straight to its reward dialog.
        play.Later(days * server::Day);
        LogIn();
        play.Scene("LoginBonusScene");
        std::vector<std::string> names;
        while (const auto* scene = engine::Find<LoginBonusRootController>()) {
            names.push_back(scene->CurrentData.name);
            if (!names.back().empty())
                play.Run("tap Next");
            play.Run("tap RewardDialog/ok");
            play.UntilCalm();
        }
        return names;
    }
    // Counts a deed as the server would after a real one, so a mission can progress without its
    // screens being played.
    void Did(server::Deed deed, int count) {
        play.server.Change([&](server::Game& game) {
            server::Call call = server::Call::For(game, game.players.begin()->second);
            server::Did(call, deed, count);
        });
    }
    int64_t Coins() {
        int64_t coins = 0;
        play.server.Change([&](server::Game& game) { coins = game.players.begin()->second.money; });
        return coins;
    }
    // Gives the ids in the order the rows are found, so the visible page must be settled before
    // the order is compared.
    static std::vector<int64_t> DailyRows() {
        std::vector<int64_t> ids;
        for (const auto* row : play::FindVisible("Content/Daily")->GetAllInChildren<MissionNodeView>())
            ids.push_back(row->Data().id);
        return ids;
    }

    SettledPlay play;
};

}  // namespace

// The first login pays 2000 coins, and opening home again on the same day pays nothing. The streak
// adds a nameless third bonus, and after a gap of three days it is missing again.
TEST_F(Daily, EachGameDayIsStampedOnceAndAGapEndsTheStreak) {
    const int64_t before = Coins();
    const char *daily = "まいにちログインボーナス", *start = "旅立ち応援ログインボーナス";
    EXPECT_THAT(NextDay(), ElementsAre(daily, start));
    EXPECT_EQ(Coins(), before + 2000);
    play.OpenHome();
    EXPECT_EQ(Coins(), before + 2000);
    EXPECT_THAT(NextDay(), ElementsAre(daily, start, "")) << "the third day in a row";
    EXPECT_THAT(NextDay(3), ElementsAre(daily, start));
}

TEST_F(Daily, ALateBonusLeavesTheOpenPresentsAloneAndComesOnTheNextVisit) {
    play.OpenHome();
    play.Tap("Doors/Gacha");
    play.UntilCalm();
    play.Later(61);  // then home asks once more
    play.server.Break("POST /my/checkin",
                      {.delay = 3,
                       .times = 1,
                       .reply = "{\"login_bonuses\":" + engine::ToJson(std::vector{Bonus(2, 7)}) + "}"});
    play.Tap("Doors/Home");
    play.UntilReachable("Doors/Presents");
    play.Linger(0.5);  // until home has slid in
    play.Tap("Doors/Presents");
    // The reply is three seconds late, so these four seconds let it arrive while the presents are
    // open. It must not cover them, and the bonus waits until home is visited again.
    play.Linger(4);
    play.Press("受け取る");
    play.See("受け取りました");
    play.Press("OK");
    play.Press("閉じる");
    play.Tap("Doors/Gacha");
    play.Scene("GachaScene");
    play.Tap("Doors/Home");
    play.Scene("LoginBonusScene");
}

TEST_F(Daily, ABonusThatAFullBoxDoesNotTakeIsSaidToWait) {
    play.server.Change([](server::Game& game) {
        // With 9999 held there is no room for more of this item, so the bonus that brings it has
        // to say that it went to the present box.
        game.players.begin()->second.items[server::ItemCategory::EnhancementItem][1] = 9999;
    });
    NextDay();
    play.Later(server::Day);
    LogIn();
    play.Scene("LoginBonusScene");
    play.Run("tap Next");
    play.Run("tap RewardDialog/ok");
    play.UntilCalm();
    play.Run("tap Next");
    play.See("プレゼントボックスに届けました");
}

TEST_F(Daily, UnknownBonusesAndFortunesAreSkipped) {
    LoginBonusData streak = Bonus(3, 1), last = Bonus(77, 1);
    streak.omikuji_result = 2;
    last.omikuji_result = 9;
    // Four bonuses are sent, but only the first and the streak may show. Those of category 0 and
    // 77 bring no dialog, and 77 also carries a fortune that must do no harm.
    LogInWith({Bonus(4, 16), Bonus(0, 3), streak, last});
    const auto* view = engine::Find<LoginBonusView>();
    EXPECT_EQ(view->Slots().size(), 16u);
    // Sixteen days need three rows of six columns, 6 + 6 + 4, and the board is made smaller for
    // them.
    EXPECT_EQ(view->slotContainer->Scale().x, 0.8f);
    EXPECT_EQ(view->slotContainer->Get<engine::Grid>()->columns, 6);
    play.Linger(5);
    EXPECT_TRUE(play::Sees("ひとこと")) << "no second line after one without a voice";

    auto* scene = engine::Find<LoginBonusRootController>();
    // Asking twice must not skip a reward: one dialog is closed, and the streak follows. The
    // streak uses the same view, so no new board replaces the sixteen slots.
    scene->OnNext();
    scene->OnNext();
    play.Run("tap RewardDialog/ok");
    play.See("3日連続");
    EXPECT_EQ(engine::Find<LoginBonusView>(), view);
    play.Run("tap RewardDialog/ok");
    play.Scene("HomeScene");
}

TEST_F(Daily, RewardsThatTheTablesLackHoldNothingUp) {
    using N7::Data::ItemCategory;
    ExpectErrors("Not Found Master");
    LoginBonusData bonus = Bonus(1, 2);
    bonus.items[0].item_category_id = static_cast<int>(ItemCategory::Card);
    bonus.items[0].master_id = 999999;
    LogInWith({bonus});
    EXPECT_EQ(engine::Find<LoginBonusView>()->Slots().size(), 2u);
    play.Run("tap Next");
    play.Run("tap RewardDialog/ok");
    play.Scene("HomeScene");

    N7::Mission::DailyMissionListEntity list;
    // Two missions reward something the tables do not have and the third rewards nothing. Each
    // must still get its row.
    list.missions["1"] = {.id = 1, .max_progress = 1, .rewards = {{ItemCategory::RecordTitle, 999, 1}}};
    list.missions["2"] = {.id = 2, .max_progress = 1, .rewards = {{ItemCategory::Accessory, 999999, 1}}};
    list.missions["3"] = {.id = 3, .max_progress = 1};
    play.server.Break("GET /my/daily_missions", {.times = 1, .reply = engine::ToJson(list)});
    play.Open("Mission");
    play.Until("Content/Daily");
    EXPECT_THAT(DailyRows(), ElementsAre(1, 2, 3));
}

TEST_F(Daily, TheNextDayLightsUpAfterTheFirstLine) {
    LoginBonusData bonus = Bonus(2, 5);
    // With a voice for the first line the second line follows it, and only then does the second
    // slot, the next day, get its circle.
    bonus.first_message_voice_id = "login_bonus_01";
    LogInWith({bonus});
    EXPECT_FALSE(play::FindVisible("Board/Lower"));
    play.See("ふたこと");
    play.Until([] { return engine::Find<LoginBonusView>()->Slots()[1]->circle->node->IsActive(); });
}

TEST_F(Daily, MissionsAreOrderedAndPayOnceAlsoWhenTheReplyIsLost) {
    play.OpenHome();
    Did(server::Deed::Draw, 2);
    Did(server::Deed::EnhanceCard, 1);
    Did(server::Deed::ClearStage, 2);
    play.Open("Mission");
    play.See("ガチャをひこう");
    // Missions that can be reported come first, then the open ones, each group by id. Reported
    // ones sink below both, as the lists further down show.
    EXPECT_THAT(DailyRows(), ElementsAre(102, 105, 106, 101, 103, 104));
    EXPECT_TRUE(play::FindVisible("Tabs/Badge"));

    // Three rows offer this button, and the lists below show that the lowest is taken: first 106,
    // then 105, then 102.
    const auto report = [&] {
        play.Press("報告");
        play.Run("tap EmptyRewardDialog/ok");
    };
    report();
    play.Until([&] { return DailyRows().back() == 106; });

    const int64_t before = Coins();
    // The server has paid when this reply is lost. The coins may rise by 1500 only once, and the
    // row must still move down among the reported ones.
    play.server.Break("PUT /my/daily_missions/105", {.status = 408, .times = 1, .afterwards = true});
    report();
    EXPECT_EQ(Coins(), before + 1500);
    play.Until([&] { return DailyRows().front() == 102 && DailyRows()[1] == 101; });

    report();
    play.See("できあがり");
    play.Back();  // leads nobody away from the second reward
    play.Tap(800, 540);
    play.See("茶屋のだんごx1");
    EXPECT_TRUE(N7::Data::DataStore::EnhancementItemData())
        << "the reward's noodles are known to other screens";
    play.Run("tap EmptyRewardDialog/ok");
    play.Until([&] { return DailyRows() == std::vector<int64_t>{101, 103, 104, 102, 105, 106}; });

    NextDay();
    play.Open("Mission");
    play.See("ログインしよう");
    // A new day starts the missions afresh, so they are all open and simply stand by id.
    EXPECT_THAT(DailyRows(), ElementsAre(101, 102, 103, 104, 105, 106));
}

TEST_F(Daily, AMissionWhoseDayIsOverOnlyForTheServerMakesRoomForTodays) {
    play.OpenHome();
    Did(server::Deed::Draw, 2);
    play.Open("Mission");
    play.See("ガチャをひこう");
    // The server's clock is a day ahead, in milliseconds, while the client stays on the old day.
    // The report is refused, and the renewed list has nothing left to report.
    play.serverAhead = server::Day * 1000;
    play.Press("報告");
    play.Press("OK");
    play.Until([] { return !play::ControlThatReads("報告"); });
}

TEST_F(Daily, OnlyBeginnersReadThatMoreMissionsCome) {
    play.OpenHome();
    N7::Mission::MissionListEntity list;
    list.beginner_complete = true;
    play.server.Break("GET /my/missions", {.delay = 2, .times = 1, .reply = engine::ToJson(list)});
    play.Open("Mission");
    // The reply takes two seconds, so after one the page does not know yet whom it shows, and must
    // not show the guide too early. The second visit gets the server's own reply, for a beginner,
    // and the guide appears.
    play.Linger(1);
    EXPECT_FALSE(play::FindVisible("Pages/Guide")) << "before the reply";
    play.Until("Content/Daily");
    EXPECT_FALSE(play::FindVisible("Pages/Guide"));
    play.OpenHome();
    play.Open("Mission");
    play.Until("Pages/Guide");
}

TEST_F(Daily, EveryMissionLeadsToAScreenAndBack) {
    const auto open = [&](const char* kind) {
        const auto where = N7::Scene::ScenePathList::GetSceneInfo(kind);
        engine::Find<N7::Mission::MissionSceneRootController>()->OnDoMission(where);
        play.Scene(where.scenePath);
        play.UntilCalm();
    };
    play.OpenHome();
    play.Run("tap Doors/Missions");
    for (const char* kind : {"story", "story/Event", "gacha", "card", "card/deck", "card/enhancement",
                             "card/evolution", "accessory", "club", "friend", "shop"}) {
        SCOPED_TRACE(kind);
        play.See("ログインしよう");
        play.UntilCalm();
        open(kind);
        // Counted after leaving, so only the return can raise it. Up to four steps back are tried,
        // and exactly one new request must follow. The assertion stops the test, since the next
        // kind starts from the mission page.
        const int lists = play.server.Count("GET /my/missions");
        for (int i = 0; i < 4 && play.server.Count("GET /my/missions") == lists; ++i) {
            play.Back();  // a first visit may have opened its help
            play.UntilCalm();
        }
        ASSERT_EQ(play.server.Count("GET /my/missions"), lists + 1);
    }
}

TEST_F(Daily, TheMissionAboutThePartyNamesAndOpensTheParties) {
    play.OpenHome();
    play.Run("tap Doors/Missions");
    play.Press("ミッション");
    play.UntilCalm();
    // Moves the list up by 490 so that the mission can be tapped. Its button is found through the
    // parent of its title, and the height is turned round because taps count from the top.
    play.Drag(800, 900, 800, 410, 1.5);
    play.UntilCalm();
    for (const auto* title : engine::FindAll<engine::Text>())
        if (title->text == "パーティを編成しよう") {
            const engine::Vec2 middle = play::MiddleOf(*title->node->Parent()->Child("Try"));
            play.Tap(middle.x, 1080 - middle.y);
            break;
        }
    play.See("パーティへ移動しますか");
    play.Press("OK");
    play.Scene("CardScene_Deck");
}
