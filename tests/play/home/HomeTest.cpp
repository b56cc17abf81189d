/*
 * Plays the home screen from end to end against a test server: what opens on arrival and in which
 * order, what is read and how often, and what happens when calls fail, the day changes or a banner
 * is tapped. A test usually prepares the server's replies first, then enters home directly or
 * through the title, and checks what is visible along with the server's count of calls. The order
 * matters, because home starts its calls on arrival and a reply set later misses them. Time is
 * play time, moved on by the test itself.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/device/Platform.h"
#include "app/device/UrlSchemeAction.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/api/PlayerLists.h"
#include "data/api/ScreenServices.h"
#include "data/master/CardTables.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "features/home/HomeSceneRootController.h"
#include "play/Sight.h"
#include "server/Calendar.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "tests/play/Home.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::Data::DataStore;
using play::FindVisible;

namespace {

class Home : public testing::Test {
protected:
    // Enters by the title's tap, as a player does, and returns once HomeScene is there. Replies
    // and links meant for the arrival have to be set before this.
    void ComeFromTheTitle() {
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Tap("TapArea");
        play.Scene("HomeScene");
    }
    // Waits until the dialog is gone, because the next one may bear the same name and a search
    // would otherwise find the one just closed.
    void Close(const std::string& dialog) {
        play.Run("tap " + dialog + "/cancel");
        play.UntilGone(dialog);
    }
    void Answer(const char* call, std::string json) { play.server.Break(call, {.reply = std::move(json)}); }
    // Looks the controller up anew on each call, since tests open the scene several times and a
    // kept reference would belong to the earlier one. Home must be open, as the result is
    // dereferenced unchecked.
    static HomeSceneRootController& Screen() { return *engine::Find<HomeSceneRootController>(); }

    SettledPlay play;
};

}  // namespace

TEST_F(Home, NoticesComeUntilTheyAreHiddenThenTheNewsThenTheLink) {
    UrlSchemeAction::Receive("verdane://c/welcome/lantern");
    ComeFromTheTitle();
    play.Until("HomeInformationPopup");
    EXPECT_FALSE(FindVisible("HomeInformationPopup/Hide")) << "this one is shown once";
    Close("HomeInformationPopup");
    // Between two notices the doors stay out of reach, so a tap cannot slip through before the
    // next one.
    EXPECT_FALSE(play::IsReachable(*FindVisible("Doors/Card")));
    const double closed = engine::Time::now;
    play.Until("HomeInformationPopup");
    // The second notice must come 0.1 to 0.3 seconds after the first has gone.
    EXPECT_NEAR(engine::Time::now - closed, 0.2, 0.1);
    play.Press("今日は表示しない");
    Close("HomeInformationPopup");
    Close("DoubleTabDialog");
    play.See("キャンペーンサイトへ移動します。");
    play.Run("tap GenericMsgBoxOk/ok");
    play.Scene("CardScene");
    // The two parts after "c/" in the link come back here: "welcome" in the path and as
    // campaign_id, "lantern" as token.
    const auto entry = play.server.Body("POST /campaigns/welcome/entry");
    EXPECT_EQ(entry["campaign_id"].Text(), "welcome");
    EXPECT_EQ(entry["token"].Text(), "lantern");

    // On the second arrival only the news open: the notices were hidden for today and the link has
    // been used up.
    ComeFromTheTitle();
    Close("DoubleTabDialog");
    play.UntilReachable("Doors/Card");
    EXPECT_TRUE(FindVisible("Presents/Badge"));
}

TEST_F(Home, AnEntryThatIsNeverAnsweredIsNotSentAgain) {
    const std::string entry = "POST /campaigns/welcome/entry";
    UrlSchemeAction::Receive("verdane://c/welcome/lantern");
    Answer("GET /popups", R"({"popups": []})");
    play.server.Break(entry, {.silent = true});
    ComeFromTheTitle();
    Close("DoubleTabDialog");
    play.Run("tap GenericMsgBoxOk/ok");
    // The long limit leaves room for the client's own tries before it tells of the failure. How
    // many there are is not fixed here; only that none follows after the dialog.
    play.Until("AutoTextModal", 300);
    const int tries = play.server.Count(entry);
    play.Run("tap AutoTextModal/ok");
    play.UntilReachable("Doors/Card");
    play.Linger(5);
    EXPECT_EQ(play.server.Count(entry), tries);
}

TEST_F(Home, HelpGoesWithTheScreenThatItExplains) {
    play.OpenHome();
    engine::Instantiate(engine::LoadTemplate("Dialogs/Help"))
        .Get<CommonHelpPopup>()
        ->SetData({{"道守とは", 1}, {"しるべの樹", 3}});
    play.See("道守とは");
    N7::Utils::ScreenServices::Current().openScene("Assets/App/Scenes/StartScene.scene");
    play.Until("TapToStart");
    play.UntilCalm();
    EXPECT_FALSE(play::Sees("道守とは"));
}

TEST_F(Home, ATuteesLinkIsDeletedUnreadWhenTheNewsClose) {
    UrlSchemeAction::Receive("verdane://c/welcome/lantern");
    Answer("GET /popups", R"({"popups": []})");
    ComeFromTheTitle();
    play.Until("DoubleTabDialog");
    // The reply is changed only while the news are open, and the state is read again at once. The
    // player must count as a tutee before the news close, because that is when the link is looked
    // at.
    Answer("GET /my/tutorial_progress", R"({"progress": 500, "tutee": true})");
    using N7::Tutorial::TutorialRootController;
    TutorialRootController::Instance()->ProcessGetState([](auto&) {}, {}, {});
    play.Until([] { return TutorialRootController::Tutee(); });
    Close("DoubleTabDialog");
    play.Linger(1);
    EXPECT_FALSE(FindVisible("GenericMsgBoxOk"));
    // If the callback were not run at all, this text would remain and the last check would fail,
    // so the check also proves that it was called.
    std::string left = "not asked";
    UrlSchemeAction::Perse([&](const std::string& target, const auto&) { left = target; });
    EXPECT_EQ(left, "");
}

TEST_F(Home, FailedCallsLeaveItTouchable) {
    for (const char* call : {"GET /popups", "GET /my/cards"})
        play.server.Break(call, {.status = 400, .code = "A0120", .message = "だめ"});
    ComeFromTheTitle();
    play.See("だめ");
    // Taps on until the shade has gone, so it does not matter how many messages the two failures
    // bring.
    play.TapUntil(10, 540, [] { return !FindVisible("Shade"); });
    play.UntilReachable("Doors/Card");
    play.UntilReachable("Doors/Missions");
    EXPECT_FALSE(Screen().loading->IsActive());
}

TEST_F(Home, WhatCouldNotBeReadIsReadAgainQuietlyUntilItComes) {
    play.OpenHome();
    const int coins = *UserManager::IData().GameCoinPoint;
    // The server's sum moves away from the one on screen, so a read that succeeds can be told from
    // one that failed.
    play.server.Change([](server::Game& game) { game.players.begin()->second.money += 7; });
    play.server.Break("GET /my/header", {.status = 500, .code = "A0500", .message = "だめ"});
    const int reads = play.server.Count("GET /my/header");
    N7::Utils::ScreenServices::Current().reloadHeader();
    play.Run("tap AutoTextModal/ok");
    play.Linger(10);
    // The read that was asked for makes one, a quiet second try within the ten seconds makes two.
    // Only the first may show a dialog.
    EXPECT_EQ(play.server.Count("GET /my/header"), reads + 2);
    EXPECT_EQ(play.server.Count("GET /my/cards"), 2) << "the failure may have ended a chain of reads";
    EXPECT_FALSE(FindVisible("AutoTextModal"));

    play.server.Mend();
    play.Until([&] { return *UserManager::IData().GameCoinPoint == coins + 7; });
    // The third read succeeded and must be the last: reads + 3 still holds long after another try
    // would have come.
    play.Linger(40);
    EXPECT_EQ(play.server.Count("GET /my/header"), reads + 3);
}

TEST_F(Home, ChecksInOnceAMinuteAndStopsAtANewDay) {
    play.OpenHome();
    // Home is entered a second time within the same minute, yet one check-in and one read of the
    // cards are all that is expected.
    play.Open("HomeScene");
    play.Linger(1);
    EXPECT_EQ(play.server.Count("POST /my/checkin"), 1);
    EXPECT_EQ(play.server.Count("GET /my/cards"), 1);
    play.Later(61);
    play.Open("HomeScene");
    play.Linger(1);
    EXPECT_EQ(play.server.Count("POST /my/checkin"), 2);

    // The clock is moved while another scene is open, so it is the next arrival at home that meets
    // the new day.
    play.Open("MenuScene");
    const int badges = play.server.Count("GET /my/badge");
    play.Later(16 * server::Hour);
    play.Open("HomeScene");
    play.Until("GenericMsgBoxOk");
    // An unchanged count shows that home stopped at the message and did not go on to read its
    // badges.
    EXPECT_EQ(play.server.Count("GET /my/badge"), badges);
}

TEST_F(Home, SwipesGoRoundTheParty) {
    UserManager::Cache().FavoriteDeckIndex = 99;
    play.OpenHome();
    std::vector<int64_t> shown;
    // Notes the card before each drag. With a party of three the fourth note equals the first, and
    // the fourth drag leaves the second card showing.
    for (int i = 0; i < 4; ++i) {
        shown.push_back(Screen().charaImage->ShownCard());
        play.Drag(700, 500, 300, 500, 0.2);
    }
    EXPECT_NE(shown[0], shown[1]);
    EXPECT_EQ(shown[3], shown[0]);
    play.Drag(300, 500, 700, 500, 0.2);
    play.Drag(300, 500, 700, 500, 0.2);
    // Four drags forward and two back make two steps from the start, which is shown[2].
    EXPECT_EQ(Screen().charaImage->ShownCard(), shown[2]);
}

TEST_F(Home, BadgesTakeTurnsAndBuffsTellTheirTime) {
    const int64_t now = engine::Time::WallSeconds();
    N7::Entities::BadgeEntity news;
    auto& badge = news.badge;
    badge.end_at_exchange = badge.end_at_event = badge.end_at_playback_event = badge.end_at_collab_event =
        now + 9000;
    // All four ends lie in the future, so all four badges take part in the round.
    Answer("GET /my/badge", engine::ToJson(news));
    const auto in = [&](int64_t seconds) { return static_cast<int32_t>(now + seconds); };
    Answer("GET /my/buffs",
           engine::ToJson(N7::Entities::BuffEntity{
               .buffs = {{1, in(29 * 3600)}, {77, in(60)}, {2, in(5 * 3600 + 600)}, {3, in(-1)}}}));
    play.OpenHome();
    play.Until("Timed/Event");
    const double start = engine::Time::now;
    for (const char* next : {"Timed/Again", "Timed/Guests", "Timed/Booth", "Timed/Event"})
        play.Until(next, 5);
    // Four changes from Event back to Event in 18 seconds, so 4.5 seconds for each badge.
    EXPECT_NEAR(engine::Time::now - start, 18, 0.1);

    play.Run("tap Buffs");
    for (const char* left : {"1日", "5時間", "00:00"})
        play.See(left);
    EXPECT_EQ(FindVisible("BuffDialog/Content")->Children().size(), 3u);
}

TEST_F(Home, BannersTurnUnlessDraggedAndLeadOnlyToTheWeb) {
    Answer("GET /banners",
           R"({"banners": [{"image_id": 101}, {"image_id": 901, "transition_url": "file:///etc/passwd"},
                                           {"image_id": 7003, "transition_screen_kind": "topics", "transition_url": "noodles"}]})");
    play.OpenHome();
    play.Tap("Banners/Pages");
    play.See("キャンペーン", 5);
    // Without this pause the next tap would come too soon after the first to count as one of its
    // own.
    play.OutwaitDoubleTap();
    play.Tap("Banners/Pages");
    play.Server("POST /click_counts/update_click_counts");
    EXPECT_EQ(play.server.Count("POST /click_counts/update_click_counts"), 1);
    EXPECT_THAT(Platform::Current().Record(), testing::Each(testing::Not(testing::StartsWith("open"))));

    const engine::Vec2 middle = play::MiddleOf(*FindVisible("Banners/Pages"));
    // MiddleOf measures y from the bottom and Drag from the top of a screen 1080 high, so a middle
    // at 300 is dragged at 780.
    play.Drag(middle.x + 200, 1080 - middle.y, middle.x - 200, 1080 - middle.y, 0.3);
    play.Wait(6);  // one turn of the banners
    play.Expect("Banners/Header", "お知らせ");
    play.Tap("Banners/Pages");
    play.Until("DoubleTabDialog");
    play.See("旅めん屋台、はじめました");  // the headline of the article
}

TEST_F(Home, BadgesAndBuffsFollowWhatHappenedInTheShop) {
    play.OpenHome();
    play.Run("tap Doors/Shop");
    play.Until("CloseShop");
    // Has to be off beforehand, or finding the badge later would prove nothing.
    ASSERT_FALSE(Screen().missionBadge->IsActive());
    // Nothing is bought on screen. The deed and the buff are entered on the server while the shop
    // is open, so home can only learn of them by reading again once it closes.
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        Did(call, server::Deed::Buy);
        Give(call, server::Item{N7::Data::ItemCategory::BuffItem, 1, 1});
    });
    play.Run("tap CloseShop");
    play.Until("Missions/Badge");
    play.See("追い風あり");
}

TEST_F(Home, BannersAndBadgesGoOnAfterTheControlsWereHidden) {
    play.OpenHome();
    play.Run("tap HideControls");
    play.Wait(12);  // longer than two turns of the banners
    play.Run("tap ShowControls");
    const auto& pages = Screen().bannerChanger->pageScroll;
    // Noted after the controls are back, so a turn made while they were hidden does not count.
    const int page = pages->CurrentPage();
    play.Until([&] { return pages->CurrentPage() != page; }, 6);
    for (const char* next : {"Timed/Booth", "Timed/Event", "Timed/Booth"})
        play.Until(next, 10);
}

TEST_F(Home, EachBannerLeadsWhereItSays) {
    // Indexed by page, not by the order of the visits below, which runs from 3 to 0.
    const char* const shown[] = {"StoryScene_Sub", "GachaScene", "StoryScene_Sub", "ShopScene"};
    play.OpenHome();
    for (const int page : {3, 2, 1, 0}) {  // the event last: its help stays open
        SCOPED_TRACE(page);
        play.Open("HomeScene");
        play.Until("Banners/Pages");
        play.UntilCalm();
        Screen().bannerChanger->pageScroll->SetPage(page, true);
        play.Tap("Banners/Pages");
        play.Scene(shown[page]);
        play.UntilCalm();
    }
}

TEST_F(Home, ABannerThatIsLeavingLeadsWhereItSays) {
    play.OpenHome();
    Screen().bannerChanger->pageScroll->SetPage(0, true);
    play.UntilCalm();
    // Starts an animated turn from page 0 to page 1 and taps at once. The scene expected is that
    // of page 0, the banner still under the finger; page 1 would lead to the gacha.
    Screen().bannerChanger->pageScroll->SetPage(1, false);
    play.Tap("Banners/Pages");
    play.Scene("StoryScene_Sub");
}

TEST_F(Home, LoadsTheNoodlesOnce) {
    play.OpenHome();
    for (int i = 0; i < 2; ++i) {
        Screen().InitEnhancementItem();
        // The first round waits for the items to arrive. The second call then finds them there and
        // must not ask the server again.
        play.Until([] { return N7::Data::DataStore::EnhancementItemData() != nullptr; });
    }
    play.Linger(0.5);
    EXPECT_EQ(play.server.Count("GET /my/enhancement_items"), 1);
}

TEST_F(Home, TheNameOfAScreenLeftForTheTitleIsNotOverTheLevel) {
    play.OpenHome();
    play.Run("tap Doors/Missions");
    play.UntilCalm();
    play.OpenHome();
    const engine::Node* name = FindVisible("Row/Title/Name");
    // Either the name is not visible at all or it has slid out past the left edge, where x is
    // below zero.
    EXPECT_TRUE(!name || play::MiddleOf(*name).x < 0);
}

TEST_F(Home, CardsKeepTheMarksOfAnEventWheneverTheyAreRead) {
    using enum N7::Data::PlayerList;
    play.OpenHome();
    const int64_t favoured = DataStore::CardData()->begin()->first;
    // Fetches the card anew each time, because reading the list may replace its entries. A missing
    // card counts as unmarked, so this can be polled while the list is empty.
    const auto marked = [&] {
        const auto card = DataStore::GetCardData(favoured);
        return card && card->effect_rate == 2;
    };
    // The bonus is matched by the base card's id from the master data, not by the id of the
    // player's own card.
    Answer("GET /cards/event_bonus_cards",
           R"({"event_bonus_cards": [{"effect_rate": 2, "master_id": )" +
               std::to_string(DataStore::GetCardData(favoured)->MasterData()->base_card_id) + "}]}");
    RunOn(N7::Data::Renew(Cards, EventBonuses));
    play.Until(marked);
    N7::Utils::DataUtil::UpdateKnownLists();
    play.UntilCalm();
    EXPECT_TRUE(marked());

    // As for one who left home before the tables had come.
    DataStore::SetCardData(nullptr);
    DataStore::SetEventBonusCardData(nullptr);
    // Only the cards are asked for, though both lists were cleared. The marks must still come, so
    // having cards has to bring the bonuses with it.
    RunOn(N7::Data::Have(Cards));
    play.Until(marked);
}

TEST_F(Home, OneFailedCallKeepsNothingElseAway) {
    play.OpenHome();
    for (const char* call : {"GET /my/header", "GET /my/badge", "POST /my/checkin", "GET /my/cards",
                             "GET /cards/event_bonus_cards", "GET /my/decks", "GET /my/accessories",
                             "GET /my/club_working/orders", "GET /banners"}) {
        SCOPED_TRACE(call);
        // With the store emptied, the lists have to be read again, so the broken call is really
        // made in each round.
        DataStore::PurgeAll();
        play.Later(61);  // time for another check-in
        // Fails a single time, so a try after the dialog's ok can succeed.
        play.server.Break(call, {.status = 500, .code = "A0500", .message = "だめ", .times = 1});
        play.Open("HomeScene");
        play.Run("tap AutoTextModal/ok");
        play.Until([] { return Screen().charaImage->ShownCard() != 0; });
        play.Until("Banners/Pages");
        play.Until("Presents/Badge");
        play.UntilCalm();
    }
}

TEST_F(Home, ANewDayIsToldOnceWhereverHeWasWhenItBegan) {
    play.OpenHome();
    play.Run("tap Doors/Shop");
    play.Until("CloseShop");
    play.Later(server::Day);
    play.Linger(3);
    // Behind the open shop the new day is not announced. The message waits until the shop is
    // closed.
    EXPECT_FALSE(FindVisible("GenericMsgBoxOk"));
    play.Run("tap CloseShop");
    play.See("日付が変わりました");
    play.Run("tap GenericMsgBoxOk/ok");
    play.Until("TapToStart");
    play.OpenHome();
    play.Linger(3);
    EXPECT_FALSE(FindVisible("GenericMsgBoxOk"));

    // This time home itself is in front when the day changes, and the message comes without a
    // scene or dialog being left.
    play.Later(server::Day);
    play.See("日付が変わりました");
}

TEST_F(Home, TheLastMinutesOfABuffRunAndItsSignGoesOut) {
    const int64_t end = engine::Time::WallSeconds() + 1800;
    Answer("GET /my/buffs", engine::ToJson(N7::Entities::BuffEntity{.buffs = {{1, end}}}));
    play.OpenHome();
    play.Run("tap Buffs");
    play.UntilCalm();
    // The row's text is kept by pointer, so the dialog must update its rows in place; building
    // them anew each second would leave this dangling.
    const auto* time =
        FindVisible("BuffDialog/Content")->Children().front()->Child("Time")->Get<engine::Text>();
    const std::string before = time->text;
    play.Wait(2);
    EXPECT_NE(time->text, before);
    // Two seconds of the 1800 have already passed, so this goes beyond the end and the time must
    // stop at 00:00.
    play.Later(1800);
    play.Until([&] { return time->text == "00:00"; });
    play.Back();
    play.UntilGone("Buffs/On");
    play.Until("Buffs/Off");
}

// From 2038 on, moments need more than 32 bits.
TEST_F(Home, IsTheSameIn2040) {
    // 5000 days are more than 13 years. The jump comes before home opens, so that its first reads
    // already carry the late clock.
    play.Later(5000.0 * server::Day);
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        // Stamina is dated to the server's own present, leaving no time for it to refill. If that
        // moment were cut to 32 bits, the 7 expected below could come out differently.
        call.player->stamina = {7, call.now};
        SendPresent(call, server::Item::Resource(1, 100), "また会えたね。", server::Day);
    });
    play.OpenHome();
    EXPECT_EQ(*UserManager::IData().CurrentStamina, 7);
    play.Tap("Presents");
    play.See("また会えたね。");
    play.Press("まとめて受け取る");
    play.Run("tap ScrollMsgBoxOk/ok");
    play.UntilGone("ScrollMsgBoxOk");
    play.Press("閉じる");
    play.UntilGone("DoubleTabDialog");
    play.Tap("Doors/Gacha");
    play.See("夜祭りガチャ");
    play.UntilCalm();
    play.Press("1回ひく");
    play.Press("はい");
    play.Scene("GachaAnimation");
}
