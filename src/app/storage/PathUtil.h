#pragma once

#include <string>
#include <string_view>

namespace N7::Utils {

// Where files lie. Names from outside must have been checked before they come here.
struct PathUtil {
    static std::string AssetPath();  // root of everything that was downloaded
    static std::string ToTemporaryDirectoryPath(std::string_view fileName);
    static std::string ToStreamingDirectoryPath(std::string_view fileName);  // shipped with the game
    static std::string ToPersistentDataPathDirectoryPath(std::string_view fileName);
    // Whether a name from outside, like "card/icon_000012", stays below the folder that it is put into.
    static bool IsSafeName(std::string_view name);
    static std::string ToMD5Hash(std::string_view name);  // 32 upper-case digits
};

}  // namespace N7::Utils
