/*
 * Packs a map of file names and contents into a zip archive and returns its bytes, by way of a
 * temporary file.
 */
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include <map>

#include "engine/base/Files.h"

// A bundle of these files.
inline std::string Packed(const std::map<std::string, std::string>& files) {
    // The process id keeps test processes that run side by side apart.
    const std::string path = testing::TempDir() + "story_" + std::to_string(getpid());
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, bytes] : files)
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    // libzip reads the buffers only here, so `files` must live until now, and the archive is
    // complete only afterwards.
    zip_close(archive);
    const std::string packed = engine::Files::Read(path);
    std::filesystem::remove(path);
    return packed;
}
