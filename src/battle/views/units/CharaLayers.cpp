/*
 * Keeps draw orders in step with positions at each late update. The sprite and stage effect
 * components derive theirs from a height through Effects::OrderAt, while the gleam takes its
 * sprite's order plus one.
 */
#include "battle/views/units/CharaLayers.h"

#include <numbers>

#include "engine/base/Time.h"

namespace Battle {

COMPONENT(CharaSpriteLayerChange)
COMPONENT(CharaStageEffectLayerChange)
COMPONENT(CharacterEffectController)

void CharaSpriteLayerChange::OnStart() {
    node->layer = "TouchCharaObject";
    render = node->Get<engine::SpriteRenderer>();
}

void CharaSpriteLayerChange::OnLateUpdate() {
    if (render)
        render->order = Effects::OrderAt(node->WorldPosition().y, defOrder);
}

void CharaStageEffectLayerChange::OnLateUpdate() {
    UpdateOrder(Effects::OrderAt(node->Parent()->WorldPosition().y, defOrder));
}

void CharaStageEffectLayerChange::UpdateOrder(int sortingOrder) {
    const auto sort = [this](const auto& graphics, int order) {
        for (const auto& graphic : graphics) {
            graphic->sortingLayer = sortingLayerName;
            graphic->order = order;
        }
    };
    // At order 1000 the back graphics get 900 and the front ones 1300, which leaves room for the
    // unit between them.
    sort(backParticleRenderers, sortingOrder - 100);
    sort(frontParticleRenders, sortingOrder + 300);
}

void CharacterEffectController::OnLateUpdate() {
    constexpr float FigureHeight = 2.1f;
    gleam->node->SetActive(scrollSwitch);
    if (!scrollSwitch)
        return;
    // Wraps from 1 to 0 to start the next pass. While switched off, `pass` keeps its value and the
    // gleam later resumes there.
    pass = std::fmod(pass + scrollSpeed * engine::Time::delta, 1.0f);
    gleam->node->SetPosition({0, pass * FigureHeight});
    // Zero at both ends and strongest halfway, so the jump from head to feet is not seen.
    gleam->color.a = AddValue * std::sin(pass * std::numbers::pi_v<float>);
    gleam->order = node->Get<engine::SpriteRenderer>()->order + 1;
}

}  // namespace Battle
