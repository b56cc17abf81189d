#pragma once

#include "battle/views/effects/Effects.h"
#include "engine/draw/SpriteRenderer.h"

namespace Battle {

// Sorts the sprite of its node by its height on the field.
class CharaSpriteLayerChange : public engine::Component {
public:
    int defOrder = Effects::DefaultOrder;
    MEMBERS(CharaSpriteLayerChange, Component, defOrder)

    void OnStart() override;
    void OnLateUpdate() override;

private:
    engine::Ref<engine::SpriteRenderer> render;
};

// Sorts an effect around the unit that is its parent: some of it behind, some in front.
class CharaStageEffectLayerChange : public engine::Component {
public:
    int defOrder = Effects::DefaultOrder;
    engine::SortingLayer sortingLayerName = engine::SortingLayer::Chara;
    std::vector<engine::Ref<engine::WorldGraphic>> backParticleRenderers, frontParticleRenders;
    MEMBERS(CharaStageEffectLayerChange, Component, defOrder, sortingLayerName, backParticleRenderers,
            frontParticleRenders)

    void UpdateOrder(int sortingOrder);

    void OnLateUpdate() override;
};

// Lets a gleam run up over the sprite of its node, again and again, while `scrollSwitch` is on.
class CharacterEffectController : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> gleam;
    float AddValue = 1;     // how bright
    float scrollSpeed = 1;  // passes a second
    bool scrollSwitch = false;
    MEMBERS(CharacterEffectController, Component, gleam, AddValue, scrollSpeed, scrollSwitch)

    void OnLateUpdate() override;

private:
    float pass = 0;  // from 0 at the feet to 1 at the head
};

}  // namespace Battle
