/*
 * Declares the loader that DataLoader falls back on while no other is set. The private helpers
 * lead the loads from bundles into the one Load, and all kinds share its cache. SetAssetManager
 * has to come before the first load from a bundle, and what was kept stays until ClearCache.
 */
#pragma once

#include <map>

#include "scenario/files/IDataLoader.h"

namespace pemmit::Scenario::Common {

// Finds a story's files in the bundles that its asset manager has loaded, each kind in a folder of its own:
// "assets/assetbundle/BUNDLE/bgs/NAME". Without an asset manager it finds nothing.
class DefaultDataLoader : public IDataLoader {
public:
    void InitializeExt() override {}
    // Leaves the cache as it is: an entry found through the former manager still answers when the
    // new one lists a bundle of the same name. With null not even cached things are found, since
    // Load tests the manager first.
    void SetAssetManager(ABControl::AssetManager* manager) override { am = manager; }
    void ClearCache() override { cacheData.clear(); }

    std::any Load(AssetKind kind, const std::string& path, bool addCache) override;
    std::string LoadStreamingResource(const std::string& path, const std::vector<std::string>& args) override;
    std::string LoadBytes(const std::string& path, bool cache) override;
    std::string LoadText(const std::string& path, bool cache) override;
    std::string LoadFont(const std::string& path, bool cache) override;
    AudioClip LoadBGM(const std::string& path, bool cache) override;
    AudioClip LoadSE(const std::string& path, bool cache) override;
    AudioClip LoadVoice(const std::string& path, bool cache) override;
    std::string LoadLayered2DModelJson(const std::string& path, bool cache) override;
    std::string LoadAliasText(const std::string& path, bool cache) override;
    std::string LoadDefineText(const std::string& path, bool cache) override;
    std::string LoadIgnoreText(const std::string& path, bool cache) override;
    std::string LoadLayered2DMocData(const std::string& path, bool cache) override;
    std::string LoadLayered2DMotionJson(const std::string& path, bool cache) override;
    engine::Sprite LoadLayered2DTexture(const std::string& path, bool cache) override;
    std::string LoadLayered2DPoseData(const std::string& path, bool cache) override;
    engine::Sprite LoadSprite(const std::string& path, bool cache) override;
    engine::Sprite LoadBG(const std::string& path, bool cache) override;
    engine::Sprite LoadStill(const std::string& path, bool cache) override;
    engine::Sprite LoadLogIcon(const std::string& voice_id, bool cache) override;
    std::string LoadScenarioText(const std::string& path, bool cache) override;
    engine::Sprite LoadTransCharacterImage(const std::string& path, bool cache) override;

private:
    // The body stands in the .cpp file, which is enough while only that file uses the template.
    template <class Result>
    Result LoadAs(AssetKind kind, const std::string& path, bool cache);
    AudioClip LoadClip(const std::string& path, bool cache);
    engine::Sprite LoadPicture(const std::string& path, bool cache);

    // Not owned; it has to live for as long as loads may come.
    ABControl::AssetManager* am = nullptr;
    // From the full lower-case key, bundle included, to the value just as the kind function gave
    // it. Values of different types lie side by side.
    std::map<std::string, std::any> cacheData;
};

}  // namespace pemmit::Scenario::Common
