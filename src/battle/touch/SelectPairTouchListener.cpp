#include "battle/touch/SelectPairTouchListener.h"

#include "app/text/Format.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleAbilityAreaController.h"
#include "battle/field/FieldManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/MoveCommand.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/IPlayerPairView.h"
#include "data/player/UserManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {
namespace {

using engine::Vec2;
using Cell = BattleGridManager::PositionSet;
using GridPos = BattleGridManager::GridPos;

constexpr float TapRadius = 0.1f;
constexpr int FrontColumn = 4, ColumnBeforeTree = 10;  // pairs go to the latter only against an enemy
constexpr engine::Color White{1, 1, 1, 1};

BattleGridManager& Grid() {
    return *BattleGridManager::Instance();
}

bool IsAuto() {
    return UserManager::Cache().AutoBattle;
}

// Figures overlap the line behind them: the one whose middle is nearest wins.
PlayerPair* PairAt(Vec2 point) {
    PlayerPair* nearest = nullptr;
    float shortest = 0;
    for (const engine::Area* area : engine::AreasAt(point, "TouchCharaObject")) {
        auto* pair = area->node->GetInParents<PlayerPair>();
        if (!pair)
            continue;
        const float distance = (pair->Position() + area->offset - point).Length();
        if (!nearest || distance < shortest) {
            nearest = pair;
            shortest = distance;
        }
    }
    return nearest;
}

// Null where no pair can be sent.
const Cell* CellAt(Vec2 point) {
    GridPos cell = BattleGridManager::GetPoint(point);  // for the seams between the cells' areas
    for (const engine::Area* area : engine::AreasAt(point, "Grid"))
        cell = BattleGridManager::CellOf(*area->node).value_or(cell);
    if (cell.X < FrontColumn || cell.X > ColumnBeforeTree)
        return nullptr;
    return Grid().GetPositionSet(cell.X, cell.Y);
}

PlayerPair* MovablePairOn(const Cell& cell) {
    PlayerPair* pair = PlayerManager::Instance()->FindPair(cell.ExistPairId);
    return pair && !pair->Has(AilmentType::FORBID_MOVE) ? pair : nullptr;
}

// Null takes back the readied one.
void ReadySkill(PlayerChara* chara) {
    MessageDispatcher::SendMessage(chara, BattleMainSceneController::GameController(),
                                   TelegramType::GameControllerSkillReady);
}

void HideReach(PlayerPair& pair) {
    for (const auto& chara : pair.Charas()) {
        chara->HideAttackArea();
        chara->HideAreaRender();
    }
    pair.FocusMsg->OnBlur();
}

void SetTarget(PlayerPair& pair, GridPos cell) {
    pair.targetGameX = cell.X;
    pair.targetGameY = cell.Y;
}

void SetTouchTarget(PlayerPair& pair, GridPos cell) {
    pair.touchTargetGameX = cell.X;
    pair.touchTargetGameY = cell.Y;
}

void Deselect(PlayerPair& pair) {
    pair.isTouching = pair.isSercheTargetEnemy = false;
    HideReach(pair);
    SetTarget(pair, {});
    pair.ShowTeamSwitchIcon(false);
}

void MarkForSwitch(PlayerPair& pair, bool marked) {
    BattleUtil::Paint(pair, marked ? SelectPairTouchListener::SWITCH_TARGET_COLOR : White);
    pair.ShowTeamSwitchIcon(marked);
}

void SendToPlaceOf(PlayerPair& pair, PlayerPair& other) {
    SetTarget(pair, {});
    Grid().DeletePairPos(pair.PairId);
    if (!Grid().SetMoveTarget(other.PairId, pair.currentGameX, pair.currentGameY))
        return;
    other.oldGameX = other.currentGameX;
    other.oldGameY = other.currentGameY;
    SendGoMessage(other, pair.currentGameX, pair.currentGameY);
}

void Aim(PlayerPair& pair, const Cell& cell) {
    const Cell* own = Grid().GetPairPositionSet(pair.PairId);
    pair.oldGameX = own ? own->PosX : -1;
    pair.oldGameY = own ? own->PosY : -1;
    const bool isBlocked = cell.ExistPairId != -1 && !cell.IsEnemy();
    SetTarget(pair, isBlocked ? GridPos() : GridPos{cell.PosX, cell.PosY});
    if (!cell.IsEnemy())
        return;
    pair.isTargetEnemy = true;
    pair.targetEnemyId = cell.ExistEnemyId.front();
    if (Enemy* enemy = EnemyManager::Instance()->Find(pair.targetEnemyId))
        enemy->TargetDecided();
}

void Stay(PlayerPair& pair, const Cell& cell) {
    ReadySkill(pair.charaFront.get());
    if (pair.isTargetEnemy)
        Grid().ReSerche(pair.PairId, cell.PosX, cell.PosY);
    pair.isTargetEnemy = false;
}

void Command(PlayerPair& pair, const Cell& cell) {
    if (pair.Has(AilmentType::ANGER))
        return ReadySkill(pair.charaFront.get());
    if (cell.ExistPairId == pair.PairId || (cell.PosX == ColumnBeforeTree && !cell.IsEnemy()))
        return Stay(pair, cell);

    if (PlayerPair* other = MovablePairOn(cell))
        SendToPlaceOf(pair, *other);
    else
        Aim(pair, cell);
    if (Grid().SetMoveTarget(pair.PairId, cell.PosX, cell.PosY))
        SendGoMessage(pair, cell.PosX, cell.PosY);
}

}  // namespace

bool SelectPairTouchListener::HasMoved(const TouchInfo& info) const {
    return (info.WorldPoisition() - downPos).Length() >= TapRadius;
}

// --- Down

void SelectPairTouchListener::OnTouchDown(const TouchInfo& info) {
    // A screen may lie over a battle that is decided.
    if (GameTime::IsStopped() || BattleMainSceneController::GameController()->IsResult())
        return;
    if (selected)
        Deselect(*selected);
    downPos = info.WorldPoisition();
    PlayerPair* pair = PairAt(downPos);
    if (!pair)
        return ReadySkill(PlayerManager::Instance()->GetSkillButtonForTap(downPos));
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
    for (const auto& other : PlayerManager::Instance()->AllPairs())
        other->isTouching = other == &pair;
    SetTouchTarget(pair, {});
}

void SelectPairTouchListener::Select(PlayerPair& pair) {
    selected = &pair;
    isHolding = true;
    pair.isTargetEnemy = false;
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
    if (!Dragging)
        return;
    if (!selected)
        return PutDown();
    Dragging->SetWorldPosition(info.WorldPoisition());
    Grid().GridTileColorChange();
    BattleAbilityAreaController::Instance()->ShowBattleArea(true, selected->PairId);
    if (const Cell* cell = CellAt(info.WorldPoisition()); cell && HasMoved(info))
        PointAt(*cell, *selected);
    MarkTargets(*selected);
}

void SelectPairTouchListener::PointAt(const Cell& cell, PlayerPair& pair) {
    if (pair.Has(AilmentType::FORBID_MOVE))
        return moveGrid.reset();
    if (cell.PosX == ColumnBeforeTree && !cell.IsEnemy())
        return;
    moveGrid = {cell.PosX, cell.PosY};
    FieldManager::Instance()->HighlightLine(Grid().GetPosition(cell.PosX, cell.PosY));
    const bool isFree = cell.ExistPairId == -1 && !cell.IsEnemy();
    SetTouchTarget(pair, isFree ? *moveGrid : GridPos());

    const PlayerPair* other = MovablePairOn(cell);
    hitPairId = other ? other->PairId : -1;
    pair.isSercheTargetEnemy = cell.IsEnemy();
    if (cell.IsEnemy())
        pair.sercheTargetEnemyId = cell.ExistEnemyId.front();
}

void SelectPairTouchListener::MarkTargets(const PlayerPair& pair) const {
    for (const auto& other : PlayerManager::Instance()->AllPairs())
        MarkForSwitch(*other, other->PairId == hitPairId && other != &pair);
    for (const auto& enemy : EnemyManager::Instance()->All())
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
    hitPairId = -1;
}

void SelectPairTouchListener::PutDown() {
    engine::Destroy(Dragging);
    Grid().LineColorClearAll();
    FieldManager::Instance()->ResetHighlightLine();
    BattleAbilityAreaController::Instance()->HideBattleArea();
    if (selected)
        HideReach(*selected);
    for (const auto& pair : PlayerManager::Instance()->AllPairs()) {
        pair->isTouching = false;
        MarkForSwitch(*pair, false);
    }
    for (const auto& enemy : EnemyManager::Instance()->All())
        enemy->ShowTargetIcon(false);
}

void SelectPairTouchListener::Release(PlayerPair& pair, const TouchInfo& info) {
    pair.isSercheTargetEnemy = false;
    if (!HasMoved(info)) {
        pair.isTargetEnemy = false;
        return ReadySkill(pair.charaFront.get());
    }
    if (moveGrid)
        Command(pair, *Grid().GetPositionSet(moveGrid->X, moveGrid->Y));
}

}  // namespace Battle
