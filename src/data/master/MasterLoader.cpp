#include "data/master/MasterLoader.h"

#include "data/master/MasterDataContainer.h"
#include "data/master/SqlDataStore.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "gk/LHB.h"
#include "network/LHBParam.h"

namespace N7::Data {
namespace {

gk::Bytes ReadDatabase(const std::filesystem::path& folder, const std::string& file) {
    try {
        return DecipherDatabase(gk::AsBytes(engine::Files::Read(folder / (file + ".compress"))));
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        throw MasterDBNotCreateException("cache create failed: " + file, file);
    }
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
    gk::Bytes bytes;
    std::unique_ptr<SqlDataStore> database;
    for (const TableSource& source : TableSources()) {
        if (source.file != file) {
            file = source.file;
            database.reset();
            bytes = ReadDatabase(folder, file);
            database = std::make_unique<SqlDataStore>(bytes);
        }
        try {
            database->Fetch(source.table, container->Table(source.name));
        } catch (const engine::DataError& error) {
            engine::LogError(error.what());
            throw MasterDBNotCreateException(error.what(), file);
        }
    }
    return container;
}

}  // namespace N7::Data
