/*
 * Moves the pair over the grid, by its own steps or by blows, and picks enemies by distance. Area
 * contacts keep the current cell up to date and book the target cell when it is entered, while
 * GoAheadPerFrame takes the steps and clears the target at the end. Pushes go through
 * MoveKnockback, which slides the pair and, if it was standing, books its new cell at once.
 * Enemies advance towards greater x, the side to which a skill pushes the pair back.
 */
#include "battle/enemies/Enemy.h"
#include "battle/field/GridStep.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/views/IPlayerCharaView.h"
#include "battle/views/IPlayerPairView.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"

namespace Battle {

using namespace Surroundings;
using engine::Vec2;

namespace {

constexpr int LastLine = BattleGridManager::LineCount - 1;
constexpr float PastLastColumn = 0.4f;
constexpr float BlockingShare = 0.6f;  // of a column's width
constexpr float KnockbackDuration = BattleConstants::KNOCKBACK_TIME;
constexpr float RecoveryTime = 0.8f;

using Cell = BattleGridManager::GridPos;

PlayerPair* PairAt(int x, int y) {
    const auto* cell = Grid().GetPositionSet(x, y);
    return cell ? Players().FindPair(cell->ExistPairId) : nullptr;
}

bool HasEnemy(int x, int y) {
    const auto* cell = Grid().GetPositionSet(x, y);
    return cell && cell->IsEnemy();
}

float FrontEdge(const Enemy& enemy) {
    return enemy.Position().x + enemy.radius();
}

}  // namespace

// --- Which cell it is in

void PlayerPair::OnAreaEnter(engine::Node& other) {
    const auto cell = BattleGridManager::CellOf(other);
    if (!cell)
        return;
    currentGameX = cell->X;
    currentGameY = cell->Y;
    if (cell->X != targetGameX || cell->Y != targetGameY)
        return;
    // The cell may have been taken while the pair was on its way; then the grid is asked to search
    // again.
    if (Grid().SetPositionSetPairExist(PairId, cell->X, cell->Y) == BattleGridManager::Taken) {
        engine::LogDebug("Target ReSerche");
        Grid().ReSerche(PairId, cell->X, cell->Y);
    }
}

void PlayerPair::OnAreaStay(engine::Node& other) {
    if (!HasTargetCell())
        return;
    if (const auto cell = BattleGridManager::CellOf(other)) {
        currentGameX = cell->X;
        currentGameY = cell->Y;
    }
}

std::pair<int, int> PlayerPair::BookedCell() const {
    if (const auto* cell = Grid().GetPairPositionSet(PairId))
        return {cell->PosX, cell->PosY};
    return {currentGameX, currentGameY};
}

// --- Walking

void PlayerPair::EndChase() {
    // An ordinary order to a cell has no flag set and so survives this call.
    if (std::exchange(isTargetEnemy, false))
        targetGameX = targetGameY = -1;
}

bool PlayerPair::IsHeldUpBy(const Enemy& enemy) const {
    // A retreat to a column behind the old one isn't held up, nor is a change of line.
    if (!IsMove() || isRespawnMove || targetGameY != oldGameY || targetGameX > oldGameX ||
        !enemy.Covers(targetGameY, enemy.currentGameY))
        return false;
    // Lines are shifted sideways against one another, so lineBufW corrects the x distance for the
    // lines between them. An enemy that the pair has passed gives a negative gap and no longer
    // holds it.
    const int linesBelow = enemy.currentGameY - targetGameY;
    const float gap = Position().x - enemy.Position().x + linesBelow * BattleGridManager::lineBufW;
    return gap >= 0 && gap <= BattleGridManager::LineW * BlockingShare;
}

Enemy* PlayerPair::FindHolder() const {
    for (const auto& [id, enemy] : Enemies().Enemys)
        if (IsHeldUpBy(*enemy))
            return enemy.get();
    return nullptr;
}

MoveResultType PlayerPair::GoAheadPerFrame(Vec2 targetPos, float oneMoveLimit) {
    // Counts as done though the pair hasn't moved; its target cell stays set.
    if (Has(AilmentType::FORBID_MOVE))
        return MoveResultType::SUCCESS;
    if (FindHolder())
        return MoveResultType::MOVING;

    float step = MoveSpeed() * engine::Time::delta;
    if (oneMoveLimit != 0)
        step = std::min(step, oneMoveLimit);
    const Vec2 way = targetPos - Position();
    const float distance = way.Length();
    // The small floor makes a distance of 0 count as arrival even with a step of 0, so the
    // division below doesn't meet a zero. With a step of 0.1, a distance of 0.08 arrives at once,
    // while 0.3 is covered by a third.
    const bool arrives = distance < std::max(step, 1e-5f);
    if (arrives) {
        isRespawnMove = false;
        targetGameX = targetGameY = -1;
    }

    Vec2 next = arrives ? targetPos : Position() + way / distance * step;
    // A revived pair may walk in from outside the columns, where the clamp would make it jump.
    // Arrival has cleared the flag above, so the final position is clamped too.
    if (!isRespawnMove)
        next.x = std::clamp(next.x, Grid().GetPosition(FirstColumn, currentGameY).x,
                            Grid().GetPosition(LastColumn, currentGameY).x + PastLastColumn);
    SetPosition(next);
    return arrives ? MoveResultType::SUCCESS : MoveResultType::MOVING;
}

// --- Being pushed

bool PlayerPair::IsKnockedBack() const {
    return KnockbackEndTime > GameTime::BattleTime();
}

// The row is pushed from its far end. Who has no room is crushed against the edge, and the others only reel.
void PlayerPair::Knockback(CHECK_LINE checkLine, int rate, const Enemy& enemy) {
    if (IsMove())
        return MoveKnockback(checkLine, 1, KnockbackDuration, true);

    const auto [x, y] = BookedCell();
    const auto [dx, dy] = StepOf(checkLine);
    bool jammed = false;
    // The farthest goes first and so vacates the cell that the next one may need; place 0 is this
    // pair.
    for (int place = Grid().GetLineExistCount(true, checkLine, x, y) - 1; place >= 0; --place) {
        // A shortened push also holds for the nearer pairs. With this pair two columns before the
        // last and one behind it, a push to the right at rate 3 sinks to 1.
        while (rate >= 2 && x + (rate + place) * dx > LastColumn)
            --rate;
        const Cell to{x + (rate + place) * dx, y + (place + 1) * dy};
        const bool fits = to.X <= LastColumn && to.Y >= 0 && to.Y <= LastLine;
        // An enemy in the way stops this pair and the nearer ones; those beyond have been dealt
        // with already.
        if (to.X < FirstColumn || (fits && HasEnemy(to.X, to.Y)))
            return;

        // Stays set for the rest of the row: if pairs in the last two columns are pushed right,
        // the last is crushed and the other reels, since its cell isn't freed.
        jammed = jammed || !fits;
        PlayerPair* pushed = PairAt(x + place * dx, y + place * dy);
        if (!pushed)
            continue;
        if (!fits)
            pushed->ShowCrush(enemy);
        else if (jammed)
            pushed->ViewKnockback(checkLine != CHECK_LINE::RIGHT);
        else
            pushed->MoveKnockback(checkLine, rate, KnockbackDuration, false);
    }
}

// Only a sight: the blow itself has cost HP and shown its number.
void PlayerPair::ShowCrush(const Enemy& enemy) {
    const auto compati = BattleUtil::GetAttackCompatibility(AttributeType, enemy.attributeType);
    const int force = charaFront->CalcDamage(enemy.CalAttack(), compati);
    charaFront->view->Damage(force, compati, true, false, false);
    if (charaBack)
        charaBack->view->Kockback();
}

void PlayerPair::MoveKnockback(CHECK_LINE line, int rate, float duration, bool isMoveing) {
    if (IsKnockedBack())
        return;
    // Covers the slide and the recovery, during which further pushes are ignored: a slide of 0.3 s
    // blocks for 1.1 s.
    KnockbackEndTime = GameTime::BattleTime() + duration + RecoveryTime;
    // Read before DeletePairPos below, as BookedCell would afterwards fall back on the current
    // cell.
    const auto [x, y] = BookedCell();
    if ((y == 0 && line == CHECK_LINE::DOWN) || (y == LastLine && line == CHECK_LINE::UP))
        return;
    // A walking pair stays in its line, because its booking and its order don't change.
    if (isMoveing && line != CHECK_LINE::LEFT)
        line = CHECK_LINE::RIGHT;

    const auto [dx, dy] = StepOf(line);
    const Vec2 cellSize{BattleGridManager::LineW, BattleGridManager::LineH};
    Vec2 to = Position() + cellSize * Vec2{static_cast<float>(dx * rate), static_cast<float>(dy * rate)};
    if (const float edge = Grid().GetPosition(LastColumn, y).x; to.x >= edge) {
        engine::LogDebug("EndOverKnockback isMoveing:" + std::to_string(isMoveing) +
                         " checkY:" + std::to_string(y));
        to.x = edge;
    }
    if (!isMoveing) {
        Grid().DeletePairPos(PairId);
        HomePosition = Grid().GetPosition(x + dx * rate, y + dy);
        Grid().SetPositionSetPairExist(PairId, x + dx * rate, y + dy);
        Fsm.ChangeState(std::make_shared<PlayerPairStayState>());
    }
    engine::MoveWorldTo(node, to, duration);
    ViewKnockback(line == CHECK_LINE::LEFT);
}

int PlayerPair::ActiveKnockback(int rate) {
    if (IsMove()) {
        MoveKnockback(CHECK_LINE::RIGHT, 1, KnockbackDuration, true);
        return 0;
    }
    const auto [x, y] = BookedCell();
    int moved = 0;
    while (moved < rate && x + moved < LastColumn && !HasEnemy(x + moved + 1, y)) {
        if (PlayerPair* inTheWay = PairAt(x + moved + 1, y)) {
            // The pair ahead moves first, by what is left of the rate: at rate 3 after one free
            // column it is asked for 2, and if it manages 1, this one moves 2. One that is walking
            // returns 0 and so blocks.
            moved += inTheWay->ActiveKnockback(rate - moved);
            break;
        }
        ++moved;
    }
    if (moved < 1)
        ViewKnockback(false);
    else
        MoveKnockback(CHECK_LINE::RIGHT, moved, 0.1f * static_cast<float>(moved) + KnockbackDuration, false);
    return moved;
}

void PlayerPair::ViewKnockback(bool isLeft) {
    view->KnockbackEffect(isLeft);
    for (const auto& chara : Charas())
        chara->view->Kockback();
}

// --- Enemies around it

Enemy* PlayerPair::SearchAttackTargetEnemy(float attackRadius, bool differentLineAttack) const {
    Enemy* best = nullptr;
    for (const auto& [id, enemy] : Enemies().Enemys) {
        if (!differentLineAttack && !enemy->isInSameLine(*this))
            continue;
        // Measured along x alone, whereas SearchAttackTargetEnemies takes the straight distance.
        // For an enemy 1 across and 3 down with radius 0.5, the gap is 0.5 here and about 2.7
        // there.
        const float gap = std::abs(Position().x - enemy->Position().x) - enemy->radius();
        if (gap < attackRadius && (!best || FrontEdge(*enemy) > FrontEdge(*best)))
            best = enemy.get();
    }
    return best;
}

std::vector<engine::Ref<Enemy>> PlayerPair::SearchAttackTargetEnemies(float attackRadius,
                                                                      bool differentLineAttack) const {
    std::vector<engine::Ref<Enemy>> found;
    for (const auto& [id, enemy] : Enemies().Enemys) {
        const float gap = (Position() - enemy->Position()).Length() - enemy->radius();
        if (gap < attackRadius && (differentLineAttack || enemy->isInSameLine(*this)))
            found.push_back(enemy);
    }
    return found;
}

Enemy* PlayerPair::SearchMoveTargetEnemy(float searchRadius) const {
    Enemy* best = nullptr;
    float shortest = searchRadius;
    for (const auto& [id, enemy] : Enemies().Enemys) {
        // Measured from HomePosition, not from where the pair stands, so a chase doesn't widen its
        // reach.
        const float gap = std::abs(HomePosition.x - enemy->Position().x) - enemy->radius();
        if (gap < shortest && enemy->isInSameLine(*this)) {
            shortest = gap;
            best = enemy.get();
        }
    }
    return best;
}

Enemy* PlayerPair::SearchDangerEnemy() const {
    Enemy* best = nullptr;
    // Starting at its own x leaves out enemies whose front edge hasn't passed it.
    float farthest = Position().x;
    for (const auto& [id, enemy] : Enemies().Enemys) {
        if (FrontEdge(*enemy) > farthest && enemy->isInSameLine(*this)) {
            farthest = FrontEdge(*enemy);
            best = enemy.get();
        }
    }
    return best;
}

}  // namespace Battle
