/*
 * Makes and removes the effects on a unit's body as its buffs and ailments come and go. When the
 * status manager flags a change, each kind is compared with the bit kept for it; a flipped bit
 * either instantiates that kind's template or dismisses the effect held for it. A follower
 * component on each new effect then copies its target's world position in late update. Nothing
 * happens unless OnStart has found a manager above this node and a battle object beside that
 * manager.
 */
#include "battle/hud/status/StatusEffectController.h"

#include "app/text/Format.h"
#include "assets/ResourceController.h"
#include "battle/enemies/Enemy.h"
#include "battle/status/StatusManager.h"
#include "battle/views/effects/EffectLifetime.h"
#include "engine/base/Log.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(BattleStatusEffectPositionUpdate)
COMPONENT(StatusEffectController)

namespace {

using Effect = StatusIcon::Effect;

constexpr int OrderAtZero = 20300;

std::string UnitEffect(int number) {
    return Format("Effects/Prefabs/Battle_Common_Unit_{0:000}", number);
}

bool IsOfWholeBody(Effect effect) {
    return effect == Effect::Up || effect == Effect::Down;
}

// `found` is overwritten at each node, so the result rests on Visit stopping at the first true.
Node* FindBelow(const Node& root, std::string_view name) {
    Node* found = nullptr;
    Visit(root, true, [&](Node& part) { return (found = part.name == name ? &part : nullptr) != nullptr; });
    return found;
}

// Null is allowed, since a kind without a template has its bit set but holds no node. An effect
// with a destroyer is left to end through it.
void HideEffect(Node* effect) {
    if (auto* destroyer = effect ? effect->Get<EffectDestroyer2>() : nullptr)
        destroyer->Destroy();
    else if (effect)
        Destroy(effect);
}

}  // namespace

void BattleStatusEffectPositionUpdate::OnLateUpdate() {
    if (target && target->WorldPosition() != node->WorldPosition())
        node->SetWorldPosition(target->WorldPosition());
}

std::string StatusEffectController::GetTemplateName(StatusIcon::Icon icon, bool isPlayer,
                                                    EnemySizeType size) {
    const Effect effect = StatusIcon::EffectOf(icon);
    if (effect == Effect::None)
        return "";
    // The enum value is itself the template number here: Poison is 16 and gives
    // Battle_Common_Unit_016.
    if (!IsOfWholeBody(effect))
        return UnitEffect(static_cast<int>(effect));
    if (isPlayer)
        return UnitEffect(effect == Effect::Up ? 8 : 9);
    if (size < EnemySizeType::SMALL || size > EnemySizeType::LARGE)
        return "";
    // The size's own value is added to the base: for a size of value 1, Up gives 011 and Down 014.
    return UnitEffect((effect == Effect::Up ? 10 : 13) + static_cast<int>(size));
}

void StatusEffectController::OnStart() {
    statusMgr = node->GetInParents<StatusManager>();
    if (statusMgr)
        bobj = statusMgr->node->Get<BattleObject>();
}

void StatusEffectController::OnUpdate() {
    if (!bobj || !statusMgr->NowUpdateEffect())
        return;
    // Taken down before the comparison, so that a change flagged while effects are being made is
    // seen at the next update.
    statusMgr->ClearNowUpdateEffectFlg();
    for (int kind = 0; kind < StatusIcon::Count; ++kind)
        ChangeStatus(static_cast<StatusIcon::Icon>(kind));
}

void StatusEffectController::ChangeStatus(StatusIcon::Icon icon) {
    const int kind = static_cast<int>(icon);
    if (StatusIcon::IsPresent(icon, *statusMgr) == statusFlg[kind])
        return;
    // flip returns the bitset, so the index reads the new value. The bit stays set even if no
    // effect could be made; a failed load is therefore logged once per status, not at every
    // change.
    if (statusFlg.flip(kind)[kind])
        statusEffects[kind] = ShowEffect(icon);
    else
        HideEffect(std::exchange(statusEffects[kind], nullptr).get());
}

Node* StatusEffectController::ShowEffect(StatusIcon::Icon icon) {
    const auto* enemy = dynamic_cast<const Enemy*>(bobj.get());
    const std::string name = GetTemplateName(icon, !enemy, enemy ? enemy->sizeType : EnemySizeType::SMALL);
    if (name.empty())
        return nullptr;
    const Node* original = ResourceController::ResourcesLoad(name);
    if (!original) {
        LogError(Format("ShowEffect Prefab Load Error:icon={0} prefName={1}", icon, name));
        return nullptr;
    }
    Node& effect = Instantiate(*original);
    Node& parent = ParentFor(icon);
    effect.SetPosition(bobj->Position());
    effect.SetParent(&parent);
    effect.Add<BattleStatusEffectPositionUpdate>().Init(enemy ? parent : *bobj->node);
    for (WorldGraphic* graphic : effect.GetAllInChildren<WorldGraphic>(true)) {
        graphic->sortingLayer = SortingLayer::Chara;
        // The lower a unit stands, the higher its order: y 1.5 gives 18800, y -0.5 gives 20800.
        graphic->order = OrderAtZero - static_cast<int>(std::floor(bobj->Position().y * 1000));
    }
    return &effect;
}

// Up and Down go on the enemy's own node; other effects go to its figure's StatusEffectPos, or to
// this node if there is none. For a pair it is always this node, though the effect follows the
// pair's.
Node& StatusEffectController::ParentFor(StatusIcon::Icon icon) const {
    const auto* enemy = dynamic_cast<const Enemy*>(bobj.get());
    if (!enemy)
        return *node;
    if (IsOfWholeBody(StatusIcon::EffectOf(icon)))
        return *enemy->node;
    const auto& figure = enemy->EnemySpriteRenderRoot;
    Node* const head = figure ? FindBelow(*figure, "StatusEffectPos") : nullptr;
    return head ? *head : *node;
}

}  // namespace Battle
