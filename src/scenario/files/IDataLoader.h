#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

namespace engine {
class SoundClip;
}
namespace pemmit::ABControl {
class AssetManager;
}

namespace pemmit::Scenario::Common {

using AudioClip = std::shared_ptr<engine::SoundClip>;

// Where a story's files come from. What is missing is empty. Texts and bytes are strings; of a font one gets
// the name for Text::font. `cache` keeps the thing for later loads, until ClearCache.
class IDataLoader {
public:
    // Takes one kind of thing out of a loaded bundle; empty when it isn't there.
    using AssetKind = std::any (*)(ABControl::AssetManager&, const std::string& bundle,
                                   const std::string& name);

    virtual ~IDataLoader() = default;

    virtual void InitializeExt() = 0;
    virtual void SetAssetManager(ABControl::AssetManager* manager) = 0;
    virtual void ClearCache() = 0;

    virtual std::any Load(AssetKind kind, const std::string& path, bool addCache) = 0;
    virtual std::string LoadStreamingResource(const std::string& path,
                                              const std::vector<std::string>& args) = 0;
    virtual std::string LoadBytes(const std::string& path, bool cache) = 0;
    virtual std::string LoadText(const std::string& path, bool cache) = 0;
    virtual std::string LoadFont(const std::string& path, bool cache) = 0;
    virtual AudioClip LoadBGM(const std::string& path, bool cache) = 0;
    virtual AudioClip LoadSE(const std::string& path, bool cache) = 0;
    virtual AudioClip LoadVoice(const std::string& path, bool cache) = 0;
    virtual std::string LoadLayered2DModelJson(const std::string& path, bool cache) = 0;
    virtual std::string LoadAliasText(const std::string& path, bool cache) = 0;
    virtual std::string LoadDefineText(const std::string& path, bool cache) = 0;
    virtual std::string LoadIgnoreText(const std::string& path, bool cache) = 0;
    virtual std::string LoadLayered2DMocData(const std::string& path, bool cache) = 0;
    virtual std::string LoadLayered2DMotionJson(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadLayered2DTexture(const std::string& path, bool cache) = 0;
    virtual std::string LoadLayered2DPoseData(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadSprite(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadBG(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadStill(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadLogIcon(const std::string& voice_id, bool cache) = 0;
    virtual std::string LoadScenarioText(const std::string& path, bool cache) = 0;
    virtual engine::Sprite LoadTransCharacterImage(const std::string& path, bool cache) = 0;
};

}  // namespace pemmit::Scenario::Common
