#pragma once

#include <string>

#include "engine/base/Content.h"
#include "scenario/script/ScriptText.h"

namespace N7 {

// The file content/resources/PATH.txt; empty when there is none.
inline std::string BuiltInText(const std::string& path) {
    const std::string file = "resources/" + path + ".txt";
    return engine::Content::Find(file) ? engine::Content::Read(file) : std::string();
}

// A built-in font is a text that names an installed family.
inline std::string BuiltInFont(const std::string& path) {
    return std::string(Tolvar::Trim(BuiltInText(path)));
}

}  // namespace N7
