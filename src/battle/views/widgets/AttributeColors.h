#pragma once

#include "battle/kernel/BattleEnums.h"
#include "engine/draw/Graphic.h"

namespace Battle {

class Enemy;

// Base of what takes on the colour of an attribute.
class AttributeColors : public engine::Component {
public:
    engine::Color red{1, 0.42f, 0.33f, 1}, blue{0.36f, 0.66f, 1, 1}, green{0.44f, 0.88f, 0.45f, 1};
    engine::Color yellow{1, 0.86f, 0.26f, 1}, purple{0.76f, 0.48f, 1, 1};
    MEMBERS(AttributeColors, Component, red, blue, green, yellow, purple)

    engine::Color ColorOf(AttributeType attribute, engine::Color without = {}) const;
};

// Keeps the sprite of its node in the colour of the enemy that it belongs to, also from phase to phase.
class BossAttributeColorChange : public AttributeColors {
public:
    MEMBERS(BossAttributeColorChange, AttributeColors)

    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Ref<Enemy> enemy;
    engine::Ref<engine::Graphic> render;
};

// Colours the piece of a skill's effect at and below its node after whoever used the skill.
class SkillTint : public AttributeColors {
public:
    MEMBERS(SkillTint, AttributeColors)

    void Show(AttributeType attribute);
};

}  // namespace Battle
