#pragma once

#include "engine/base/Math.h"

namespace engine {

// A place in a rectangle, as parts of its width and height. Text form: "left top", "center", "right", ...
struct Corner {
    Vec2 part{0.5f, 0.5f};

    constexpr bool operator==(const Corner&) const = default;
};
template <>
struct TextForm<Corner> {
    static std::string Write(const Corner& value);
    static bool Read(Corner& value, std::string_view text);
};

}  // namespace engine
