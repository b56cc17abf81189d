#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Node.h"

namespace Battle {

class SAGaugePieceManager : public engine::Component {
public:
    engine::Ref<engine::Image> chargingFill;
    MEMBERS(SAGaugePieceManager, Component, chargingFill)
};

// The gauge that all special attacks draw on: a row of whole pieces, and one that is filling.
class SAGaugeManager : public engine::Component {
public:
    void UpdateGauge(float amount);  // in pieces
    float MaxAmount() const { return static_cast<float>(piecePositions.size()); }
    engine::Vec2 GetCurrentPositin() const;  // where it ends, in the world

    engine::Ref<SAGaugePieceManager> piece;  // the template, inactive in the layout
    std::vector<engine::Ref<engine::Node>> piecePositions;
    MEMBERS(SAGaugeManager, Component, piece, piecePositions)

private:
    SAGaugePieceManager* AddPiece(const std::string& trigger);
    void ConsumePiece();

    std::vector<engine::Ref<SAGaugePieceManager>> filledPieceStack;
    engine::Ref<SAGaugePieceManager> chargingPiece;
};

}  // namespace Battle
