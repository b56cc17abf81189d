/*
 * Plays a quest from home to the next stage with a loop that looks at the screen about once a
 * second and taps whatever leads on, so no test has to spell out the whole way. A test first arms
 * a failure with BreakOnce or changes the player through AtServer, then lets GoOnUntil run until
 * its condition holds. The parameterized tests judge by the server's figures: stamina spent,
 * experience earned, calls counted. The rematch tests enter through BeginRematch and leave through
 * SeeWhatTheVictoryBrought, and differ in what happens between.
 */
#include "assets/Conductor.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/PlainViews.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "play/Sight.h"
#include "server/Hooks.h"
#include "server/battle/Stages.h"
#include "tests/play/sortie/Fixture.h"
#include "ui/bars/HeaderManager.h"

// The whole way of a quest, with its stories, while one of its calls fails once: the player gets on, pays
// once and earns once.

namespace {

// Lives outside the fixture because the hook below is one object for the whole program. The
// constructor of Road sets it back to 0, or one test's sum would run on into the next.
std::atomic<int64_t> staminaSpent;
// Adds up the amount, not the number of payments: a sortie of 5 that is paid twice gives 10 and
// fails the check in GoOnToTheNextStage.
const server::OnDeed counting{[](server::Call&, const server::Done& done) {
    if (done.deed == server::Deed::SpendStamina)
        staminaSpent += done.count;
}};

struct Mishap {
    std::string call;
    bool counts = false;  // only its reply is lost
};

// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of Mishap;
// without it a failing parameter would be printed as raw bytes.
void PrintTo(const Mishap& mishap, std::ostream* out) {
    *out << mishap.call << (mishap.counts ? ", reply lost" : "");
}

// Serves TEST_P and TEST_F alike. Only the TEST_P body may call GetParam, so nothing in the
// fixture itself does.
struct Road : SortieScreens, testing::WithParamInterface<Mishap> {
    Road() {
        Battle::SetUsePlainViews(true);
        // TakeTheWayOn has no move for fighting, so the battle has to play itself.
        UserManager::Cache().AutoBattle = true;
        UserManager::Cache().BattleSpeed = 2;
        staminaSpent = 0;
    }

    // The order of the paths is their priority: the first that is both visible and reachable gets
    // the one tap. False means that nothing was tapped, so the caller may try something else.
    bool TapAny(std::initializer_list<const char*> paths) {
        for (const char* path : paths)
            if (const auto* node = play::FindVisible(path); node && play::IsReachable(*node)) {
                play.Tap(path);
                return true;
            }
        return false;
    }
    bool PressAny(std::initializer_list<const char*> labels) {
        for (const char* label : labels)
            if (const auto* control = play::ControlThatReads(label)) {
                // MiddleOf counts y from the bottom and Tap from the top. The 1080 is the screen's
                // height, so this holds only on a screen that high.
                const engine::Vec2 middle = play::MiddleOf(*control);
                play.Tap(middle.x, 1080 - middle.y);
                return true;
            }
        return false;
    }
    // An answer that pays lies where he has just tapped.
    static bool MustWait() {
        const auto* ok = play::FindVisible("ok");
        return ok && ok->Get<engine::Control>()->Waits(play::MiddleOf(*ok));
    }
    // What a player would do who wants to get through the first stage.
    void TakeTheWayOn() {
        // The chain stops at the first part that acts, so a glance makes one tap at most. MustWait
        // stands before the taps on ok and cancel: while ok still holds taps back, this glance
        // does nothing, rather than pass it over and tap cancel.
        if (PressAny({"出撃する", "準備する", "申請しない", "マップへ戻る", "次へ", "OK"}) || MustWait() ||
            TapAny({"ok", "cancel"}))
            return;
        if (engine::Scenes::Find("BattleResultWinScene"))
            return play.Tap(800, 40);
        // Menu/Skip comes before OpenMenu: one glance opens the menu, and the next finds Skip in
        // it. The other way round, an OpenMenu that stays reachable would be tapped again and
        // again.
        if (TapAny({"Menu/Skip", "OpenMenu", "Sheet/Attack", "Supporter1", "Sheet/Refresh"}))
            return;
        if (hasWon) {
            constexpr int Patience = 6;  // then he asks for an empty map anew
            // Only glances that found nothing else to do are counted, and the count is never
            // reset, so the player tries at the 6th, 12th and 18th of them.
            if (++waited % Patience == 0)
                TapAny({"Reload", "Chapter1", "Title/Back"});
            return;
        }
        // From the deepest place to the shallowest: the stage if it can be tapped, else its
        // chapter, else the door to the story, or the door home from any other scene.
        TapAny({stage, chapter, engine::Scenes::Find("HomeScene") ? "Doors/Story" : "Doors/Home"});
    }
    bool IsAtTheNextStage() const {
        const auto* next = play::FindVisible("Stage10102");
        return hasWon && next && play::IsReachable(*next);
    }

    void AskForRematch() {
        // Leaves out マップへ戻る, which TakeTheWayOn would press and so lose the result screen before a
        // rematch can be asked for.
        const auto goOn = [&] {
            if (!PressAny({"申請しない", "次へ", "OK"}))
                play.Tap(800, 40);
        };
        play.Repeat(
            goOn, [] { return play::ControlThatReads("再戦") != nullptr; }, 40);
        play.Press("再戦");
        play.Press("出撃する");
    }

    void BreakOnce(const std::string& call, bool counts = false) {
        // Taken before the failure is armed, so a greater count later proves that the call was
        // made while it was in force. Breaking the same call again overwrites the older count.
        broken[call] = play.server.Count(call);
        play.server.Break(call, {.status = 500, .code = "X1", .times = 1, .afterwards = counts});
    }
    void GoOnUntil(const std::function<bool()>& isThere) {
        for (int seconds = 0; seconds < 200 && !isThere(); ++seconds) {
            // Noted before the step, since the step may leave the scene. A condition that waits
            // for this very scene ends the loop first and leaves the flag as it was.
            hasWon |= engine::Scenes::Find("BattleResultWinScene") != nullptr;
            TakeTheWayOn();
            play.Wait(1);  // a glance each second
        }
        // A failed ASSERT leaves only this function; the caller runs on.
        ASSERT_TRUE(isThere()) << play.Controls();
    }
    void GoOnToTheNextStage() {
        GoOnUntil([this] { return IsAtTheNextStage(); });
        EXPECT_EQ(staminaSpent, 5);
        // Equal, not at least: a result that was booked twice would show here.
        AtServer(
            [](server::Call& at) { EXPECT_EQ(at.player->exp, server::Stages::WagesOf(FirstStage).exp); });
    }

    // A sortie's cards are as strong as they are when it begins.
    void SetStrength(int32_t hitPoints, int32_t attack) {
        AtServer([&](server::Call& at) {
            for (auto& [id, card] : at.player->cards) {
                card.hit_point = hitPoints;
                card.attack = attack;
            }
        });
    }

    // An episode ends with this stage.
    void BeginRematch(int32_t hitPoints, int32_t attack) {
        // Progress must reach this stage first, since chapter and stage below send TakeTheWayOn
        // straight to it.
        AtServer([](server::Call& at) { at.player->Part<server::Progress>().Reach(20103); });
        chapter = "Chapter2";
        stage = "Stage20103";
        SetStrength(Strong, Strong);
        GoOnUntil([] { return engine::Scenes::Find("BattleResultWinScene") != nullptr; });
        // Set between the two battles: the first is won with strong cards, and only the rematch
        // gets the strength the test asked for.
        SetStrength(hitPoints, attack);
        AskForRematch();
        play.Until([] {
            const auto& battle = Battle::BattleMainSceneController::GameController();
            return battle && !battle->IsWaitStartEffect;
        });
    }
    void SeeWhatTheVictoryBrought() {
        GoOnUntil([] { return play::Sees("エピソードクリア"); });
        // 0 would mean that the story was dropped, 2 that the rematch had it fetched again.
        EXPECT_EQ(play.server.Count("GET /resource_versions/scenario/ss002_m003_b"), 1)
            << "the closing story";
        // The order counts: each message must be seen before its answer is pressed. Only the first
        // entry names std::pair, which fixes the type for the others.
        for (const auto& [words, answer] : {std::pair("エピソードクリア", "OK"),
                                            {"川をくだって (ノーマル)", "OK"},
                                            {"星をすべて集めました", "OK"},
                                            {"だれのものでもない切符 (ハード)", "OK"},
                                            {"無料ガチャ", "OK"},
                                            {"新しい思い出", "あとで"}}) {
            play.See(words);
            play.Press(answer);
            play.UntilCalm();
        }
        play.UntilReachable("Stage20103");
    }

    static constexpr int32_t Strong = 100'000;
    const char *chapter = "Chapter1", *stage = "Stage10101";
    std::map<std::string, int> broken;  // how often each had been called by then
    bool hasWon = false;
    int waited = 0;
};

}  // namespace

TEST_P(Road, LeadsToTheNextStage) {
    const auto& [call, counts] = GetParam();
    BreakOnce(call, counts);
    GoOnToTheNextStage();
    EXPECT_GT(play.server.Count(call), broken.at(call));
}

TEST_F(Road, EveryCallAfterTheBattleMayFailOnce) {
    // Each scene stands before the calls that come next.
    const std::vector<std::pair<std::string, std::vector<std::string>>> callsOfScenes{
        {"BattleMainScene", {"GET /my/header", "GET /my/enhancement_items"}},
        {"BattleTerminatorScene", {"GET /resource_versions/scenario/ss001_m002_b"}},
        {"ScenarioViewScene",
         {"GET /my/header", "GET /my/chapters", "GET /special/chapters", "GET /my/enhancement_items",
          "GET /my/chapters/1/episodes/101/stages", "GET /my/event_items"}}};
    // Each round walks on to a scene and arms the calls that follow it. GET /my/header is armed
    // twice, so the check at the end compares with its count from the second time.
    for (const auto& [scene, calls] : callsOfScenes) {
        GoOnUntil([name = scene] { return engine::Scenes::Find(name) != nullptr; });
        for (const std::string& call : calls)
            BreakOnce(call);
    }
    GoOnToTheNextStage();
    for (const auto& [call, count] : broken)
        EXPECT_GT(play.server.Count(call), count) << call;
}

TEST_F(Road, TheShopLiesOverAVictoryAndSellsStaminaForARematch) {
    AtServer([](server::Call& at) { at.player->items.erase(N7::Data::ItemCategory::StaminaItem); });
    GoOnUntil([] { return engine::Scenes::Find("BattleMainScene") != nullptr; });
    play.Scene("BattleResultWinScene", 200);
    // Without a stamina item and with all stamina paid away, the rematch can go on only through
    // the shop. The change is made at the server, so the header then loads its data anew.
    AtServer([](server::Call& at) { server::PayStamina(at, at.player->StaminaAt(at.now)); });
    HeaderManager::Instance()->LoadData();
    AskForRematch();
    play.UntilReachable("Ask/Buy");
    play.server.Break("POST /billing_point_shop/stamina_recovery/transactions",
                      {.status = 500, .code = "X1", .times = 1});
    play.Press("回復する");
    Tap("Dialogs/ok");
    play.Press("回復する");
    play.Press("OK");
    Tap("CloseShop");
    play.Press("出撃する");
    // One transaction for the first sortie and one for the rematch.
    play.Until([&] { return play.server.Count("POST /stages/10101/transactions") == 2; });
    play.Scene("BattleMainScene");
}

TEST_F(Road, ARematchThatIsLostTwiceKeepsNothingOfTheVictoryBack) {
    BeginRematch(1, 1);
    play.Scene("BattleResultLoseScene", 200);
    play.Press("コンティニュー");
    play.Press("続ける");
    // The canvas of the first defeat must be gone, or the wait for the second would be met by the
    // first.
    play.UntilGone("LoseCanvas");
    play.Scene("BattleResultLoseScene", 200);
    play.Press("マップへ戻る");
    SeeWhatTheVictoryBrought();
}

TEST_F(Road, ARematchThatIsGivenUpKeepsNothingOfTheVictoryBack) {
    // Much life and little attack: the battle is neither won nor lost before the player gives it
    // up.
    BeginRematch(Strong, 1);
    play.Back();
    play.Press("リタイア");
    play.See("本当にリタイア");
    play.Run("tap GenericMsgBoxOkCancel/ok");
    SeeWhatTheVictoryBrought();
}

TEST_F(Road, ARematchThatIsWonKeepsNothingOfTheVictoryBack) {
    BeginRematch(Strong, Strong);
    play.Scene("BattleResultWinScene", 200);
    SeeWhatTheVictoryBrought();
    // From here on the closing story lies on no way back.
    Tap("Stage20103");
    play.Press("準備する");
    play.UntilReachable("Supporter1");
    play.Back();
    play.UntilReachable("Stage20103");
}

TEST_F(Road, WhatAVictoryBroughtIsToldOnTheMapEvenAfterAVisitToTheCards) {
    BeginRematch(1, 1);
    play.Scene("BattleResultLoseScene", 200);
    play.Press("カードを育てる");
    // The loop also gets through whatever lies between the defeat and the cards, the closing story
    // included.
    GoOnUntil([] { return engine::Scenes::Find("CardScene") != nullptr; });
    play.UntilCalm();
    play.Expect("Row/Title", "道守");
    EXPECT_TRUE(N7::Sound::Conductor::IsPlayingBGM()) << "after the closing story";
    Tap("Entries/Enhancement");
    play.Scene("CardEnhancementScene");
    play.UntilCalm();
    play.Back();
    play.Scene("CardScene");
    play.UntilCalm();
    play.Back();
    play.Scene("StoryScene");
    play.UntilReachable("Chapter2");
    play.Tap("Chapter2");
    SeeWhatTheVictoryBrought();
}

// The calls that change something also lose only their reply, for there a repeat could pay or earn
// twice. The result is tried both ways: failing before the server has booked it, and after.
INSTANTIATE_TEST_SUITE_P(Failing, Road,
                         testing::Values(Mishap{"GET /my/supporters"},
                                         Mishap{"POST /stages/10101/transactions", true},
                                         Mishap{"PUT /stages/10101/transactions/1", true},
                                         Mishap{"PUT /stages/10101/transactions/1/result"},
                                         Mishap{"PUT /stages/10101/transactions/1/result", true},
                                         Mishap{"GET /my/enhancement_items"}, Mishap{"GET /my/chapters"}));
