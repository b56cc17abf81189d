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
#include "assets/DownloadError.h"
#include "engine/scene/Streams.h"
#include "network/APIClient.h"

namespace pemmit::ABControl {

// The bundles of one set: which there are, how they get here, where they lie, what is in them.
class AssetManager {
public:
    using Done = std::function<void()>;
    using DownloadFailed = std::function<void(const Network::DownloadError&)>;

    // A bundle with this behind its name is the one without, with pictures of half the size.
    static constexpr std::string_view LowSuffix = "_low";

    AssetManager() = default;
    AssetManager(const AssetManager&) = delete;  // its bundles know it
    ~AssetManager() { StopDownload(); }

    // The set's name, like "game", which must be a safe one.
    void Initialize(const std::string& set);

    // The list of what was downloaded; a damaged one counts as empty.
    void LoadLocalManifest(std::string_view fileName = UsualManifest);
    void SaveLocalManifest(std::string_view fileName = UsualManifest);
    // And nothing that it lists has gone since: a device makes room, and damaged files are removed.
    bool IsLoadLocalManifest() const;
    // Stops what is under way, and forgets the list and all that is loaded.
    void Clean();

    void SetManifest(AssetBundleInfoList list) { infoList = std::move(list); }

    // Fetches the server's list and sends, once, what CreateDiffManifest makes of it. After a failure the
    // stream completes empty; without an address there is none.
    std::optional<engine::Stream<AssetBundleInfoList>> ChackServerManifestRX(
        const std::string& serverUrl, Network::APIClient::Failed errorCallback);
    // What of the server's list is not on the device, marked with `needDownload`. Records that can't be used
    // are left out.
    AssetBundleInfoList CreateDiffManifest(const AssetBundleInfoList& serverList);
    // Takes these records into the set's list. Each keeps its mark until its bundle has arrived.
    void MergeManifest(const AssetBundleInfoList& list);
    AssetBundleInfoList Marked() const;

    // Fetches the marked bundles, four at a time; `downloadCallback` runs for each that is there. After a
    // failure nothing new begins, those on their way still arrive, and `errorCallback` runs with the first
    // failure in place of `completeCallback`. A bundle without an address is passed over.
    void StartDownload(Network::DownloadProgress progressCallback, Done completeCallback,
                       Done downloadCallback, DownloadFailed errorCallback);
    // None of the callbacks of the check or the download that is under way will run.
    void StopDownload();
    // These two are for the caller to start, and must end before the manager does. The first takes one bundle
    // at a time and goes on after a failure: Marked tells what did not come.
    engine::Routine DownloadLoop(Network::DownloadProgress progressCallback, Done completeCallback,
                                 Done downloadCallback);
    engine::Routine AssetBundleDownload(std::string bundleName, Done callback,
                                        Network::DownloadProgress progressCallback,
                                        DownloadFailed errorCallback);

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

    static std::string AssetBundlePath();  // the folder that all sets share
    static std::string CacheFilePath(const std::string& name);

    // Beside each downloaded file lies its hash ("NAME.meta"), so that a later look costs nothing. These
    // three throw std::filesystem::filesystem_error.
    static std::string MakeMD5Hash(const std::filesystem::path& path);
    static std::string GetMD5Hash(const std::filesystem::path& path);  // a missing one is made and saved
    static void SaveMD5Hash(const std::filesystem::path& path, const std::string& hash);
    // Whether the file is there and has this hash.
    static bool IsCurrent(const std::filesystem::path& path, const std::string& hash);
    // What has not this hash, or does not fit on the device, is not stored: whatever lay in its place stays.
    static std::optional<Network::DownloadError> Store(const std::filesystem::path& path,
                                                       std::string_view bytes, const std::string& hash);

private:
    static constexpr std::string_view UsualManifest = "asset_bundle.json";

    struct Kept {
        std::unique_ptr<Bundle> bundle;
        int64_t turn = 0;
    };

    std::string LocalPath(std::string_view fileName) const;
    void LookInto(const std::string& bundleName, std::string_view name,
                  const std::function<bool(Bundle&, std::string_view)>& look) const;
    void Start(engine::Routine routine);
    engine::Routine CheckServerManifest(std::string serverUrl,
                                        std::shared_ptr<engine::Subject<AssetBundleInfoList>> diff,
                                        Network::APIClient::Failed errorCallback);
    engine::Routine DownloadLoopMulti(Network::DownloadProgress progressCallback, Done completeCallback,
                                      Done downloadCallback, DownloadFailed errorCallback);
    engine::Routine BringUpToDate(AssetBundleInfo info, Network::DownloadProgress progressCallback,
                                  std::optional<Network::DownloadError>& error);

    std::string set;
    AssetBundleInfoList infoList;  // what was downloaded, or is about to be
    bool loadedLocalManifest = false;
    std::map<std::string, Kept, std::less<>> loadAssets;
    int64_t lastTurn = 0;
    std::vector<engine::RoutineRef> routines;
};

}  // namespace pemmit::ABControl
