/*
 * Finds, reads and lists files by names relative to a static list of root folders, which SetRoots
 * replaces. Read relies on Find for the choice of root, while List walks all the roots and merges
 * what they hold.
 */
#include "engine/base/Content.h"

#include <fstream>
#include <set>
#include <sstream>

#include "engine/base/Members.h"

namespace engine {
namespace {

std::vector<std::filesystem::path> roots{"content"};

// Compares whole parts of the path: "a/../b" is refused, "a..b" is not.
bool StaysInside(const std::filesystem::path& name) {
    if (name.is_absolute())
        return false;
    return std::none_of(name.begin(), name.end(), [](const auto& part) { return part == ".."; });
}

}  // namespace

void Content::SetRoots(std::vector<std::filesystem::path> wanted) {
    roots = std::move(wanted);
}

std::optional<std::filesystem::path> Content::Find(std::string_view name) {
    if (name.empty() || !StaysInside(name))
        return {};
    for (const auto& root : roots) {
        std::error_code none;
        if (std::filesystem::is_regular_file(root / name, none))
            return root / name;
    }
    return {};
}

std::string Content::Read(std::string_view name) {
    const auto path = Find(name);
    // A name that isn't found becomes an empty path, which fails to open, so missing and
    // unreadable files end in the same exception.
    std::ifstream file(path.value_or(""), std::ios::binary);
    if (!file)
        throw DataError("there is no content file " + std::string(name));
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return std::move(bytes).str();
}

std::vector<std::string> Content::List(std::string_view folder, std::string_view ending) {
    // The set sorts the names and drops the doubles of files that several roots have.
    std::set<std::string> found;
    for (const auto& root : roots) {
        // With an error code, a root that lacks the folder is an empty walk and doesn't throw.
        std::error_code none;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder, none)) {
            const auto name = entry.path().lexically_relative(root).generic_string();
            if (entry.is_regular_file(none) && name.ends_with(ending))
                found.insert(name);
        }
    }
    return {found.begin(), found.end()};
}

}  // namespace engine
