#pragma once

#include <string>
#include <string_view>

namespace engine {

// A few short texts that outlast the program, by key. Safe from any thread.
struct Preferences {
    // Empty when there is none.
    static std::string Get(std::string_view key);
    static void Set(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
};

}  // namespace engine
