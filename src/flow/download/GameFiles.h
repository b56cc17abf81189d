#pragma once

#include <filesystem>
#include <vector>

// Clears what the game has downloaded. The player's identity and settings are never touched.
struct GameFiles {
    // What played stories have left behind: their folders, version lists and sounds.
    static void RemoveScenarioResource();

    // The folder with everything in it. Links are removed, never followed, and only the game's own folders
    // can be named. Returns what could not be deleted.
    static std::vector<std::filesystem::path> DeleteGameData(const std::filesystem::path& targetPath);
    // All that can be downloaded again.
    static std::vector<std::filesystem::path> DeleteCache();
};
