#pragma once

#include "engine/scene/Component.h"

namespace pemmit::Scenario::UI {

// One of the sheets of a pane on which things stand.
class ScenarioBaseView : public engine::Component {
public:
    void SetScale(float scale, float duration);
};

class BGView : public ScenarioBaseView {};
class SpriteView : public ScenarioBaseView {};
class StillView : public ScenarioBaseView {};
class ActorView : public ScenarioBaseView {};

}  // namespace pemmit::Scenario::UI
