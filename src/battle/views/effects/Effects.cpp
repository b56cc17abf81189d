/*
 * Copies templates into the world and adjusts the sprites and particles below a node. Both forms
 * of Show end in the same one, which falls back to the field's parent node, so FieldManager must
 * exist when no parent is given.
 */
#include "battle/views/effects/Effects.h"

#include <random>

#include "assets/ResourceController.h"
#include "battle/field/FieldManager.h"
#include "battle/kernel/BattleResource.h"
#include "engine/draw/Particles.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {
namespace {

Global<std::minstd_rand> chance;

}  // namespace

Node& Effects::Show(const std::string& path, Vec2 place, Node* parent) {
    const Node* original = ResourceController::ResourcesLoad(path);
    if (!original)
        throw DataError("there is no effect " + path);
    return Show(*original, place, parent);
}

Node& Effects::Show(const Node& original, Vec2 place, Node* parent) {
    Node& copy = Instantiate(original, parent ? parent : FieldManager::Instance()->battleObjectsParent.get());
    // Set after the parent is known, so that the place holds in the world and not relative to the
    // parent.
    copy.SetWorldPosition(place);
    return copy;
}

void Effects::ShowKnockback(Vec2 place, bool isLeft) {
    Show(BattleResource::TEMPLATE_EFFECT_KNOCKBACK, place).SetScale({isLeft ? 1.0f : -1.0f, 1, 1});
}

void Effects::Sort(Node& effect, SortingLayer layer, std::optional<int> order) {
    for (WorldGraphic* graphic : effect.GetAllInChildren<WorldGraphic>(true)) {
        graphic->sortingLayer = layer;
        graphic->order = order.value_or(graphic->order);
    }
}

void Effects::StopParticles(Node& effect) {
    for (Particles* particles : effect.GetAllInChildren<Particles>())
        particles->Stop();
}

int Effects::OrderAt(float y, int defOrder) {
    // Height 1.5 gives 20000 - 1500 = 18500 and height -1 gives 21000, which is farther in front.
    return 2 * defOrder - static_cast<int>(std::floor(y * 1000));
}

float Effects::RandomRange(float from, float to) {
    return Lerp(from, to, static_cast<float>((*chance)()) / static_cast<float>(std::minstd_rand::max()));
}

}  // namespace Battle
