/*
 * Plays the album's bingo sheets through the whole game and checks both what the screen shows and
 * how many exchange requests reached the server. A test first gives brushes or breaks a reply at
 * the server, and then opens home, the album and a sheet, since opening a sheet is what sends the
 * exchange. While squares turn, "Blocking" is up and the back key is held, so results are judged
 * after it has gone. The first test differs: it hands replies straight to BuildSheet.
 */
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/album/bingo/BingoSheet.h"
#include "features/album/bingo/CartoonSceneRootController.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "tests/play/Ear.h"
#include "tests/play/album/Fixture.h"

using namespace N7::Cartoon;
using namespace N7::Data;
using N7::Utils::BackKeyManager;
using testing::Contains;
using testing::ElementsAre;

namespace {

constexpr int64_t Prize = 200030;  // the card for a full sheet

std::string Exchange(int sheet) {
    return "POST /my/bingo_sheets/" + std::to_string(sheet) + "/exchanges";
}

class Bingo : public AlbumScreens {
protected:
    static server::Item Brushes(int64_t count) { return {ItemCategory::BingoOpenItem, 1, count}; }

    // The flag keeps the help away; without it the help comes first and holds the exchange back
    // until it is closed.
    void OpenSheets() {
        play.OpenHome();
        UserManager::Cache().AlreadyShowBingo = true;
        OpenAlbum(5);
    }
    // In the order of their positions.
    static std::vector<BingoCellView*> Cells() {
        return engine::Find<BingoPageView>()->node->GetAllInChildren<BingoCellView>();
    }
    static long OpenCells() {
        return std::ranges::count_if(Cells(), [](const auto* cell) { return !cell->lockedObj->IsActive(); });
    }
    void TapCell(size_t place) {
        // Tap counts the height from the other edge: a middle at 300 is tapped at 1080 - 300 =
        // 780.
        const engine::Vec2 middle = play::MiddleOf(*Cells().at(place)->node);
        play.Tap(middle.x, 1080 - middle.y);
        play.UntilCalm();
    }
};

}  // namespace

TEST_F(Bingo, OnlyAFullRowUnlocksAStory) {
    using Ids = std::vector<int64_t>;
    // A row has four squares. In the second case 8 completes the row 5 to 8, so only those are
    // newly unlocked, while 9 stands alone in the next row. The third case is a full column and
    // the fourth has four squares in sequence across two rows; neither unlocks anything.
    const struct {
        Ids before, now, unlocked, unlockedNow;
    } cases[] = {{{1, 2, 3, 4}, {}, {1, 2, 3, 4}, {}},
                 {{1, 2, 3, 4, 5, 6, 7}, {8, 9}, {1, 2, 3, 4, 5, 6, 7, 8}, {5, 6, 7, 8}},
                 {{1, 5, 9}, {13}, {}, {}},
                 {{3, 4, 5}, {6}, {}, {}}};
    play.GoHome();
    for (const auto& one : cases) {
        N7::Entities::BingoSheetExchangeEntity reply;
        for (const int64_t id : one.now)
            reply.sheet.open_bingo_squares.push_back({id});
        // The new squares are listed among the opened ones too, here ahead of the older: 8, 9,
        // then 1 to 7. The results must still come in the sheet's order.
        reply.sheet.opened_bingo_squares = reply.sheet.open_bingo_squares;
        for (const int64_t id : one.before)
            reply.sheet.opened_bingo_squares.push_back({id});
        BingoSheetData sheet{.bingo_sheet_id = 1};
        BuildSheet(sheet, reply);
        const auto where = [&](auto holds) {
            Ids ids;
            for (const auto& square : sheet.bingo_squares)
                if (std::invoke(holds, *square))
                    ids.push_back(square->master_id);
            return ids;
        };
        EXPECT_EQ(where(&BingoSquareData::IsOpenNow), one.now);
        EXPECT_EQ(where(&BingoSquareData::story_unlocked), one.unlocked);
        EXPECT_EQ(where(&BingoSquareData::IsStoryUnlockNow), one.unlockedNow);
    }
}

TEST_F(Bingo, BrushesOpenARowAfterTheHelpAndItsCartoonCanBeRead) {
    Give(Brushes(7));
    play.OpenHome();
    EXPECT_TRUE(*FooterManager::Instance()->HasBingoExchangable);
    OpenAlbum(5);
    play.Until("Row(Clone)/Badge");
    play.Press("寮の四コマ");
    play.See("四コマのあそびかた");
    // Time enough for a request sent too early to show up in the count.
    play.Linger(2);
    EXPECT_EQ(play.server.Count(Exchange(1)), 0);
    play.Press("閉じる");
    play.See("朝の目ざまし");
    EXPECT_EQ(OpenCells(), 0);
    EXPECT_TRUE(BackKeyManager::Instance()->IsBlocked());
    play.UntilGone("Blocking");
    EXPECT_EQ(OpenCells(), 5);
    EXPECT_FALSE(*FooterManager::Instance()->HasBingoExchangable);
    AtServer([](server::Call& call) { EXPECT_EQ(server::Held(*call.player, Brushes(1)), 1); });

    // Index 4 is the fifth square, open but in an unfinished row, so no cartoon comes; index 2
    // lies in the full first row.
    TapCell(4);
    EXPECT_FALSE(play::FindVisible("CartoonModal"));
    TapCell(2);
    play.Expect("CartoonModal", "朝の目ざまし");
    play.Press("閉じる");

    std::vector<int64_t> opened;
    auto* screen = engine::Find<CartoonSceneRootController>();
    // The callback fills opened by reference, so the test waits for it. The list goes by open
    // squares and not by full rows, hence the 5.
    screen->Start(screen->LoadOpenedBingoSquares(1, [&](const auto& squares) {
        for (const auto& square : squares)
            opened.push_back(square->master_id);
    }));
    play.Until([&] { return !opened.empty(); });
    EXPECT_THAT(opened, ElementsAre(1, 2, 3, 4, 5));

    Back();
    play.See("寮の四コマ");
    EXPECT_FALSE(play::FindVisible("Row(Clone)/Badge"));
    EXPECT_EQ(play.server.Count(Exchange(1)), 1);
}

TEST_F(Bingo, AFullSheetGivesAtOnceAllCardsThatTheBrushesPayFor) {
    // The first 40 fill the sheet and bring one card, 40 of the other 45 pay for a second, and the
    // 5 left over are what Again/Count shows.
    Give(Brushes(40 + 45));
    AtServer([](server::Call& call) {
        auto& cards = call.player->cards;
        // Takes the prize from the player, so that the first one won is new to him. The key is
        // copied, as erase would otherwise get a reference into the very entry it removes.
        const auto own =
            std::ranges::find(cards, Prize, [](const auto& card) { return card.second.master_id; });
        cards.erase(int64_t{own->first});
    });
    OpenSheets();
    const Ear ear;
    play.Press("寮の四コマ");
    play.Until("Prize");
    play.Tap(800, 540);
    play.Linger(3);
    ASSERT_TRUE(play::FindVisible("Prize")) << "an early tap does nothing";
    play.Tap(800, 540);
    play.Linger(3.5);
    ASSERT_TRUE(play::FindVisible("Prize")) << "the second one";
    play.Tap(800, 540);
    play.UntilGone("Blocking");
    play.Expect("Again/Label", "筆40本で道守をもう1枚");
    play.Expect("Again/Count", "5");
    EXPECT_THAT(ear.heard, Contains("SE/system_se_020/start").Times(1)) << "the squares turn together";
    EXPECT_THAT(ear.heard, Contains("SE/system_se_023/start").Times(2)) << "a fanfare for each card";
    EXPECT_THAT(ear.heard, Contains("VOICE/cast_03_get/end").Times(1)) << "she introduces herself once";

    Back();
    play.Press("寮の四コマ");
    play.See("コンプリート");
    // Gives a prize shown again by mistake the time to appear.
    play.Linger(4);
    EXPECT_FALSE(play::FindVisible("Prize"));
    play.Expect("Again/Count", "5");
}

TEST_F(Bingo, LeavingWhileSquaresOpenGivesTheBackKeyBack) {
    Give(Brushes(1));
    OpenSheets();
    play.Press("寮の四コマ");
    play.Until("Blocking");
    // Leaves by code while the squares turn, as the back key is blocked then.
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Menu);
    play.Scene("MenuScene");
    EXPECT_FALSE(BackKeyManager::Instance()->IsBlocked());
}

TEST_F(Bingo, AFailedSheetOffersToTryAgain) {
    ExpectErrors("");
    // Fails only once, so the reload gets the real reply; hence two requests at the end.
    play.server.Break(Exchange(1), {.status = 500, .times = 1});
    OpenSheets();
    play.Press("寮の四コマ");
    Tap("Shade/ok");
    EXPECT_FALSE(play::FindVisible("Sheet(Clone)/Loading"));
    play.Press("もう一度読み込む");
    play.See("あそびかた");
    play.UntilCalm();
    EXPECT_EQ(Cells().size(), SquaresInSheet);
    EXPECT_FALSE(play::FindVisible("Reload"));
    EXPECT_EQ(play.server.Count(Exchange(1)), 2);
}

TEST_F(Bingo, APrizeWhoseNewsGotLostIsSeenOnAllScreens) {
    // Reads the game's own data, not the server's. Another copy of an owned card raises its
    // potential by one.
    const auto copies = [] {
        for (const auto& [id, card] : *DataStore::CardData())
            if (card->master_id == Prize)
                return card->potential;
        return -1;
    };
    ExpectErrors("");
    Give(Brushes(40));
    OpenSheets();
    const int before = copies();
    // With afterwards the exchange is carried out and only its reply is lost: the card is given,
    // but the game has not heard of it.
    play.server.Break(Exchange(1), {.status = 500, .times = 1, .afterwards = true});
    play.Press("寮の四コマ");
    Tap("Shade/ok");
    play.Press("もう一度読み込む");
    play.See("コンプリート");
    play.UntilCalm();
    EXPECT_EQ(copies(), before + 1);
}

TEST_F(Bingo, EachPageIsExchangedOnceAlsoAfterAFailureOrAFastSwipe) {
    ExpectErrors("");
    play.OpenHome();
    UserManager::Cache().AlreadyShowBingo = true;
    for (const int id : {2, 3}) {  // they have no squares
        AddRow(&Tables::cartoonChapters, 1, [&](auto& chapter) { chapter.id = chapter.chapter_num = id; });
        AddRow(&Tables::bingoSheets, 1,
               [&](auto& sheet) { sheet.id = sheet.cartoon_chapter_id = sheet.priority = id; });
        play.server.Break(Exchange(id), {.reply = "{}"});
    }
    // The sheets come out of order, yet the pages follow their priority, so #3 is at index 2.
    play.server.Break("GET /my/bingo_sheets", {.reply = R"({"bingo_sheets": {"3": {"bingo_sheet_id": 3},
        "1": {"bingo_sheet_id": 1}, "2": {"bingo_sheet_id": 2}, "9": {"bingo_sheet_id": 9}}})"});
    play.server.Break(Exchange(1), {.status = 500, .times = 1});
    OpenAlbum(5);
    play.Press("#3");
    play.Server(Exchange(3));
    PageScroll& pager = *engine::Find<PageScroll>();
    play.Wait(0.1);  // all of this within the half second in which passed pages are left alone
    EXPECT_EQ(*pager.CurrentPage(), 2);
    EXPECT_TRUE(Cells().empty());

    // Page 1 is left after a tenth of a second, so its exchange is not sent; page 0 stays and
    // meets the failure set up above.
    pager.SetPage(1, false);
    play.Wait(0.1);
    pager.SetPage(0, false);
    Tap("Shade/ok");
    EXPECT_EQ(play.server.Count(Exchange(2)), 0);

    // A way of -1 drags from 1300 to 500 and leads one page on, 1 drags back. From page 0 this
    // visits 1, 2, 1, 0, 1: the return to 0 sends its failed exchange again, while the others keep
    // to their one.
    for (const int way : {-1, -1, 1, 1, -1}) {
        play.UntilCalm();
        play.Drag(900 - way * 400, 500, 900 + way * 400, 500, 0.3);
    }
    play.UntilCalm();
    EXPECT_EQ(Cells().size(), SquaresInSheet);
    EXPECT_EQ(play.server.Count(Exchange(1)), 2);
    EXPECT_EQ(play.server.Count(Exchange(2)), 1);
    EXPECT_EQ(play.server.Count(Exchange(3)), 1);
}
