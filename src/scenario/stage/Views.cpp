#include "scenario/stage/Views.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace pemmit::Scenario::UI {

COMPONENT(ScenarioBaseView)
COMPONENT(BGView)
COMPONENT(SpriteView)
COMPONENT(StillView)
COMPONENT(ActorView)

void ScenarioBaseView::SetScale(float scale, float duration) {
    engine::ScaleTo(node, scale, duration);
}

}  // namespace pemmit::Scenario::UI
