/*
 * Draws the pieces of the model's last Update in their given order, back to front, each as a
 * textured polygon scaled by the unit and tinted with the figure's color.
 */
#include "engine/layered/LayeredFigure.h"

#include "engine/draw/Painter.h"

namespace engine {

COMPONENT(LayeredFigure)

void LayeredFigure::Paint(Painter& painter) {
    for (const LayeredModel::Piece& piece : model.Pieces()) {
        if (piece.texture < 0 || piece.texture >= std::ssize(textures) || !textures[piece.texture])
            continue;
        const Color tint = color.WithAlpha(color.a * piece.opacity);
        const Vec2 min = piece.cell.min, max = piece.cell.Max();
        // Corners and texture points must pair up, both clockwise from the upper left. The cell
        // counts from the texture's top, so its min is the upper left.
        const Painter::Corner corners[] = {{piece.corners[0] * unit, min, tint},
                                           {piece.corners[1] * unit, {max.x, min.y}, tint},
                                           {piece.corners[2] * unit, max, tint},
                                           {piece.corners[3] * unit, {min.x, max.y}, tint}};
        painter.Polygon(textures[piece.texture]->picture, corners);
    }
}

}  // namespace engine
