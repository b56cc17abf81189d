#pragma once

#include "engine/scene/Component.h"

// The layers of a pane on which entities stand.

namespace pemmit::Scenario::UI {

class ScenarioBaseView : public engine::Component {
public:
    MEMBERS(ScenarioBaseView, Component)

    void SetScale(float scale, float duration);
};

class BGView : public ScenarioBaseView {
public:
    MEMBERS(BGView, ScenarioBaseView)
};

class SpriteView : public ScenarioBaseView {
public:
    MEMBERS(SpriteView, ScenarioBaseView)
};

class StillView : public ScenarioBaseView {
public:
    MEMBERS(StillView, ScenarioBaseView)
};

// Where strays stand. On upright screens, which show people down to their feet, it lies as low as these.
class GroundView : public ScenarioBaseView {
public:
    MEMBERS(GroundView, ScenarioBaseView)

    void OnLateUpdate() override;
};

// One unit of a script is ScenarioConfig::CanvasScale units of this view.
class ActorView : public ScenarioBaseView {
public:
    MEMBERS(ActorView, ScenarioBaseView)
};

}  // namespace pemmit::Scenario::UI
