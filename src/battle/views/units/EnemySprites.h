#pragma once

#include "battle/views/effects/Effects.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"

namespace Battle {

class Enemy;

// Slides an enemy's look aside by its place among those of its cell, so that a crowd can be counted.
class EnemyViewPositionController : public engine::Component {
public:
    engine::Vec2 CHAIN_DIFF_ONE{0.1f, 0.2f};
    float moveSpeed = 0.5f;  // seconds of the slide
    MEMBERS(EnemyViewPositionController, Component, CHAIN_DIFF_ONE, moveSpeed)

    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Ref<Enemy> enemy;
    int oldGroupNo = -1;
    engine::Tween twen;
};

// Sorts one sprite of an enemy by the enemy's height on the field, on top of its order within the drawing.
class EnemySpriteSortingLauyerChanger : public engine::Component {
public:
    int defOrder = Effects::DefaultOrder;
    MEMBERS(EnemySpriteSortingLauyerChanger, Component, defOrder)

    void Init(engine::Node& root);

    void OnLateUpdate() override;

private:
    engine::Ref<engine::Node> rootTrans;
    engine::Ref<engine::SpriteRenderer> render;
    int defSortingOrder = 0;
};

// Fades the sign over an enemy in and out, as the sign's clips tell it.
class EnemySignStatusSwitcher : public engine::Component {
public:
    MEMBERS(EnemySignStatusSwitcher, Component)
    ACTIONS(Show, Stay, Hide, Deactivate)

    void Show() { SwitchStatusTo(Status::Show); }
    void Stay() { SwitchStatusTo(Status::Stay); }
    void Hide() { SwitchStatusTo(Status::Hide); }
    void Deactivate();

private:
    enum class Status { None, Show, Stay, Hide };

    void SwitchStatusTo(Status status);

    Status currentStatus = Status::None;
    engine::Tween fading;
};

// The cloud in which an enemy vanishes, in three sizes.
class EnemyExplosionController : public engine::Component {
public:
    MEMBERS(EnemyExplosionController, Component)

    void OnExplodeL() { Trigger("large"); }
    void OnExplodeM() { Trigger("middle"); }
    void OnExplodeS() { Trigger("small"); }

private:
    void Trigger(const char* name);
};

}  // namespace Battle
