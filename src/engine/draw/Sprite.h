#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

class Picture;

// A picture with its size, pivot and stretching borders. Cheap to copy; its pixels are loaded when it is
// first drawn and leave memory with the last sprite that uses them.
class Sprite {
public:
    struct Data {
        std::string name;
        Vec2 size;  // canvas units; 100 of them are one unit of the world
        Vec2 pivot{0.5f, 0.5f};
        float left = 0, top = 0, right = 0, bottom = 0;  // borders that keep their size when it stretches
        std::shared_ptr<Picture> picture;
    };

    Sprite() = default;
    explicit Sprite(std::shared_ptr<const Data> data) : data(std::move(data)) {}
    // Of a name like "ui/button_blue"; empty when there is no such picture.
    static Sprite Find(std::string_view name);
    // From the bytes of a PNG or JPEG file; throws DataError when they are none. Without a size in `known`, a
    // pixel is a canvas unit.
    static Sprite FromFile(std::string bytes) { return FromFile(std::move(bytes), Data()); }
    static Sprite FromFile(std::string bytes, Data known);

    explicit operator bool() const { return data != nullptr; }
    const Data* operator->() const { return data.get(); }
    const Data& operator*() const { return *data; }
    Vec2 Size() const { return data ? data->size : Vec2{}; }
    bool HasBorder() const { return data && (data->left || data->top || data->right || data->bottom); }
    bool operator==(const Sprite& other) const = default;

private:
    std::shared_ptr<const Data> data;
};

template <>
struct TextForm<Sprite> {
    static std::string Write(const Sprite& value) { return value ? value->name : ""; }
    static bool Read(Sprite& value, std::string_view text);
};

}  // namespace engine
