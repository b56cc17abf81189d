#pragma once

#include <string>

namespace pemmit::Scenario::Common {

// A script's last field may bring the end of its line along.
inline std::string WithoutLineEnd(std::string name) {
    name.erase(name.find_last_not_of("\r\n") + 1);
    return name;
}

// A character's id as files write it.
inline std::string TwoDigits(std::string id) {
    return id.size() < 2 ? "0" + id : id;
}

}  // namespace pemmit::Scenario::Common
