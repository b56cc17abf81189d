/*
 * Drives the buttons, gauge and info strip of the special attacks through simulated touches and
 * direct calls, then reads back what they show and how many attacks were used. A swipe moves a
 * button's knob, and a knob that gets high enough makes the controller use the skill, provided
 * that the gauge, the cooldown and the pair's condition allow it. Tests therefore fill the gauge
 * before they swipe, and let frames pass before they look at the result.
 */
#include <gtest/gtest.h>

#include "battle/hud/attacks/SAButtonContainer.h"
#include "battle/hud/attacks/SAButtonManager.h"
#include "battle/hud/attacks/SAGaugeManager.h"
#include "battle/hud/attacks/SAInfoManager.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/views/units/PlayerCharaView.h"
#include "tests/Errors.h"
#include "tests/battle/hud/Show.h"
#include "tests/battle/skills/Parts.h"
#include "ui/figures/Puppet.h"

using namespace Battle;
using ButtonState = SAButtonManager::State;

namespace {

// Most helpers are static and look up the current battle again at each call, so they may be used
// in lambdas that capture nothing. They need a battle that has been begun or loaded far enough for
// button 0 to exist.
struct Attacks : testing::Test, Show {
    static SAButtonManager& Button() { return *Ui().saButtonCtr->Find(0); }
    static int Used() { return Controller().TotalActiveSkillCount(); }
    static float KnobHeight() { return Button().dragObj->Position().y; }
    void BeginReady() {
        Begin();
        Controller().SetSkillPoint(100);
    }
};

}  // namespace

TEST(Swipe, FiresOnceWhenTheKnobGetsHighEnough) {
    // The limit lies between 49 and 50. A height of 300 tries the upper stop of the knob, -80 a
    // pull downwards, and the last row shows that a slip of -55 does not take back a swipe that
    // had reached 90.
    const struct {
        float height, slip;
        int fired;
    } swipes[] = {{49, 0, 0}, {50, 0, 1}, {300, 40, 1}, {-80, 0, 0}, {30, 2, 0}, {90, -55, 1}};
    for (const auto& [height, slip, fired] : swipes) {
        // A new Show for each row keeps the gauge, the cooldown and the count of used attacks from
        // leaking into the next one.
        Show show;
        show.Begin();
        show.Controller().SetSkillPoint(100);
        const SAButtonManager& button = *show.Ui().saButtonCtr->Find(0);
        show.RestingSwipe(*button.node, height, slip);
        // This must be read before the wait, since the knob is back at 0 three seconds later.
        EXPECT_LE(button.dragObj->Position().y, 200);
        show.Wait(3);
        EXPECT_EQ(show.Controller().TotalActiveSkillCount(), fired) << height << " " << slip;
        EXPECT_EQ(button.GetState(), fired ? ButtonState::CoolDown : ButtonState::Ready);
        EXPECT_EQ(button.dragObj->Position().y, 0);
    }
}

// Touch and movement fall into one frame, and the finger may come down anywhere on the face or the arrows.
TEST_F(Attacks, AQuickSwipeFiresWhereverItBeginsOnTheButton) {
    BeginReady();
    Wait(0.5);  // until the arrows show
    int fired = 0;
    for (const engine::Vec2 start : {engine::Vec2{0, 0}, {80, -30}, {-30, 140}})
        for (const auto& [frame, every] :
             {std::pair{FrameTime, engine::Swipe::usual}, {2 * FrameTime, engine::Swipe::fastMouse}}) {
            // The path is given in the button's own coordinates and turned into screen points, so
            // it fits wherever the button is laid out. It climbs 150 in a tenth of a second, far
            // above the limit of 50.
            engine::Swipe swipe(engine::LocalToScreen(*Button().node, start),
                                engine::LocalToScreen(*Button().node, start + engine::Vec2{10, 150}), 0.1,
                                every);
            // Report hands over the touches that are due and the frame then handles them. With the
            // longer frame several of them can fall into one step.
            while (swipe.Report(frame))
                engine::World::Current().Frame(frame);
            EXPECT_TRUE(Until([&] { return Used() == fired + 1; }, 3))
                << start.x << " " << start.y << " " << frame;
            // Taking over the real count, not adding one, keeps a single failed swipe from failing
            // the cases after it.
            fired = Used();
            // An end time in the past lifts the cooldown at once, and the gauge is filled again,
            // so each case starts from a ready button.
            Pair().charaFront->ActiveSkillCoolEndTime = -1;
            Controller().SetSkillPoint(100);
            ASSERT_TRUE(Until([] { return Button().GetState() == ButtonState::Ready; }));
            Wait(0.5);
        }
}

TEST_F(Attacks, OnlyAButtonWhoseCostIsCoveredTakesASwipe) {
    Begin();
    Controller().SetSkillPoint(20);
    EXPECT_EQ(Button().GetState(), ButtonState::Ready);
    // The cost is 20 and a piece stands for 10 points, so at 20 the second piece, index 1, has to
    // be lit.
    EXPECT_TRUE(Button().SAConsumedPieces[1]->IsActive());
    Controller().SetSkillPoint(19);
    Swipe(*Button().node, 100);
    EXPECT_EQ(KnobHeight(), 0);
    Wait(3);
    EXPECT_EQ(Used(), 0);

    // With 7.25 seconds of the respawn left, even a full gauge must not make the button ready. The
    // whole seconds are padded to two digits, and the two texts together give 07.25.
    Ui().SAButtonCtr().UpdateRespawnInfo(0, 7.25f, 10);
    Controller().SetSkillPoint(100);
    EXPECT_EQ(Button().GetState(), ButtonState::WaitRespawn);
    EXPECT_EQ(Button().integerRespawnTime->text + Button().decimalRespawnTime->text, "07.25");
}

TEST_F(Attacks, AFullGaugeWaitsForTheEndOfTheOpeningAndAFigureShinesWithItsButton) {
    const auto shines = [] {
        return dynamic_cast<PlayerCharaView&>(*Pair().charaFront->view).activeSkillEnableEffect->IsActive();
    };
    // Load is used here in place of Begin because the test has to act while the opening still
    // runs.
    Load();
    ASSERT_TRUE(Until([] { return Ui().saButtonCtr->Find(0); }));
    Controller().SetSkillPoint(100);
    Wait(0.5);
    ASSERT_TRUE(Controller().IsWaitStartEffect);
    EXPECT_EQ(Button().GetState(), ButtonState::Idle);
    // The attack is requested past the button, straight at the controller. It must be dropped and
    // not kept for later, which the count of 0 after the opening confirms.
    MessageDispatcher::SendMessage(Pair().charaFront, &Controller(), TelegramType::GameControllerSkillReady);
    Controller().SkillUse();
    EXPECT_FALSE(shines());

    ASSERT_TRUE(Until([] { return !Controller().IsWaitStartEffect; }));
    // The button needs one more frame to notice that the opening is over.
    Frame();
    EXPECT_EQ(Button().GetState(), ButtonState::Ready);
    EXPECT_EQ(Used(), 0);
    EXPECT_TRUE(shines());
    Swipe(*Button().node, 100);
    ASSERT_TRUE(Until([] { return Button().GetState() == ButtonState::CoolDown; }));
    EXPECT_FALSE(shines()) << "though the gauge still covers the cost";
}

TEST_F(Attacks, AWoundedPairBlinksWhileAnAttackIsChosen) {
    BeginReady();
    Pair().SetCurrentHp(100);
    MessageDispatcher::SendMessage(Pair().charaFront, &Controller(), TelegramType::GameControllerSkillReady);
    const auto& figure = *Pair().charaFront->CharaSpriteRenderRoot->GetInChildren<PuppetRenderer>();
    int red = 0;
    for (int frame = 0; frame < 120; ++frame) {
        Frame();
        // A comparison adds 1 for each tinted frame. About 36 of 120 are expected, so the figure
        // is tinted for three tenths of the time; a steady tint would give 120 and none at all 0.
        red += figure.color != engine::Color();
    }
    EXPECT_NEAR(red, 36, 3);
}

TEST_F(Attacks, AKnobThatIsSealedUnderTheFingerGoesBack) {
    BeginReady();
    const auto at = [](float y) { return engine::LocalToScreen(*Button().node, {0, y}); };
    engine::Input::Press(at(0));
    // The finger goes up in two moves and stays down, so the knob is at 120, well past the limit,
    // when the ailment arrives.
    engine::Input::Move(at(60));
    engine::Input::Move(at(120));
    Frame();
    ASSERT_NEAR(KnobHeight(), 120, 0.1);
    Pair().StatusMgr->AddBuffPart(Ailment(AilmentType::FORBID_ACTIVE_SKILL).Made());
    // Without the seal this release would fire. The knob has to return to 0 although the drag
    // ended in a valid place.
    engine::Input::Release(at(120));
    Wait(2);
    EXPECT_EQ(Used(), 0);
    EXPECT_EQ(KnobHeight(), 0);
    EXPECT_TRUE(Button().disable->IsActive());
    EXPECT_FALSE(Button().arrows->IsEnabled());
    EXPECT_FALSE(Button().halo->IsEnabled());
}

TEST_F(Attacks, APairBeyondTheSlotsGetsNoButton) {
    ExpectErrors("sa button pos count is over. [index=4/count=4]");
    Begin();
    // The four slots have the indexes 0 to 3, so 4 is the first one without a place. Setup reports
    // the error, and a later OnReady for the same index must cope with the absent button.
    Ui().SAButtonCtr().Setup(4, {}, 100010, AttributeType::RED, 20, 5);
    Ui().SAButtonCtr().OnReady(4);
    EXPECT_EQ(Ui().saButtonCtr->Find(4), nullptr);
}

TEST_F(Attacks, TheGaugeShowsWholePiecesAndTheOneThatFills) {
    Begin();
    // Writes the gauge as text: # for a full piece, a digit for the tenths of the one that is
    // filling. 25 points give two full pieces and a half one, so ##5.
    const auto shown = [] {
        std::string pieces;
        for (const auto& slot : Ui().saGauge->piecePositions)
            for (const auto* piece : slot->GetAllInChildren<SAGaugePieceManager>())
                pieces += piece->chargingFill->node->IsActive()
                              ? std::to_string(std::lround(piece->chargingFill->fill * 10))
                              : "#";
        return pieces;
    };
    // The steps rise, fall and leave the range on both sides: 140 stops at ten full pieces and -5
    // leaves none. They share one battle, so pieces from the step before have to go.
    const std::pair<float, const char*> steps[] = {
        {25, "##5"}, {32, "###2"}, {12, "#2"}, {140, "##########"}, {-5, ""}};
    for (const auto& [points, pieces] : steps) {
        Ui().UpdateSAGauge(points, 100);
        // The pieces need about a second to settle after a change.
        Wait(1.1);
        EXPECT_EQ(shown(), pieces) << points;
    }
    Ui().UpdateSAGauge(100, 100);
    EXPECT_EQ(Ui().GetCurrentSAPosition(), Ui().saGauge->piecePositions.back()->WorldPosition().XY());
}

TEST_F(Attacks, ALongCommentRunsThroughOnce) {
    Begin();
    const auto place = [] { return Ui().saInfo->SAComment->node->At().x; };
    Ui().SetSAInfo(2, "いやし", 3, "みじかい");
    EXPECT_EQ(Ui().saInfo->icon->sprite, Ui().saInfo->healingSprite);
    // The condition is one that must not come true: a short comment stays at 0 for the whole 4
    // seconds.
    EXPECT_FALSE(Until([&] { return place() != 0; }, 4));

    Ui().SetSAInfo(1, "わざ", 1, std::string(60, 'W'));
    Wait(3);
    // The long comment first slides out to the left, then shows up on the right with a positive
    // place, and comes to rest at 0. The last check makes sure that it does not set off again.
    EXPECT_NEAR(place(), -100, 10);
    EXPECT_TRUE(Until([&] { return place() > 0; }));
    EXPECT_TRUE(Until([&] { return place() == 0; }));
    EXPECT_FALSE(Until([&] { return place() != 0; }, 5));
}
