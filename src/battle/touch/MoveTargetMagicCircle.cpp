/*
 * Turns the circle each frame, then moves its node to the pair's target and draws the line back to
 * the pair. Init has to supply the pair first; until then the line stays hidden.
 */
#include "battle/touch/MoveTargetMagicCircle.h"

#include <cmath>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/pairs/PlayerPair.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(MoveTargetMagicCircle)

using engine::Vec2;

namespace {

constexpr float DegreesPerSecond = 360;
constexpr Vec2 HalfAxes{1, 0.6f};

}  // namespace

void MoveTargetMagicCircle::Init(PlayerPair& p, AttributeType att) {
    pair = &p;
    // The attribute's number is the index, so this order has to match the enum: 0 keeps the line's
    // own colour, 1 is red, 5 purple. Other values change nothing.
    const std::array colors{line->color, red, blue, green, yellow, purple};
    if (const auto index = static_cast<size_t>(att); index < colors.size())
        line->color = colors[index];
}

void MoveTargetMagicCircle::OnUpdate() {
    const float turned = circleTrans->Rotation().z + DegreesPerSecond * engine::Time::delta;
    // Keeps the angle from growing without end: 350 plus 18 becomes 8.
    circleTrans->SetRotation({0, 0, std::fmod(turned, 360.0f)});
    if (!pair)
        return line->SetEnabled(false);
    if (pair->CurrentHp() < 1)
        return node->SetActive(false);

    const std::optional<Vec2> target = Target();
    node->SetWorldPosition(target.value_or(pair->Position()));
    line->SetEnabled(target.has_value());
    if (target)
        DrawLine(pair->Position() - *target);
}

std::optional<Vec2> MoveTargetMagicCircle::Target() const {
    if (pair->isSercheTargetEnemy || pair->isTargetEnemy) {
        // The enemy under the finger goes before the one already ordered. If it can't be found,
        // the cell below is used.
        const int enemyId = pair->isSercheTargetEnemy ? pair->sercheTargetEnemyId : pair->targetEnemyId;
        if (const Enemy* enemy = EnemyManager::Instance()->Find(enemyId))
            return enemy->Position();
    }
    const int x = pair->isTouching ? pair->touchTargetGameX : pair->targetGameX;
    const int y = pair->isTouching ? pair->touchTargetGameY : pair->targetGameY;
    if (x < 0 || y < 0)
        return {};
    return BattleGridManager::GetPosition(x, y);
}

// From the circle's edge.
void MoveTargetMagicCircle::DrawLine(Vec2 toPair) {
    // The start lies on an ellipse: a pair straight above gives (0, 0.6), one straight to the
    // right (1, 0).
    const float angle = std::atan2(toPair.y, toPair.x);
    line->points = {{HalfAxes.x * std::cos(angle), HalfAxes.y * std::sin(angle)}, toPair};
}

}  // namespace Battle
