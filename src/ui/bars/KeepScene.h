#pragma once

#include <vector>

#include "engine/scene/World.h"

// The nodes of a scene outlive all screens from now on; the empty scene goes.
inline void KeepScene(engine::Scene& scene) {
    for (engine::Node* root : std::vector<engine::Node*>(scene.Roots().begin(), scene.Roots().end()))
        engine::Scenes::Keep(root);
    engine::Scenes::Unload(&scene);
}
