#pragma once

// The renderer and what lies in its memory; for the engine's own drawing only.

#include <SDL.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Pixels.h"

namespace engine {

enum class Blend : uint8_t;

// Where pixels lie in a texture, in shares of it.
struct Region {
    SDL_Texture* texture = nullptr;
    Vec2 from, size;
    int page = -1;            // of the atlas; -1: a texture of its own
    uint32_t generation = 0;  // each page has another, also when it is filled anew, and so has each own texture

    bool operator==(const Region&) const = default;
};

// Every page of the atlas is white there, so that even colours fit into any batch.
constexpr float whitePoint = 2.0f / 2048;

class Device {
public:
    // Draws into the window, or into nothing visible when there is none.
    explicit Device(SDL_Window* window, Vec2 size);
    ~Device();

    // Makes room for all that most screens draw, so that their frames don't have to wait for it.
    void MakeUsualRoom();
    static constexpr int largestOnPage = 600;
    int LargestSide() const { return largestSide; }  // of any texture
    // Small pictures share the pages of an atlas, large ones have their own texture. To make room, the device
    // may forget a page of the atlas, and large pictures that it has not drawn lately.
    Region Add(const Pixels& pixels);
    Region Add(const PackedPixels& pixels);
    void Remove(const Region& region);
    // False for what was never added, what it has forgotten, and what another device held.
    bool Holds(const Region& region) const;
    // An own texture may be forgotten from now on, but not before the next frame has ended. Who says so asks
    // `Holds` before each drawing.
    void KeepForNow(const Region& region);
    // Rises when the atlas was full and something in it was forgotten.
    uint32_t Generation() const { return generation; }

    // A texture to draw into, kept under that name.
    SDL_Texture* Target(const std::string& name, Vec2 size);
    SDL_Texture* FindTarget(const std::string& name) const;  // null when there is none yet
    void RemoveTarget(const std::string& name);

    // --- One frame
    void NextFrame();
    // Whoever can wait with more pictures leaves them to the next frame.
    bool HasAddedEnough() const { return pixelsAddedInFrame >= 1'000'000; }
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

    // Without a graphics card, textures and all that is drawn take the program's own memory.
    bool DrawsInOwnMemory() const;

    // There is one while something can be drawn.
    static Device* Current();

private:
    // Pictures stand in rows of about their height.
    struct Row {
        int y, height, used;
    };
    struct Page {
        SDL_Texture* texture;
        uint32_t generation;
        std::optional<int64_t> lastForgotten;  // the frame
        std::vector<Row> rows;
        std::vector<SDL_Rect> gaps;  // left by pictures; one of the same size fills each again
        int pictures = 0;

        std::optional<SDL_Rect> TakeRoom(int width, int height);
        void Clear();
    };
    struct Own {
        size_t bytes;
        uint32_t generation;
        int64_t lastFrame;  // that needed it
        bool mayBeForgotten = false;
    };
    Region MakeOwn(int width, int height);
    void Keep(SDL_Texture* needed);
    void ForgetIdle(size_t comingBytes);
    void MakeRoomInAtlas();
    SDL_Texture* MakeTexture(int width, int height, int access);
    void Upload(SDL_Texture* texture, const SDL_Rect* area, const Pixels& pixels);
    void Stamp(SDL_Texture* picture, Rect area, float alpha, SDL_BlendMode mode);
    Page& AddPage();
    bool Place(Page& page, const Pixels& pixels, Region& region);

    SDL_Renderer* renderer = nullptr;
    int largestSide = 0;
    std::vector<Page> pages;
    std::map<std::string, SDL_Texture*> targets;
    std::map<SDL_Texture*, Own> own;
    uint32_t generation;
    int64_t frame = 0;
    size_t pixelsAddedInFrame = 0;
    Vec2 targetSize;
    SDL_Texture* texture = nullptr;  // of the triangles collected so far; null: any page
    Blend blend{};
    std::vector<SDL_Vertex> corners;
    std::vector<int> indices;
};

}  // namespace engine
