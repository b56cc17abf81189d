/*
 * Keeps the battle's grid: where its cells lie, who stands in them and which pairs are on their
 * way to them. Init builds the cells and has to run before any lookup. A pair first names its
 * target with SetMoveTarget and takes the cell with SetPositionSetPairExist on arrival; others
 * heading there are then sent to another cell. Enemies enter through SetPositionSetEnemyExist and
 * may share a cell up to a limit. The searches, row counts and tile colours all read this one list
 * of cells.
 */
#include "battle/field/BattleGridManager.h"

#include <charconv>
#include <limits>

#include "app/text/Format.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/Columns.h"
#include "battle/field/GridPosController.h"
#include "battle/field/GridStep.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::LogDebug;
using engine::Vec2;

COMPONENT(BattleGridManager)

namespace {

using Grid = BattleGridManager;
using Cell = Grid::PositionSet;

engine::Global<engine::Ref<Grid>> instance;

// The lower left corner of a cell.
Vec2 Corner(int x, int y) {
    // The grid is slanted: each line up shifts its cells by lineBufW. The x offset counts from
    // column 3, so that cell (3, 0) has its corner at (-9.56, -2.06).
    return {-9.56f + (x - 3) * Grid::LineW + y * Grid::lineBufW, -2.06f + y * Grid::LineH};
}

// From the steps between the cells rather than from their places, so that rounding breaks no tie.
float Distance(const Cell& cell, int x, int y) {
    const int columns = cell.PosX - x, lines = cell.PosY - y;
    return Vec2{columns * Grid::LineW + lines * Grid::lineBufW, lines * Grid::LineH}.Length();
}

// Values off the grid are logged and moved to the nearest edge: with a count of 3, 5 becomes 2 and
// -1 becomes 0.
int OntoGrid(int value, int count, const char* axis) {
    if (value < 0 || value >= count)
        LogDebug(Format("{0} Pos: {1}={2}", value < 0 ? "No" : "Over", axis, value));
    return std::clamp(value, 0, count - 1);
}

// Without a direction it leaves the grid.
Grid::GridPos Next(Grid::GridPos from, CHECK_LINE direction) {
    const auto [dx, dy] = StepOf(direction);
    // The default GridPos ends the walk in Row after its first cell.
    return direction == CHECK_LINE::NONE ? Grid::GridPos() : Grid::GridPos{from.X + dx, from.Y + dy};
}

bool Holds(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

}  // namespace

const engine::Ref<Grid>& Grid::Instance() {
    return *instance;
}

void Grid::Initialize() {
    *instance = this;
}

void Grid::Init() {
    const engine::Node& original = engine::LoadTemplate("Prefabs/Battle/BattleMain/GridPos");
    // Line by line, with the columns inside: Find works out a cell's index from this order.
    for (int y = 0; y < LineCount; ++y) {
        for (int x = 0; x < PointCount; ++x) {
            engine::Node& cell = Instantiate(original, node);
            // CellOf reads line and column back from this name, so the two have to change
            // together.
            cell.name = Format("pos_{0}_{1}", y, x);
            cell.SetWorldPosition({GetPosition(x, y), -20});
            positions.push_back(
                {.PosObj = &cell, .PosCtr = cell.Get<GridPosController>(), .PosX = x, .PosY = y});
        }
    }
}

// --- Geometry

Vec2 Grid::GetPosition(int x, int y) {
    y = OntoGrid(y, LineCount, "y");
    x = OntoGrid(x, PointCount, "x");
    // The middle between the lower left and the upper right corner. The latter belongs to the next
    // line, so half of the slant is already in it.
    return (Corner(x, y) + Corner(x + 1, y + 1)) / 2;
}

Grid::GridPos Grid::GetPoint(Vec2 pos) {
    for (int y = 0; y < LineCount; ++y) {
        for (int x = 0; x < PointCount; ++x) {
            // The box is upright although the grid is slanted. Where boxes of neighbouring columns
            // overlap, the lower column wins, as it is tried first. The upper edges are left out,
            // so a point on the border between two lines belongs to the upper one.
            const Vec2 low = Corner(x, y), high = Corner(x + 1, y + 1);
            if (pos.x >= low.x && pos.x < high.x && pos.y >= low.y && pos.y < high.y)
                return {x, y};
        }
    }
    return {};
}

std::optional<Grid::GridPos> Grid::CellOf(const engine::Node& node) {
    constexpr std::string_view prefix = "pos_";
    if (!node.name.starts_with(prefix))
        return std::nullopt;
    GridPos cell;
    const char* const end = node.name.data() + node.name.size();
    const auto line = std::from_chars(node.name.data() + prefix.size(), end, cell.Y);
    if (line.ec != std::errc() || line.ptr == end ||
        std::from_chars(line.ptr + 1, end, cell.X).ec != std::errc())
        return std::nullopt;
    return cell;
}

Vec2 Grid::GetEnemyStartPos(int lineNo) const {
    if (lineNo < 0) {
        LogDebug(Format("GetEnemyStartPos: Error={0}", lineNo));
        return {};
    }
    // A line too high is moved to the last one, whereas a negative one gave up above.
    if (lineNo >= LineCount) {
        LogDebug(Format("Over Line:{0}", lineNo));
        lineNo = LineCount - 1;
    }
    if (!Find(EnemyStartPosX, lineNo)) {
        engine::LogError(Format("no such cell/lineNo:{0} EnemyStartPosX:{1}", lineNo, EnemyStartPosX));
        return {};
    }
    return GetPosition(EnemyStartPosX, lineNo);
}

int Grid::CheckGetEnemyStartPos(int line) const {
    // Free means without any enemy, though a cell could hold several. The wanted line goes first,
    // then the lowest free one; -1 says that each start cell is occupied.
    const auto isFree = [this](int y) {
        const Cell* entry = Find(EnemyStartPosX, y);
        return entry && !entry->IsEnemy();
    };
    if (isFree(line))
        return line;
    for (int y = 0; y < LineCount; ++y)
        if (isFree(y))
            return y;
    return -1;
}

// --- Cells

const Cell* Grid::Find(int x, int y) const {
    // Both axes are checked, since a column that is too large would otherwise land in the next
    // line: the index is y * PointCount + x.
    const bool isOnGrid = x >= 0 && x < PointCount && y >= 0 && y < LineCount;
    return isOnGrid ? &positions.at(y * PointCount + x) : nullptr;
}

Cell* Grid::GetPositionSet(int x, int y) {
    const Cell* cell = Find(x, y);
    if (!cell)
        LogDebug(Format("GetPositionSet Over:x{0},y{1}", x, y));
    // The cell belongs to this object, which is not const here, so taking the const away is
    // allowed.
    return const_cast<Cell*>(cell);
}

Cell* Grid::GetPairPositionSet(int pairId) {
    // Wants a real id: -1 marks a cell without a pair and would match the first of those.
    const auto cell = std::ranges::find(positions, pairId, &Cell::ExistPairId);
    return cell != positions.end() ? &*cell : nullptr;
}

Cell* Grid::GetEnemyPositionSet(int enemyId) {
    for (Cell& cell : positions)
        if (Holds(cell.ExistEnemyId, enemyId))
            return &cell;
    return nullptr;
}

// --- Enemies

int Grid::SetPositionSetEnemyExist(int objId, int x, int y) {
    Cell* cell = GetPositionSet(x, y);
    if (!cell) {
        LogDebug(Format("SetEnemyExist Error: eid={0} x={1} y={2}", objId, x, y));
        return OffGrid;
    }
    // A pair in the way is reported by its id, so the caller learns whom the enemy has met.
    if (cell->ExistPairId >= 0)
        return cell->ExistPairId;
    // Asked before the limit, so an enemy already in a full cell is told Entered and keeps its
    // place in the stack.
    if (Holds(cell->ExistEnemyId, objId))
        return Entered;
    if (!CheckPositionEnemyExist(x, y))
        return Taken;
    // The old place is given up once the new one is certain; an enemy that was refused stays where
    // it was.
    DeleteEnemyPos(objId);
    cell->ExistEnemyId.push_back(objId);
    return Entered;
}

void Grid::DeleteEnemyPos(int enemyId) {
    for (Cell& cell : positions)
        std::erase(cell.ExistEnemyId, enemyId);
}

bool Grid::CheckPositionEnemyExist(int x, int y) const {
    // Does not tell whether the cell exists: off the grid the count is -1 or 0. The caller has to
    // look up the cell first, as SetPositionSetEnemyExist does.
    return GetEnemyCount(x, y) < enemyGroupMax;
}

int Grid::GetEnemyCount(int x, int y) const {
    if (x < 0 || y < 0)
        return -1;
    const Cell* cell = Find(x, y);
    return cell ? static_cast<int>(cell->ExistEnemyId.size()) : 0;
}

int Grid::GetStackIndex(int objId, int x, int y) const {
    const Cell* cell = Find(x, y);
    if (!cell)
        return -1;
    // The index follows the order of arrival, and those behind move up when one leaves: with 7 and
    // 9 in the cell, 9 has index 1, and 0 once 7 is gone.
    const auto place = std::ranges::find(cell->ExistEnemyId, objId);
    return place != cell->ExistEnemyId.end() ? static_cast<int>(place - cell->ExistEnemyId.begin()) : -1;
}

int Grid::GetEnemyPositionStackIndex(int index, int x, int y) const {
    // Off the grid the count is never above 0, so the test fails before the result of Find is
    // used.
    return index >= 0 && index < GetEnemyCount(x, y) ? Find(x, y)->ExistEnemyId[index] : -1;
}

std::optional<int> Grid::EnemyOn(int x, int y) const {
    // Wants a cell on the grid, as the result of Find is used unchecked.
    if (const Cell& cell = *Find(x, y); cell.IsEnemy())
        return cell.ExistEnemyId.front();
    for (int above = y + 1; above < LineCount; ++above)
        for (const int id : Find(x, above)->ExistEnemyId)
            if (const Enemy* enemy = EnemyManager::Instance()->Find(id); enemy && enemy->Covers(y, above))
                return id;
    return {};
}

// --- Pairs

int Grid::SetPositionSetPairExist(int objId, int x, int y) {
    Cell* cell = GetPositionSet(x, y);
    if (!cell)
        return OffGrid;
    if (cell->ExistPairId >= 0)
        return cell->ExistPairId == objId ? Entered : Taken;
    // Also catches a tall enemy that reaches down into this cell. Up to here nothing has been
    // changed, so a refused pair keeps its place and its target.
    if (const auto enemy = EnemyOn(x, y))
        return *enemy;

    // The pair must not count among the latecomers below, or it would be sent away from the cell
    // it has just taken.
    std::erase(cell->MoveTargetPairId, objId);
    // Frees the cell where it stood before, so that it stands in one cell at a time.
    RemoveCheckPositionPos(objId);
    cell->ExistPairId = objId;
    // The list is emptied first, because ReSerche changes the target lists while this loop runs.
    // The cell is already marked as taken, so the search passes over it.
    for (const int latecomer : std::exchange(cell->MoveTargetPairId, {}))
        ReSerche(latecomer, x, y);
    return Entered;
}

void Grid::RemoveCheckPositionPos(int objId) {
    // Clears where the pair stands but leaves its targets; DeletePairPos clears both.
    for (Cell& cell : positions)
        if (cell.ExistPairId == objId)
            cell.ExistPairId = -1;
}

bool Grid::SetMoveTarget(int objId, int x, int y) {
    Cell* cell = GetPositionSet(x, y);
    // Several pairs may head for the same cell, and the first to arrive gets it. Enemies are not
    // looked at here; they count on arrival.
    if (!cell || cell->ExistPairId >= 0 || Holds(cell->MoveTargetPairId, objId))
        return false;
    // From here on the pair stands nowhere: its old cell is free for others while it is on its
    // way.
    DeletePairPos(objId);
    cell->MoveTargetPairId.push_back(objId);
    return true;
}

void Grid::DeletePairPos(int oid) {
    for (Cell& cell : positions)
        std::erase(cell.MoveTargetPairId, oid);
    RemoveCheckPositionPos(oid);
}

Cell* Grid::SerchePosition(int x, int y) {
    y = OntoGrid(y, LineCount, "y");
    x = OntoGrid(x, PointCount, "x");
    Cell* nearest = nullptr;
    for (Cell& cell : positions) {
        // Pairs may be sent to the columns from FrontColumn to LastColumn. Cells that others are
        // heading for still count as free; whoever arrives there later is sent on again.
        if (cell.PosX < FrontColumn || cell.PosX > LastColumn || cell.ExistPairId >= 0 ||
            EnemyOn(cell.PosX, cell.PosY))
            continue;
        // A tie keeps the cell found earlier, which is the one on the lower line, then in the
        // lower column.
        if (!nearest || Distance(cell, x, y) < Distance(*nearest, x, y))
            nearest = &cell;
    }
    return nearest;
}

void Grid::ReSerche(int pairId, int x, int y) {
    PlayerPair* pair = PlayerManager::Instance()->FindPair(pairId);
    if (!pair)
        return LogDebug(Format("ReSerche No Set PairId:{0}", pairId));
    const Cell* cell = SerchePosition(x, y);
    // With no free cell left the pair gets no order and no new target.
    if (!cell)
        return LogDebug(Format("Reserche null:pairId={0} x={1} y={2}", pairId, x, y));
    pair->oldGameX = pair->currentGameX;
    pair->oldGameY = pair->currentGameY;
    SetMoveTarget(pairId, cell->PosX, cell->PosY);
    LogDebug(Format("Reserche target x={0} y={1}", cell->PosX, cell->PosY));
    MessageDispatcher::SendMessage(nullptr, pair, TelegramType::PlayerPairCommandMove,
                                   {.targetGameX = cell->PosX, .targetGameY = cell->PosY});
}

// --- Rows

std::vector<const Cell*> Grid::Row(bool isChara, CHECK_LINE direction, GridPos start, int firstColumn,
                                   int lastColumn) const {
    std::vector<const Cell*> row;
    // The start cell counts as well, and the first cell without the wanted kind ends the row. With
    // pairs in columns 5, 6 and 8, walking up the columns from 5 gives two cells.
    for (GridPos at = start; at.X >= firstColumn && at.X <= lastColumn; at = Next(at, direction)) {
        const Cell* cell = Find(at.X, at.Y);
        // Only enemies listed in the cell itself count here, not those reaching down from above.
        if (!cell || !(isChara ? cell->ExistPairId >= 0 : cell->IsEnemy()))
            break;
        row.push_back(cell);
    }
    return row;
}

int Grid::GetLineExistCount(bool isChara, CHECK_LINE checkLine, int startX, int startY) const {
    return static_cast<int>(Row(isChara, checkLine, {startX, startY}, FirstColumn, LastColumn).size());
}

float Grid::GetLineExistFooting(bool isChara, CHECK_LINE checkLine, int startX, int startY) const {
    float sum = 0;
    for (const Cell* cell : Row(isChara, checkLine, {startX, startY}, SightColumn, WaitColumn)) {
        // The entry methods keep pairs and enemies out of each other's cells, so a cell adds
        // either its pair or its enemies, and of these the whole stack.
        if (const PlayerPair* pair = PlayerManager::Instance()->FindPair(cell->ExistPairId))
            sum += pair->Footing();
        for (const int id : cell->ExistEnemyId)
            if (const Enemy* enemy = EnemyManager::Instance()->Find(id))
                sum += enemy->CalFooting();
    }
    return sum;
}

int Grid::GetEnptyPairLine(int preferred) const {
    const auto isFree = [this](int y) {
        return std::ranges::none_of(
            positions, [y](const Cell& cell) { return cell.PosY == y && cell.ExistPairId >= 0; });
    };
    // A line off the grid has no cells, so it counts as free and comes back unchanged; the caller
    // has to pass a real one.
    if (isFree(preferred))
        return preferred;
    for (int y = 0; y < LineCount; ++y)
        if (isFree(y))
            return y;
    return -1;
}

int Grid::GetLowHpPairLine() const {
    int line = -1;
    int lowest = std::numeric_limits<int>::max();
    for (const auto& [id, pair] : PlayerManager::Instance()->Pairs) {
        // Pairs without HP are left out. On equal HP the later one wins: with 40, 25 and 25 the
        // line of the third is returned. If none is alive, it stays -1.
        if (pair->CurrentHp() < 1 || pair->CurrentHp() > lowest)
            continue;
        lowest = pair->CurrentHp();
        line = pair->currentGameY;
    }
    return line;
}

// --- Marks

void Grid::GridTileColorChange() {
    using enum GridPosController::GridViewType;
    for (const Cell& cell : positions) {
        // Each tile shows what its own cell lists, so a tall enemy colours one tile and not the
        // lines it covers below.
        if (cell.ExistPairId >= 0)
            cell.PosCtr->SetType(PAIR);
        else
            cell.PosCtr->SetType(cell.IsEnemy() ? ENEMY : NONE);
    }
}

void Grid::LineColorClearAll() {
    // Just the colours go; who stands where is kept, and GridTileColorChange can paint it again.
    for (const Cell& cell : positions)
        cell.PosCtr->SetType(GridPosController::GridViewType::NONE);
}

}  // namespace Battle
