#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// The program's own folders and the files in them. Failures throw std::filesystem::filesystem_error.
struct Files {
    // What must last: identity, settings. Created on demand.
    static const std::filesystem::path& Persistent();
    // What can be fetched or made again.
    static const std::filesystem::path& Cache();
    // Replaces both; the default is the user's own data and cache folder.
    static void SetFolders(std::filesystem::path persistent, std::filesystem::path cache);

    static std::string Read(const std::filesystem::path& path);
    // The file holds either its old or its new content, whatever happens in between. Makes missing folders.
    static void Write(const std::filesystem::path& path, std::string_view content);
    // In bytes, where the cache lies.
    static uint64_t FreeStorage();
};

}  // namespace engine
