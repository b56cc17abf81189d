/*
 * Opens the scene that an APISceneInfo names, with the shop as a special case, and lets a screen
 * refresh once the shop has been left.
 */
#include "features/common/Destination.h"

#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {
namespace {

constexpr std::string_view shop = "ShopScene";

}  // namespace

void Destination::Open(const APISceneInfo& where) {
    if (where.scenePath == shop) {
        // For the shop only "package" selects a page; other parameters are not passed on.
        const std::string page = where.sceneParam == "package" ? ScenePathList::PackageShop : "";
        SceneTransfer::LoadSceneAdditive(where.scenePath, {}, page, false, true);
    } else if (!where.IsEmpty()) {
        SceneTransfer::LoadSceneAdditive(where.scenePath, {}, where.sceneParam);
    }
}

void Destination::AfterEachShopVisit(engine::Component& screen, std::function<void()> refresh) {
    SceneTransfer::OnSceneLeft()
        .Where(
            [](const std::string& scene) { return scene == shop && !SceneTransfer::SceneIsTransferring(); })
        .Subscribe(&screen, std::move(refresh));
}

}  // namespace N7::Scene
