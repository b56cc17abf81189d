#pragma once

// The renderer and what lies in its memory; for the engine's own drawing only.

#include <SDL.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class Blend : uint8_t;

// Pixels on their way to the renderer: red, green, blue, alpha, colours multiplied by alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), bytes(size_t(width) * height * 4) {}
    uint8_t* At(int x, int y) { return &bytes[(size_t(y) * width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &bytes[(size_t(y) * width + x) * 4]; }
    // Throws DataError when the bytes are no picture that can be read.
    static Pixels Decode(const std::string& file);
    Pixels Halved() const;
    Pixels Softened() const;  // each pixel mixed with its neighbours
};

// Where pixels lie in a texture, in shares of it.
struct Region {
    SDL_Texture* texture = nullptr;
    Vec2 from, size;
    int page = -1;            // of the atlas; -1: a texture of its own
    uint32_t generation = 0;  // of the atlas, or the device's first for own textures
};

// Every page of the atlas is white there, so that even colours fit into any batch.
constexpr float whitePoint = 2.0f / 2048;

class Device {
public:
    // Draws into the window, or into nothing visible when there is none.
    explicit Device(SDL_Window* window, Vec2 size);
    ~Device();

    // Small pictures share the pages of an atlas, large ones have their own texture.
    Region Add(const Pixels& pixels);
    void Remove(const Region& region);
    // False for what was never added, what an overflowing atlas forgot, and what another device held.
    bool Holds(const Region& region) const;
    // Rises when the atlas was full and everything in it was forgotten.
    uint32_t Generation() const { return generation; }

    // A texture to draw into, kept under that name.
    SDL_Texture* Target(const std::string& name, Vec2 size);
    SDL_Texture* FindTarget(const std::string& name) const;  // null when there is none yet
    void RemoveTarget(const std::string& name);

    // --- One frame
    void Begin(SDL_Texture* target, Vec2 size);  // null: the screen
    void Clear(Color color);
    void SetClip(const Rect* clip);  // pixels from the lower left; null: none
    // Corners in pixels from the upper left, colours multiplied by alpha. A null texture: any page.
    void Add(SDL_Texture* texture, Blend blend, const SDL_Vertex* corners, size_t cornerCount,
             const int* indices, size_t indexCount);
    void Flush();
    // For targets of the present one's size. Areas are whole pixels from the lower left.
    void Erase(Rect area);
    void Lay(SDL_Texture* picture, Rect area, float alpha);
    void CutOut(SDL_Texture* shape, Rect area, bool inverted);  // leaves what the shape covers, or the rest
    SDL_Texture* Blurred(SDL_Texture* picture, Vec2 size);      // a small copy; Begin anew afterwards
    void Show();
    Pixels Read(Vec2 size);

    // There is one while something can be drawn.
    static Device* Current();

private:
    // Pictures stand in rows of about their height.
    struct Row {
        int y, height, used;
    };
    struct Page {
        SDL_Texture* texture;
        std::vector<Row> rows;
        std::vector<SDL_Rect> gaps;  // left by pictures; one of the same size fills each again
        int pictures = 0;

        std::optional<SDL_Rect> TakeRoom(int width, int height);
        void Clear();
    };
    SDL_Texture* MakeTexture(int width, int height, int access);
    void Upload(SDL_Texture* texture, const SDL_Rect* area, const Pixels& pixels);
    void FlushSimply();
    void CutOutSimply(SDL_Texture* shape, bool inverted);
    void Stamp(SDL_Texture* picture, Rect area, float alpha, SDL_BlendMode mode);
    Page& AddPage();
    bool Place(Page& page, const Pixels& pixels, Region& region);

    SDL_Renderer* renderer = nullptr;
    bool simple = false;  // a renderer without blends of our own
    std::vector<Page> pages;
    std::map<std::string, SDL_Texture*> targets;
    uint32_t firstGeneration, generation;
    Vec2 targetSize;
    SDL_Texture* texture = nullptr;  // of the triangles collected so far; null: any page
    Blend blend{};
    std::vector<SDL_Vertex> corners;
    std::vector<int> indices;
};

}  // namespace engine
