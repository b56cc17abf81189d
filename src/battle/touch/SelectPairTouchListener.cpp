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
#include "engine/base/Time.h"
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
constexpr double Glance = 0.5;      // quicker drags are over before anybody has looked at their marks
constexpr float FingerBelowFeet = 0.3f;
constexpr engine::Color White{1, 1, 1, 1};

bool IsAuto() {
    return UserManager::Cache().AutoBattle;
}

float ToFace(const PlayerChara& chara, Vec2 point) {
    constexpr Vec2 Face{0, 1.4f};
    return (chara.Position() + Face - point).Length();
}

float ToFace(const PlayerPair& pair, Vec2 point) {
    const float toFront = ToFace(*pair.charaFront, point);
    return pair.charaBack ? std::min(toFront, ToFace(*pair.charaBack, point)) : toFront;
}

// Those of the HUD lie over the field, and on wide screens over figures.
bool IsOnButton(Vec2 screenPoint) {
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
bool IsOpenToPairs(int column) {
    return column >= FrontColumn && column <= WaitColumn;
}

// Null where no pair can be sent. Figures reach above the road: up there a finger means the upper line.
const Cell* CellAt(Vec2 point) {
    point.y = std::min(point.y, BattleGridManager::GetPosition(0, BattleGridManager::LineCount - 1).y);
    GridPos cell = BattleGridManager::GetPoint(point);  // for the seams between the cells' areas
    for (const engine::Area* area : engine::AreasAt(point, "Grid"))
        cell = BattleGridManager::CellOf(*area->node).value_or(cell);
    return IsOpenToPairs(cell.X) ? Grid().GetPositionSet(cell.X, cell.Y) : nullptr;
}

// The cell that it stands on or walks to; null where no pair can be sent.
const Cell* CellOf(const Enemy& enemy) {
    const Cell* cell = Grid().GetEnemyPositionSet(enemy.EnemyID());
    return cell && IsOpenToPairs(cell->PosX) ? cell : nullptr;
}

// Its size follows from where blows hit it.
bool IsOnFigure(const Enemy& enemy, Vec2 fromFeet) {
    const float size = enemy.hitEffectHeigh;
    return std::abs(fromFeet.x) < 1.4f * size && fromFeet.y > -FingerBelowFeet && fromFeet.y < 3.4f * size;
}

// As for pairs, among the enemies whom a pair can reach. Null when a pair's face is nearer.
Enemy* EnemyAt(Vec2 point) {
    Enemy* nearest = nullptr;
    const PlayerPair* pair = PairAt(point);
    float shortest = pair ? ToFace(*pair, point) : std::numeric_limits<float>::max();
    for (const auto& enemy : Enemies().All()) {
        // One that covers several lines stands on the lowest.
        constexpr Vec2 OneLine{BattleGridManager::lineBufW, BattleGridManager::LineH};
        const int linesDown = std::min(static_cast<int>(enemy->sizeType), enemy->currentGameY);
        const Vec2 fromFeet = point - enemy->Position() + OneLine * static_cast<float>(linesDown);
        const float distance = (fromFeet - Vec2{0, 2 * enemy->hitEffectHeigh}).Length();
        if (distance < shortest && IsOnFigure(*enemy, fromFeet) && !enemy->IsDead() && CellOf(*enemy)) {
            nearest = enemy.get();
            shortest = distance;
        }
    }
    return nearest;
}

PlayerPair* MovablePairOn(const Cell& cell) {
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
const Cell* CellOfPairAt(Vec2 point, const PlayerPair& dragged, Vec2 ground) {
    const Cell* behind = CellAt(ground);
    const PlayerPair* pair = PairAt(point);
    const Cell* stand = pair && pair != &dragged ? Grid().GetPairPositionSet(pair->PairId) : nullptr;
    if (!stand || !behind || behind->ExistPairId != -1)
        return stand ? stand : behind;
    const float toMiddle = (BattleGridManager::GetPosition(behind->PosX, behind->PosY) - ground).Length();
    return ToFace(*pair->charaFront, point) < toMiddle ? stand : behind;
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
    if (Grid().SetMoveTarget(pair.PairId, to.X, to.Y))
        SendGoMessage(pair, to.X, to.Y);
    else  // somebody else stands there
        Grid().ReSerche(pair.PairId, to.X, to.Y);
}

void Chase(PlayerPair& pair, Enemy& enemy) {
    pair.isTargetEnemy = true;
    pair.targetEnemyId = enemy.EnemyID();
    enemy.TargetDecided();
}

void Command(PlayerPair& pair, const Cell& cell, Enemy* enemy) {
    const bool isNoMove = cell.ExistPairId == pair.PairId || (cell.PosX == WaitColumn && !cell.IsEnemy());
    if (isNoMove || pair.Has(AilmentType::ANGER))
        return ReadySkill(pair.charaFront.get());
    PlayerPair* other = MovablePairOn(cell);
    if (cell.ExistPairId != -1 && !other)
        return;

    const GridPos from = PlaceOf(pair);
    Grid().DeletePairPos(pair.PairId);
    if (other) {
        other->EndChase();
        Send(*other, PlaceOf(*other), from);
    } else if (enemy) {
        Chase(pair, *enemy);
    }
    Send(pair, from, {cell.PosX, cell.PosY});
}

}  // namespace

bool SelectPairTouchListener::HasMoved(const TouchInfo& info) const {
    return (info.WorldPoisition() - downPos).Length() >= TapRadius;
}

// --- Down

void SelectPairTouchListener::OnTouchDown(const TouchInfo& info) {
    // A screen may lie over a battle that is decided.
    if (GameTime::IsStopped() || Controller().IsResult())
        return;
    if (selected)
        Deselect(*selected);
    downPos = info.WorldPoisition();
    downTime = engine::Time::real;
    PlayerPair* pair = IsOnButton(info.ScreenPosition) ? nullptr : PairAt(downPos);
    if (!pair)
        return ReadySkill(Players().GetSkillButtonForTap(downPos));
    if (pair->Has(AilmentType::FORBID_MOVE))
        return;

    ReadySkill(nullptr);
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
    for (const auto& other : Players().AllPairs())
        other->isTouching = other == &pair;
    SetTouchTarget(pair, {});
}

void SelectPairTouchListener::Select(PlayerPair& pair) {
    selected = &pair;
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
        isHolding = false;
        PutDown();
    }
    if (!Dragging)
        return;
    Dragging->SetWorldPosition(info.WorldPoisition());
    Grid().GridTileColorChange();
    BattleAbilityAreaController::Instance()->ShowBattleArea(true, selected->PairId);
    if (HasMoved(info))
        Follow(info);
    else
        PointNowhere(*selected);
    MarkTargets(*selected);
}

// A quick finger crosses several cells in one frame: the last one that counts is meant.
void SelectPairTouchListener::Follow(const TouchInfo& info) {
    if (selected->Has(AilmentType::FORBID_MOVE))
        return PointNowhere(*selected);
    TouchInfo before = info;
    before.ScreenPosition = info.ScreenPosition - info.DeltaPosition;
    constexpr int Steps = 8;
    for (int back = 0; back <= Steps; ++back)
        if (PointAt(Lerp(info.WorldPoisition(), before.WorldPoisition(), back / float{Steps}), *selected))
            return;
}

bool SelectPairTouchListener::PointAt(Vec2 point, PlayerPair& pair) {
    Enemy* enemy = EnemyAt(point);
    // Taken by the face and quickly drawn straight ahead, it stays in its line.
    const bool isAhead = std::abs(point.y - downPos.y) < SameHeight && engine::Time::real - downTime < Glance;
    const Vec2 ground = isAhead ? Vec2{point.x, heldHeight} : point;
    const Cell* cell = enemy ? CellOf(*enemy) : CellOfPairAt(point, pair, ground);
    if (!cell)
        return false;
    if (!enemy && cell->IsEnemy())
        enemy = Enemies().Find(cell->ExistEnemyId.front());
    if (cell->PosX == WaitColumn && !enemy)
        return false;
    moveGrid = {cell->PosX, cell->PosY};
    aimed = enemy;
    FieldManager::Instance()->HighlightLine(Grid().GetPosition(cell->PosX, cell->PosY));
    SetTouchTarget(pair, cell->ExistPairId == -1 && !enemy ? *moveGrid : GridPos());

    const PlayerPair* other = MovablePairOn(*cell);
    hitPairId = other ? other->PairId : -1;
    pair.isSercheTargetEnemy = enemy != nullptr;
    if (enemy)
        pair.sercheTargetEnemyId = enemy->EnemyID();
    return true;
}

// Let go there, the pair keeps its order.
void SelectPairTouchListener::PointNowhere(PlayerPair& pair) {
    moveGrid.reset();
    aimed = nullptr;
    hitPairId = -1;
    pair.isSercheTargetEnemy = false;
    SetTouchTarget(pair, {});
    FieldManager::Instance()->ResetHighlightLine();
}

void SelectPairTouchListener::MarkTargets(const PlayerPair& pair) const {
    for (const auto& other : Players().AllPairs())
        MarkForSwitch(*other, other->PairId == hitPairId && other != &pair);
    for (const auto& enemy : Enemies().All())
        enemy->ShowTargetIcon(pair.isSercheTargetEnemy && enemy->EnemyID() == pair.sercheTargetEnemyId);
}

// --- Up

void SelectPairTouchListener::OnTouchUp(const TouchInfo& info) {
    if (IsAuto() && selected)
        SetTouchTarget(*selected, {});
    if (std::exchange(isHolding, false)) {
        PutDown();
        if (selected && IsAuto())
            ReadySkill(selected->charaFront.get());
        else if (selected)
            Release(*selected, info);
    }
    moveGrid.reset();
    aimed = nullptr;
    hitPairId = -1;
}

void SelectPairTouchListener::PutDown() {
    engine::Destroy(Dragging);
    Grid().LineColorClearAll();
    FieldManager::Instance()->ResetHighlightLine();
    BattleAbilityAreaController::Instance()->HideBattleArea();
    if (selected)
        HideReach(*selected);
    for (const auto& pair : Players().AllPairs()) {
        pair->isTouching = false;
        MarkForSwitch(*pair, false);
    }
    for (const auto& enemy : Enemies().All())
        enemy->ShowTargetIcon(false);
}

void SelectPairTouchListener::Release(PlayerPair& pair, const TouchInfo& info) {
    pair.isSercheTargetEnemy = false;
    if (pair.IsDead())
        return;
    if (!HasMoved(info))
        return ReadySkill(pair.charaFront.get());
    if (!moveGrid)
        return;
    // Whoever walked on since is still the one that was meant.
    const Cell* cell = aimed ? CellOf(*aimed) : nullptr;
    Command(pair, cell ? *cell : *Grid().GetPositionSet(moveGrid->X, moveGrid->Y),
            cell ? aimed.get() : nullptr);
}

}  // namespace Battle
