#pragma once

#include <string>

namespace N7::Download {

// For tests, scripts and developers, who have the built content beside them and no time for downloads.
struct BuiltSets {
    // Puts the tables, banks and bundles of both shared sets where downloads would put them. They are links:
    // a later download replaces a link and leaves the built file alone.
    static void LinkIntoCache();
    // The same for the bundles of any one set, with their list, which may be kept under another set's name.
    static void LinkBundles(const std::string& set) { LinkBundles(set, set); }
    static void LinkBundles(const std::string& builtSet, const std::string& localSet);
};

}  // namespace N7::Download
