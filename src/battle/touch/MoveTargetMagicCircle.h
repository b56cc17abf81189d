#pragma once

#include <optional>

#include "battle/views/IPlayerPairView.h"
#include "engine/draw/LineRenderer.h"

namespace Battle {

// The turning circle on the cell or enemy that a pair is going to, with a line from the pair in its colour.
// Without a target it lies at the pair's feet.
class MoveTargetMagicCircle : public engine::Component, public IMoveTargetView {
public:
    void Init(PlayerPair& p, BattleMain::AttributeType att) override;
    void OnUpdate() override;

    engine::Ref<engine::Node> circleTrans;
    engine::Ref<engine::LineRenderer> line;
    engine::Color red, blue, green, yellow, purple;
    MEMBERS(MoveTargetMagicCircle, Component, required(circleTrans, line), red, blue, green, yellow, purple)

private:
    std::optional<engine::Vec2> Target() const;
    void DrawLine(engine::Vec2 toPair);

    engine::Ref<PlayerPair> pair;
};

}  // namespace Battle
