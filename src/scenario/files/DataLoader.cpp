/*
 * Holds the one loader behind all static calls of DataLoader, and makes a DefaultDataLoader on
 * first use when none was set.
 */
#include "scenario/files/DataLoader.h"

#include "engine/scene/World.h"
#include "scenario/files/DefaultDataLoader.h"

namespace pemmit::Scenario::Common {
namespace {

engine::Global<std::shared_ptr<IDataLoader>> installed;

}  // namespace

void DataLoader::SetLoader(std::shared_ptr<IDataLoader> loader) {
    if (!loader)
        return;
    *installed = std::move(loader);
    // The former loader's asset manager isn't passed on, so SetAssetManager has to follow.
    Loader().InitializeExt();
}

void DataLoader::SetAssetManager(ABControl::AssetManager* manager) {
    Loader().SetAssetManager(manager);
}

void DataLoader::ClearCache() {
    Loader().ClearCache();
}

IDataLoader& DataLoader::Loader() {
    if (!*installed)
        *installed = std::make_shared<DefaultDataLoader>();
    return **installed;
}

}  // namespace pemmit::Scenario::Common
