/*
 * Breaks battles off with server errors, delays, lost answers and restarts, then checks whether
 * the player is offered his paid battle again and what he is charged. Many tests run Sortie, lose
 * by setting the tree's hp to zero and pay through the buttons. StartGame stands for a restart: it
 * replaces the play and its server object but keeps the folder, so saved data lives on while
 * request counts and broken calls start afresh. PassTitle then leads home, where the question
 * about the paid battle comes up.
 */
#include <gtest/gtest.h>

#include "app/touch/TouchEffect.h"
#include "battle/enemies/Enemy.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/draw/Image.h"
#include "engine/io/Http.h"
#include "features/quests/StoryReading.h"
#include "features/quests/sortie/Departure.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"
#include "ui/dialogs/ModalController.h"

using namespace Battle;
using N7::Data::DataStore;
using N7::Data::SortieRecord;
using Continue = BattleContinueController;

namespace {

// Battles that are torn apart, with the real title, home, result screens and server.
struct Interruption : testing::Test {
    Interruption() { StartGame().OpenHome(); }

    // Anew, with the files and the account that the last run left.
    SettledPlay& StartGame() {
        // The old play has to go first. Assignment alone would build the new one while the old one
        // still lives on the same folder.
        play.reset();
        play = std::make_unique<SettledPlay>(1600, 1080, folder.path);
        SetUsePlainViews(true);
        return *play;
    }
    // Returns on reaching home. The question about a paid battle depends on a server answer and
    // may come later, so callers wait for it themselves.
    void PassTitle() {
        play->Until("TapToStart");
        play->Tap("TapArea");
        play->Scene("HomeScene");
    }
    void CloseNews() {
        // News windows can follow one another, so this closes one, pauses and looks again until no
        // button is left. The first See expects at least one window.
        for (play->See("閉じる"); play::Sees("閉じる"); play->Linger(1))
            play->Press("閉じる");
    }
    // Fills in the record without loading anything, for the test that reaches the battle by way of
    // a story.
    static void Choose() {
        SortieRecord::Choose({.id = 10101, .master_id = 10101}, {.master_id = 101}, {.master_id = 1});
        SortieRecord::ChooseParty(1);
    }
    // Departs straight from the current scene, without the screens for stage and party and the
    // questions they ask.
    void Sortie() {
        Choose();
        SortieRecord::SetOut(true);
        N7::Sortie::Departure::ChangeToBattle();
        AwaitBattle();
    }
    // The controller of a lost battle whose start effect is long over passes this at once. After a
    // continue, wait for isLose to be false first.
    void AwaitBattle() {
        play->Until(
            [] { return BattleMainSceneController::GameController() && !Controller().IsWaitStartEffect; });
    }
    void LoseAndPay() {
        Controller().GlobalState->KikiHp = 0;
        play->Press("コンティニュー");
        play->Press("続ける");
        play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
        AwaitBattle();
    }
    // The payment counts, and its answer is lost.
    void LoseAndPayUnheard() {
        Controller().GlobalState->KikiHp = 0;
        play->Press("コンティニュー");
        // The break is set after the loss and before the press that sends the payment. With
        // afterwards the server does its work first and fails then.
        play->server.Break("PUT /battle/continue/transactions/{id}",
                           {.status = 500, .code = "A9999", .afterwards = true});
        play->Press("続ける");
        play->See("A9999");
    }
    // The first try of the payment is held up on its way, the second one fails.
    void PayLateAndFailToGiveUp() {
        // Two breaks on one call are used up in the order they were set: the first payment is held
        // for 40, and the retry gets A9999. Giving up then fails as well, so the client knows
        // neither whether he has paid nor whether the battle is closed.
        const std::string pay = "PUT /battle/continue/transactions/{id}";
        Sortie();
        Controller().GlobalState->KikiHp = 0;
        play->Press("コンティニュー");
        play->server.Break(pay, {.delay = 40, .times = 1});
        play->server.Break(pay, {.status = 500, .code = "A9999", .times = 1});
        // A code of its own, so that See can tell this failure from that of the payment.
        play->server.Break("PUT /stages/{id}/transactions/{id}/defeat",
                           {.status = 500, .code = "A8888", .times = 1});
        play->Press("続ける");
        play->See("A9999");
        play->Press("OK");
        play->Press("やめる");
        play->Press("マップへ戻る");
        play->See("A8888");
    }
    // Builds the path from the current transaction id, so it has to be called while the battle
    // data is loaded.
    static std::string Defeat() {
        return "PUT /stages/10101/transactions/" + std::to_string(DataStore::TheBattleData().transactionId) +
               "/defeat";
    }
    static BattleMainSceneController& Controller() { return *BattleMainSceneController::GameController(); }
    // Tells the controller that the wave is cleared, so no enemy has to be fought.
    static void Win() {
        MessageDispatcher::SendMessage(nullptr, &Controller(), TelegramType::GameControllerSetWaveClear);
    }

    // Shared by the plays that follow one another, and declared before them so that it is
    // destroyed last.
    TempFolder folder;
    std::unique_ptr<SettledPlay> play;
};

}  // namespace

TEST_F(Interruption, APaidContinueOutlivesTheGameAndItsSession) {
    Sortie();
    Controller().GlobalState->BossSpawnCount = 0;
    play->Until([] { return !Controller().GlobalState->bossEnemys.empty(); });
    // This hp and the level below are marks set by hand. Finding 321 and 4 after the restart shows
    // that the old battle was restored and not a new one begun.
    Controller().GlobalState->bossEnemys.at(0)->currentHp = 321;
    Controller().playerManager->GetLeaderPair()->RestoreLevel(4, 0);
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    play->Press("続ける");
    // Stops at the paid state and does not wait for the battle, so the restart falls between the
    // payment and the return to the field.
    play->Until([] { return Continue::GetState() == Continue::CONTINUE_STATE::CONTINUE_OK; });

    StartGame().Open("StartScene");
    PassTitle();
    play->Press("はい");
    AwaitBattle();
    EXPECT_EQ(Controller().GlobalState->bossEnemys.at(0)->currentHp, 321);
    EXPECT_EQ(Controller().playerManager->GetLeaderPair()->BattleLevel, 4);
    EXPECT_EQ(DataStore::TheBattleData().stamina_usage, 5);
    // The count belongs to the restarted server object, so zero means that this run took up the
    // old transaction and opened none.
    EXPECT_EQ(play->server.Count("POST /stages/10101/transactions"), 0);

    Win();
    play->Scene("BattleResultWinScene");
    play->Press("次へ");
    play->Scene("StoryScene_Sub");
    play->Until("Stage10102");
}

TEST_F(Interruption, APaidBattleWhoseVictoryNeverArrivedIsTakenUpAgain) {
    Sortie();
    LoseAndPay();
    // In the first round the server refuses the victory, so the battle is offered again, and
    // taking it up gives the second round something to win. In the second the victory counts
    // though its answer is an error, and there is nothing left to offer.
    for (const bool isCounted : {false, true}) {
        play->server.Break("PUT /stages/{id}/transactions/{id}/result",
                           {.status = 500, .code = "A9999", .afterwards = isCounted});
        Win();
        play->See("エラーが発生しました");
        StartGame().Open("StartScene");
        PassTitle();
        if (!isCounted) {
            play->Press("はい");
            AwaitBattle();
        }
    }
    // The question could still come with a late answer. Looking before the calls have ended would
    // prove nothing.
    play->Until([] { return engine::Http::InFlight() == 0; });
    play->Linger(2);
    EXPECT_FALSE(play::Sees("バトル再開"));
}

TEST_F(Interruption, APaidBattleOutlivesARetirementThatFails) {
    Sortie();
    LoseAndPay();
    // The server refuses the retirement, so the battle is still open there. The error leads to the
    // title, and home has to offer the battle again.
    play->server.Break("PUT /stages/{id}/transactions/{id}/retire", {.status = 500, .code = "A9999"});
    play->Back();
    play->Press("リタイア");
    play->See("本当にリタイア");
    play->Press("OK");
    play->Press("タイトル");
    PassTitle();
    play->Press("はい");
    AwaitBattle();
}

TEST_F(Interruption, APaidBattleCanAlwaysBePausedAndShowsThatARetirementWaits) {
    Sortie();
    LoseAndPay();
    StartGame().Open("StartScene");
    PassTitle();
    // The chapters fail while the battle is taken up, and the pause has to open and close all the
    // same.
    play->server.Break("GET /my/chapters", {.status = 500, .code = "A9999"});
    play->Press("はい");
    AwaitBattle();
    play->Back();
    play->Press("再開");
    play->UntilGone("Dialogs/Shade");

    // The delay keeps the call open long enough for the cover to be seen. It has to be gone again
    // once the story scene is there.
    play->server.Break("PUT /stages/{id}/transactions/{id}/retire", {.delay = 3});
    play->Back();
    play->Press("リタイア");
    play->See("本当にリタイア");
    play->Press("OK");
    play->Until("Busy/Cover");
    play->Scene("StoryScene");
    play->UntilGone("Busy/Cover");
}

TEST_F(Interruption, APaidBattleThatIsOverNeverTakesThePlaceOfTheNext) {
    Sortie();
    LoseAndPay();
    // The server counts the victory but the client reads an error, so the client still holds a
    // continue for a battle that is over.
    play->server.Break("PUT /stages/{id}/transactions/{id}/result",
                       {.status = 500, .code = "A9999", .afterwards = true});
    Win();
    play->See("エラーが発生しました");
    // Home's question to the server fails too, so the client cannot learn there that the battle is
    // over. The break is set before the title opens, ahead of any call.
    StartGame().server.Break("GET /battle/continue/transactions/{id}",
                             {.status = 500, .code = "A9999", .times = 1});
    play->Open("StartScene");
    PassTitle();
    play->Press("OK");
    Sortie();
    // One POST in this run shows that the new sortie opened its own transaction and did not slip
    // into the finished one.
    EXPECT_EQ(play->server.Count("POST /stages/10101/transactions"), 1);
}

TEST_F(Interruption, OnlyTheButtonGivesUpAPaidBattle) {
    Sortie();
    LoseAndPay();
    StartGame().Open("StartScene");
    PassTitle();
    play->See("バトル再開");
    // The back key closes other windows, but here it would throw away a paid battle. The question
    // has to stay until いいえ is pressed, which deletes the continue data.
    play->Back();
    play->Linger(1);
    EXPECT_TRUE(play::Sees("バトル再開"));
    play->Press("いいえ");
    play->Until([] { return !Continue::IsContinueData(); });
}

TEST_F(Interruption, NothingThatFailsBesideAPaidContinueDisturbsIt) {
    Sortie();
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    // Both calls run beside the continue and fail with different statuses. Neither may open a
    // dialog or end the battle.
    play->server.Break("GET /my/header", {.status = 500, .code = "A9999"});
    play->server.Break("GET /my/chapters/1/episodes", {.status = 400, .code = "A1321"});
    play->Press("続ける");
    play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
    AwaitBattle();
    // Gives a late failure the time to show itself before the check for dialogs.
    play->Linger(1);
    EXPECT_TRUE(ModalController::Instance()->IsEmpty());
    EXPECT_TRUE(BattleMainSceneController::GameController());
}

TEST_F(Interruption, TheTitleTakesBackWhatABattleHasSwitchedOff) {
    Sortie();
    play->server.Break("PUT /stages/10101/transactions/1/result", {.status = 500, .code = "A9999"});
    Win();
    play->Press("タイトル");
    PassTitle();
    play->Until("Doors/Menu");
    // The battle was left through an error and not through a result scene, so the touch effect,
    // the back key and the bar's opacity have to be restored on the way by the title.
    EXPECT_TRUE(N7::TouchEffect::Instance()->isActive);
    EXPECT_FALSE(N7::Utils::BackKeyManager::Instance()->IsBlocked());
    EXPECT_EQ(play::FindAny("Bar/Vine")->Get<engine::Image>()->color.a, 1);
}

TEST_F(Interruption, TheBackKeyWaitsForABattleThatIsPaidAfterItsStory) {
    // Held for 8, this call keeps the prepare scene waiting, so that the back key can be pressed
    // before there is a battle.
    play->server.Break("PUT /stages/10101/transactions/1", {.delay = 8, .afterwards = true});
    Choose();
    N7::Story::StoryReading::LoadADVScene("ss001_m002_a", N7::Scene::ScenePathList::BattlePrepare);
    play->Press("OK");  // the download
    play->Run("tap OpenMenu");
    play->Run("tap Menu/Skip");
    play->Scene("BattlePrepareScene");
    play->Server("PUT /stages/10101/transactions/1");
    play->Linger(1);
    // Pressed while the payment is under way and again as soon as the controller exists. Neither
    // press may spoil the start, and the third one, after the start effect, opens the pause.
    play->Back();
    play->Until([] { return !!BattleMainSceneController::GameController(); });
    play->Back();
    AwaitBattle();
    play->Back();
    play->See("一時停止");
}

TEST_F(Interruption, ALoginBonusWaitsUntilThePlayerComesHomeFromHisBattle) {
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Menu);
    play->Scene("MenuScene");
    play->Later(120);
    // The answer is held for 18, so the bonus arrives when the player is already in battle.
    play->server.Break(
        "POST /my/checkin",
        {.delay = 18, .times = 1, .reply = R"({"login_bonuses":[{"bonus_category_id":1,"items":[]}]})"});
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home);
    play->Server("POST /my/checkin");
    Sortie();
    // Once the answer is in, the battle must still stand. The bonus is shown only after the return
    // home below.
    play->Until([] { return engine::Http::InFlight() == 0; });
    play->Linger(2);
    EXPECT_TRUE(BattleMainSceneController::GameController());
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home, {}, {}, false);
    play->Scene("LoginBonusScene");
}

TEST_F(Interruption, WhoHasLeftHomeIsAskedForHisPaidBattleWhenHeComesBack) {
    Sortie();
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    // The three calls of a continue are each held for 5, which makes 15 when they follow one
    // another. A look after 12 falls into the last one, and the cover must not have lifted between
    // them.
    for (const char* step : {"POST /battle/continue/transactions", "GET /battle/continue/transactions/{id}",
                             "PUT /battle/continue/transactions/{id}"})
        play->server.Break(step, {.delay = 5, .times = 1});
    play->Press("続ける");
    play->Until("Busy/Cover");
    play->Linger(12);
    EXPECT_TRUE(play::FindVisible("Busy/Cover"));
    play->Until([] { return Continue::GetState() == Continue::CONTINUE_STATE::CONTINUE_OK; });

    StartGame().Open("StartScene");
    // Held for 16, the answer finds the player on the story screen. He must not be asked there,
    // but on his return home.
    play->server.Break("GET /battle/continue/transactions/{id}", {.delay = 16, .times = 1});
    PassTitle();
    play->Linger(1);
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Story);
    play->Scene("StoryScene");
    play->Until([] { return engine::Http::InFlight() == 0; });
    play->Linger(2);
    EXPECT_FALSE(play::Sees("バトル再開"));
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home);
    play->Press("はい");
    AwaitBattle();
}

TEST_F(Interruption, AnAnswerThatCameTooLateForHomeLeavesTheNextBattleAlone) {
    Sortie();
    Controller().GlobalState->KikiHp = 0;
    play->Press("コンティニュー");
    play->server.Break("PUT /battle/continue/transactions/{id}", {.status = 500, .code = "A9999"});
    play->Press("続ける");
    // This state means that the transaction is open but not paid, since the payment itself was
    // answered with an error.
    play->Until([] { return Continue::GetState() == Continue::CONTINUE_STATE::TRANSACTION_OK; });

    StartGame().Open("StartScene");
    // The answer is to arrive in the middle of the next battle, after home, which asked for it,
    // has been left.
    play->server.Break("GET /battle/continue/transactions/{id}", {.delay = 14, .times = 1});
    PassTitle();
    play->Linger(1);
    Sortie();
    play->Until([] { return engine::Http::InFlight() == 0; });
    play->Linger(1);
    // Clearing away the old continue on the late answer must not take the data of the running
    // battle with it.
    EXPECT_TRUE(BattlePrepareController::continueData());
}

TEST_F(Interruption, WhoGivesUpHisPaidBattleForAnotherStageFightsThere) {
    Sortie();
    LoseAndPay();
    StartGame().Open("StartScene");
    play->server.Break("GET /battle/continue/transactions/{id}", {.delay = 14, .times = 1});
    PassTitle();
    play->Linger(1);
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Story);
    // Goes through the real screens, unlike Sortie, because the warning about the unfinished
    // battle lies on this way.
    for (const char* step : {"tap Chapter1", "tap Stage10101", "press 準備する", "tap Supporter1",
                             "tap Board/Story", "tap Sheet/Attack"})
        play->Run(step);
    // Both dialogs have a button named 出撃する. Waiting for the text of each makes sure that the
    // second press meets the second dialog.
    play->See("途中で終わったバトル");
    play->Press("出撃する");
    play->See("このパーティで出撃しますか");
    play->Press("出撃する");
    AwaitBattle();
    EXPECT_FALSE(Continue::Resumed());
    EXPECT_EQ(play->server.Count("POST /stages/10101/transactions"), 1);
}

TEST_F(Interruption, WhoIsInTheShopIsAskedForHisPaidBattleWhenHeHasClosedIt) {
    Sortie();
    LoseAndPay();
    StartGame().Open("StartScene");
    play->server.Break("GET /battle/continue/transactions/{id}", {.delay = 12, .times = 1});
    PassTitle();
    CloseNews();
    play->Run("tap Doors/Shop");
    play->Until("CloseShop");
    // The answer has come while the shop is open, so the question is held back by the shop and not
    // by the server.
    play->Until([] { return engine::Http::InFlight() == 0; });
    play->Linger(1);
    EXPECT_FALSE(play::Sees("バトル再開"));
    play->Run("tap CloseShop");
    play->Press("はい");
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
}

TEST_F(Interruption, WhoGoesBackToTheTitleIsAskedForHisPaidBattleWhenHeComesHomeAgain) {
    Sortie();
    LoseAndPay();
    StartGame().Open("StartScene");
    // The answer outlasts the first stay at home, since the player is back at the title before it
    // comes. The second visit has to ask.
    play->server.Break("GET /battle/continue/transactions/{id}", {.delay = 14, .times = 1});
    PassTitle();
    CloseNews();
    play->Back();
    play->Scene("StartScene");
    PassTitle();
    play->Press("はい");
    AwaitBattle();
}

TEST_F(Interruption, WhatIsKnownToBePaidNeedsNoSecondAnswerToGoOn) {
    Sortie();
    LoseAndPayUnheard();
    StartGame().Open("StartScene");
    PassTitle();
    play->See("バトル再開");
    // Set only after the question is on screen, so the first check has gone through. Saying yes
    // must not depend on another one, which would now get a 403.
    play->server.Break("GET /battle/continue/transactions/{id}", {.status = 403});
    play->Press("はい");
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
    EXPECT_EQ(play->server.Count("POST /stages/10101/transactions"), 0);
}

TEST_F(Interruption, WhoGivesUpABattleThatWasPaidWithoutHisKnowingGoesOn) {
    Sortie();
    LoseAndPayUnheard();
    play->Press("OK");
    play->Press("やめる");
    play->Press("マップへ戻る");
    play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
    // Giving up found the payment counted and led back into the battle, so no defeat may have
    // reached the server.
    EXPECT_EQ(play->server.Count(Defeat()), 0);
}

TEST_F(Interruption, NobodyPaysForABattleThatHeHasGivenUpNorTwiceForOneThatGoesOn) {
    const std::string pay = "PUT /battle/continue/transactions/{id}",
                      check = "GET /battle/continue/transactions/{id}",
                      giveUp = "PUT /stages/{id}/transactions/{id}/defeat";
    // Reads the points from the server's account, not from what the client shows.
    const auto purse = [this] {
        int64_t points = 0;
        play->server.Change([&](server::Game& game) { points = game.players.begin()->second.billingPoint; });
        return points;
    };
    const int64_t before = purse();
    // Loses, fails to pay once and then fails once more at the given call while giving up, which
    // leaves the error dialog open for the caller.
    const auto failToPayAndTo = [&](const std::string& call) {
        Sortie();
        Controller().GlobalState->KikiHp = 0;
        play->Press("コンティニュー");
        play->server.Break(pay, {.status = 500, .code = "A9999", .times = 1});
        play->Press("続ける");
        play->Press("OK");
        // Paying makes the check call too, so a break set earlier would be used up there and not
        // on giving up.
        play->server.Break(call, {.status = 500, .code = "A9999", .times = 1});
        play->Press("やめる");
        play->Press("マップへ戻る");
        play->See("A9999");
    };
    for (const std::string& call : {check, giveUp}) {
        failToPayAndTo(call);
        play->Press("タイトル");
        PassTitle();
        CloseNews();
        // The question must have had its chance to appear before its absence counts.
        play->UntilCalm();
        EXPECT_FALSE(play::Sees("バトル再開"));
        EXPECT_EQ(purse(), before) << call;
    }

    // This time he stays on the losing screen and pays after all. The transaction opened by the
    // first attempt is used again, so the count of POSTs stays put and he loses 50 points once.
    failToPayAndTo(giveUp);
    play->Press("OK");
    const int opened = play->server.Count("POST /battle/continue/transactions");
    play->Press("コンティニュー");
    play->Press("続ける");
    play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
    EXPECT_EQ(purse(), before - 50);
    EXPECT_EQ(play->server.Count("POST /battle/continue/transactions"), opened);
}

TEST_F(Interruption, APaymentThatCountsAfterHeHasGivenUpBringsTheBattleBack) {
    PayLateAndFailToGiveUp();
    play->Press("タイトル");
    play->Until("TapToStart");
    // Part of the 40 has passed with the retry and the dialogs. Another 30 at the title lets the
    // held payment count before home asks the server.
    play->Linger(30);
    PassTitle();
    play->Press("はい");
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
}

TEST_F(Interruption, WhoGivesUpOnceMoreAfterHisPaymentHasCountedGoesOn) {
    PayLateAndFailToGiveUp();
    play->Press("OK");
    // The held payment counts while the losing screen is still open, so the second attempt to give
    // up finds a paid battle and returns to it.
    play->Linger(30);
    play->Press("マップへ戻る");
    play->Until([] { return BattleMainSceneController::GameController() && !Controller().isLose; });
    AwaitBattle();
    EXPECT_TRUE(Continue::Resumed());
}

TEST_F(Interruption, WhoComesBackHomeBeforeTheServerIsSilentForGoodIsAskedThere) {
    constexpr int Tries = 3;
    Sortie();
    LoseAndPay();
    // The three silent tries make up one check. It begins on the first visit home and runs out
    // after the second has begun, so the timeout is shown there, and the check after it is
    // answered.
    StartGame().server.Break("GET /battle/continue/transactions/{id}", {.silent = true, .times = Tries});
    play->Open("StartScene");
    PassTitle();
    play->Linger(1);
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Story);
    play->Scene("StoryScene");
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Home);
    play->Scene("HomeScene");
    play->Until([] { return play::Sees("タイムアウト"); }, 80);
    play->Press("OK");
    play->Press("はい");
    AwaitBattle();
}

TEST_F(Interruption, WhoStaysAtHomeAfterAnErrorIsAskedOnceForHisPaidBattle) {
    constexpr int Tries = 3;  // of a call without any reply
    const std::string check = "GET /battle/continue/transactions/{id}";
    Sortie();
    LoseAndPay();
    // Five answers fail in a row, two with an error and three by silence, hence the long limit of
    // 200 for the question below.
    StartGame().server.Break(check, {.status = 500, .code = "A9999", .times = 2});
    play->server.Break(check, {.silent = true, .times = Tries});
    play->Open("StartScene");
    PassTitle();
    play->See("A9999");
    play->Press("OK");
    CloseNews();
    play->Until([] { return play::Sees("バトル再開"); }, 200);
    play->server.Break("GET /my/badge", {.status = 500, .times = 1});  // home reads all anew
    play->Press("いいえ");
    // Home has read its data again by now. The battle he has declined must not be offered a second
    // time.
    play->Linger(70);
    EXPECT_FALSE(play::Sees("バトル再開"));
}
