#pragma once

#include <string>

#include "engine/base/Math.h"

// Who is presented behind the download, and where on the slide.
struct TipsTextData {
    enum class PosType { ImagePos, NamePos, MessagePos };

    // The picture stands on the left or on the right, the texts beside it.
    static engine::Vec2 GetPosition(int64_t id, PosType type);
    // Empty for unknown ids.
    static std::string GetCharacterName(int64_t id);
    static std::string GetChacatrerMessage(int64_t id);
};
