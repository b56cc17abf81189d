#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "assets/AssetBundleInfo.h"
#include "assets/Bundle.h"

namespace pemmit::ABControl {

// The bundles of one set: which there are, where they lie, what is in them. Some come with the game; those
// that were downloaded go before them.
class AssetManager {
public:
    // The set's name, like "game", which must be a safe one.
    void Initialize(const std::string& set);

    // Reads the set's own list, in place of one that came with the game.
    void LoadLocalManifest();
    void SaveLocalManifest() const;

    // What of the server's list is not on the device. Records that can't be used are left out.
    AssetBundleInfoList CreateDiffManifest(const AssetBundleInfoList& server) const;
    // A bundle that has arrived.
    void MergeManifest(AssetBundleInfo info);

    // Null when the set has no such bundle or its file can't be read. Stays loaded until it is unloaded.
    Bundle* LoadBundle(const std::string& name);
    Bundle* Loaded(std::string_view name) const;
    // The same, in two steps of which the first may run on a worker thread.
    using Source = std::pair<AssetBundleInfo, std::filesystem::path>;
    std::optional<Source> Find(const std::string& name) const;
    static std::unique_ptr<Bundle> Read(const Source& source);  // null when it can't be read
    Bundle* Keep(const std::string& name, std::unique_ptr<Bundle> bundle);

    // Pictures that somebody still shows stay.
    void UnLoadBundle(const std::string& name) { loadAssets.erase(name); }
    void UnloadAllBundles() { loadAssets.clear(); }
    std::vector<std::string> LoadAssetBundleNames() const;

    static std::string CacheFilePath(const std::string& name);

private:
    std::string LocalPath() const;

    std::string set;
    AssetBundleInfoList infoList;  // what was downloaded
    AssetBundleInfoList shipped;
    std::map<std::string, std::unique_ptr<Bundle>, std::less<>> loadAssets;
};

}  // namespace pemmit::ABControl
