/*
 * Small behaviours that an enemy's pieces run by themselves: one slides the look aside when
 * GroupNo changes, one renews a sprite's order in each late update from the height of its root,
 * one fades a sign, and one triggers the cloud's animation. The sorting does nothing until Init
 * has handed it a root.
 */
#include "battle/views/units/EnemySprites.h"

#include "battle/enemies/Enemy.h"
#include "engine/motion/Animator.h"

using namespace engine;

namespace Battle {

COMPONENT(EnemyViewPositionController)
COMPONENT(EnemySpriteSortingLauyerChanger)
COMPONENT(EnemySignStatusSwitcher)
COMPONENT(EnemyExplosionController)

void EnemyViewPositionController::OnStart() {
    enemy = node->GetInParents<Enemy>();
}

void EnemyViewPositionController::OnUpdate() {
    if (!enemy || enemy->IsDead())
        return twen.Pause();
    // The old number is replaced as it is compared, so a slide starts only on a change. Number 2
    // leads to (0.2, 0.4); a negative one counts as 0.
    if (std::exchange(oldGroupNo, enemy->GroupNo) == enemy->GroupNo)
        return;
    twen.Kill();
    twen = MoveTo(node, CHAIN_DIFF_ONE * static_cast<float>(std::max(oldGroupNo, 0)), moveSpeed);
}

void EnemySpriteSortingLauyerChanger::Init(Node& root) {
    rootTrans = &root;
    render = node->Get<SpriteRenderer>();
    render->sortingLayer = SortingLayer::Chara;
    defSortingOrder = render->order;
}

void EnemySpriteSortingLauyerChanger::OnLateUpdate() {
    if (rootTrans)
        render->order = Effects::OrderAt(rootTrans->WorldPosition().y, defOrder) + defSortingOrder;
}

void EnemySignStatusSwitcher::SwitchStatusTo(Status status) {
    const Ref<Graphic> sign = node->Get<Graphic>();
    if (!sign || std::exchange(currentStatus, status) == status)
        return;
    fading.Kill();
    // Show starts clear and ends opaque, Hide the reverse; Stay jumps to opaque without a fade.
    sign->color.a = status == Status::Show ? 0 : 1;
    if (status != Status::Stay)
        fading = FadeTo(sign, 1 - sign->color.a, 0.15f);
}

void EnemySignStatusSwitcher::Deactivate() {
    // Forgetting Hide lets a later Hide fade again.
    if (currentStatus == Status::Hide)
        currentStatus = Status::None;
    node->SetActive(false);
}

void EnemyExplosionController::Trigger(const char* name) {
    node->Get<Animator>()->SetTrigger(name);
}

}  // namespace Battle
