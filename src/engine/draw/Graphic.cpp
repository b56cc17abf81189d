#include "engine/draw/Graphic.h"

#include <cstring>

#include "engine/base/Time.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

Graphic::Graphic() = default;
Graphic::~Graphic() = default;

uint64_t Graphic::Look() const {
    return static_cast<uint64_t>(Time::frame);
}

Vec2 Graphic::PreferredSize() const {
    return node->Size();
}

bool Graphic::Contains(Vec2 point) const {
    return node->LocalRect().Contains(point);
}

void LookHash::Add(const void* bytes, size_t count) {
    const auto* from = static_cast<const char*>(bytes);
    while (count > 0) {
        uint64_t part = 0;
        const size_t taken = std::min<size_t>(count, 8);
        std::memcpy(&part, from, taken);
        hash = (hash ^ part) * 0xD6E8FEB86659FD93;
        hash ^= hash >> 32;
        from += taken;
        count -= taken;
    }
}

}  // namespace engine
