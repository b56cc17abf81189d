#pragma once

#include <unistd.h>

#include <filesystem>

#include "engine/base/Files.h"

// An own empty folder for one test, in which the game keeps its files meanwhile.
struct TempFolder {
    TempFolder() {
        std::filesystem::create_directories(path);
        engine::Files::SetFolders(path, path);
    }
    ~TempFolder() { std::filesystem::remove_all(path); }
    TempFolder(const TempFolder&) = delete;

    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("verdane_test_" + std::to_string(getpid()));
};
