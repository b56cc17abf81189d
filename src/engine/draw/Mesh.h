#pragma once

#include <memory>
#include <vector>

#include "engine/draw/Device.h"

namespace engine {

class Picture;

// What one graphic painted: triangles in its own space.
struct Mesh {
    struct Corner {
        Vec2 at, inTexture;
        SDL_Color color;  // not yet multiplied by alpha
    };
    struct Part {
        SDL_Texture* texture;  // null: even colour
        size_t firstCorner, firstIndex;
    };
    // A picture that comes to the renderer when it is seen, and may leave it when it is not.
    struct Large {
        Picture* picture;
        float shrunk;
        Region region;  // that it was painted with; without a texture when the renderer had none
    };
    std::vector<Corner> corners;
    std::vector<int> indices;  // from the part's first corner
    std::vector<Part> parts;
    std::vector<std::shared_ptr<Picture>> pictures;  // keeps their textures
    std::vector<Large> large;
    bool onWholePixels = false;  // letters are sharp only there

    void Clear() {
        corners.clear();
        indices.clear();
        parts.clear();
        pictures.clear();
        large.clear();
        onWholePixels = false;
    }
};

}  // namespace engine
