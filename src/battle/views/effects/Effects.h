#pragma once

#include <optional>
#include <string>

#include "engine/draw/SortingLayer.h"
#include "engine/scene/Node.h"

// What all views do with effects. An effect's template ends it by itself, unless its comment says otherwise.
namespace Battle::Effects {

// A copy of a built-in effect at a place in the world. It moves with the parent; without one it stays on the
// field.
engine::Node& Show(const std::string& path, engine::Vec2 place, engine::Node* parent = nullptr);
engine::Node& Show(const engine::Node& original, engine::Vec2 place, engine::Node* parent = nullptr);
// The burst of a unit that is pushed.
void ShowKnockback(engine::Vec2 place, bool isLeft);

// All sprites and particles at and below the node. Without an order they keep their own.
void Sort(engine::Node& effect, engine::SortingLayer layer, std::optional<int> order = {});
// Particles in the air live on.
void StopParticles(engine::Node& effect);

constexpr int DefaultOrder = 10000;
// The order of what stands at this height: the lower on the field, the farther in front.
int OrderAt(float y, int defOrder = DefaultOrder);

// Not the game's own source of chance: what is shown must not change how a battle ends.
float RandomRange(float from, float to);

}  // namespace Battle::Effects
