/*
 * Runs the tutorial's dialog, pointer and root controller inside a game that has been opened at
 * home, and checks what the player then sees and can press. Most cases go through the Tools
 * fixture: a tool is added to the home node, its dismissals are counted, and the step that the
 * server reports is replaced by a canned answer. The two tests of the arrow instantiate the veil's
 * template themselves, because they measure positions. The table of scenes needs no running game.
 */
#include <gmock/gmock.h>

#include "data/player/UserManager.h"
#include "engine/base/Json.h"
#include "engine/controls/Button.h"
#include "engine/scene/Layout.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneRootController.h"
#include "tests/Errors.h"
#include "tests/play/Home.h"
#include "ui/tutorial/TutorialCommonUI.h"
#include "ui/tutorial/TutorialCommonUIObject.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialDialogObject.h"

using namespace N7::Tutorial;
using N7::Scene::ScenePathList;
using play::FindVisible;
using play::Sees;

namespace {

class Tools : public testing::Test {
protected:
    Tools() { play.OpenHome(); }

    // The tool becomes a component of the home node, and its dismissal raises the fixture's one
    // counter. A test that adds several tools therefore reads their sum in dismissed.
    template <class Tool>
    Tool& Add() {
        engine::Node& home = *engine::FindNode("/Home");
        Tool& tool = home.Add<Tool>();
        tool.AsDismissPopup().Subscribe(&home, [this] { ++dismissed; });
        return tool;
    }

    // The canned reply must be in place before the controller asks, and it serves one request. The
    // answer arrives later through the callback, which writes to a local variable, so the method
    // waits for it before it returns.
    void LogInAt(int step, bool isTutee = true) {
        play.server.Break("GET /my/tutorial_progress",
                          {.times = 1, .reply = engine::ToJson(Progress(step, isTutee))});
        bool isRead = false;
        TutorialRootController::Instance()->ProcessGetState([&](auto&) { isRead = true; }, {}, {});
        play.Until([&] { return isRead; });
    }

    static N7::Entities::TutorialProgressEntity Progress(int step, bool isTutee) {
        N7::Entities::TutorialProgressEntity progress;
        progress.progress = step;
        progress.tutee = isTutee;
        return progress;
    }

    SettledPlay play;
    int dismissed = 0;
};

// A step without a scene gives an empty result, which is read here as "": that is what 912
// expects, whereas 0 still has a scene of its own.
TEST(TutorialSteps, NumbersWithoutANameFallIntoTheRanges) {
    const std::pair<int, std::string> cases[] = {{0, ScenePathList::ScenarioDownload},
                                                 {301, ScenePathList::BattlePrepare},
                                                 {420, ScenePathList::BattlePrepare},
                                                 {501, ScenePathList::Card},
                                                 {711, ScenePathList::Gacha},
                                                 {811, ScenePathList::Card},
                                                 {912, ""}};
    for (const auto& [step, scene] : cases) {
        const auto next = TutorialRootController::GetScenePath(static_cast<TutorialState>(step));
        EXPECT_EQ(next ? next->scenePath : "", scene) << step;
    }
}

// What the player owns depends on the step he logged in at as well as on the one he reaches: step
// 800 leaves 0 coins after a login at 500, but 4000 after a login at 710.
TEST_F(Tools, PurseAndCardsFollowTheStep) {
    const struct {
        int login, step, coins, friendPoints, cards, level;
    } cases[] = {{500, 500, 4300, 200, 3, 1},  {500, 650, 4000, 200, 3, 15}, {500, 800, 0, 200, 4, 15},
                 {710, 800, 4000, 200, 4, 15}, {610, 810, 4300, 0, 4, 15},   {500, 910, 0, 0, 0, 0}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.step);
        LogInAt(one.login);
        // The server's answer repeats the step that is about to be reported, so the controller and
        // the server agree. Each round puts its own reply in place.
        play.server.Break("PUT /my/tutorial_progress", {.reply = engine::ToJson(Progress(one.step, true))});
        TutorialRootController::Instance()->ProcessUpdateState(static_cast<TutorialState>(one.step));
        EXPECT_EQ(TutorialData::GameCoinPoint(), one.coins);
        EXPECT_EQ(TutorialData::FriendPoint(), one.friendPoints);
        // Missing card data counts as no cards and level 0, as the row for 910 expects. When there
        // is data it must hold a card under key 1, or at() throws.
        const auto cards = N7::Data::DataStore::CardData();
        EXPECT_EQ(cards ? std::ssize(*cards) : 0, one.cards);
        EXPECT_EQ(cards ? cards->at(1)->level : 0, one.level);
        // Whatever the update has set going must settle before the next round logs in again at
        // another step.
        play.UntilCalm();
    }
    EXPECT_EQ(TutorialData::EvolutionGameCoinPoint(), TutorialConst::EvolutionGameCoinPoint);
}

// The same step is reported twice and just the tutee flag differs. While it is set no control
// reads メニュー; once the server says otherwise, the door is there and leads to its scene.
TEST_F(Tools, TheDoorsFollowEachVerdictOfTheServer) {
    LogInAt(500);
    EXPECT_FALSE(play::ControlThatReads("メニュー"));
    LogInAt(500, false);
    play.Press("メニュー");
    play.Scene("MenuScene");
}

// The second entry has no title, so the expected order is ひとつめ, みっつめ, ふたつめ. A picture shows for
// the first entry, which names one, and not for the third, which doesn't. Taps at the corner must
// leave the dialog up, and the count stays 0 until 閉じる is pressed.
TEST_F(Tools, PagesWithATitleComeFirstAndOnlyTheLastOneCanBeLeft) {
    LogInAt(500);
    Add<TutorialDialogObject>().ShowPopup(
        TutorialState::Home, {{"甲", "5001", "ひとつめ"}, {{}, {}, "ふたつめ"}, {"丙", {}, "みっつめ"}}, 0);
    play.Until("Lesson");
    play.Tap(20, 20);
    EXPECT_TRUE(Sees("ひとつめ") && FindVisible("Lesson/Picture"));
    play.Drag(1000, 400, 600, 400, 0.8);
    EXPECT_TRUE(Sees("みっつめ") && !FindVisible("Lesson/Picture"));
    play.Tap("Lesson/Prev");
    play.Tap("Lesson/Close");
    play.Expect("Lesson/Close", "閉じる");
    play.Tap(20, 20);
    EXPECT_TRUE(Sees("ふたつめ") && !FindVisible("Lesson/Next"));
    EXPECT_EQ(dismissed, 0);
    play.Press("閉じる");
    EXPECT_EQ(dismissed, 1);
    EXPECT_FALSE(engine::EventSystem::Current());
}

// With 2000 as the last argument the dialog is still absent after the short wait, and a tap on a
// door brings it up instead of opening MenuScene. Two pages take two taps on Close, and the long
// wait at the end gives an unwanted second dialog time to appear.
TEST_F(Tools, ATapOpensTheDialogEarlyAndTitledPagesLeaveNoSecondOne) {
    Add<TutorialDialogObject>().ShowPopup(TutorialState::Home,
                                          {{"甲", {}, "ひとつめ"}, {"乙", {}, "ふたつめ"}}, 2000);
    play.Linger(0.1);
    EXPECT_FALSE(FindVisible("Lesson"));
    play.Tap("Doors/Menu");
    play.Tap("Lesson/Close");
    play.Tap("Lesson/Close");
    play.Linger(3);
    EXPECT_EQ(dismissed, 1);
    EXPECT_FALSE(FindVisible("Lesson"));
    EXPECT_FALSE(engine::Scenes::Find("MenuScene"));
}

TEST_F(Tools, TheLiftedButtonKeepsItsPlaceAndReturnsToIt) {
    engine::Node& door = *play::FindAny("Doors/Card");
    const engine::Node& neighbour = *play::FindAny("Doors/Deck");
    // Both places are taken before the door is lifted, as the measure for everything after. The
    // neighbour must not move at all, so the row may not close the gap; the door may be off by
    // less than 1 while lifted, but must be back exactly after the press.
    const engine::Vec2 place = play::MiddleOf(door), beside = play::MiddleOf(neighbour);
    Add<TutorialCommonUIObject>().Show(&door);
    play.Until("Pointed/Card");
    EXPECT_LT((play::MiddleOf(door) - place).Length(), 1);
    EXPECT_EQ(play::MiddleOf(neighbour), beside);
    play.Tap("Pointed/Card");
    EXPECT_EQ(dismissed, 1);
    EXPECT_EQ(door.Parent(), neighbour.Parent());
    EXPECT_EQ(play::MiddleOf(door), place);
}

TEST_F(Tools, TheArrowStandsAtAPartWhereOneIsNamed) {
    engine::Node& door = *play::FindAny("Doors/Card");
    // Each call makes a veil of its own, so the two measurements don't influence each other. The
    // part is set before GetButton, and the arrow's place is read right after it.
    const auto placeOfArrow = [&](engine::Node* part) {
        auto& veil =
            *engine::Instantiate(engine::LoadTemplate(TutorialConst::CommonUIPath)).Get<TutorialCommonUI>();
        veil.part = part;
        veil.GetButton(&door, true, false);
        return play::MiddleOf(*veil.arrow->node).x;
    };
    engine::Node& part = *door.Child("IconOff");
    const float way = play::MiddleOf(part).x - play::MiddleOf(door).x;
    // If the icon stood in the middle of the door, an arrow that ignores the part would pass too.
    // Subtracting the place without a part then cancels what both arrows have in common, and
    // leaves the way from the door to the icon.
    EXPECT_GT(std::abs(way), 1);
    EXPECT_NEAR(placeOfArrow(&part) - placeOfArrow(nullptr), way, 1);
}

TEST_F(Tools, APointerAtWhatCannotBePressedIsLoggedAndGoes) {
    ExpectErrors("can't be pressed");
    engine::Node* const locked = play::FindAny("Doors/Shop");
    locked->Get<engine::Button>()->interactable = false;
    // The cast gives all three entries the same type, which the list needs. They are no target at
    // all, a button that is switched off, and a child of that button; each must dismiss its tool,
    // which makes 3.
    for (engine::Node* target : {static_cast<engine::Node*>(nullptr), locked, locked->Child("IconOff")})
        Add<TutorialCommonUIObject>().Show(target);
    play.Linger(1);
    EXPECT_EQ(dismissed, 3);
    play.UntilReachable("Doors/Menu");
}

// At 600 the arrow goes 70 to the left and is flipped, 600 - 70 = 530; at 570 it goes 70 to the
// right, 570 + 70 = 640. The change of side lies between these two. The arrow's size is fixed
// first, so that the numbers don't hang on the template.
TEST_F(Tools, TheArrowIsMirroredAtTheRightEdge) {
    auto& veil =
        *engine::Instantiate(engine::LoadTemplate(TutorialConst::CommonUIPath)).Get<TutorialCommonUI>();
    engine::Node& arrow = *veil.arrow->node;
    arrow.SetSize({100, 100});
    for (const auto [x, placed, side] : {std::array<float, 3>{600, 530, -1}, {570, 640, 1}}) {
        veil.PlayArrowMotion({x, 0, 0});
        EXPECT_FLOAT_EQ(arrow.Position().x, placed);
        EXPECT_EQ(arrow.Scale().x, side);
    }
}

}  // namespace
