#pragma once

#include <optional>
#include <string>

namespace server {

// A page of the site, its style, or a picture of the game under /pages/art/.
struct SitePage {
    std::string type, bytes;

    // Pages may name the running season: {season_start} and {season_end}.
    static std::optional<SitePage> At(const std::string& path, int64_t now);
};

}  // namespace server
