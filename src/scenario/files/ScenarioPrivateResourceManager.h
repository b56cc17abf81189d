#pragma once

#include "scenario/files/ScenarioResourceManager.h"

namespace N7 {

// The present story's own files: script, aliases, stills, fonts, voices. Its bundle must be loaded before
// anything is found in it; what is missing comes back empty.
class ScenarioPrivateResourceManager : public ScenarioResourceManager<ScenarioPrivateResourceManager> {
public:
    // The name of a story's bundle, and of its set on the server.
    static std::string BundleOf(const std::string& id) { return "scenario/" + id; }

    // Lets go of the story before. Throws DataError when no set can have that name.
    void Initialize(const std::string& scenario_id);
    Files& downloader() { return node->GetOrAdd<Files>(); }

    // Both give the bundle's name, or nothing when it can't be loaded.
    std::string LoadAssetBundle(const std::string& bundleName) {
        return downloader().LoadAssetBundle(bundleName);
    }
    void LoadAssetBundleAsync(const std::string& bundleName,
                              std::function<void(const std::string&)> callback) {
        downloader().LoadAssetBundleAsync(bundleName, std::move(callback));
    }

    std::string GetStringFromTextAsset(const std::string& path);
    std::string GetAliasText(const std::string& path) { return GetStringFromTextAsset(path); }
    std::string GetScenarioText(const std::string& id) { return GetStringFromTextAsset(id + "_script"); }
    std::string GetIgnoreText(const std::string& path);
    engine::Sprite GetStill(const std::string& path);
    std::string GetFont(const std::string& path);
    static std::string GetStringFromTextAssetResources(const std::string& path);

    // Removes the voices of all stories before and after stages from the device.
    static void DeleteResource();

private:
    std::string Bundle() { return BundleOf(downloader().Prefix()); }
};

}  // namespace N7
