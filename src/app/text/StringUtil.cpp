/*
 * Counts and cuts UTF-8 text by characters instead of bytes, and compares the active scene's name
 * with the last part of a path.
 */
#include "app/text/StringUtil.h"

#include <algorithm>

#include "engine/scene/World.h"

namespace N7::Utils {
namespace {

// In UTF-8 the bytes that continue a character have the form 10xxxxxx.
bool BeginsCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

}  // namespace

int StringUtil::Length(std::string_view text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), BeginsCharacter));
}

std::string_view StringUtil::First(std::string_view text, int characters) {
    for (size_t i = 0; i < text.size(); ++i)
        if (BeginsCharacter(text[i]) && characters-- <= 0)
            return text.substr(0, i);
    return text;
}

std::string StringUtil::LimitString(std::string_view input, int limit) {
    if (limit <= 0 || Length(input) <= limit)
        return std::string(input);
    // One character is given up for the ellipsis: "Character" with a limit of 5 becomes "Char…".
    return std::string(First(input, limit - 1)) + "…";
}

bool StringUtil::CompareActiveSceneNameToScenePathName(std::string_view scenePath) {
    const engine::Scene* active = engine::Scenes::Active();
    // Without a slash npos + 1 is 0, and the whole path is the name.
    const std::string_view last = scenePath.substr(scenePath.rfind('/') + 1);
    return active && (active->name == last || active->name + ".scene" == last);
}

}  // namespace N7::Utils
