/*
 * Moves enemies over the grid, both by their own steps and by being pushed. Walking asks
 * FindBlocker first, so a pair close ahead holds the enemy up; chained enemies trail their parent
 * instead. Pushes come in two kinds: Knockback moves a whole row starting at its far end, while
 * ActiveKnockback finds out how much room lies behind and passes the rest of the push on. Both end
 * in MoveKnockback and Slide, which claims the new cell at once and updates the enemy's
 * coordinates when the motion is over.
 */
#include "battle/enemies/Enemy.h"
#include "battle/field/GridStep.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"

namespace Battle {

using namespace Surroundings;
using engine::Random;
using engine::Vec2;

namespace {

constexpr int LongestChain = BattleConstants::CHAIN_TOO_MUCH_COUNT;  // links
constexpr float BlockDistance = 0.6f * BattleGridManager::LineW;
constexpr float CrashRate = 1.5f;
constexpr float AtTheTree = 3;  // the speed of the last step, which is a run

// Moves at most one frame's step. With 5 to go and a step of 2 it covers two fifths of the way;
// with 2 or less to go it lands exactly on the target. A distance of zero takes that second branch
// too, so nothing is divided by zero.
Vec2 Toward(Vec2 from, Vec2 to, float speed) {
    const float step = speed * engine::Time::delta;
    const float distance = (to - from).Length();
    return distance > step ? from + (to - from) * (step / distance) : to;
}

// The line in which a pair is in the way; -1 while it crosses lines. Who fights before it has a cell, since
// the enemy that it was sent at stands there, is in the way as well.
int BlockedLineOf(const PlayerPair& pair) {
    if (pair.IsMove() && pair.oldGameY == pair.targetGameY)
        return pair.oldGameY;
    if (const auto* cell = Grid().GetPairPositionSet(pair.PairId))
        return cell->PosY;
    return pair.Fsm.IsIn<PlayerPairAttackState>() ? pair.currentGameY : -1;
}

// The cell's own entry comes first. A pair that is not entered there, such as one on the move, is
// then sought by its current coordinates.
PlayerPair* PairOn(int column, int line) {
    if (const auto* cell = Grid().GetPositionSet(column, line))
        if (PlayerPair* pair = Players().FindPair(cell->ExistPairId))
            return pair;
    for (const auto& [id, pair] : Players().Pairs)
        if (pair->currentGameX == column && pair->currentGameY == line)
            return pair.get();
    return nullptr;
}

std::optional<int> LineOfWeakestPair() {
    const int line = Grid().GetLowHpPairLine();
    return line < 0 ? std::nullopt : std::optional(line);
}

std::optional<int> OtherLineWithoutPair(int ownLine) {
    const auto pairs = Players().AllPairs();
    std::vector<int> blank;
    for (int line = 0; line < BattleGridManager::LineCount; ++line)
        if (std::none_of(pairs.begin(), pairs.end(),
                         [&](const auto& pair) { return pair->currentGameY == line; }))
            blank.push_back(line);
    // An enemy whose own line is already without a pair stays where it is, so no line is returned
    // although there are blank ones.
    if (blank.empty() || std::ranges::count(blank, ownLine) > 0)
        return {};
    return blank[Random::Range(0, static_cast<int>(blank.size()))];
}

}  // namespace

// --- Walking

void Enemy::GoAheadPerFrame(Vec2 dest) {
    if (StatusMgr->IsAilStatusExist(AilmentType::FORBID_MOVE) || FindBlocker())
        return;
    float speed = CalMoovSpeed();
    // The last step ignores the enemy's normal speed and starts from AtTheTree, though speed
    // effects still apply. The lower bound of 0 keeps a strong slowdown from turning it round.
    if (targetGameX >= TreeColumn)
        speed = std::max(0.0f, StatusMgr->Apply(AtTheTree, BuffStatus::MoveSpeed));
    else if (isBoss && targetGameX <= FirstColumn)
        speed = std::max(speed, 1.0f);  // a slow boss must not keep its audience waiting
    SetPosition(Toward(Position(), dest, speed));
}

PlayerPair* Enemy::FindBlocker() const {
    for (const auto& [id, pair] : Players().Pairs) {
        const int line = BlockedLineOf(*pair);
        // Shifts the enemy's x by lineBufW for each line between the two, so that both are
        // compared as if they stood in the pair's line. A pair level with the enemy or behind it
        // does not block.
        const float ownX = Position().x + (line - targetGameY) * BattleGridManager::lineBufW;
        const float ahead = pair->Position().x - ownX;
        if (ahead > 0 && ahead <= BlockDistance && Covers(line, targetGameY))
            return pair.get();
    }
    return nullptr;
}

void Enemy::GoToChainPosition() {
    SetPosition(Toward(Position(), chainParent->Position() + CHAIN_DIFF_ONE, CalMoovSpeed()));
}

// Counts the links up to the root: 0 for the root itself, 2 for the third of a chain. A chain that
// loops would never end, so more than LongestChain links give -1.
int Enemy::chainNumber() const {
    int count = 0;
    for (const Enemy* link = chainParent.get(); link; link = link->chainParent.get())
        if (++count > LongestChain)
            return -1;
    return count;
}

Enemy* Enemy::rootParent() {
    // The count has to come first: it proves that the walk upwards ends.
    if (chainNumber() < 0)
        return nullptr;
    Enemy* root = this;
    while (root->chainParent)
        root = root->chainParent.get();
    return root;
}

Enemy* Enemy::lastChild() {
    Enemy* last = this;
    for (int count = 1; last->chainChild; ++count) {
        if (count > LongestChain) {
            engine::LogWarning("too much chain!!!!!!!!!!!! loop?:" + std::to_string(count));
            return nullptr;
        }
        last = last->chainChild.get();
    }
    return last;
}

// Counted from the last child back to the root, so three chained enemies give 2 from whichever of
// them it is asked. A chain that is too long or loops gives -1.
int Enemy::chainCount() {
    Enemy* root = rootParent();
    const Enemy* last = root ? root->lastChild() : nullptr;
    return last ? last->chainNumber() : -1;
}

PlayerPair* Enemy::SearchPlayer() const {
    // Past the middle of its cell, the enemy looks into the next column. From column 4 it searches
    // 4 in the first half and 5 in the second.
    const bool pastCentre = Position().x > BattleGridManager::GetWorldX(currentGameX, currentGameY);
    const int column = currentGameX + (pastCentre ? 1 : 0);
    if (column >= BattleGridManager::PointCount)
        return nullptr;
    for (int line = currentGameY; Covers(line, currentGameY); --line)
        if (PlayerPair* pair = PairOn(column, line))
            return pair;
    return FindBlocker();
}

bool Enemy::IsSearchArea(const PlayerPair& pair) const {
    return std::ranges::count(TargetMovePlayerPairs, pair.PairId) > 0;
}

bool Enemy::IsSearchAttackArea(const PlayerPair& pair) const {
    return std::ranges::count(TargetAttackPlayerPairs, pair.PairId) > 0;
}

bool Enemy::isInSameLine(const PlayerPair& pair) const {
    return Covers(pair.currentGameY, currentGameY);
}

bool Enemy::Covers(int line, int ownLine) const {
    return sizeType <= EnemySizeType::LARGE && line >= 0 && line <= ownLine &&
           ownLine - line <= static_cast<int>(sizeType);
}

bool Enemy::LineChange() {
    if (lineChangeCount >= lineChangeMaxCount)
        return false;
    std::optional<int> line;
    if (lineChangeMoveType == EnemyLineChangeMoveType::RANDOM)
        line = Random::Range(0, BattleGridManager::LineCount);
    else if (lineChangeMoveType == EnemyLineChangeMoveType::LOW_HP)
        line = LineOfWeakestPair();
    else if (lineChangeMoveType == EnemyLineChangeMoveType::BLANK)
        line = OtherLineWithoutPair(currentGameY);
    if (!line)
        return false;
    // Sets the line alone; the position follows as the walk steers towards the height of
    // currentGameY. A random draw may hit the present line and still uses up one of the changes.
    currentGameY = *line;
    ++lineChangeCount;
    return true;
}

// --- Being pushed

CHECK_LINE Enemy::CheckPosToLine(const PlayerChara& playerChara) const {
    const PlayerPair& pair = *playerChara.Pair;
    if (const auto* cell = pair.IsMove() ? nullptr : Grid().GetPairPositionSet(pair.PairId)) {
        if (Covers(cell->PosY, currentGameY))
            return CHECK_LINE::LEFT;
        return currentGameY < cell->PosY ? CHECK_LINE::DOWN : CHECK_LINE::UP;
    }
    const Vec2 toPair = pair.Position() - Position();
    // For a pair without a usable cell the larger offset decides. One at (2, 1) from the enemy
    // gives LEFT; at (1, 1) the tie counts as vertical and gives DOWN.
    if (std::abs(toPair.y) < std::abs(toPair.x))
        return CHECK_LINE::LEFT;
    return toPair.y > 0 ? CHECK_LINE::DOWN : CHECK_LINE::UP;
}

int Enemy::Pushed(int rate) const {
    return StatusMgr->IsAilStatusExist(AilmentType::RESISTANCE_KNOCKBACK) ? 0 : rate;
}

void Enemy::Knockback(CHECK_LINE checkLine, int rate, float duration, PlayerChara& playerChara, bool plusDown,
                      float plusDownTime) {
    const auto* cell = Grid().GetEnemyPositionSet(enemyId);
    if (!cell || checkLine == CHECK_LINE::NONE)
        return;
    const auto [dx, dy] = StepOf(checkLine);
    const int x = cell->PosX, y = cell->PosY;

    // The farthest of the row goes first and makes room for the next.
    for (int behind = Grid().GetLineExistCount(false, checkLine, x, y) - 1; behind >= 0; --behind) {
        const auto landsOnField = [&] {
            const int column = x + (rate + behind) * dx;
            return column >= FirstColumn && column <= LastColumn;
        };
        // Shortens the push until the row's end stays on the field, but not below 1. If the enemy
        // is in column 3 with another behind it, a push of 3 to the left would end in column -1;
        // with the first column at 0 it becomes 2. The shorter rate holds for the nearer cells
        // too, so the row keeps its spacing.
        while (!landsOnField() && rate >= 2)
            --rate;
        if (!landsOnField())
            return;

        const auto crowd = Enemies().InCell(x + behind * dx, y + behind * dy);
        const int line = y + (behind + 1) * dy;
        // Comes before the cell is looked up, since there is none beyond the edge. Pushed against
        // it, the crowd takes damage instead of moving.
        if (line < 0 || line >= BattleGridManager::LineCount)
            return CrashAtEdge(crowd, playerChara);
        // A pair on the landing cell ends the push for this cell and the nearer ones; those
        // farther out have already moved.
        if (Grid().GetPositionSet(x + (rate + behind) * dx, line)->ExistPairId >= 0)
            return;
        rate = Pushed(rate);
        for (const auto& enemy : crowd)
            enemy->MoveKnockback(checkLine, rate, duration, &playerChara, plusDown, plusDownTime);
    }
}

void Enemy::CrashAtEdge(const std::vector<engine::Ref<Enemy>>& crowd, PlayerChara& attacker) {
    const auto compati = BattleUtil::GetAttackCompatibility(attributeType, attacker.attributeType());
    for (const auto& enemy : crowd) {
        // Hitting the edge costs half as much again as the attack itself: 100 becomes 150.
        const int damage = ToInt(enemy->CalcDamage(attacker.CalAttack(), compati, 0) * CrashRate);
        enemy->LoseHp(damage);
        AbilityCheck(PassiveTrigerType::HP_PAR);
        enemy->view->DelayDamage(damage, compati);
        enemy->DeadCheck(&attacker, false);
    }
}

void Enemy::MoveKnockback(CHECK_LINE line, int rate, float duration, PlayerChara* playerChara, bool plusDown,
                          float plusDownTime) {
    // A new push is refused while the last one is running or less than this push's duration has
    // passed since it began. The refusal also skips the stun.
    if (Now() < LastKnockback + duration || Knockbacking)
        return engine::LogDebug("Knockback wait");
    LastKnockback = Now();

    const auto [dx, dy] = StepOf(line);
    Slide(dx * rate, dy * rate, line, duration);
    if (GroupNo < 1)
        view->KnockbackEffect(line != CHECK_LINE::RIGHT);
    if (!plusDown)
        return;
    if (playerChara && playerChara->Pair)
        plusDownTime += playerChara->Pair->StatusMgr->GetAilmentStatus(AilmentType::DOWN_TIME_UP);
    StanStop(plusDownTime + BattleConstants::ENEMY_CRITICAL_DOWN_TIME);
}

void Enemy::Slide(int columns, int lines, CHECK_LINE direction, float duration) {
    const auto* cell = Grid().GetEnemyPositionSet(enemyId);
    if (!cell)
        return;
    const int line = cell->PosY + lines;
    Vec2 end = Position() + Vec2{columns * BattleGridManager::LineW, lines * BattleGridManager::LineH};
    // Position and column are held to the first column together, or the picture and the grid would
    // disagree. From column 2 with the first at 0, a push of -5 becomes -2.
    if (direction == CHECK_LINE::LEFT) {
        end.x = std::max(end.x, BattleGridManager::GetWorldX(FirstColumn, line));
        columns = std::max(columns, FirstColumn - cell->PosX);
    }
    // The grid is asked before anything moves and may refuse. On success the new cell is taken
    // immediately, so others see it as occupied during the slide.
    if (line < 0 || line >= BattleGridManager::LineCount ||
        Grid().SetPositionSetEnemyExist(enemyId, cell->PosX + columns, line) != BattleGridManager::Entered)
        return;

    Knockbacking = true;
    if (lines != 0)
        end.y = Grid().GetWorldY(line);  // it may have been between two lines
    engine::MoveWorldTo(node, end, duration).OnComplete([this, columns, lines, line] {
        currentGameX = std::max(FirstColumn, currentGameX + columns);
        oldGameX += columns;
        if (lines != 0)
            currentGameY = oldGameY = line;
        // Start and target shift by the same amount, so the interrupted step keeps its direction:
        // 3 to 4 pushed by -2 becomes 1 to 2. A target of -1 means that there is none to shift.
        if (targetGameX != -1 && targetGameY != -1) {
            targetGameX += columns;
            targetGameY += lines;
        }
        Knockbacking = false;
    });
}

int Enemy::ActiveKnockback(int rate) {
    const auto* cell = Grid().GetEnemyPositionSet(enemyId);
    if (!cell) {
        engine::LogWarning("checkSet is null");
        return 0;
    }
    const int x = cell->PosX, y = cell->PosY;
    int moved = RoomBehind(x, y, rate);
    for (const auto& enemy : Enemies().InCell(x, y)) {
        if (moved >= 1) {
            // Longer pushes take longer: two columns add 0.2 to the base duration.
            const float duration = 0.1f * moved + ENEMY_KNOCKBACK_DURATION;
            moved = Pushed(moved);
            enemy->MoveKnockback(CHECK_LINE::LEFT, moved, duration, nullptr, false, 0);
        } else if (GroupNo < 1) {
            enemy->view->KnockbackEffect(true);
        }
        enemy->currentGameX -= moved;
    }
    return moved;
}

// Enemies that stand in the way are pushed on by what is left of the rate.
int Enemy::RoomBehind(int column, int line, int rate) {
    const float leftLimit = BattleGridManager::GetWorldX(FirstColumn, line);
    int room = 0;
    for (int behind = column - 1; behind >= FirstColumn && room < rate; --behind, ++room) {
        const auto* cell = Grid().GetPositionSet(behind, line);
        if (Position().x - room * BattleGridManager::LineW <= leftLimit || cell->ExistPairId >= 0)
            break;
        // Adds the free columns to what the enemies behind can yield. With a rate of 3 and one
        // free column, they are pushed by 2; if they give way by 1, the room is 2. Each such push
        // looks farther back, so the chain ends at the first column at the latest.
        if (cell->IsEnemy())
            return room + PushLeaders(behind, line, Pushed(rate - room));
    }
    return room;
}

int Enemy::PushLeaders(int column, int line, int rate) {
    int moved = 0;
    for (const auto& enemy : Enemies().InCell(column, line)) {
        if (enemy->GroupNo >= 1)
            continue;
        const int own = enemy->ActiveKnockback(rate);
        // Keeps the first result that is not 0, so a later leader that cannot move does not cancel
        // the room already gained.
        moved = moved != 0 ? moved : own;
    }
    return moved;
}

void Enemy::StanStop(float downTime) {
    MessageDispatcher::SendMessage(this, this, TelegramType::EnemyStan,
                                   {.enemy = this, .AddValue = downTime});
}

}  // namespace Battle
