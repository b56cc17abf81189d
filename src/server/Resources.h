#pragma once

#include <optional>
#include <string>

#include "assets/GameResourceVersion.h"

namespace server {

// The content server's half: lists and files of what the game downloads, out of the built content.
struct Resources {
    // Empty for sets that this server does not have.
    static N7::Download::GameResourceVersionEntity Version(const std::string& set, const std::string& server);

    // Changes with every table, also with those that only the server knows: with each price.
    static std::string TablesVersion();

    // What lies below /resources/ of this server's address; nothing when there is no such list or file.
    static std::optional<std::string> At(const std::string& path, const std::string& server);
};

}  // namespace server
