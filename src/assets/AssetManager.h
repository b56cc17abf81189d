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

// The bundles of one set: which there are, where they lie, what is in them.
class AssetManager {
public:
    // A bundle with this behind its name is the one without, with pictures of half the size.
    static constexpr std::string_view LowSuffix = "_low";

    AssetManager() = default;
    AssetManager(const AssetManager&) = delete;  // its bundles know it

    // The set's name, like "game", which must be a safe one.
    void Initialize(const std::string& set);

    // The list of what was downloaded; a damaged one counts as empty.
    void LoadLocalManifest(std::string_view fileName = UsualManifest);
    void SaveLocalManifest();
    bool IsLoadLocalManifest() const { return loadedLocalManifest; }
    // Forgets the list and all that is loaded.
    void Clean();

    // What of the server's list is not on the device. Records that can't be used are left out.
    AssetBundleInfoList CreateDiffManifest(const AssetBundleInfoList& server) const;
    void SetManifest(AssetBundleInfoList list) { infoList = std::move(list); }
    // A bundle that has arrived.
    void MergeManifest(AssetBundleInfo info);

    // Null when the set has no such bundle or its file can't be read. Stays loaded until it is unloaded.
    Bundle* LoadBundle(const std::string& name);
    Bundle* Loaded(std::string_view name) const;
    // The same, in two steps of which the first may run on a worker thread.
    struct Source {
        AssetBundleInfo info;
        std::filesystem::path file;
        Bundle::Detail detail = Bundle::Detail::Full;
    };
    std::optional<Source> Find(const std::string& name) const;
    static std::unique_ptr<Bundle> Read(const Source& source);  // null when it can't be read
    Bundle* Keep(const std::string& name, std::unique_ptr<Bundle> bundle);

    // Of a loaded bundle; Asset tells the kinds. Empty, or null, when it isn't there or can't be read.
    template <class T>
    AssetOf<T> Get(const std::string& bundleName, std::string_view name) {
        AssetOf<T> found{};
        LookInto(bundleName, name, [&](Bundle& bundle, std::string_view each) {
            found = (bundle.*Asset<T>::Get)(each);
            return found != AssetOf<T>{};
        });
        return found;
    }

    // Pictures that somebody still shows stay.
    void UnLoadBundle(const std::string& name) { loadAssets.erase(name); }
    void UnloadAllBundles() { loadAssets.clear(); }
    std::vector<std::string> LoadAssetBundleNames() const;  // in the order in which they were loaded

    static std::string CacheFilePath(const std::string& name);

private:
    static constexpr std::string_view UsualManifest = "asset_bundle.json";

    struct Kept {
        std::unique_ptr<Bundle> bundle;
        int64_t turn = 0;
    };

    std::string LocalPath(std::string_view fileName = UsualManifest) const;
    void LookInto(const std::string& bundleName, std::string_view name,
                  const std::function<bool(Bundle&, std::string_view)>& look) const;

    std::string set;
    AssetBundleInfoList infoList;  // what was downloaded
    bool loadedLocalManifest = false;
    std::map<std::string, Kept, std::less<>> loadAssets;
    int64_t lastTurn = 0;
};

}  // namespace pemmit::ABControl
