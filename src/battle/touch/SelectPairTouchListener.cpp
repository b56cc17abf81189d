/*
 * Turns touches on the field into orders: a tap readies a skill, a drag moves a pair, swaps it
 * with another or sends it after an enemy. OnTouchDown selects the pair and, outside auto play,
 * creates the figure that follows the finger. OnDrag works out the goal and only previews it with
 * marks; OnTouchUp clears these and works the goal out afresh, and Command carries it out.
 * `selected`, `isHolding`, `downPos` and `heldHeight` carry the state between the calls, so a
 * touch has to begin with OnTouchDown.
 */
#include "battle/touch/SelectPairTouchListener.h"

#include <limits>

#include "app/text/Format.h"
#include "battle/enemies/Enemy.h"
#include "battle/field/BattleAbilityAreaController.h"
#include "battle/field/FieldManager.h"
#include "battle/flow/Surroundings.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/MoveCommand.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IPlayerPairView.h"
#include "data/player/UserManager.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

using namespace Surroundings;

namespace {

using engine::Vec2;
using Cell = BattleGridManager::PositionSet;
using GridPos = BattleGridManager::GridPos;

constexpr float TapRadius = 0.25f;  // a finger slips as it taps
constexpr float SameHeight = 0.3f;  // and strays as it is drawn straight ahead
constexpr float FingerBelowFeet = 0.3f;
constexpr engine::Color White{1, 1, 1, 1};

bool IsAuto() {
    return UserManager::Cache().AutoBattle;
}

float ToFace(const PlayerChara& chara, Vec2 point) {
    // From the feet, where Position() lies, up to the face.
    constexpr Vec2 Face{0, 1.4f};
    return (chara.Position() + Face - point).Length();
}

float ToFace(const PlayerPair& pair, Vec2 point) {
    // A pair may have no back character; then the front one alone counts.
    const float toFront = ToFace(*pair.charaFront, point);
    return pair.charaBack ? std::min(toFront, ToFace(*pair.charaBack, point)) : toFront;
}

// Those of the HUD lie over the field, and on wide screens over figures.
bool IsOnButton(Vec2 screenPoint) {
    // Only the first graphic found counts, and a click handler on one of its parents is enough.
    const auto seen = engine::GraphicsAt(screenPoint);
    return !seen.empty() && engine::HandlerAbove<engine::IPointerClick>(seen.front()->node);
}

// Figures overlap the line behind them, but hide no face: the nearest one is meant.
PlayerPair* PairAt(Vec2 point) {
    PlayerPair* nearest = nullptr;
    for (const engine::Area* area : engine::AreasAt(point, "TouchCharaObject")) {
        auto* pair = area->node->GetInParents<PlayerPair>();
        if (pair && !pair->IsDead() && (!nearest || ToFace(*pair, point) < ToFace(*nearest, point)))
            nearest = pair;
    }
    return nearest;
}

// Beyond the last column they go only against an enemy.
bool IsOpenToPairs(const Cell& cell) {
    return cell.PosX >= FrontColumn && cell.PosX <= (cell.IsEnemy() ? WaitColumn : LastColumn);
}

// The nearest one that is open to pairs, also from beside the road and above it.
const Cell& CellAt(Vec2 point) {
    using Field = BattleGridManager;
    // Each line is shifted sideways by lineBufW against the one below. The shift is taken out with
    // the unrounded height: at 1.4 lines up the line is 1, but 1.4 shifts are subtracted, so
    // columns follow the slant.
    const Vec2 fromFirst = point - Field::GetPosition(0, 0);
    const float up = std::clamp<float>(fromFirst.y / Field::LineH, 0, Field::LineCount - 1);
    const int line = ToInt(std::round(up));
    int column = ToInt(std::round((fromFirst.x - up * Field::lineBufW) / Field::LineW));
    // Keeps the lookup inside the grid, since its result is used without a null check.
    column = std::clamp(column, FrontColumn, WaitColumn);
    const Cell& cell = *Grid().GetPositionSet(column, line);
    // Beyond the last column without an enemy, the last cell of the same line stands in.
    return IsOpenToPairs(cell) ? cell : *Grid().GetPositionSet(LastColumn, line);
}

// The cell that it stands on or walks to; null where no pair can be sent.
const Cell* CellOf(const Enemy& enemy) {
    const Cell* cell = Grid().GetEnemyPositionSet(enemy.EnemyID());
    return cell && IsOpenToPairs(*cell) ? cell : nullptr;
}

// Its size follows from where blows hit it.
bool IsOnFigure(const Enemy& enemy, Vec2 fromFeet) {
    const float size = enemy.hitEffectHeigh;
    // With a size of 1 the figure reaches 1.4 to either side, and from 0.3 below the feet to 3.4
    // above them.
    return std::abs(fromFeet.x) < 1.4f * size && fromFeet.y > -FingerBelowFeet && fromFeet.y < 3.4f * size;
}

// As for pairs, among the enemies whom a pair can reach. Null when a pair's face is nearer.
Enemy* EnemyAt(Vec2 point) {
    Enemy* nearest = nullptr;
    const PlayerPair* pair = PairAt(point);
    // The search starts from the distance to the pair's face, so an enemy has to be nearer than
    // that to be chosen at all.
    float shortest = pair ? ToFace(*pair, point) : std::numeric_limits<float>::max();
    for (const auto& enemy : Enemies().All()) {
        // One that covers several lines stands on the lowest.
        constexpr Vec2 OneLine{BattleGridManager::lineBufW, BattleGridManager::LineH};
        const int linesDown = std::min(static_cast<int>(enemy->sizeType), enemy->currentGameY);
        const Vec2 fromFeet = point - enemy->Position() + OneLine * static_cast<float>(linesDown);
        const float distance = (fromFeet - Vec2{0, 2 * enemy->hitEffectHeigh}).Length();
        // Testing CellOf here lets GoalOf count on a cell for whichever enemy is returned.
        if (distance < shortest && IsOnFigure(*enemy, fromFeet) && !enemy->IsDead() && CellOf(*enemy)) {
            nearest = enemy.get();
            shortest = distance;
        }
    }
    return nearest;
}

PlayerPair* MovablePairOn(const Cell& cell) {
    // Null may mean an empty cell or a pair that can't move; Command looks at ExistPairId to tell
    // them apart.
    PlayerPair* pair = Players().FindPair(cell.ExistPairId);
    return pair && !pair->IsDead() && !pair->Has(AilmentType::FORBID_MOVE) ? pair : nullptr;
}

// Null takes back the readied one.
void ReadySkill(PlayerChara* chara) {
    MessageDispatcher::SendMessage(chara, &Controller(), TelegramType::GameControllerSkillReady);
}

void HideReach(PlayerPair& pair) {
    for (const auto& chara : pair.Charas()) {
        chara->HideAttackArea();
        chara->HideAreaRender();
    }
    pair.FocusMsg->OnBlur();
}

void SetTouchTarget(PlayerPair& pair, GridPos cell) {
    pair.touchTargetGameX = cell.X;
    pair.touchTargetGameY = cell.Y;
}

// It keeps its order.
void Deselect(PlayerPair& pair) {
    // Without the touch flags, MoveTargetMagicCircle goes back to showing the ordered target.
    pair.isTouching = pair.isSercheTargetEnemy = false;
    HideReach(pair);
    pair.ShowTeamSwitchIcon(false);
}

void MarkForSwitch(PlayerPair& pair, bool marked) {
    BattleUtil::Paint(pair, marked ? SelectPairTouchListener::SWITCH_TARGET_COLOR : White);
    pair.ShowTeamSwitchIcon(marked);
}

// The cell of the pair under the finger, or the one behind it. Even before a free cell a figure leaves its
// middle within reach.
const Cell& CellOfPairAt(Vec2 point, const PlayerPair& dragged, Vec2 ground) {
    const Cell& behind = CellAt(ground);
    const PlayerPair* pair = PairAt(point);
    const Cell* stand = pair && pair != &dragged ? Grid().GetPairPositionSet(pair->PairId) : nullptr;
    // With no other figure there, the ground decides; with a figure and an occupied cell behind
    // it, the figure does.
    if (!stand || behind.ExistPairId != -1)
        return stand ? *stand : behind;
    const float toMiddle = (BattleGridManager::GetPosition(behind.PosX, behind.PosY) - ground).Length();
    // Only before a free cell do distances count: a face 0.4 away beats a middle 0.6 away, and the
    // pair's own cell is taken.
    return ToFace(*pair->charaFront, point) < toMiddle ? *stand : behind;
}

// Who walks in from beyond the field counts as on its edge.
GridPos PlaceOf(const PlayerPair& pair) {
    const auto [x, y] = pair.BookedCell();
    return {std::clamp(x, FrontColumn, LastColumn), y};
}

void Send(PlayerPair& pair, GridPos from, GridPos to) {
    pair.oldGameX = from.X;
    pair.oldGameY = from.Y;
    pair.targetGameX = to.X;  // while it still walks in, the command waits
    pair.targetGameY = to.Y;
    // A refused booking is no failure: the grid is asked to search again around the wanted cell
    // instead of the pair being told to go.
    if (Grid().SetMoveTarget(pair.PairId, to.X, to.Y))
        SendGoMessage(pair, to.X, to.Y);
    else  // somebody else stands there
        Grid().ReSerche(pair.PairId, to.X, to.Y);
}

void Chase(PlayerPair& pair, Enemy& enemy) {
    // MoveTargetMagicCircle reads these two fields to lay its circle on the enemy.
    pair.isTargetEnemy = true;
    pair.targetEnemyId = enemy.EnemyID();
    enemy.TargetDecided();
}

// The pair's own cell readies its skill, and a cell held by a pair that can't move is refused.
// Otherwise the pair is sent there, after a swap partner has left or a chase has been noted.
void Command(PlayerPair& pair, const Cell& cell, Enemy* enemy) {
    if (cell.ExistPairId == pair.PairId)
        return ReadySkill(pair.charaFront.get());
    PlayerPair* other = MovablePairOn(cell);
    if (cell.ExistPairId != -1 && !other)
        return;

    // Taken before anything changes, since it is both the pair's old place and the partner's goal.
    const GridPos from = PlaceOf(pair);
    // Frees the old cell first; a partner sent there would otherwise find it taken.
    Grid().DeletePairPos(pair.PairId);
    if (other) {
        other->EndChase();
        // In a swap between (2,1) and (4,0) the partner is sent to (2,1) first, then the pair to
        // (4,0).
        Send(*other, PlaceOf(*other), from);
    } else if (enemy) {
        Chase(pair, *enemy);
    }
    Send(pair, from, {cell.PosX, cell.PosY});
}

}  // namespace

bool SelectPairTouchListener::HasMoved(const TouchInfo& info) const {
    // Measures where the finger is now, not the way it went: a drag that comes back to within 0.25
    // of its start counts as a tap.
    return (info.WorldPoisition() - downPos).Length() >= TapRadius;
}

// --- Down

void SelectPairTouchListener::OnTouchDown(const TouchInfo& info) {
    // A screen may lie over a battle that is decided.
    if (GameTime::IsStopped() || Controller().IsResult())
        return;
    // `selected` outlasts the release, so the pair of the last touch is reset here, before another
    // takes its place.
    if (selected)
        Deselect(*selected);
    downPos = info.WorldPoisition();
    PlayerPair* pair = IsOnButton(info.ScreenPosition) ? nullptr : PairAt(downPos);
    // A button and an empty spot both end here, with no pair selected or held.
    if (!pair)
        return ReadySkill(Players().GetSkillButtonForTap(downPos));
    if (pair->Has(AilmentType::FORBID_MOVE))
        return;

    ReadySkill(nullptr);
    // In auto play nothing is picked up, so OnDrag marks no goal and the release can only ready a
    // skill.
    if (!IsAuto())
        PickUp(*pair);
    Select(*pair);
}

void SelectPairTouchListener::PickUp(PlayerPair& pair) {
    if (Dragging)
        engine::Destroy(Dragging);
    Dragging = &engine::Instantiate(engine::LoadTemplate(BattleResource::TEMPLATE_DRAG_CHARA));
    Dragging->SetWorldPosition(downPos);
    Dragging->GetInChildren<engine::SpriteRenderer>()->sprite =
        engine::Sprite::Find(Format("chara/{0:00}/small_idle", static_cast<int>(pair.charaFront->charaType)));
    // Clears the flag on all others, so that a single pair's circle follows the finger.
    for (const auto& other : Players().AllPairs())
        other->isTouching = other == &pair;
    // Overwrites the cell previewed by an earlier drag.
    SetTouchTarget(pair, {});
}

void SelectPairTouchListener::Select(PlayerPair& pair) {
    selected = &pair;
    // The height of the feet, not of the finger, which may have taken the figure by its head.
    // GoalOf needs it for drags straight ahead.
    heldHeight = pair.Position().y;
    isHolding = true;
    pair.EndChase();
    pair.FocusMsg->OnFocus();
    Grid().GridTileColorChange();
    BattleAbilityAreaController::Instance()->ShowBattleArea(true, pair.PairId);
    for (const auto& chara : pair.Charas()) {
        chara->ShowAttackArea();
        chara->ShowAreaRender();
    }
}

// --- Drag

void SelectPairTouchListener::OnDrag(const TouchInfo& info) {
    if (isHolding && (!selected || selected->IsDead() || Controller().IsResult())) {
        // With the hold ended here, lifting the finger later gives no command.
        isHolding = false;
        PutDown();
    }
    if (!Dragging)
        return;
    Dragging->SetWorldPosition(info.WorldPoisition());
    Grid().GridTileColorChange();
    BattleAbilityAreaController::Instance()->ShowBattleArea(true, selected->PairId);
    Mark(*selected, GoalOf(info));
}

// On another figure the finger means that one. Drawn straight ahead, a pair keeps its line, however held.
SelectPairTouchListener::Goal SelectPairTouchListener::GoalOf(const TouchInfo& info) const {
    // An ailment may also set in during the drag, so this is asked anew each time; the empty goal
    // then takes the marks away.
    if (!HasMoved(info) || selected->Has(AilmentType::FORBID_MOVE) || selected->Has(AilmentType::ANGER))
        return {};
    const Vec2 point = info.WorldPoisition();
    if (Enemy* enemy = EnemyAt(point))
        return {CellOf(*enemy), enemy};
    const bool isAhead = std::abs(point.y - downPos.y) < SameHeight;
    // Taken at height 2.0 with feet at 1.0, a finger at 2.2 still reads the ground at 1.0; at 2.4
    // its own height counts.
    const Cell& cell = CellOfPairAt(point, *selected, isAhead ? Vec2{point.x, heldHeight} : point);
    return {&cell, cell.IsEnemy() ? Enemies().Find(cell.ExistEnemyId.front()) : nullptr};
}

void SelectPairTouchListener::Mark(PlayerPair& pair, const Goal& goal) {
    const auto& [cell, target] = goal;
    if (cell)
        FieldManager::Instance()->HighlightLine(BattleGridManager::GetPosition(cell->PosX, cell->PosY));
    else
        FieldManager::Instance()->ResetHighlightLine();
    // Just a free cell becomes the touch target. An enemy is shown through isSercheTargetEnemy and
    // a swap partner through its colour.
    const bool isFree = cell && cell->ExistPairId == -1 && !target;
    SetTouchTarget(pair, isFree ? GridPos{cell->PosX, cell->PosY} : GridPos());

    const PlayerPair* partner = cell ? MovablePairOn(*cell) : nullptr;
    // Goes through all pairs each time, so the partner marked a moment ago loses its mark once the
    // finger moves on.
    for (const auto& other : Players().AllPairs())
        MarkForSwitch(*other, other == partner && other != &pair);
    pair.isSercheTargetEnemy = target != nullptr;
    if (target)
        pair.sercheTargetEnemyId = target->EnemyID();
    for (const auto& enemy : Enemies().All())
        enemy->ShowTargetIcon(enemy == target);
}

// --- Up

void SelectPairTouchListener::OnTouchUp(const TouchInfo& info) {
    if (IsAuto() && selected)
        SetTouchTarget(*selected, {});
    // Clears the flag as it reads it, so one hold is released at most once, and not at all when
    // OnDrag has already ended it.
    if (std::exchange(isHolding, false)) {
        // The marks may go first because Release works out its goal from the finger's position,
        // not from them.
        PutDown();
        if (selected && IsAuto())
            ReadySkill(selected->charaFront.get());
        else if (selected)
            Release(*selected, info);
    }
}

void SelectPairTouchListener::PutDown() {
    engine::Destroy(Dragging);
    Grid().LineColorClearAll();
    FieldManager::Instance()->ResetHighlightLine();
    BattleAbilityAreaController::Instance()->HideBattleArea();
    if (selected)
        HideReach(*selected);
    for (const auto& pair : Players().AllPairs()) {
        // With this flag down, the circle reads the ordered cell again instead of the previewed
        // one.
        pair->isTouching = false;
        MarkForSwitch(*pair, false);
    }
    for (const auto& enemy : Enemies().All())
        enemy->ShowTargetIcon(false);
}

void SelectPairTouchListener::Release(PlayerPair& pair, const TouchInfo& info) {
    // PutDown leaves this flag alone. It is lowered before the early returns, so that no path
    // keeps the preview of an enemy.
    pair.isSercheTargetEnemy = false;
    if (pair.IsDead())
        return;
    // An angry pair can't be sent, so even a long drag only readies its skill.
    if (!HasMoved(info) || pair.Has(AilmentType::ANGER))
        return ReadySkill(pair.charaFront.get());
    // A pair that was forbidden to move during the drag gets an empty goal, and nothing happens.
    if (const Goal goal = GoalOf(info); goal.cell)
        Command(pair, *goal.cell, goal.enemy);
}

}  // namespace Battle
