#pragma once

#include <string>

namespace pemmit::Scenario::Common {

// A script's last field may bring the end of its line along.
inline std::string WithoutLineEnd(std::string name) {
    name.erase(name.find_last_not_of("\r\n") + 1);
    return name;
}

}  // namespace pemmit::Scenario::Common
