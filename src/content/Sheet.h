#pragma once

#include <filesystem>
#include <string>

namespace content {

// Draws all built pictures whose name starts with `prefix` into one, with their names: to look at one's work.
void WriteSheet(const std::filesystem::path& output, const std::filesystem::path& png,
                const std::string& prefix);

}  // namespace content
