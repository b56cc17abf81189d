/*
 * Checks the grid as geometry and as a record of who holds which cell. The geometry test needs no
 * battle; the others write to the grid that Field has set up, with a pair in column 9 of each
 * line. A claim on a cell answers with a code such as Entered or Taken, or with the id of an
 * opponent in the way.
 */
#include "tests/battle/field/Field.h"

using namespace Battle;
using testing::IsEmpty;

TEST(GridGeometry, CellsLeanToTheRightAndPointsFindThem) {
    const std::tuple<int, int, float, float> centres[] = {
        {0, 0, -15.37f, -1.34f}, {8, 1, 4.21f, 0.10f}, {9, 2, 6.99f, 1.54f}, {20, 5, 14.19f, 1.54f}};
    for (const auto& [column, line, x, y] : centres)
        EXPECT_LT((BattleGridManager::GetPosition(column, line) - engine::Vec2{x, y}).Length(), 1e-4f)
            << column;

    using GridPos = BattleGridManager::GridPos;
    // The nearest centre does not decide: 3.1 is 1.29 from column 7 at 1.81 and only 1.11 from
    // column 8 at 4.21, yet it belongs to column 7. Points off the grid give a default GridPos.
    const std::pair<engine::Vec2, GridPos> points[] = {{{4.21f, 0.1f}, {8, 1}},
                                                       {{3.1f, 0.1f}, {7, 1}},
                                                       {{0, -2.1f}, {}},
                                                       {{0, 2.3f}, {}},
                                                       {{-16.5f, 2}, {}}};
    for (const auto& [point, cell] : points)
        EXPECT_EQ(BattleGridManager::GetPoint(point), cell) << point.x << " " << point.y;
}

TEST_F(Field, ACellHoldsOnePairOrThreeEnemies) {
    for (const int id : {101, 102, 103, 101})
        EXPECT_EQ(Cells().SetPositionSetEnemyExist(id, 5, 1), Grid::Entered);
    Cells().SetPositionSetEnemyExist(104, 0, 1);
    EXPECT_EQ(Cells().SetPositionSetEnemyExist(104, 5, 1), Grid::Taken);
    EXPECT_EQ(Cells().SetPositionSetEnemyExist(104, 9, 2), 2);
    EXPECT_EQ(Cells().SetPositionSetEnemyExist(104, 13, 1), Grid::OffGrid);
    // The three refused claims have left 104 in its old cell.
    EXPECT_EQ(Cells().GetEnemyPositionSet(104)->PosX, 0);
    EXPECT_EQ(Cells().CheckGetEnemyStartPos(1), 0);
    EXPECT_EQ(Cells().CheckGetEnemyStartPos(2), 2);
    // The line asked for wins if it is empty, then the lowest empty one; -1 means that none is
    // left.
    for (const auto& [line, left] : {std::pair{0, 2}, {2, -1}}) {
        Cells().SetPositionSetEnemyExist(200 + line, 0, line);
        EXPECT_EQ(Cells().CheckGetEnemyStartPos(1), left);
    }

    EXPECT_EQ(Cells().SetPositionSetPairExist(0, 5, 1), 101);
    EXPECT_EQ(Cells().SetPositionSetPairExist(0, 9, 1), Grid::Taken);
    EXPECT_EQ(Cells().SetPositionSetPairExist(0, -1, -1), Grid::OffGrid);
    EXPECT_EQ(Cells().GetPairPositionSet(0), Cells().GetPositionSet(9, 0));

    // With 101 gone, 103 moves from index 2 to 1. Had the second entry of 101 taken a place of its
    // own, the cell would have been full before 103 could be counted this way.
    Cells().SetPositionSetEnemyExist(101, 6, 1);
    EXPECT_EQ(Cells().GetStackIndex(103, 5, 1), 1);
    EXPECT_EQ(Cells().GetStackIndex(101, 5, 1), -1);
}

TEST_F(Field, TheFirstToArriveTakesACellAndTheOthersAreSentBesideIt) {
    for (int id = 0; id < 3; ++id)
        ASSERT_TRUE(Cells().SetMoveTarget(id, 4, 1));
    EXPECT_FALSE(Cells().CheckPairStay(0));
    Cells().SetPositionSetPairExist(0, 4, 1);
    EXPECT_THAT(Cells().GetPositionSet(4, 1)->MoveTargetPairId, IsEmpty());
    // Of the two neighbours the lower one; column 3 is no place for pairs.
    for (const int id : {1, 2})
        EXPECT_EQ(std::pair(Arena::Pair(id).targetGameX, Arena::Pair(id).targetGameY), std::pair(4, 0));

    for (int cell = 0; cell < 18; ++cell)
        Cells().SetPositionSetEnemyExist(100 + cell, 4 + cell % 6, cell / 6);
    EXPECT_EQ(Cells().SerchePosition(4, 1), nullptr);
}

TEST_F(Field, RowsEndAtAGapOrTheEdge) {
    auto heavy = Stray();
    heavy.footing_point = 10;
    for (const int column : {2, 3, 4, 4, 6})
        Cells().SetPositionSetEnemyExist(Arena::Spawn(heavy, column, 0).EnemyID(), column, 0);
    EXPECT_EQ(Cells().GetLineExistCount(false, CHECK_LINE::LEFT, 4, 0), 2);
    EXPECT_EQ(Cells().GetLineExistCount(false, CHECK_LINE::RIGHT, 4, 0), 1);
    EXPECT_EQ(Cells().GetLineExistCount(false, CHECK_LINE::RIGHT, 2, 0), 0);
    EXPECT_EQ(Cells().GetLineExistCount(true, CHECK_LINE::UP, 9, 1), 2);
    // Four enemies of 10 each: both in column 4, then those in 3 and 2. The empty column 5 cuts
    // off the one in 6.
    EXPECT_FLOAT_EQ(Cells().GetLineExistFooting(false, CHECK_LINE::LEFT, 4, 0), 40);
}

TEST_F(Field, TellsTheEmptyLineAndThatOfTheWeakest) {
    EXPECT_EQ(Cells().GetEnptyPairLine(), -1);
    Stand(1, 8, 2).SetCurrentHp(0);
    EXPECT_EQ(Cells().GetEnptyPairLine(), 1);
    // Pair 1 has 0 HP but has fallen and does not count. Once pairs 0 and 2 both have 5, the
    // higher line is chosen.
    Arena::Pair(0).SetCurrentHp(5);
    EXPECT_EQ(Cells().GetLowHpPairLine(), 0);
    Arena::Pair(2).SetCurrentHp(5);
    EXPECT_EQ(Cells().GetLowHpPairLine(), 2);

    Stand(0, 7, 2);
    EXPECT_EQ(Cells().GetEnptyPairLine(), 0);
    EXPECT_EQ(Cells().GetEnptyPairLine(1), 1);
}
