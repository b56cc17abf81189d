/*
 * Tests how chains of server calls and awaited dialogs behave when calls fail, hang or lose their
 * screen. The fixture opens home and starts small routines, mostly on a host button below the
 * screen, which note their progress in one string, told. A test breaks a route on the server,
 * starts a routine, answers the dialogs that come up and then compares told. Many also check that
 * nothing stays behind: no dialog, no Busy, no loading cover. A route has to be broken before the
 * routine asks for it.
 */
#include <gtest/gtest.h>

#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/Home.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "screens/Neighbours.h"
#include "screens/SceneRootController.h"
#include "tests/play/Home.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/overlays/BlockInputManager.h"

using engine::Routine;
using N7::Entities::HeaderEntity;
using N7::Scene::Neighbours;

namespace {

// The request behind Ask<HeaderEntity>. The tests break and count it under this name, so it must
// match what the entity asks for.
constexpr const char* Call = "GET /my/header";
constexpr const char* Stamina = "Values/Stamina";

class Shapes : public testing::Test {
protected:
    Shapes() {
        // The player gets little stamina and some of item 1 before home is opened, so that EatOne
        // finds a snack to use.
        play.server.Change([](server::Game& game) {
            server::Player& player = game.players.begin()->second;
            player.stamina = {5, engine::Time::WallSeconds()};
            player.items[server::ItemCategory::StaminaItem] = {{1, 2}};
        });
        play.OpenHome();
        screen = engine::Find<N7::Scene::SceneRootController>();
        // The host hangs below the screen's node, so the routines started on it end when the
        // screen goes or when a test destroys it.
        host = &engine::CreateNode("Host", screen->node).Add<engine::Button>();
    }

    // The first call isn't guarded: if it fails, "undone " is noted and the chain ends there. The
    // second route is broken only after the first call has passed, and Try hands the error back
    // instead of ending the chain. So a good run reads "first X2".
    Routine AskTwice() {
        co_await Ask<HeaderEntity>().AfterError([this] { told += "undone "; });
        told += "first ";
        play.server.Break(Call, {.status = 500, .code = "X2", .times = 1});
        const auto second = co_await Ask<HeaderEntity>().Try();
        told += second ? "second" : second.error.errorCode;
    }
    // Holds no Busy and isn't started on the host: nobody waits for it and the player can go on.
    // It replaces told rather than adding to it.
    Routine ReadBehindThePlayersBack() {
        co_await Ask<HeaderEntity>().Quietly();
        told = "read";
    }
    // Busy is held as long as this routine lives, here until another one has written something to
    // told.
    Routine WaitForIt() {
        const Busy busy;
        co_await engine::Until([this] { return !told.empty(); });
    }
    Routine Question() {
        const Busy busy;
        std::string words = "よろしいですか";
        // The words live in the routine while it waits, so both lambdas may refer to them. The
        // first puts them on the label, the second replaces them once an answer is taken. So told
        // ends as "taken ok", which shows that the second ran before the routine went on.
        const auto answer = co_await Dialog<ModalComponent>(
            ModalCreatorTemplatesName::GenericMsgBoxOkCancel,
            [&](ModalComponent&, ModalComponents& parts) { parts["label"]->SetText(words); },
            [&](ModalComponent&) { words = "taken "; });
        told += answer ? words + answer.pressed : "no";
    }
    void Answer(const std::string& dialog, const std::string& button) {
        play.Run("tap " + dialog + "/Buttons/" + button);
        // Waits for this very dialog to be gone, not for its name: another of the same kind may
        // open right after it.
        const engine::Ref<engine::Node> shown = play::FindVisible(dialog);
        play.Until([&] { return !shown; });
    }
    void EatOne() {
        play.Tap(Stamina);
        play.Press("1個使う");
        Answer("GenericMsgBoxOkCancel", "ok");
    }
    static bool HasDialogs() { return !Neighbours::Instance().dialogs->IsEmpty(); }

    SettledPlay play;
    engine::Ref<N7::Scene::SceneRootController> screen;
    engine::Ref<engine::Button> host;
    std::string told;
};

}  // namespace

TEST_F(Shapes, AFailureEndsTheChainAndLiftsEveryCover) {
    play.server.Break(Call, {.status = 500, .code = "X1", .times = 1});
    screen->ShowLoading();
    // Asking for the instance brings this cover into being. With the loading screen and the
    // chain's own Busy there are three to be lifted.
    BlockInputManager::Instance();
    const auto chain = host->Start(AskTwice());
    Answer("AutoTextModal", "ok");
    EXPECT_EQ(told, "undone ");
    EXPECT_FALSE(chain || Busy::IsHeld() || Neighbours::Instance().loading->IsShown() ||
                 BlockInputManager::Exists());
}

TEST_F(Shapes, ATriedCallKeepsItsFailureToItself) {
    const auto chain = host->Start(AskTwice());
    play.Until([&] { return !chain; });
    // Gives a dialog the time to come up, so that its absence means something.
    play.Linger(1);
    EXPECT_EQ(told, "first X2");
    EXPECT_FALSE(HasDialogs());
}

TEST_F(Shapes, AWaitTakesNoTouchesAndEndsWithItsScreen) {
    play.server.Break(Call, {.delay = 5, .times = 1});
    host->Start(AskTwice());
    play.Linger(1);
    // The answer is still 4 seconds away, so this touch falls on the cover and must not ask for
    // the snacks.
    play.Tap(Stamina);
    play.Linger(0.5);
    EXPECT_EQ(play.server.Count("GET /my/stamina_items/"), 0);
    engine::Destroy(host->node);
    // Longer than the answer takes, so it comes in after the host has gone; told stays empty
    // because nobody is left to go on with it.
    play.Linger(6);
    EXPECT_EQ(told, "");
    play.Tap(Stamina);
    play.See("1個使う");
}

TEST_F(Shapes, ATimeOutIsTriedAgainAndTheChainGoesOn) {
    play.server.Break(Call, {.silent = true});
    host->Start(AskTwice());
    play.See("タイムアウト", 90);
    // The route stays silent until it is mended, so this has to come before the answer, which
    // tries the call again.
    play.server.Mend();
    Answer("AutoTextModal", "ok");
    play.Until([&] { return told.starts_with("first"); });
}

TEST_F(Shapes, ATimeOutInTheBackgroundIsTriedAgainWhenSomebodyWaitsByThen) {
    play.server.Break(Call, {.silent = true});
    RunOn(ReadBehindThePlayersBack());
    play.Wait(50);  // two of its three tries
    // Only now does somebody wait. The third try then fails in front of a player and is put to
    // him, instead of passing quietly.
    host->Start(WaitForIt());
    play.See("タイムアウト", 30);
    play.server.Mend();
    Answer("AutoTextModal", "ok");
    play.Until([&] { return told == "read"; });
    EXPECT_FALSE(HasDialogs());
}

TEST_F(Shapes, AnErrorCanBeAnsweredWhileAQuestionWaitsBehindIt) {
    N7::Utils::APICallBack::Error({500, "", false});
    // The error must be on the screen before the question starts, so that the question is the one
    // that has to wait.
    play.UntilReachable("AutoTextModal/Buttons/ok");
    host->Start(Question());
    play.Linger(1);
    Answer("AutoTextModal", "ok");
    Answer("GenericMsgBoxOkCancel", "ok");
    EXPECT_EQ(told, "taken ok");
}

TEST_F(Shapes, WhoTapsOnWhileHeWaitsStillReadsTheError) {
    play.server.Break(Call, {.delay = 2, .status = 500, .code = "X1", .times = 1});
    host->Start(AskTwice());
    // Ten taps over about 3 seconds, with the failure after 2: some come before the dialog and
    // some after it. None of them may close it unread.
    for (int taps = 0; taps < 10; ++taps) {
        play.Tap(626, 640);  // where the title's button comes up
        play.Wait(0.3);
    }
    play.See("X1");
    Answer("AutoTextModal", "ok");
    EXPECT_EQ(told, "undone ");
}

TEST_F(Shapes, ATapBesideAnErrorWaitsLikeItsOnlyAnswer) {
    play.server.Break(Call, {.delay = 2, .status = 400, .code = "A1321", .times = 1});
    host->Start(AskTwice());
    for (int taps = 0; taps < 10; ++taps) {
        play.Tap(800, 1030);
        play.Wait(0.3);
    }
    play.See("A1321");
    // After this second a tap beside the dialog counts as its answer, and this error leads to the
    // title.
    play.Wait(1);
    play.Tap(800, 1030);
    play.Scene("StartScene");
}

TEST_F(Shapes, ALostSessionLeadsToATitleThatTakesTouches) {
    play.server.LoseSessions();
    // The new session fails once, too, so the player is asked; cancel leads to the title.
    play.server.Break("POST /sessions", {.status = 500, .times = 1});
    screen->ShowLoading();
    N7::Utils::BackKeyManager::Instance()->BlockBackKey = true;
    // Started without the host, so the chain can't end merely because the host went with its
    // screen.
    const auto chain = RunOn(AskTwice());
    Answer("AutoTextModal", "cancel");
    play.Scene("StartScene");
    EXPECT_FALSE(chain || Busy::IsHeld() || N7::Utils::BackKeyManager::Instance()->IsBlocked());
    play.UntilReachable("TapArea");
}

TEST_F(Shapes, AnAwaitedDialogIsAnsweredOverTheGuardAndGoesWithItsRoutine) {
    host->Start(Question());
    play.See("よろしいですか");
    Answer("GenericMsgBoxOkCancel", "ok");
    EXPECT_EQ(std::exchange(told, ""), "taken ok");

    // Stopped at once, the dialog has had no time to open; after a second it is on the screen.
    // Either way it must go with the routine, and told stays empty, without even the "no".
    for (const double seconds : {0.0, 1.0}) {
        const auto routine = host->Start(Question());
        if (seconds > 0)
            play.Wait(seconds);  // it is open by then
        host->Stop(routine);
        play.Linger(1);
        EXPECT_FALSE(HasDialogs()) << seconds;
    }
    EXPECT_EQ(told, "");
}

TEST_F(Shapes, AfterAFailedSecondStepTheSnacksAreReadAgain) {
    // Only the second step fails, after the first has gone through, so the client can't tell how
    // many snacks are left and has to ask again.
    play.server.Break("PUT /my/stamina_items/1/transactions/1", {.status = 500});
    const int headers = play.server.Count(Call);
    EatOne();
    Answer("AutoTextModal", "ok");
    play.Until([] { return !HasDialogs(); });
    EXPECT_GT(play.server.Count(Call), headers);  // home may still be reading it, too
    const int lists = play.server.Count("GET /my/stamina_items/");
    play.Tap(Stamina);
    play.See("1個使う");
    // Exactly one more: the list held from before isn't used again, and it isn't read twice.
    EXPECT_EQ(play.server.Count("GET /my/stamina_items/"), lists + 1);
}

TEST_F(Shapes, MaintenanceLiesOverOpenDialogsWhichDoNotFollowToTheTitle) {
    play.server.Break("POST /my/stamina_items/1/transactions",
                      {.status = 503, .code = "S2000", .message = "工事中"});
    EatOne();
    Answer("MaintenanceDialog", "ok");
    play.Scene("StartScene");
    play.UntilReachable("TapArea");
    EXPECT_FALSE(HasDialogs());
}

TEST_F(Shapes, AButtonPlaysTheCueThatItNames) {
    // It is static so that the lambda can reach it without a capture.
    static std::string heard;
    const auto own = std::exchange(engine::Control::playCue, [](const std::string& cue) { heard += cue; });
    host->sound = "ding";
    host->Press();
    host->interactable = false;
    host->Press();
    // The cue player is shared by all controls, so the former one is put back for the tests that
    // follow. The second press adds nothing, as the button was locked by then.
    engine::Control::playCue = own;
    EXPECT_EQ(heard, "ding");
}
