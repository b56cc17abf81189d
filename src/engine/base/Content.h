#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The data that comes with the program: scenes, templates, pictures, texts. It may lie in several folders, of
// which the first that has a file wins: what the content tool built, then what people wrote.
struct Content {
    static void SetRoots(std::vector<std::filesystem::path> roots);
    // Where a file like "scenes/Home/HomeScene.xml" lies. Names that climb out of the folders are not found.
    static std::optional<std::filesystem::path> Find(std::string_view name);
    // Throws DataError when there is no such file.
    static std::string Read(std::string_view name);
    // Every file below the folder with that ending, by name from the root, sorted: "scenes/A.xml".
    static std::vector<std::string> List(std::string_view folder, std::string_view ending = "");
};

}  // namespace engine
