/*
 * Declares a loader that passes names on to the resource managers, which know the bundles, and
 * keeps nothing but pictures itself. The asset manager serves only Load, LoadBytes and LoadText;
 * the other loads don't touch it. ClearCache lets go of the pictures, so it shouldn't come between
 * loading them ahead and showing them.
 */
#pragma once

#include "scenario/files/IDataLoader.h"

namespace N7::Scenario {

// The game's loader: answers from the set that all stories share and from the present story's own. Sounds
// are cues of the director, so their clips are silent.
class N7DataLoader : public pemmit::Scenario::Common::IDataLoader {
public:
    using AudioClip = pemmit::Scenario::Common::AudioClip;

    void InitializeExt() override {}
    void SetAssetManager(pemmit::ABControl::AssetManager* manager) override { am = manager; }
    void ClearCache() override { cacheData.clear(); }

    // The path is BUNDLE/NAME here, not a path that is tried in each loaded bundle as in
    // DefaultDataLoader. addCache changes nothing.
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
    // Gives the picture back unchanged whether it was kept or not, so a load can end with this
    // call.
    engine::Sprite Held(engine::Sprite picture, bool cache);

    // Not owned; it has to live for as long as loads through it may come.
    pemmit::ABControl::AssetManager* am = nullptr;
    // No load is answered from this list. It only holds the pictures so that they stay in memory,
    // while each load still asks the managers.
    std::vector<engine::Sprite> cacheData;
};

}  // namespace N7::Scenario
