#pragma once

#include "engine/draw/SpriteRenderer.h"

namespace Battle {

// The mark on a cell while the player drags a pair: who stands there.
class GridPosController : public engine::Component {
public:
    enum class GridViewType { NONE, PAIR, ENEMY };

    void SetType(GridViewType type);
    void OnCreate() override;

    engine::Sprite EnemyGridSprite, PairGridSprite;
    MEMBERS(GridPosController, Component, EnemyGridSprite, PairGridSprite)

private:
    engine::Ref<engine::SpriteRenderer> render;
};

}  // namespace Battle
