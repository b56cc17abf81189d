#pragma once

#include <optional>
#include <vector>

#include "battle/kernel/BattleEnums.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Battle {

class GridPosController;

// The field's cells and who stands on them: one pair, or up to three enemies. x is the column (enemies walk
// toward higher ones), y the line (0 is the lowest). Cells are searched line by line, which decides ties.
class BattleGridManager : public engine::Component {
public:
    using CHECK_LINE = Battle::CHECK_LINE;

    static constexpr int LineCount = 3, PointCount = 13;
    static constexpr int enemyGroupMax = 3;
    static constexpr float LineW = 2.4f, LineH = 1.44f;
    static constexpr float lineBufW = 0.38f;  // how far each line lies right of the one below

    // What stepping on a cell answers when it isn't the id of who is in the way.
    static constexpr int Entered = -1, Taken = -2, OffGrid = -3;

    struct GridPos {
        int X = -1, Y = -1;
        bool operator==(const GridPos&) const = default;
    };

    struct PositionSet {
        int ExistPairId = -1;
        std::vector<int> ExistEnemyId;      // in the order of arrival
        std::vector<int> MoveTargetPairId;  // pairs on their way here
        engine::Ref<engine::Node> PosObj;
        engine::Ref<GridPosController> PosCtr;
        int PosX = 0, PosY = 0;

        bool IsEnemy() const { return !ExistEnemyId.empty(); }
    };

    static const engine::Ref<BattleGridManager>& Instance();  // empty outside a battle
    void Init();                                              // builds the cells
    void Initialize();                                        // makes it the Instance

    // --- Geometry
    static engine::Vec2 GetPosition(int x, int y);  // the cell's centre; of the nearest one when off the grid
    static GridPos GetPoint(engine::Vec2 pos);      // (-1, -1) when off the grid
    static float GetWorldX(int x, int y) { return GetPosition(x, y).x; }
    // The cell that a node is, by its name "pos_LINE_COLUMN"; nothing for other nodes.
    static std::optional<GridPos> CellOf(const engine::Node& node);
    engine::Vec2 GetEnemyStartPos(int lineNo) const;
    float GetWorldY(int lineNo) const { return GetEnemyStartPos(lineNo).y; }
    // Where an enemy can enter: the line asked for (-1: any), else the lowest free one, else -1.
    int CheckGetEnemyStartPos(int line) const;

    // --- Cells; null when there is none
    PositionSet* GetPositionSet(int x, int y);
    PositionSet* GetPairPositionSet(int pairId);
    PositionSet* GetEnemyPositionSet(int enemyId);
    bool CheckPairStay(int pairId) { return GetPairPositionSet(pairId) != nullptr; }

    // --- Enemies
    // Entered (it has left its last cell), Taken (full), OffGrid, or the id of the pair that stands there.
    int SetPositionSetEnemyExist(int objId, int x, int y);
    void DeleteEnemyPos(int enemyId);
    bool CheckPositionEnemyExist(int x, int y) const;  // whether there is room for one more
    int GetEnemyCount(int x, int y) const;             // -1 left of or below the grid
    int GetStackIndex(int objId, int x, int y) const;  // 0 came first; -1 when it isn't there
    int GetEnemyPositionStackIndex(int index, int x, int y) const;

    // --- Pairs
    // Entered, Taken (by another pair), OffGrid, or the id of the first enemy that stands there. Other pairs
    // on their way here are sent to the nearest free cell.
    int SetPositionSetPairExist(int objId, int x, int y);
    void RemoveCheckPositionPos(int objId);  // frees its cell and keeps its reservation
    // Frees the pair's cell and reserves this one; false when a pair stands there or it is reserved already.
    bool SetMoveTarget(int objId, int x, int y);
    void DeletePairPos(int oid);  // frees cell and reservation
    // The nearest cell of the columns 4 to 9 on which nobody stands.
    PositionSet* SerchePosition(int x, int y);
    void ReSerche(int pairId, int x, int y);  // commands the pair there

    // --- Rows of pairs (isChara) or enemies without a gap, from a cell on
    int GetLineExistCount(bool isChara, CHECK_LINE checkLine, int startX, int startY) const;
    float GetLineExistFooting(bool isChara, CHECK_LINE checkLine, int startX, int startY) const;
    // A line without a pair, or -1: this one, if it has none, else the lowest.
    int GetEnptyPairLine(int preferred = 0) const;
    int GetLowHpPairLine() const;  // of the living pair with the least HP, or -1

    // --- Marks
    void GridTileColorChange();
    void LineColorClearAll();

    int EnemyStartPosX = 0;
    MEMBERS(BattleGridManager, Component, EnemyStartPosX)

private:
    const PositionSet* Find(int x, int y) const;
    std::optional<int> EnemyOn(int x, int y) const;  // the first; large ones also stand on the cells below
    std::vector<const PositionSet*> Row(bool isChara, CHECK_LINE direction, GridPos start, int firstColumn,
                                        int lastColumn) const;

    std::vector<PositionSet> positions;  // line by line
};

}  // namespace Battle
