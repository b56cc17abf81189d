/*
 * Gives orders to the pairs in passes. Each pass gathers the pairs that may move, sends one
 * against the foremost enemy of each line, the most urgent first, and lets those left over close
 * up towards the front. The orders go through MovePos, which notes the aim in the pair and then
 * asks the grid for the cell. IsSomebodysTarget reads those noted aims, so an order given early in
 * a pass keeps later ones off the same cell.
 */
#include "battle/flow/AutoBattle.h"

#include <algorithm>

#include "battle/flow/Surroundings.h"
#include "battle/pairs/MoveCommand.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/status/StatusManager.h"

namespace Battle {

using namespace Surroundings;

namespace {

using Cell = BattleGridManager::PositionSet;
using Pairs = std::vector<engine::Ref<PlayerPair>>;

constexpr double PassInterval = 5;

bool IsSomebodysTarget(const Cell& cell) {
    return std::ranges::any_of(Players().AllPairs(), [&](const auto& pair) {
        return pair->targetGameX == cell.PosX && pair->targetGameY == cell.PosY;
    });
}

// Works on a copy of the list, from which TakeMover then removes whoever gets an order. A pair
// that has no cell on the grid stays a candidate.
Pairs Candidates() {
    Pairs pairs = Players().AllPairs();
    std::erase_if(pairs, [](const engine::Ref<PlayerPair>& pair) {
        if (pair->IsDead())
            return true;
        const Cell* cell = Grid().GetPairPositionSet(pair->PairId);
        return cell && (cell->PosX < FrontColumn || cell->PosX > WaitColumn ||
                        pair->StatusMgr->IsAilStatusExist(AilmentType::ANGER));
    });
    return pairs;
}

// Of each line the cell of the enemy who has got farthest, the most urgent first; of equals the higher line.
std::vector<const Cell*> GetEnemyFrontPos() {
    std::vector<const Cell*> fronts;
    for (int line = BattleGridManager::LineCount - 1; line >= 0; --line)
        for (int column = BattleGridManager::PointCount - 1; column >= FirstColumn; --column)
            if (const Cell* cell = Grid().GetPositionSet(column, line); cell->IsEnemy()) {
                fronts.push_back(cell);
                // Leaves only the loop over the columns, so a line yields one cell at most.
                break;
            }
    std::stable_sort(fronts.begin(), fronts.end(),
                     [](const Cell* a, const Cell* b) { return a->PosX > b->PosX; });
    return fronts;
}

// The last one on that line, else the last one.
engine::Ref<PlayerPair> TakeMover(Pairs& candidates, int line) {
    // Candidates must not be empty, since the fallback takes the last one unasked; Pass checks
    // that before each call.
    auto mover = std::find_if(candidates.rbegin(), candidates.rend(),
                              [&](const auto& pair) { return pair->currentGameY == line; });
    if (mover == candidates.rend())
        mover = candidates.rbegin();
    const engine::Ref<PlayerPair> pair = *mover;
    // A reverse iterator's base() lies one element behind the one it shows. For the last of three,
    // base() is the end, and only after next() does it give index 2, the pair to remove.
    candidates.erase(std::next(mover).base());
    return pair;
}

// Only notes the way in the pair and moves nothing. An empty `to` means that no cell is aimed at.
void Aim(PlayerPair& pair, BattleGridManager::GridPos from, BattleGridManager::GridPos to) {
    pair.oldGameX = from.X;
    pair.oldGameY = from.Y;
    pair.targetGameX = to.X;
    pair.targetGameY = to.Y;
}

// Takes the first enemy on the cell, so callers make sure that there is one.
void SearchEnemyOn(const Cell& cell, PlayerPair& pair) {
    pair.isSercheTargetEnemy = true;
    pair.sercheTargetEnemyId = cell.ExistEnemyId.front();
}

void TargetEnemyOn(const Cell& cell, PlayerPair& pair) {
    pair.isTargetEnemy = true;
    pair.targetEnemyId = cell.ExistEnemyId.front();
    pair.isSercheTargetEnemy = false;
}

void SendAgainst(const Cell& front, PlayerPair& pair) {
    // An enemy short of FrontColumn is met at FrontColumn, and one past WaitColumn at WaitColumn,
    // each on its own line. The cell sent to may therefore not be the enemy's.
    const int column = std::clamp(front.PosX, FrontColumn, WaitColumn);
    Aim(pair, {column, front.PosY}, {});
    // MovePos may overwrite this: on a cell without pair or enemy it ends the search again.
    SearchEnemyOn(front, pair);
    AutoBattle::MovePos(column, front.PosY, pair);
}

}  // namespace

engine::Routine AutoBattle::Run() {
    for (;;) {
        Pass();
        co_await engine::Seconds(PassInterval);
    }
}

void AutoBattle::Pass() {
    Pairs candidates = Candidates();
    // The cells belong to the grid and earlier orders may have changed things, so each is looked
    // at again right before a pair is spent on it.
    for (const Cell* front : GetEnemyFrontPos())
        if (!candidates.empty() && front->IsEnemy() && front->ExistPairId == -1 && !IsSomebodysTarget(*front))
            SendAgainst(*front, *TakeMover(candidates, front->PosY));
    for (const auto& pair : candidates)
        if (pair->currentGameX != FrontColumn)
            MoveEmptyPoint(*pair);
}

void AutoBattle::MoveEmptyPoint(PlayerPair& pair) {
    // Looks from the front backwards and stops at the pair's own cell, so a pair never falls back.
    // If the first cell is held and the second is free, it goes to the second.
    for (int column = FrontColumn; column <= LastColumn; ++column) {
        const Cell* cell = Grid().GetPositionSet(column, pair.currentGameY);
        if (!cell || cell->ExistPairId == pair.PairId)
            return;
        if (!cell->IsEnemy() && cell->ExistPairId == -1 && !IsSomebodysTarget(*cell))
            return MovePos(column, cell->PosY, pair);
    }
}

void AutoBattle::MovePos(int px, int py, PlayerPair& movePair) {
    const Cell* const cell = Grid().GetPositionSet(px, py);
    // WaitColumn may be entered only to meet an enemy there; the SearchEnemyOn below relies on it.
    if (!cell || cell->ExistPairId == movePair.PairId || (px == WaitColumn && !cell->IsEnemy()))
        return;
    BattleGridManager::GridPos origin;
    if (const Cell* own = Grid().GetPairPositionSet(movePair.PairId))
        origin = {own->PosX, own->PosY};

    const PlayerPair* occupant = Players().FindPair(cell->ExistPairId);
    // An occupant who can't move counts as an obstacle: the mover may still target an enemy on the
    // cell, but otherwise gets no cell to aim at.
    const bool isBlocked = occupant && occupant->StatusMgr->IsAilStatusExist(AilmentType::FORBID_MOVE);
    if (occupant && !isBlocked) {
        if (px == WaitColumn) {
            Aim(movePair, origin, {});
            SearchEnemyOn(*cell, movePair);
        }
    } else if (cell->IsEnemy()) {
        Aim(movePair, origin, {px, py});
        TargetEnemyOn(*cell, movePair);
    } else {
        Aim(movePair, origin, isBlocked ? BattleGridManager::GridPos{} : BattleGridManager::GridPos{px, py});
        movePair.isSercheTargetEnemy = false;
    }
    // The grid has the last word; the pair is told to go only if it accepts.
    if (Grid().SetMoveTarget(movePair.PairId, px, py))
        SendGoMessage(movePair, px, py);
}

}  // namespace Battle
