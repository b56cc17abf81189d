#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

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

// Pixels at rest: they take a fraction of their memory, and come back many times faster than from a file.
// Only `Unpacked` ever needs room for all of them. Cheap to copy.
class PackedPixels {
public:
    explicit PackedPixels(const Pixels& pixels);
    static PackedPixels Decode(const std::string& file);  // throws as Pixels::Decode does

    PackedPixels Halved() const;
    Pixels Unpacked() const;
    // From the top down, some rows at a time.
    void ForEachBand(const std::function<void(const Pixels& band, int top)>& take) const;

    int width = 0, height = 0;

private:
    struct Band {
        int height;
        std::string bytes;
    };
    PackedPixels() = default;
    void Append(const Pixels& rows);

    std::shared_ptr<std::vector<Band>> bands = std::make_shared<std::vector<Band>>();
};

}  // namespace engine
