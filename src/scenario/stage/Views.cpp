/*
 * Scales a layer by tween and, at each late update, lowers the ground layer on canvases higher
 * than the stage.
 */
#include "scenario/stage/Views.h"

#include <algorithm>

#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "scenario/player/ScenarioConfig.h"

namespace pemmit::Scenario::UI {

COMPONENT(ScenarioBaseView)
COMPONENT(BGView)
COMPONENT(SpriteView)
COMPONENT(StillView)
COMPONENT(GroundView)
COMPONENT(ActorView)

void ScenarioBaseView::SetScale(float scale, float duration) {
    engine::ScaleTo(node, scale, duration);
}

void GroundView::OnLateUpdate() {
    constexpr float stage = ScenarioConfig::ScreenSize.y;
    const float beyond = engine::Canvas::Of(*node)->node->Size().y - stage;
    // A canvas of 1.2 stage heights lowers it by 0.2; from 1.5 on it stays at 0.5.
    node->SetPosition({0, -std::clamp(beyond, 0.0f, stage / 2)});
}

}  // namespace pemmit::Scenario::UI
