#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"
#include "engine/layered/LayeredModel.h"

namespace engine {

// Shows a layered model as of its last Update, with the model's origin on the node. To fade it, put a Sheet
// beside it.
class LayeredFigure : public WorldGraphic {
public:
    float unit = 1;  // so many of the node's units are one of the model's
    MEMBERS(LayeredFigure, WorldGraphic, unit)

    LayeredModel model;
    std::vector<Sprite> textures;  // parts of a missing one are left out

    void Paint(Painter& painter) override;
};

}  // namespace engine
