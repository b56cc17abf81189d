/*
 * Plays the clearing of a stage by tickets through the real screens against the test server, from
 * the ticket sheet over the Reward and Items pages back to Formation. The fixture changes the
 * server's books first and then lets the client load them, so each test starts with 12 tickets and
 * the same party. Faults and made-up replies are laid on the server ahead of the call they are
 * meant for. What the screens show is then held against the server's own figures.
 */
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "data/api/Quests.h"
#include "data/player/UserManager.h"
#include "engine/draw/Text.h"
#include "play/Sight.h"
#include "server/decks/Decks.h"
#include "tests/play/result/Fixture.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::Data;
using server::Item;

namespace {

const std::string Begin = "POST /special/stages/9010101/auto_clear_transactions";
const std::string Finish = "PUT /special/stages/9010101/auto_clear_transactions/1";

struct AutoPlay : ResultScreens {
    AutoPlay() {
        Select(FairStage);
        AtServer([&](server::Call& call) {
            call.player->Part<server::Progress>().stars[FairStage] = 3;
            server::Give(call, Item{ItemCategory::AutoClearTicket, 2, 12});
            server::GiveStamina(call, 200);
            // The second pair's card becomes the first pair's supporter. std::exchange leaves 0
            // behind, so the card does not stand in two places and the second pair is empty, which
            // is why no Pair2/Row may show later.
            auto& pairs = server::Decks::Of(*call.player).Find(1)->pairs;
            pairs[0].supporter = std::exchange(pairs[1].card, 0);
        });
        // Loaded after the books were changed, or the client would go on with the figures from
        // before.
        HeaderManager::Instance()->LoadData();
        OpenParties({.AutoPlay = true});
    }

    void UseTickets(int count) {
        Tap("Sheet/Attack");
        // The sheet opens with one ticket chosen, so ten tickets take nine taps.
        for (int more = 1; more < count; ++more)
            Tap("More");
        play.Press("出撃する");
    }
    // No stage drops cards, so the reply is made up.
    void FindANewCardTwice() {
        constexpr int64_t NewCard = 300080;
        N7::Entities::QuestResult result;
        result.battle_result = engine::MakeShared<QuestTransactionBattleInfo>();
        result.battle_result->user = BattleResultUser{.level = 1, .before_level = 1};
        for (int copy = 0; copy < 2; ++copy) {
            // The server gets each copy too, so that the cards read from it afterwards agree with
            // the made-up reply.
            AtServer([&](server::Call& call) { server::Give(call, Item{ItemCategory::Card, NewCard}); });
            result.battle_result->drop_rewards.push_back(
                {ItemCategory::Card, NewCard, DropBoxType::Gold, false, 1});
        }
        // Finish names transaction 1, so this reply serves only the first use of tickets and must
        // be in place before it.
        play.server.Break(Finish, {.times = 1, .reply = engine::ToJson(result)});
    }
    // However hastily he taps.
    void GoOnTo(const std::string& page) {
        play.OutwaitDoubleTap();
        // Set for this one press and put back to 0, so that the presses elsewhere in a test stay
        // single.
        play.secondTap = 0.3;
        play.Press("次へ");
        play.secondTap = 0;
        play.Until("AutoPlayResult/" + page);
    }
    static bool Reaches(const char* path) {
        const auto* node = play::FindVisible(path);
        return node && play::IsReachable(*node);
    }
};

}  // namespace

TEST_F(AutoPlay, TenTicketsAreToldAsOneResult) {
    const int64_t coins = *UserManager::IData().GameCoinPoint;
    const auto experience = [&] {
        int64_t exp = 0;
        AtServer([&](server::Call& call) {
            exp = call.player->cards.at(server::Decks::Of(*call.player).Find(1)->pairs[0].card).exp;
        });
        return exp;
    };
    const int64_t before = experience();
    const Books booksBefore = ReadBooks();
    UseTickets(10);
    play.Until("Pair3/Row");
    EXPECT_FALSE(play::FindVisible("Pair2/Row"));
    play.See(Format("EXP +{0:N0}", experience() - before));
    play.See("EXP ×3.0");
    play.Run("until Pair1/Relation");
    play.Expect("Pair1/Relation/Gain", "+340");  // doubled from the highest level on

    GoOnTo("Reward");
    play.See("ランクアップ！");
    const auto acknowledge = [&] {
        if (Reaches("Rankup/Ok"))
            Tap("Rankup/Ok");
    };
    std::string coinsNow;
    AtServer([&](server::Call& call) { coinsNow = Format("{0:N0}", call.player->money); });
    // The shown text is compared whole, separators included, with the server's money. New ranks
    // may put their box in front meanwhile, so it is acknowledged whenever it can be reached.
    const auto areCoinsCounted = [&] {
        const engine::Node* shown = play::FindVisible("Gains/Coins/Now");
        return shown && shown->GetInChildren<engine::Text>()->text == coinsNow;
    };
    play.Repeat(acknowledge, areCoinsCounted, 12);
    play.UntilCalm();
    ExpectGains(booksBefore);

    GoOnTo("Items");
    EXPECT_FALSE(play::ControlThatReads("次へ"));
    // The client still holds the old coins while the pages are up. They may have risen only once
    // Formation is reachable again.
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, coins);
    play.Press("次へ");
    play.UntilReachable("Formation");
    EXPECT_GT(*UserManager::IData().GameCoinPoint, coins);
    EXPECT_FALSE(N7::Sound::Conductor::HasCueSheet("battle_se"));
}

TEST_F(AutoPlay, ANewCardFoundTwiceMeltsAndTheItemsReturn) {
    FindANewCardTwice();
    UseTickets(1);
    GoOnTo("Reward");
    GoOnTo("Items");
    play.Until("Stage/Board");
    play.Run("key back");
    play.TapUntil(
        800, 40, [&] { return Reaches("AutoPlayResult/Next"); }, 15);
    play.See("見つけたもの　2個");
    play.See("×1");
    play.Press("次へ");
    play.UntilReachable("Formation");
}

TEST_F(AutoPlay, CardsThatCannotBeReadCostOnlyTheirCombining) {
    FindANewCardTwice();
    // The made-up drop gives the client something to combine, and the one failed reading of the
    // cards takes that step away while both pages still follow.
    play.server.Break("GET /my/cards", {.status = 500, .code = "X1", .times = 1});
    UseTickets(1);
    play.See("通信エラー");
    Tap("Buttons/ok");
    GoOnTo("Reward");
    GoOnTo("Items");
    play.Press("次へ");
    play.UntilReachable("Formation");
}

TEST_F(AutoPlay, EveryCallMayFailOnceAndTheTicketsArePaidOnce) {
    const auto goOnUntil = [&](const char* path) {
        // One tap a round, then the screen is left to settle before looking again, as each tap may
        // bring up another box or page. The ASSERT ends only this lambda, and its message lists
        // the controls on screen.
        for (int seconds = 0; seconds < 60 && !Reaches(path); ++seconds) {
            for (const char* way : {"Buttons/ok", "Rankup/Ok", "AutoPlayResult/Next", "Reload"})
                if (Reaches(way)) {
                    Tap(way);
                    break;
                }
            play.UntilCalm();
        }
        ASSERT_TRUE(Reaches(path)) << play.Controls();
    };
    const std::string afterwards[] = {"GET /my/header",
                                      "GET /my/enhancement_items",
                                      "GET /my/chapters",
                                      "GET /special/chapters",
                                      "GET /my/cards",
                                      "GET /cards/event_bonus_cards",
                                      "GET /cards/event_bonus_character_cards",
                                      "GET /my/accessories",
                                      "GET /my/character_familiarities",
                                      "GET /my/decks",
                                      "GET /my/auto_clear_tickets"};
    play.server.Break(Begin, {.status = 500, .code = "X1", .times = 1});
    play.server.Break(Finish, {.status = 500, .code = "X1", .times = 1, .afterwards = true});
    // The first use fails at Begin before anything is paid, so 12 remain. The second fails at
    // Finish after the server has done its work, so 11 remain and no second ticket may go.
    for (const char* left : {"12", "11"}) {
        UseTickets(1);
        play.Until("Buttons/ok");
        play.UntilCalm();
        goOnUntil("Formation");
        play.Expect("Tickets/Premium", left);
    }

    // One ticket is gone by now. The eleven calls take one each, so the count shown runs from 10
    // down to 0, and a further call in the list would need a further ticket in the fixture.
    int used = 1;
    for (const std::string& call : afterwards) {
        SCOPED_TRACE(call);
        UseTickets(1);
        play.Until("AutoPlayResult");
        // Counted once the result is up, so that the growth checked below proves that the call was
        // made after the fault was laid.
        const int before = play.server.Count(call);
        play.server.Break(call, {.status = 500, .code = "X1", .times = 1});
        goOnUntil("Formation");
        EXPECT_GT(play.server.Count(call), before);
        play.Expect("Tickets/Premium", std::to_string(12 - ++used));
    }
}
