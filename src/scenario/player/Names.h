#pragma once

#include <algorithm>
#include <string>

namespace pemmit::Scenario::Common {

// A script's last field may bring the end of its line along.
inline std::string WithoutLineEnd(std::string name) {
    name.erase(name.find_last_not_of("\r\n") + 1);
    return name;
}

inline std::string Lowered(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

}  // namespace pemmit::Scenario::Common
