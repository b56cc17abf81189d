#pragma once

#include <memory>
#include <span>

#include "engine/base/Math.h"
#include "engine/draw/Sprite.h"

struct SDL_Texture;

namespace engine {

class Device;
class Font;
struct Mesh;
struct Region;

// What a graphic paints on, in its node's own space. Places in pictures are shares of their size, from the
// upper left. No picture means an even colour.
class Painter {
public:
    using PictureRef = std::shared_ptr<Picture>;
    struct Corner {
        Vec2 at, inPicture;
        Color color;
    };

    Rect rect;         // the node's rectangle
    float pixels = 1;  // so many pixels of the screen are one unit

    void Quad(const PictureRef& picture, Rect place, Color color, Rect part = {{0, 0}, {1, 1}});
    void Blurred(const PictureRef& picture, Rect place, Color color, Rect part);
    // Its borders keep their size (canvas units times `unit`) as long as there is room. Only what lies in
    // `visible` is painted.
    void Sliced(const Sprite& sprite, Rect place, Color color, Rect visible, float unit = 1);
    // A shape without dents, its corners in a row.
    void Polygon(const PictureRef& picture, std::span<const Corner> corners);
    // Through all points, with soft edges.
    void Line(std::span<const Vec2> points, float width, Color color);
    // pen: where the letter's baseline begins. around: so much wider than the letter itself.
    void Letter(Font& font, uint32_t glyph, Vec2 pen, float size, float around, bool slanted, Color color);
    // What a camera draws into the target of that name; nothing when none does.
    void Target(const std::string& name, Rect place, Color color, Rect part);

    Painter(Device& device, Mesh& mesh) : device(device), mesh(mesh) {}

private:
    void Use(SDL_Texture* texture);
    const Region& NoteLarge(Picture& picture, float shrunk);
    const Region& Load(const PictureRef& picture, float shrunk);
    void AddCorner(Vec2 at, Vec2 inTexture, Color color);
    void AddQuad(const Region& region, Rect place, Rect part, Color color);

    Device& device;
    Mesh& mesh;
};

}  // namespace engine
