#include "features/common/Destination.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {
namespace {

constexpr std::string_view shop = "ShopScene";

bool IsShopOpen() {
    return std::ranges::any_of(engine::Scenes::Loaded(),
                               [](const engine::Scene* scene) { return scene->name == shop; });
}

}  // namespace

void Destination::Open(const APISceneInfo& where) {
    if (where.scenePath == shop) {
        const std::string page = where.sceneParam == "package" ? ScenePathList::PackageShop : "";
        SceneTransfer::LoadSceneAdditive(where.scenePath, {}, page, false, true);
    } else if (!where.IsEmpty()) {
        SceneTransfer::LoadSceneAdditive(where.scenePath, {}, where.sceneParam);
    }
}

engine::Routine Destination::AfterEachShopVisit(std::function<void()> refresh) {
    while (true) {
        co_await engine::Until(IsShopOpen);
        co_await engine::Until([] { return !IsShopOpen(); });
        if (!SceneTransfer::SceneIsTransferring())
            refresh();
    }
}

}  // namespace N7::Scene
