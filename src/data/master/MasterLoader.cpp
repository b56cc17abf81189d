#include "data/master/MasterLoader.h"

#include "app/storage/PathUtil.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/SqlDataStore.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "gk/LHB.h"
#include "network/LHBParam.h"

namespace N7::Data {
namespace {

using Utils::PathUtil;

void ReportFailure(const std::exception& error) {
    engine::LogError("Write Cache DB Failed.");
    engine::LogError(error.what());
}

// Nothing when the file is missing or damaged; only the second is worth a line in the log.
std::optional<gk::Bytes> ReadDatabase(const std::filesystem::path& folder, const std::string& file) {
    const std::filesystem::path source = folder / (file + ".compress");
    try {
        if (std::filesystem::exists(source))
            return DecipherDatabase(gk::AsBytes(engine::Files::Read(source)));
    } catch (const std::exception& error) {
        ReportFailure(error);
    }
    return {};
}

char NameLetter(int byte) {
    const int code = byte % 89 + 49;
    const bool fits =
        code <= '9' || (code >= 'A' && code <= 'Z') || code == '_' || (code >= 'a' && code <= 'z');
    return fits ? static_cast<char>(code) : 'o';
}

}  // namespace

gk::Bytes EncipherDatabase(gk::ByteView database) {
    return gk::LHB(LHBParam::VORLA()).Encode(database, gk::ENCODE::BRENHAL_CBC);
}

gk::Bytes DecipherDatabase(gk::ByteView file) {
    return gk::LHB(LHBParam::VORLA()).Decode(file);
}

std::shared_ptr<MasterDataContainer> LoadMasterData(const std::filesystem::path& folder) {
    auto container = std::make_shared<MasterDataContainer>();
    std::string file;
    std::optional<gk::Bytes> bytes;
    std::unique_ptr<SqlDataStore> database;
    size_t room = SqlDataStore::MostMemory;
    for (const TableSource& source : TableSources()) {
        if (source.file != file) {
            file = source.file;
            database.reset();
            bytes = ReadDatabase(folder, file);
            if (!bytes)
                throw MasterDBNotCreateException("cache create failed: " + file, file);
            database = std::make_unique<SqlDataStore>(*bytes);
        }
        try {
            room -= database->Fetch(source.table, container->Table(source.name), room);
        } catch (const engine::DataError& error) {
            engine::LogError(error.what());
            throw MasterDBNotCreateException(error.what(), file);
        }
    }
    return container;
}

std::filesystem::path MasterDataFolder() {
    return PathUtil::ToTemporaryDirectoryPath("mdb");
}

std::string MakeCacheFileName(std::string_view base_db_name) {
    std::string block(base_db_name);
    block.resize(gk::Vantorik::BlockSize);
    const gk::Bytes enciphered = LHBParam::VORLA().Encrypt(gk::AsBytes(block), gk::ENCODE::QUESSEL);
    const std::string digits = PathUtil::ToMD5Hash(gk::AsText(enciphered));
    std::string name;
    for (size_t at = 0; at < digits.size(); at += 2)
        name += NameLetter(std::stoi(digits.substr(at, 2), nullptr, 16));
    return name;
}

std::string WriteDBTemporary(const std::string& db_name) {
    const auto database = db_name.empty() ? std::nullopt : ReadDatabase(MasterDataFolder(), db_name);
    if (!database)
        return "";
    try {
        const std::string target = PathUtil::ToTemporaryDirectoryPath(MakeCacheFileName(db_name));
        engine::Files::Write(target, gk::AsText(*database));
        return target;
    } catch (const std::exception& error) {
        ReportFailure(error);
        return "";
    }
}

}  // namespace N7::Data
