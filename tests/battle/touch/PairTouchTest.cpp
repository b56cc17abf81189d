/*
 * Plays a battle by finger: presses, moves and releases go in as input events, and the tests read
 * back which pair was taken, which cell or enemy it was sent to and which attack was readied.
 * Field opens the battle and offers the gestures; points are given in world coordinates and become
 * screen points through the main camera. An order can be read from the target fields as soon as
 * the finger lets go, but a pair changes its place only while the arena runs on, so the tests wait
 * before they look at it.
 */
#include <gtest/gtest.h>

#include "battle/field/FieldManager.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/touch/MoveTargetMagicCircle.h"
#include "engine/controls/Swipe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layout.h"
#include "tests/battle/Arena.h"

using namespace Battle;
using engine::Input;
using engine::Vec2;

namespace {

// Two pairs, on the cells (8, 1) and (8, 2).
struct Field {
    using Cell = std::pair<int, int>;

    // Body() grips at half this height, and the difference counts: from the face a level drag
    // keeps the pair in its line, while from the body the finger means the cell under it.
    static constexpr Vec2 Face{0, 1.4f};  // from the feet

    Field() {
        arena.AddCard(100020);
        arena.Begin();
        arena.Wait(1);
    }

    static Vec2 Middle(Cell cell) { return BattleGridManager::GetPosition(cell.first, cell.second); }
    static Vec2 Body(int pairId) { return Arena::Pair(pairId).Position() + Vec2{0, 0.7f}; }
    static Cell Place(int pairId) {
        return {Arena::Pair(pairId).currentGameX, Arena::Pair(pairId).currentGameY};
    }

    void Finger(void (*event)(Vec2), Vec2 point) {
        event(engine::Camera::Main()->WorldToScreen(point));
        arena.Wait(0.05);
    }
    // As it does, it slips.
    void Tap(Vec2 point) {
        Finger(Input::Press, point);
        // The finger comes up about 0.18 units from where it went down, with no Move between, and
        // this still has to count as a tap.
        Finger(Input::Release, point + Vec2{0.15f, 0.1f});
    }
    // Both ends become screen points once, at the start. Each turn first reports the finger for
    // one frame and then runs a frame of the same length, so finger and battle keep the same time
    // at whatever frame rate. Unlike Finger(), it adds no pause at the end.
    void Drag(Vec2 from, Vec2 to, double seconds = 0.2, double every = engine::Swipe::usual,
              double frame = Arena::FrameTime) {
        const engine::Camera& camera = *engine::Camera::Main();
        engine::Swipe swipe(camera.WorldToScreen(from), camera.WorldToScreen(to), seconds, every);
        while (swipe.Report(frame))
            engine::World::Current().Frame(frame);
    }
    void Drag(int pairId, Cell to) { Drag(Body(pairId), Middle(to)); }
    static void Afflict(int pairId, AilmentType ailment) {
        const auto part = engine::MakeShared<SkillPartInfo>();
        part->buffType = BuffType::AilmentBuff;
        part->buffAilmentType = part->ailment.emplace().type = ailment;
        part->effectTime = 60;
        Arena::Pair(pairId).StatusMgr->AddBuffPart(part);
    }
    static std::vector<int> ShiningLines() {
        std::vector<int> lines;
        const auto& all = FieldManager::Instance()->LineObjects;
        for (int line = 0; line < std::ssize(all); ++line)
            if (all[line]->LineMarks->IsActive())
                lines.push_back(line);
        return lines;
    }
    // Who uses a special attack when the button is pressed; -1 for nobody.
    int Readied() {
        // This is no mere look: it adds points and really presses the button. An answer other than
        // -1 means that an attack has been used and counted in the log, so it belongs at the end
        // of a test.
        BattleUtil::AddSkillPoint(nullptr, 100);
        arena.Controller().SkillUse();
        for (int pairId : {0, 1})
            if (BattlePrepareController::battleLog().pairLog[pairId].skillCount > 0)
                return pairId;
        return -1;
    }

    Arena arena;
};
struct PairTouch : testing::Test, Field {};

}  // namespace

TEST(QuickDrag, SendsThePairWhereTheFingerLetsGo) {
    constexpr float Column = BattleGridManager::LineW;
    const Vec2 feet = Field::Middle({8, 1}), face = feet + Field::Face;
    const struct {
        const char* gesture;
        Vec2 from, to;
        Field::Cell goal;
    } drags[] = {
        {"far and down", feet + Vec2{0, 0.7f}, Field::Middle({4, 0}), {4, 0}},
        {"by the face, straight ahead", face, face + Vec2{-3 * Column, 0.2f}, {5, 1}},
        {"beyond the first column", face, face + Vec2{-6 * Column, 0}, {4, 1}},
        {"beyond the last one", face, face + Vec2{3 * Column, 0}, {9, 1}},
        {"below the road", feet, Field::Middle({5, 0}) - Vec2{0, 2}, {5, 0}},
        {"from face to face", face, Field::Middle({8, 2}) + Field::Face, {8, 2}},
    };
    // A drag of 0.1 s lasts about six frames at 60 a second and only three at 30, and both have to
    // end on the same cell.
    for (const auto& [frame, every] :
         {std::pair{1.0 / 60, engine::Swipe::usual}, {1.0 / 30, engine::Swipe::fastMouse}})
        for (const auto& [gesture, from, to, goal] : drags) {
            // A new battle each time, so that no earlier order or walk affects the next drag.
            Field field;
            field.Drag(from, to, 0.1, every, frame);
            const PlayerPair& pair = Arena::Pair(0);
            EXPECT_EQ(Field::Cell(pair.targetGameX, pair.targetGameY), goal) << gesture << " " << frame;
        }
}

TEST_F(PairTouch, AFingerMeansTheCellUnderItUnlessItKeepsItsHeightAndNothingChangesWhileItRests) {
    const PlayerPair& pair = arena.Pair(0);
    const Vec2 end = Middle({6, 2});
    const std::tuple<float, Vec2, int> drags[] = {
        {0.7f, end, 2}, {1.1f, end, 2}, {1.4f, end, 1}, {1.4f, end + Vec2{0, 0.3f}, 2}, {1.8f, end, 2}};
    for (const auto& [grip, goal, line] : drags) {
        Finger(Input::Press, pair.Position() + Vec2{0, grip});
        Finger(Input::Move, goal);
        EXPECT_EQ(Cell(pair.touchTargetGameX, pair.touchTargetGameY), Cell(6, line)) << grip;
        arena.Wait(1);
        EXPECT_EQ(Cell(pair.touchTargetGameX, pair.touchTargetGameY), Cell(6, line)) << grip;
        Finger(Input::Release, goal);
        EXPECT_EQ(Cell(pair.targetGameX, pair.targetGameY), Cell(6, line)) << grip;
        arena.Wait(2);
        Drag(0, {8, 1});
        arena.Wait(2);
    }
}

// The pair is already under way to (4, 1). The start is taken once, so coming back means the spot
// where the finger went down, wherever the pair is by then.
TEST_F(PairTouch, AFingerThatComesBackMarksNothingAndTheOrderStays) {
    Drag(0, {4, 1});
    const Vec2 start = Body(0);
    Finger(Input::Press, start);
    for (const auto& goal : {Cell{6, 0}, {8, 2}}) {
        Finger(Input::Move, Middle(goal));
        EXPECT_FALSE(ShiningLines().empty());
        Finger(Input::Move, start + Vec2{0.1f, 0.1f});
        EXPECT_EQ(arena.Pair(0).touchTargetGameX, -1);
        EXPECT_TRUE(ShiningLines().empty());
    }
    Finger(Input::Release, start + Vec2{0.1f, 0.1f});
    EXPECT_EQ(arena.Pair(0).targetGameX, 4);
    EXPECT_FALSE(arena.Pair(1).IsMove());
}

// The faces are 1.4 above the feet. A touch at 2 above the feet of pair 0 is 0.6 over its face and
// still belongs to it; one at 0.9 above those of pair 1 is 0.5 under that face and belongs to pair
// 1.
TEST_F(PairTouch, AFingerTakesTheFigureWhoseFaceIsNearest) {
    const std::tuple<int, float> touches[] = {{0, 0.3f}, {0, 2}, {1, 0.9f}, {1, 2.3f}};
    for (const auto& [pairId, height] : touches) {
        const Vec2 point = arena.Pair(pairId).Position() + Vec2{0, height};
        Finger(Input::Press, point);
        EXPECT_TRUE(arena.Pair(pairId).isTouching) << pairId << " " << height;
        Finger(Input::Release, point);
    }
}

// Pair 0 at (8, 1) stands in front of the cell (8, 2). Dropped on the middle of that cell while it
// is free, pair 1 just goes there; dropped on the face of pair 0, it takes that pair's place, and
// pair 0 has to move.
TEST_F(PairTouch, BehindAPairTheMiddleOfAFreeCellStaysWithinReach) {
    Drag(1, {6, 2});
    arena.Wait(3);
    Drag(1, {8, 2});
    EXPECT_EQ(arena.Pair(1).targetGameY, 2);
    EXPECT_FALSE(arena.Pair(0).IsMove());
    Drag(Body(1), arena.Pair(0).Position() + Face);
    EXPECT_EQ(arena.Pair(1).targetGameY, 1);
    EXPECT_TRUE(arena.Pair(0).IsMove());
}

TEST_F(PairTouch, ADraggedPairWalksToAFreeCellOrChangesPlaces) {
    Drag(0, {6, 0});
    EXPECT_EQ(Cell(arena.Pair(0).oldGameX, arena.Pair(0).oldGameY), Cell(8, 1));
    arena.Wait(3);
    EXPECT_EQ(Place(0), Cell(6, 0));

    Drag(0, {8, 2});
    arena.Wait(3);
    EXPECT_EQ(Place(0), Cell(8, 2));
    EXPECT_EQ(Place(1), Cell(6, 0));
    EXPECT_EQ(Readied(), -1);
}

TEST_F(PairTouch, TheSeamBetweenTwoLinesBelongsToTheNearerOneWhichShinesMeanwhile) {
    const Vec2 seam = Middle({6, 0}) + Vec2{0, BattleGridManager::LineH / 2 - 0.03f};
    Finger(Input::Press, Body(0));
    Finger(Input::Move, seam);
    EXPECT_EQ(ShiningLines(), std::vector{0});
    Finger(Input::Release, seam);
    EXPECT_EQ(ShiningLines(), std::vector<int>());
    arena.Wait(3);
    EXPECT_EQ(Place(0), Cell(6, 0));
}

TEST_F(PairTouch, APairOfTheUpperLineThatIsDraggedByItsHeadWalksAlongIt) {
    Drag(0, {8, 2});
    arena.Wait(3);
    const Vec2 head = arena.Pair(0).Position() + Vec2{0, 1.6f};
    const Vec2 ahead = head - Vec2{2 * BattleGridManager::LineW, 0};
    Finger(Input::Press, head);
    Finger(Input::Move, ahead);
    Finger(Input::Release, ahead);
    arena.Wait(3);
    EXPECT_EQ(Place(0), Cell(6, 2));
}

TEST_F(PairTouch, APairDraggedOntoAnEnemyGoesForItAndItsCircleFollows) {
    auto record = Stray();
    record.move_speed = 0.2f;
    record.hp = 100000;
    record.size_type = 0;
    const Enemy& enemy = arena.Spawn(record, 5, 0);
    arena.Wait(0.2);
    PlayerPair& pair = arena.Pair(0);
    auto& circle = *engine::Instantiate(engine::LoadTemplate("Prefabs/Battle/BattleMain/MoveTarget"))
                        .Get<MoveTargetMagicCircle>();
    circle.Init(pair, AttributeType::BLUE);

    // The column is asked for, not assumed, since the enemy may have passed from the one where it
    // was spawned to the next.
    const Cell cell{BattleGridManager::Instance()->GetEnemyPositionSet(enemy.EnemyID())->PosX, 0};
    Finger(Input::Press, Body(0));
    Finger(Input::Move, Middle(cell));
    EXPECT_NEAR(circle.node->WorldPosition().x, enemy.Position().x, 0.01);
    Finger(Input::Release, Middle(cell));
    EXPECT_TRUE(pair.isTargetEnemy);
    EXPECT_EQ(pair.targetEnemyId, enemy.EnemyID());
    EXPECT_NEAR(circle.node->WorldPosition().x, enemy.Position().x, 0.01);
    EXPECT_EQ(circle.line->color, circle.blue);
    EXPECT_TRUE(arena.Until([&] { return enemy.currentHp < record.hp; }, 6));
}

TEST_F(PairTouch, AnEnemyIsHeldUpByWhoWasSentAtItFromAnotherLine) {
    auto record = Stray();
    record.hp = 100000;
    PlayerPair& pair = arena.Pair(1);
    pair.charaFront->baseStatus.footing = 1e9f;
    const Enemy& enemy = arena.Spawn(record, 4, 0);
    ASSERT_TRUE(arena.Until([&] { return enemy.currentGameX == 5; }));
    Drag(1, {5, 0});
    arena.Wait(4);
    // The first round looks at the fight as it is, the second after the tap that ends the first.
    // In both, the enemy must not move at all in four seconds while the pair loses hp, which shows
    // that the enemy is busy with it and not just standing.
    for (const char* moment : {"in the fight", "after a tap"}) {
        const float x = enemy.Position().x;
        const int hp = pair.CurrentHp();
        arena.Wait(4);
        EXPECT_EQ(enemy.Position().x, x) << moment;
        EXPECT_LT(pair.CurrentHp(), hp) << moment;
        Tap(Body(1));
    }
}

TEST_F(PairTouch, APairDraggedOntoStraysThatRestBeforeTheTreeFellsThem) {
    Drag(1, {8, 0});
    arena.Wait(1.5);
    auto record = Stray();
    record.move_speed = 4.8f;
    for (int stray = 0; stray < 2; ++stray) {
        arena.Spawn(record, 9, 2);
        arena.Wait(1);
    }
    const auto& strays = BattleGridManager::Instance()->GetPositionSet(10, 2)->ExistEnemyId;
    ASSERT_EQ(strays.size(), 2);
    // Column 10 is one beyond the last that a plain drag reaches, so this order depends on the
    // strays that rest there.
    Drag(0, {10, 2});
    EXPECT_TRUE(arena.Until([&] { return arena.Pair(0).Fsm.IsIn<PlayerPairAttackState>(); }, 3));
    EXPECT_TRUE(arena.Until([&] { return strays.empty(); }, 7));
    EXPECT_EQ(arena.State().KikiHp, 10);
}

// The stray stands between the pair and its goal, (4, 1). Taps come before the fight and during
// it, on the pair and beside it, and afterwards the pair still has to walk on to its goal.
TEST_F(PairTouch, NoTouchMakesAPairForgetWhereItWasSent) {
    auto record = Stray();
    record.move_speed = 0.01f;
    record.hp = 600;
    const engine::Ref<Enemy> stray = &arena.Spawn(record, 6, 1);
    Drag(0, {4, 1});
    Tap(Middle({8, 0}));
    Tap(Body(0));
    ASSERT_TRUE(arena.Until([&] { return arena.Pair(0).Fsm.IsIn<PlayerPairAttackState>(); }, 3));
    Tap(Body(1));
    Tap(Body(0));
    EXPECT_TRUE(arena.Until([&] { return Place(0) == Cell(4, 1); }, 20));
    EXPECT_FALSE(stray);
}

// Unlike an order to a cell, which outlasts a tap, an order to go for an enemy ends with one.
// Columns 10 and 5 lie on either side of the pair's column 8, so it is called back from both
// directions.
TEST_F(PairTouch, ATapCallsAPairBackFromItsEnemy) {
    auto record = Stray();
    record.hp = 100000;
    record.move_speed = 0.01f;
    for (const int column : {10, 5}) {
        const Enemy& enemy = arena.Spawn(record, column - 1, 0);  // on its way there
        arena.Wait(0.2);
        Drag(0, {column, 0});
        EXPECT_TRUE(arena.Pair(0).isTargetEnemy);
        Tap(Body(0));
        const auto stands = [&] { return BattleGridManager::Instance()->CheckPairStay(0); };
        EXPECT_TRUE(arena.Until(stands, 3));
        EXPECT_FALSE(arena.Pair(0).IsMove());
        EXPECT_EQ(enemy.currentHp, record.hp);
    }
}

TEST_F(PairTouch, WhoeverIsDroppedOntoAFigureGoesForItWhereverItWalks) {
    auto record = Stray();
    record.hp = 100000;
    record.move_speed = 1;
    record.hit_effect_height = 0.7f;
    const Enemy& stray = arena.Spawn(record, 3, 0);
    for (const float height : {0.1f, 0.7f, 1.5f, 2.2f}) {
        // The stray walks on between the rounds, so each height is tried at another spot on its
        // way. The point is taken only after the wait, where the figure is now.
        arena.Wait(1.2);
        const Vec2 point = stray.Position() + Vec2{0, height};
        Finger(Input::Press, Body(0));
        Finger(Input::Move, point);
        Finger(Input::Release, point);
        EXPECT_TRUE(arena.Pair(0).isTargetEnemy) << height;
        EXPECT_EQ(arena.Pair(0).targetEnemyId, stray.EnemyID()) << height;
    }
    // The cell behind the figure is within reach beside it.
    const Vec2 behind{stray.Position().x - 1.1f, Middle({5, 1}).y};
    Finger(Input::Press, Body(0));
    Finger(Input::Move, behind);
    Finger(Input::Release, behind);
    EXPECT_FALSE(arena.Pair(0).isTargetEnemy);
    EXPECT_EQ(arena.Pair(0).targetGameY, 1);
}

// Its figure stands on the lower of its lines.
TEST_F(PairTouch, WhoeverIsDroppedOntoTheFeetOfATallEnemyGoesForIt) {
    auto record = Stray();
    record.size_type = static_cast<int>(EnemySizeType::MEDIUM);
    record.hit_effect_height = 1.1f;
    record.move_speed = 0;
    const Enemy& tall = arena.Spawn(record, 6, 2);
    arena.Wait(0.2);
    Drag(0, {6, 1});
    EXPECT_TRUE(arena.Pair(0).isTargetEnemy);
    EXPECT_EQ(arena.Pair(0).targetEnemyId, tall.EnemyID());
}

TEST_F(PairTouch, APairAtTheFeetOfATallEnemyCanBeRelieved) {
    Drag(1, {6, 0});
    arena.Wait(3);
    auto record = Stray();
    record.size_type = static_cast<int>(EnemySizeType::MEDIUM);
    record.hit_effect_height = 1.1f;
    record.move_speed = 0;
    arena.Spawn(record, 8, 2);
    arena.Wait(0.2);
    // The cell holds both a pair and the feet of an enemy, and the pair comes first: pair 1
    // changes places with it, and pair 0 is sent to column 6.
    Drag(1, {8, 1});
    EXPECT_FALSE(arena.Pair(1).isTargetEnemy);
    EXPECT_EQ(arena.Pair(1).targetGameX, 8);
    EXPECT_EQ(arena.Pair(0).targetGameX, 6);
}

TEST_F(PairTouch, TheFallenTakeNoOrdersAndGiveNobodyTheirPlace) {
    arena.Pair(0).SetCurrentHp(0);
    arena.Wait(0.1);
    Drag(0, {8, 2});
    arena.Wait(0.5);
    EXPECT_EQ(Place(1), Cell(8, 2));
    Drag(1, {8, 1});
    EXPECT_FALSE(arena.Pair(1).IsMove());
}

TEST_F(PairTouch, WhoeverChangesPlacesWithAReturningPairGetsTheCellThatItHasBooked) {
    arena.Pair(0).SetCurrentHp(0);
    // The fallen pair first has to vanish and then to come back; asking only for its presence
    // would succeed at once, before it is gone.
    ASSERT_TRUE(arena.Until([] { return !PlayerManager::Instance()->FindPair(0); }, 5));
    ASSERT_TRUE(arena.Until([] { return PlayerManager::Instance()->FindPair(0); }, 25));
    arena.Wait(0.5);
    ASSERT_GT(arena.Pair(0).Position().x, Middle({10, 1}).x);
    Drag(0, {8, 2});
    arena.Wait(6);
    EXPECT_EQ(Place(0), Cell(8, 2));
    // Pair 1 gets the cell booked by the returning pair, and not the spot outside the field where
    // that pair was when the order came.
    EXPECT_EQ(Place(1), Cell(9, 1));
    EXPECT_TRUE(BattleGridManager::Instance()->CheckPairStay(1));
}

TEST_F(PairTouch, NobodyChangesPlacesOutOfTheField) {
    // Takes the cell that a returning pair 0 would book, as in the test above.
    Drag(1, {9, 1});
    arena.Pair(0).SetCurrentHp(0);
    ASSERT_TRUE(arena.Until([] { return !PlayerManager::Instance()->FindPair(0); }, 5));
    ASSERT_TRUE(arena.Until([] { return PlayerManager::Instance()->FindPair(0); }, 25));
    arena.Wait(0.5);
    // Its own cell is taken, and then it has been sent elsewhere.
    for (const auto& goal : {Cell{9, 1}, {6, 0}}) {
        Drag(0, goal);
        arena.Wait(0.1);
        Drag(0, {arena.Pair(1).targetGameX, arena.Pair(1).targetGameY});
    }
    arena.Wait(8);
    for (const int pairId : {0, 1})
        EXPECT_TRUE(BattleGridManager::Instance()->CheckPairStay(pairId)) << pairId;
}

TEST_F(PairTouch, APairThatIsPutBackWhileItFightsMeetsTheNextStray) {
    PlayerPair& pair = arena.Pair(0);
    pair.SetCurrentHp(30000);
    pair.charaFront->baseStatus.footing = 1000;
    auto record = Stray();
    record.hp = 500;
    record.footing_point = 1000;
    record.move_speed = 1.5f;
    const Enemy& first = arena.Spawn(record, 4, 0);
    arena.Wait(1.3);
    const engine::Ref<Enemy> next = &arena.Spawn(record, 3, 0);
    Drag(0, {first.currentGameX, 0});
    ASSERT_TRUE(arena.Until([&] { return pair.Fsm.IsIn<PlayerPairAttackState>(); }, 5));
    arena.Wait(0.7);
    Drag(0, Place(0));
    EXPECT_TRUE(arena.Until([&] { return !next; }, 20));
}

TEST_F(PairTouch, AVictoryEndsDragsAndOrders) {
    Drag(1, {4, 0});
    Finger(Input::Press, Body(0));
    Finger(Input::Move, Middle({6, 2}));
    // At this moment pair 1 is carrying out an order and pair 0 is still held by the finger, so
    // both have to be ended.
    MessageDispatcher::SendMessage(nullptr, &arena.Controller(), TelegramType::GameControllerSetWaveClear);
    arena.Wait(0.2);
    EXPECT_FALSE(engine::FindNode("/DragChara(Clone)"));
    EXPECT_FALSE(arena.Pair(1).IsMove());
    Finger(Input::Release, Middle({6, 2}));
    EXPECT_FALSE(arena.Pair(0).IsMove());
}

TEST_F(PairTouch, ATapReadiesThePairsSpecialAttackAndOneElsewhereTakesItBack) {
    Tap(Body(1));
    Tap(Middle({4, 0}));
    EXPECT_EQ(Readied(), -1);
    Tap(Body(1));
    EXPECT_FALSE(arena.Pair(1).IsMove());
    EXPECT_EQ(Readied(), 1);
}

TEST_F(PairTouch, ATapOnItsButtonReadiesItToo) {
    Tap(arena.Hud().saButtons.GetButtonPosition(1));
    EXPECT_EQ(Readied(), 1);
}

TEST_F(PairTouch, AButtonThatLiesOverAPairKeepsItsTouches) {
    const auto original = engine::Layout::ReadTemplate(
        R"(<template><node name="Over"><Canvas/><node name="Button" fill="0"><Image/><Button/></node></node></template>)",
        "over.xml");
    engine::Node& over = engine::Instantiate(*original);
    arena.Wait(0.1);
    Drag(0, {6, 0});
    EXPECT_FALSE(arena.Pair(0).IsMove());
    engine::Destroy(&over);
    Drag(0, {6, 0});
    EXPECT_TRUE(arena.Pair(0).IsMove());
}

TEST_F(PairTouch, AnAngryPairOnlyReadiesItsAttackAndABoundOneIsNotTaken) {
    Afflict(1, AilmentType::FORBID_MOVE);
    Afflict(0, AilmentType::ANGER);
    Drag(1, {6, 2});
    // A bound pair gets no target and is not readied either. This is asked before the angry one is
    // touched, since the button would find pair 0 from then on.
    EXPECT_FALSE(arena.Pair(1).HasTargetCell());
    EXPECT_EQ(Readied(), -1);
    Finger(Input::Press, Body(0));
    Finger(Input::Move, Middle({6, 0}));
    EXPECT_TRUE(ShiningLines().empty());
    Finger(Input::Release, Middle({6, 0}));
    EXPECT_EQ(arena.Pair(0).targetGameY, 1);  // it presses forward in its own line
    EXPECT_EQ(Readied(), 0);
}

TEST_F(PairTouch, NobodyIsSentWhileTheClockStandsOrOnAuto) {
    {
        // Holds the clock only to the end of this block, so that the later drag is refused because
        // of auto alone.
        const ClockStop stop = GameTime::Stop();
        Drag(0, {6, 1});
    }
    EXPECT_FALSE(arena.Pair(0).IsMove());
    UserManager::Cache().AutoBattle = true;
    Drag(0, {6, 1});
    EXPECT_FALSE(arena.Pair(0).IsMove());
}

TEST_F(PairTouch, OnAutoAHeldPairShowsTheCellsAndThenReadiesItsAttack) {
    UserManager::Cache().AutoBattle = true;
    const auto& cell = BattleGridManager::Instance()->GetPositionSet(8, 1)->PosObj;
    Finger(Input::Press, Body(1));
    EXPECT_TRUE(cell->Get<engine::SpriteRenderer>()->sprite);
    Finger(Input::Release, Body(1));
    EXPECT_FALSE(cell->Get<engine::SpriteRenderer>()->sprite);
    EXPECT_EQ(Readied(), 1);
}

TEST_F(PairTouch, APairThatFallsUnderTheFingerIsLetGo) {
    Finger(Input::Press, Body(1));
    Finger(Input::Move, Middle({6, 2}));
    EXPECT_TRUE(engine::FindNode("/DragChara(Clone)"));
    const engine::Ref<PlayerPair> fallen = &arena.Pair(1);
    fallen->SetCurrentHp(0);
    ASSERT_TRUE(arena.Until([&] { return !fallen; }));
    Finger(Input::Release, Middle({6, 2}));
    EXPECT_FALSE(engine::FindNode("/DragChara(Clone)"));

    // The lost touch must not block the next one: another pair can be dragged at once.
    Drag(0, {6, 2});
    EXPECT_EQ(arena.Pair(0).targetGameX, 6);
}
