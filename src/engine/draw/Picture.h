#pragma once

#include <array>
#include <functional>
#include <memory>
#include <variant>

#include "engine/draw/Device.h"

namespace engine {

// The pixels behind sprites: loaded and handed to the renderer when first drawn, in halved versions for small
// appearances, and taken away with the last sprite. What is loaded before its time is kept packed; a large
// picture that nobody has seen for long, unless it was preloaded, is let go and loaded again.
class Picture {
public:
    Picture(Vec2 pixels, std::function<Pixels()> load);
    Picture(Vec2 pixels, std::function<PackedPixels()> load);
    ~Picture();
    // Of a sprite of that size, and beyond it by so much: on the left, above, on the right, below. People
    // reach out of the places that layouts give them.
    using Margins = std::array<float, 4>;
    template <class Load>
    static std::shared_ptr<Picture> Around(Vec2 size, const Margins& beyond, float scale, Load load) {
        const Vec2 corner{beyond[0], beyond[1]}, whole = corner + size + Vec2(beyond[2], beyond[3]);
        const auto picture = std::make_shared<Picture>(whole * scale, std::move(load));
        if (whole != size)
            picture->place = {{corner.x / whole.x, corner.y / whole.y}, {size.x / whole.x, size.y / whole.y}};
        return picture;
    }

    const Vec2 size;  // in its own pixels
    // Where the place of its sprite lies in it, in shares of the picture.
    Rect place{{0, 0}, {1, 1}};
    // Waits for the pixels if it must. shrunk: how many of them come to lie on one of the screen.
    const Region& On(Device& device, float shrunk);
    const Region& BlurredOn(Device& device);
    Pixels Read() const { return Load(0); }

    // A large picture goes to the renderer only when it is seen. Until then there may be another size of it,
    // or null.
    bool IsLarge() const;
    const Region* NearestOn(Device& device, float shrunk);
    // Hands it over, unless a worker is still at it or this frame has brought enough: then a later frame
    // will.
    void BringSoon(Device& device, float shrunk);

    // Loads the pixels now and keeps them, so that it is never late, in whatever size. Where nothing is
    // drawn, it does nothing.
    void Preload();
    // While a window is open, a worker loads it now. What loads it must bear being called on another thread.
    static void LoadAhead(const std::shared_ptr<Picture>& picture);
    static inline bool isLoadingAhead = false;  // the screen says so

private:
    friend class PictureLoader;
    struct Stock;
    // It may hold the whole file: there is one, however many use it.
    using Loader = std::variant<std::function<Pixels()>, std::function<PackedPixels()>>;
    static constexpr int levels = 4;
    int LevelFor(const Device& device, float shrunk) const;
    void MakeStock();
    void OrderStock();
    void LeaveDevice();
    const PackedPixels* InStock(int level) const;
    Pixels Load(int level) const;

    const std::shared_ptr<const Loader> load;
    std::shared_ptr<Stock> stock;
    bool mayBeLate = false;
    double lastNeeded = 0;
    Region regions[levels], blurred;
};

// Workers still load pictures of sprites that were just made. Who can wait with showing them, waits. Never so
// without a window.
bool ArePicturesLoading();

// For a thread that only decodes ahead: from now on the frames come before it.
void GiveWayToFrames();

}  // namespace engine
