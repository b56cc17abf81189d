/*
 * Checks the closeness between characters, from the rules for ranks up to the scene that lists
 * pairs and shows a room for each. The fixture writes records between character 1 and chosen
 * partners on the server, opens home and enters the scene, either at its start or, with a
 * PairInfo, straight at the pairs. Tests then step between partners, leave by doors or the back
 * key, and compare the texts, the furniture and the number of calls with what the records demand.
 */
#include <gmock/gmock.h>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/UserManager.h"
#include "features/familiarity/FamiliarityListSceneRootController.h"
#include "play/Sight.h"
#include "screens/SceneTransfer.h"
#include "server/familiarity/Familiarities.h"
#include "tests/play/Home.h"

using namespace N7::Familiarity;
using N7::Data::FamiliarData;
using play::FindVisible;
using play::Sees;

namespace {

constexpr auto Load = "GET /my/character_familiarities";

class Familiarity : public testing::Test {
protected:
    // What character 1 has with others.
    void Open(const std::map<int64_t, FamiliarData>& known, std::any data) {
        // The records must be in place before the scene is entered, because it is then that they
        // are fetched.
        play.server.Change([&](server::Game& game) {
            for (const auto& [partner, record] : known)
                game.players.begin()->second.Part<server::Familiarities>().Between(1, partner) = record;
        });
        play.OpenHome();
        Enter("FamiliarityListScene", std::move(data));
    }
    // The data is handed to the scene as its argument; an empty one opens it at its start.
    void Enter(const std::string& scene, std::any data = {}) {
        N7::Scene::SceneTransfer::LoadSceneAdditive(scene, {}, std::move(data));
        play.Scene(scene);
        play.UntilCalm();
    }
    // Two quick taps count as one step, so the pause after the tap is needed for a following Step
    // to take effect.
    void Step(const std::string& arrow) {
        play.Tap("Detail/" + arrow);
        play.OutwaitDoubleTap();
        play.UntilCalm();
    }
    static std::string TextAt(const std::string& path) {
        return engine::Ref<engine::Node>(FindVisible(path))->Get<engine::Text>()->text;
    }
    static size_t Pieces() { return FindVisible("Frame/Room")->GetAllInChildren<Furniture>().size(); }

    SettledPlay play;
};

}  // namespace

TEST(FamiliarityRules, RanksHaveTheirStepsAndLines) {
    // The first entry names std::pair so that the type of the braced ones can be deduced from it.
    // The values sit on the edges: 9 gives step 3 and 10 gives step 4, while from 50 on the step
    // stays at 10.
    for (const auto& [rank, step] :
         {std::pair(0, 0), {1, 1}, {2, 1}, {9, 3}, {10, 4}, {39, 8}, {40, 9}, {50, 10}, {99, 10}})
        EXPECT_EQ(FamiliarityDetailView::GetStepByRank(rank), step) << rank;
    const auto lines = N7::Data::MasterDataStore::GetFamiliaritySerifData(1, 2).familiarity_serifs();
    for (const auto& [rank, line] : {std::pair(0, 1), {5, 2}, {6, 3}, {30, 4}, {31, 5}, {41, 6}})
        EXPECT_EQ((FamiliaritySerifData{1, 2, rank}.Serif()), lines[line - 1]) << rank;
}

TEST_F(Familiarity, EachRankShowsMoreThanTheOneBefore) {
    play.OpenHome();
    // Both coefficients are rounded to whole percents before they are added, so a rise too small
    // to be seen in either figure does not count as one.
    const auto bonusOf = [](int rank) {
        const auto level = N7::Data::MasterDataStore::GetFamiliarityLevelData(rank);
        return std::lround(level->hit_point_coefficient * 100) + std::lround(level->attack_coefficient * 100);
    };
    for (int rank = 2; rank <= 50; ++rank)
        EXPECT_GT(bonusOf(rank), bonusOf(rank - 1)) << rank;
}

TEST_F(Familiarity, PairsStandByClosenessAndAreAskedForOnce) {
    Open({{31, {120, 5, 0}}, {7, {300, 5, 0}}, {2, {900, 3, 1234}}}, {});
    // Counted after the scene has loaded; the same number at the end proves that moving between
    // pairs asks the server nothing more.
    const int calls = play.server.Count(Load);
    play.Press("閉じる");  // the help
    play.Press("ミオリ");
    play.See("1,234");
    const auto pairs = FamiliaritySelectPairPage::CreatePairInfo(1);
    ASSERT_EQ(pairs.size(), 28u);
    std::vector<int64_t> first;
    for (size_t i = 0; i < 7; ++i)
        first.push_back(*pairs[i].pairCharaId);
    // The higher rank goes first, so 2 stands third in spite of its 900. Between equal ranks the
    // first number decides, 300 before 120, and partners without a record follow by id.
    EXPECT_THAT(first, testing::ElementsAre(7, 31, 2, 3, 4, 5, 15));
    EXPECT_TRUE(pairs[0].bestFriend && !pairs[1].bestFriend);
    EXPECT_FALSE(FamiliaritySelectPairPage::CreatePairInfo(3)[0].bestFriend);

    play.Press("マコモ");
    play.UntilCalm();
    // Going back from the first pair wraps round to the last.
    Step("Previous");
    EXPECT_EQ(TextAt("Chalk/Partner"), "夕路ダイダ");
    // A bare Tap without the pause, so that the tap inside Step falls within the double-tap time
    // and both together move one pair on.
    play.Tap("Detail/Next");
    Step("Next");
    EXPECT_EQ(TextAt("Chalk/Partner"), "赤銅マコモ") << "two quick taps are one step";
    play.Drag(800, 600, 300, 600, 0.2);
    play.UntilCalm();
    EXPECT_EQ(TextAt("Chalk/Partner"), "宵町ララバ");
    EXPECT_EQ(play.server.Count(Load), calls);

    Enter("HomeScene");
    Enter("FamiliarityListScene");
    EXPECT_FALSE(Sees("なかよし度について"));
}

TEST_F(Familiarity, ThePairsStandWhereThePlayerLeftThem) {
    Open({}, PairInfo(1));
    for (int i = 0; i < 2; ++i) {
        play.Drag(1100, 800, 1100, 300, 0.5);
        play.UntilCalm();
    }
    play.Press("ツタエ");
    play.UntilCalm();
    play.Back();
    play.Until("Pairs/List");
    play.UntilCalm();
    EXPECT_TRUE(Sees("ツタエ"));
}

TEST_F(Familiarity, APairThatWasLeftByADoorIsShownAsItHasBecome) {
    Open({{7, {300, 5, 0}}}, {});
    play.Press("閉じる");  // the help
    play.Press("ミオリ");
    play.Press("マコモ");
    play.UntilCalm();
    EXPECT_EQ(TextAt("Values/Rank"), "5");
    const auto leave = [&] {
        play.Tap("Doors/Story");
        play.Scene("StoryScene");
        play.UntilCalm();
    };
    leave();
    play.server.Change([](server::Game& game) {
        game.players.begin()->second.Part<server::Familiarities>().Between(1, 7) = {900, 9, 0};
    });
    // The reply is held back for 4 seconds, and the test leaves again after about 1, so the scene
    // is left while its call is still open. The second return must show rank 9 and the same
    // partner.
    play.server.Break(Load, {.delay = 4, .times = 1});
    play.Back();
    play.Scene("FamiliarityListScene");
    play.Linger(1);
    play.Drag(800, 600, 300, 600, 0.2);  // there is no next pair yet
    leave();
    play.Back();
    play.UntilReads("Values/Rank", "9");
    EXPECT_EQ(TextAt("Chalk/Partner"), "赤銅マコモ");
    play.UntilCalm();
    play.Back();
    play.Until("Pairs/List");
}

TEST_F(Familiarity, TheRoomGrowsWithTheRank) {
    Open({{2, {342310, 50, 100}}, {3, {326000, 49, 0}}, {4, {200000, 39, 0}}, {5, {5000, 9, 0}}},
         PairInfo(1));
    play.Press("ソラネ");
    play.UntilCalm();
    const struct {
        size_t pieces;
        bool hasDishes, isCrowned;
        // The partners have falling ranks, so Next visits them in the order of this table; the
        // fifth has no record. The pieces equal the step of the rank: 50 gives 10, 39 gives 8 and
        // 9 gives 3.
        std::string bonus, line;
    } rooms[] = {{10, true, true, "+30%", "窓に、あかりが"},
                 {9, true, false, "+29%", "窓に、あかりが"},
                 {8, false, false, "+23%", "だまっていても"},
                 {3, false, false, "+5%", "お茶を、ふたり分"},
                 {0, false, false, "0", "まだ何もない部屋"}};
    for (const auto& room : rooms) {
        SCOPED_TRACE(room.pieces);
        EXPECT_EQ(Pieces(), room.pieces);
        EXPECT_EQ(FindVisible("Room/PairDish") != nullptr, room.hasDishes);
        EXPECT_EQ(FindVisible("Chalk/Crown") != nullptr, room.isCrowned);
        EXPECT_EQ(TextAt("Values/Hp/Number"), room.bonus);
        play.Tap("Detail/Frame");
        play.See(room.line, 1);
        Step("Next");
    }

    play.Back();
    play.Until("Pairs/List");
    play.UntilCalm();
    play.Back();
    play.Scene("HomeScene");
}

TEST_F(Familiarity, AColdDishNeverSteams) {
    Open({{11, {342310, 50, 0}}, {2, {326000, 49, 0}}}, PairInfo(1));
    const auto steams = [](const char* dish) { return FindVisible(dish)->Get<NodleView>()->EffectVisible(); };
    play.Press("クヌギ");
    play.UntilCalm();
    EXPECT_TRUE(steams("Room/MainDish"));
    EXPECT_FALSE(steams("Room/PairDish"));
    Step("Next");
    EXPECT_TRUE(steams("Room/PairDish"));
    // Going back matters because the steam that was switched on for the second pair must go out
    // again for the first.
    Step("Previous");
    EXPECT_TRUE(steams("Room/MainDish"));
    EXPECT_FALSE(steams("Room/PairDish"));
}

TEST_F(Familiarity, ASwapThatIsLeftHalfWayLeavesNothingBehind) {
    Open({{2, {342310, 50, 0}}}, PairInfo(1));
    play.Press("ソラネ");
    play.UntilCalm();
    // The curtain's place at rest, taken before any swap, is what the interrupted one must return
    // to.
    const float aside = FindVisible("Wipe/Curtain")->At().x;
    // Tap and not Step, since Step would wait until the swap is over.
    play.Tap("Detail/Next");
    play.Wait(0.15);  // half way
    play.Back();
    play.Press("ソラネ");
    play.UntilCalm();
    EXPECT_EQ(FindVisible("Wipe/Curtain")->At().x, aside);
    EXPECT_EQ(TextAt("Chalk/Partner"), "霧笛ソラネ");
    EXPECT_EQ(FindVisible("Values/Heart")->Get<HartAssitView>()->Progress(), 1);
}

TEST_F(Familiarity, AFailedCallTakesItsSignOfWaitingAway) {
    ExpectErrors("500");
    play.OpenHome();
    // With no limit on the times, a repeated call fails as well, until the error dialog comes up.
    play.server.Break(Load, {.status = 500});
    Enter("FamiliarityListScene", PairInfo(1, 2));
    play.Until("Dialogs/ok");
    EXPECT_FALSE(FindVisible("Waiting/loading[auto]"));
}

TEST_F(Familiarity, AMealLeadsToItsPairAndBackToItsResult) {
    play.OpenHome();
    Enter("CardEnhancementScene");
    play.Tap(1410, 330);
    play.Press("天ぷら旅めん");
    play.Press("強化する");
    play.Run("tap ConfirmEnhancement/ok");
    play.See("できあがり！");
    play.UntilCalm();
    play.Tap(800, 540);
    play.Until("EnhancementResult");
    play.UntilCalm();
    play.Tap("EnhancementResult/Buttons/Familiarity");
    play.Scene("FamiliarityListScene");
    play.UntilCalm();
    EXPECT_EQ(TextAt("Values/Rank"), "1");
    play.Back();
    play.Scene("CardEnhancementScene");
    // The result must be there again after the return, not the start of the enhancement scene.
    play.Until("EnhancementResult");
}

TEST_F(Familiarity, ACardsDetailLeadsToHerPairsAndBack) {
    play.OpenHome();
    Enter("CardListScene");
    play.Press("Lv 15");
    play.Press("なかよし度");
    play.Scene("FamiliarityListScene");
    play.Until("Pairs/List");
    EXPECT_FALSE(Sees("緋縄カガネ")) << "she is not her own partner";
    // The scene was entered from a card, so this button leads back to the card list; without that
    // it closes the help.
    play.Press("閉じる");
    play.Scene("CardListScene");
}
