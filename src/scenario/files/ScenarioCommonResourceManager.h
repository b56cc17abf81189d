#pragma once

#include "scenario/files/ScenarioResourceManager.h"

namespace N7 {

// The files that all stories share: actors, backgrounds, sprites, icons, fonts, libraries of functions.
// Bundles load when they are first asked for. What is missing is logged, and comes back empty.
class ScenarioCommonResourceManager : public ScenarioResourceManager<ScenarioCommonResourceManager> {
public:
    Files& downloader() { return Files::Shared(ResourceType::ScenarioCommon); }
    // Forgets what is loaded, and looks anew at what the device has.
    void Clean();
    void Load(std::function<void(const std::string&)> callback);

    // Without them no story comes to its first line.
    bool HasFunctions();
    std::string GetDefineText(const std::string& path);
    std::string GetFont(const std::string& path);
    engine::Sprite GetLogIcon(int character_id);
    engine::Sprite GetLogIcon(const std::string& character_id);
    engine::Sprite GetSprite(const std::string& path);
    engine::Sprite GetBG(const std::string& path);
    engine::Sprite GetTransCharacterImage(const std::string& path);

    // An actor's files lie in the bundle of its folder: "chara01/model.json", "chara01/motion/idle.json",
    // "chara01/model_tex/parts".
    std::string GetLayered2DModelJson(const std::string& path) { return GetOfModel(path, ""); }
    std::string GetLayered2DMocData(const std::string& path) { return GetOfModel(path, ""); }
    std::string GetLayered2DPoseData(const std::string& path) { return GetOfModel(path, ""); }
    std::string GetLayered2DMotionJson(const std::string& path) { return GetOfModel(path, "/motion"); }
    engine::Sprite GetLayered2DTexture(const std::string& path);

private:
    template <class T>
    pemmit::ABControl::AssetOf<T> GetResource(const std::string& bundleBelowSet,
                                              const std::string& resourceName);
    std::string GetOfModel(const std::string& path, std::string_view innerFolder);
};

}  // namespace N7
