#pragma once

#include <string>
#include <string_view>

namespace N7::Utils {

struct StringUtil {
    // At most `limit` characters, the last one an ellipsis where some were cut. 0 or less: no limit.
    static std::string LimitString(std::string_view input, int limit);
    // Whether the active scene is the one that lies at this path.
    static bool CompareActiveSceneNameToScenePathName(std::string_view scenePath);
    // Characters, not bytes.
    static int Length(std::string_view text);
    static std::string_view First(std::string_view text, int characters);
};

}  // namespace N7::Utils
