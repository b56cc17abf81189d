/*
 * Collects the enemies within a character's reach and previews that reach on the field. Init()
 * binds the areas to the character and switches on those of its range; they then admit enemies by
 * column into its two lists. The preview uses separate copies of the area pictures, which a
 * routine moves each frame until they are hidden, so the real areas stay where they are.
 */
#include "battle/field/PlayerCharaSearchAreaController.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/FieldUnits.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::Color;
using engine::Node;
using engine::SpriteRenderer;

COMPONENT(PlayerCharaSearchArea)
COMPONENT(PlayerCharaSearchAttackArea)
COMPONENT(PlayerCharaSearchAreaController)

namespace {

constexpr Color transparent{0, 0, 0, 0};

bool IsWithinWalkingColumns(const Enemy& enemy) {
    const int column = enemy.currentGameX;
    // Columns 4 to 9 count in full and those outside 3 to 10 not at all; just the two outer
    // columns need the position within the cell.
    if (column != FirstColumn && column != WaitColumn)
        return IsFightColumn(column);
    const bool isPastMiddle = enemy.Position().x >= BattleGridManager::GetWorldX(column, enemy.currentGameY);
    // An enemy exactly on the centre counts in column 3 but no longer in column 10.
    return column == FirstColumn ? isPastMiddle : !isPastMiddle;
}

// The area's picture alone, free to stand elsewhere.
Node* CopyPicture(const Node& area) {
    const SpriteRenderer& original = *area.Get<SpriteRenderer>();
    // Copies no area component, so the preview can't add enemies to a list. Colour and size are
    // taken as they are now, so Init() must have coloured the area before.
    Node& copy = engine::CreateNode(area.name + "Preview");
    copy.SetScale(area.Scale());
    copy.SetRotation(area.Rotation());
    auto& picture = copy.Add<SpriteRenderer>();
    picture.sprite = original.sprite;
    picture.color = original.color;
    picture.size = original.size;
    picture.order = original.order;
    return &copy;
}

}  // namespace

void PlayerCharaSearchArea::Init(PlayerChara& owner, Color color) {
    chara = &owner;
    node->Get<SpriteRenderer>()->color = color;
}

std::vector<int>* PlayerCharaSearchArea::List() {
    return chara ? &chara->MoveTargetEnemys : nullptr;
}

std::optional<int> PlayerCharaSearchArea::Admit(Node& unit) const {
    const Enemy* enemy = EnemyOf(unit);
    return enemy && IsWithinWalkingColumns(*enemy) ? std::optional(enemy->EnemyID()) : std::nullopt;
}

std::vector<int>* PlayerCharaSearchAttackArea::List() {
    return chara ? &chara->AttackTargetEnemys : nullptr;
}

std::optional<int> PlayerCharaSearchAttackArea::Admit(Node& unit) const {
    const Enemy* enemy = EnemyOf(unit);
    // Goes by whole columns: an enemy in the first half of column 3 can be struck but not yet
    // walked up to.
    return enemy && IsFightColumn(enemy->currentGameX) ? std::optional(enemy->EnemyID()) : std::nullopt;
}

void PlayerCharaSearchAreaController::Init(int attackType, PlayerChara& playerChara, AttributeType att) {
    atType = attackType;
    pChara = &playerChara;
    node->SetWorldPosition(playerChara.Pair->node->WorldPosition());
    for (int type = 0; type < std::ssize(searcheAreas); ++type) {
        const PlayerCharaSearcheAreaSet& set = searcheAreas[type];
        // A set may lack its move area, but the attack area is required. Set 0 needs both when the
        // range is 0, because the preview copies them.
        if (set.Move) {
            set.Move->Init(playerChara, transparent);
            set.Move->node->SetActive(type == 0 && attackType == 0);
        }
        set.Attack->Init(playerChara, ColorOf(att, transparent));
        set.Attack->node->SetActive(type == attackType);
    }
}

void PlayerCharaSearchAreaController::ShowSercheArea() {
    // A second call while the preview stands would leave the first copies and their routine
    // without a reference.
    if (attackAreaShowObj)
        return;
    const PlayerCharaSearcheAreaSet& set = searcheAreas.at(atType);
    if (atType == 0)
        moveAreaShowObj = CopyPicture(*set.Move->node);
    attackAreaShowObj = CopyPicture(*set.Attack->node);
    following = Start(FollowPair());
}

void PlayerCharaSearchAreaController::HideSercheArea() {
    // The routine stops before its nodes go. OnDestroy() comes here too, as the copies are nodes
    // of their own.
    Stop(following);
    Destroy(moveAreaShowObj);
    Destroy(attackAreaShowObj);
}

engine::Routine PlayerCharaSearchAreaController::FollowPair() {
    // Tested anew each frame, because the copy, the character or its pair can disappear while the
    // routine waits.
    while (attackAreaShowObj && pChara && pChara->Pair) {
        const engine::Vec2 place = PreviewPlace();
        attackAreaShowObj->SetWorldPosition(place);
        if (moveAreaShowObj)
            moveAreaShowObj->SetWorldPosition(place);
        co_await engine::NextFrame();
    }
}

engine::Vec2 PlayerCharaSearchAreaController::PreviewPlace() const {
    const PlayerPair& pair = *pChara->Pair;
    // A pair that is after an enemy shows its reach at that enemy's position; if the enemy isn't
    // found, the cells below decide.
    if (pair.isSercheTargetEnemy)
        if (const Enemy* enemy = EnemyManager::Instance()->Find(pair.sercheTargetEnemyId))
            return enemy->Position();
    const int x = pair.isTouching ? pair.touchTargetGameX : pair.targetGameX;
    const int y = pair.isTouching ? pair.touchTargetGameY : pair.targetGameY;
    // -1 means no cell is set. Without this test GetPosition(-1, -1) would answer with the nearest
    // cell, (0, 0), and the preview would jump to that corner.
    return x != -1 && y != -1 ? BattleGridManager::GetPosition(x, y) : pair.Position();
}

}  // namespace Battle
