/*
 * Plays the first stage through simulated touches and checks how the battle and its menu respond.
 * The fixture opens the stage from the home screen, and its helpers turn cells and buttons into
 * finger movements. The one test is a single long battle whose steps build on each other: the
 * speed chosen early still holds when the pause is tested. It runs once for each screen size at
 * the end.
 */
#include <gtest/gtest.h>

#include "battle/field/BattleGridManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/attacks/SAButtonContainer.h"
#include "battle/hud/attacks/SAButtonManager.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "tests/play/Home.h"

using namespace Battle;
using engine::Vec2;

namespace {

// The first stage on the whole client, on a screen of each shape. Nothing but a finger changes the battle.
struct Touches : testing::TestWithParam<std::pair<int, int>> {
    using Cell = std::pair<int, int>;

    Touches() {
        play.OpenHome();
        for (const char* step : {"open Stages", "press \"10101\"", "scene BattleMainScene",
                                 "until UI/BattleStart", "gone UI/BattleStart"})
            play.Run(step);
    }

    static BattleMainSceneController& Controller() { return *BattleMainSceneController::GameController(); }
    static PlayerPair& Pair(int pairId) { return *PlayerManager::Instance()->FindPair(pairId); }
    static Cell Place(int pairId) { return {Pair(pairId).currentGameX, Pair(pairId).currentGameY}; }
    static float TimeLeft() { return Controller().battleUI->GetLastTimeTimer(); }
    static const SAButtonManager& Button() { return *engine::Find<BattleUI>()->saButtonCtr->Find(0); }

    // Takes points as the camera and the canvas give them and flips y, because the finger's y
    // counts from the opposite edge: on a screen 1080 high, 300 becomes 780.
    void Drag(Vec2 from, Vec2 to) {
        const float height = engine::Screen::Size().y;
        play.Drag(from.x, height - from.y, to.x, height - to.y, 0.4);
    }
    void Send(int pairId, Cell to) {
        const engine::Camera& camera = *engine::Camera::Main();
        // The finger goes down 0.7 above the pair's position and lifts over the centre that the
        // grid gives for the target cell.
        Drag(camera.WorldToScreen(Pair(pairId).Position() + Vec2{0, 0.7f}),
             camera.WorldToScreen(BattleGridManager::GetPosition(to.first, to.second)));
        play.Until([&] { return Place(pairId) == to; }, 3);
        play.Wait(0.5);  // for the slide into its cell: a battle is never calm
    }
    // The height is in the button's own units, so the same number means the same swipe on both
    // screens.
    void Swipe(float height) {
        const engine::Node& button = *Button().node;
        Drag(engine::LocalToScreen(button, {0, 0}), engine::LocalToScreen(button, {0, height}));
    }

    SettledPlay play{GetParam().first, GetParam().second};
};

}  // namespace

TEST_P(Touches, MoveSwapHurryFirePauseAndGiveUp) {
    Send(2, {7, 0});
    // Both cells are read before the drag, since the swap changes them.
    const Cell first = Place(0), second = Place(1);
    Send(0, second);
    EXPECT_EQ(Place(1), first);
    EXPECT_EQ(Place(2), Cell(7, 0));

    play.Tap("Menu/Toggle");
    // The first tap must give 1.5 and the second 3, measured as battle time lost in one second of
    // waiting.
    for (const float speed : {1.5f, 3.0f}) {
        play.Tap("Menu/Speed");
        const float before = TimeLeft();
        play.Wait(1);  // the clock is compared with this second
        EXPECT_NEAR(before - TimeLeft(), speed, 0.1);
    }

    play.Until([] { return Button().GetState() == SAButtonManager::State::Ready; }, 60);
    // These two swipes pin the threshold: 49 must not fire the attack, 50 must.
    Swipe(49);
    play.Linger(1);
    EXPECT_EQ(Controller().TotalActiveSkillCount(), 0);
    Swipe(50);
    play.Until("CutIn2DCanvas/Rays");
    play.Until("Slot1/Cool");
    play.Linger(1);
    EXPECT_EQ(Controller().TotalActiveSkillCount(), 1);

    play.Tap("Menu/Pause");
    const float paused = TimeLeft();
    play.Linger(1);
    EXPECT_EQ(TimeLeft(), paused);
    play.Press("再開");
    play.UntilGone("StageDetailBoard");
    play.Wait(0.5);  // more than a second at this speed
    // The speed is still 3, so the half second takes about 1.5 from the clock.
    EXPECT_LT(TimeLeft(), paused - 1);

    play.Tap("Menu/Pause");
    play.Press("リタイア");
    play.Press("OK");
    play.Server("PUT /stages/10101/transactions/1/retire");
    play.Until("Signboard");
    // Leaving from a pause at triple speed must not carry either into the next scene.
    EXPECT_EQ(engine::Time::scale, 1);
}

INSTANTIATE_TEST_SUITE_P(Screens, Touches, testing::Values(std::pair{2340, 1080}, std::pair{1024, 768}));
