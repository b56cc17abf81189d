#pragma once

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>

#include "gk/Bytes.h"

namespace N7::Data {

struct MasterDataContainer;

// A master database is missing, damaged or does not fit this version of the game. The text names the file.
class MasterDBNotCreateException : public std::runtime_error {
public:
    MasterDBNotCreateException(const std::string& reason, const std::string& dbName)
        : std::runtime_error("DB Create Abort : " + dbName), reason(reason), dbName(dbName) {}

    const std::string reason;
    const std::string dbName;
};

// The databases lie in a folder as "cards.db.compress" and so on, each enciphered as a stream. They are
// deciphered in memory and leave no readable copy.
std::shared_ptr<MasterDataContainer> LoadMasterData(const std::filesystem::path& folder);
// Where the download puts them.
std::filesystem::path MasterDataFolder();

// For tools that need a file: writes a readable copy of a downloaded database ("cards.db") into the cache
// folder. Gives its path, for the caller to remove, or nothing when no copy could be made.
std::string WriteDBTemporary(const std::string& db_name);
// The name of that copy: sixteen letters that don't tell which database it is.
std::string MakeCacheFileName(std::string_view base_db_name);

gk::Bytes EncipherDatabase(gk::ByteView database);
gk::Bytes DecipherDatabase(gk::ByteView file);

}  // namespace N7::Data
