#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "assets/AssetManager.h"
#include "assets/GameResourceVersion.h"
#include "assets/ResourceInfo.h"
#include "engine/scene/Component.h"

namespace N7::Download {

// Keeps one set of resources up to date and hands out what its bundles hold. First compare the lists, then
// download, then save the version:
//
//     ResourceListCheck(local, server, [this](int files) { ... ExecuteDownload(...) }, onError);
class DownloadManager : public engine::Component {
public:
    using Version = GameResourceVersionEntity;
    using Failed = pemmit::Network::APIClient::Failed;
    using Done = std::function<void()>;
    using ListCheckendCallback = std::function<void(int updateNum)>;
    using Progress = pemmit::Network::DownloadProgress;
    using Bundles = pemmit::ABControl::AssetManager;

    // The one of a set that all screens share, set up and kept for the rest of the run.
    static DownloadManager& Shared(ResourceType type);
    static DownloadManager* SharedIfMade(ResourceType type);

    // The set's name; throws when it is not a safe one.
    void Setup(const std::string& prefix);
    const std::string& Prefix() const { return resourcePrefix; }
    void LoadLocalManifest();
    bool IsLoadLocalManifest() const { return asset.IsLoadLocalManifest(); }
    // Stops what is under way, forgets what was loaded, and looks anew at what the device has.
    void Clean();
    // Ends the check or the download that is under way; none of its callbacks will run.
    void Cancel();
    void OnDestroy() override { Cancel(); }

    // How many files differ from the server's lists. One of the two callbacks runs, once. Cancels an older
    // run.
    void ResourceListCheck(const Version& local, const Version& server, ListCheckendCallback checkCallback,
                           Failed errorCallback);
    int64_t GetDownloadSize() const;  // of what has yet to come
    // Databases, then banks, then bundles. `callback` runs for each file that has arrived, then one of the
    // last three; `disconnect` also stands in for a missing `IOError`. What has arrived before a fault stays
    // and is not fetched again.
    void ExecuteDownload(Done callback, Progress progress, Done allComplete, Done disconnect, Done IOError);
    // From now on this device has what the last check found on the server; nothing while files are missing.
    // Both throw std::filesystem::filesystem_error.
    void SaveVersionInfo(bool clearLocalReference = true);
    void SaveAssetBundleManifest() { asset.SaveLocalManifest(); }

    // The bundle's name, or nothing when there is no such bundle.
    std::string LoadAssetBundle(const std::string& bundleName);
    // The same, read beside the game; one that is loaded already calls back at once.
    void LoadAssetBundleAsync(const std::string& bundleName,
                              std::function<void(const std::string&)> callback);
    // With the bundle itself, or null.
    void LoadBundleAsync(const std::string& bundleName,
                         std::function<void(pemmit::ABControl::Bundle*)> callback);
    // For routines: ends when the bundle is loaded, or can't be.
    engine::Routine ReadBundle(std::string bundleName);
    // Of a loaded bundle: GetResource<engine::Sprite>(bundle, name). Bundle.h tells the kinds.
    template <class T>
    pemmit::ABControl::AssetOf<T> GetResource(const std::string& bundleName, std::string_view resourceName) {
        return asset.Get<T>(bundleName, resourceName);
    }
    // The same in the next frame.
    template <class T>
    void GetResourceAsync(const std::string& bundleName, const std::string& resourceName,
                          std::function<void(pemmit::ABControl::AssetOf<T>)> cb) {
        Start(InNextFrame([=, this] { cb(GetResource<T>(bundleName, resourceName)); }));
    }
    std::vector<std::string> LoadAssetBundleNames() const { return asset.LoadAssetBundleNames(); }
    void UnloadAssetBundle(const std::string& bundleName) { asset.UnLoadBundle(bundleName); }
    void UnloadAllAssetBundles() { asset.UnloadAllBundles(); }
    // Of a loaded bundle; null otherwise.
    pemmit::ABControl::Bundle* Loaded(std::string_view bundleName) const { return asset.Loaded(bundleName); }

    static std::string ToMasterDBPath(const std::string& db_name);
    static std::string ToSoundPath(const std::string& bank);
    // The entries whose files are not in that folder as listed. A list that an installation has left on the
    // device names files that need no second look. Throws DataError for a list that makes no sense.
    static std::vector<ResourceInfo> CreateDownloadList(const std::filesystem::path& localListPath,
                                                        std::vector<ResourceInfo> serverList,
                                                        const std::filesystem::path& filePath);
    // The entries of the new list that the old one lacks, or has with another hash. Throws DataError when one
    // of them has a name twice.
    static std::vector<ResourceInfo> CreateUpdateList(const std::vector<ResourceInfo>& oldList,
                                                      std::vector<ResourceInfo> newList);

private:
    using DownloadError = pemmit::Network::DownloadError;
    using Files = std::vector<ResourceInfo>;

    void Run(engine::Routine routine);

    engine::Routine Check(Version local, Version server, ListCheckendCallback checkCallback,
                          Failed errorCallback);
    // After a failure these two tell `failed` and wait for it to stop them.
    template <class List>
    engine::Routine CheckFiles(std::string url, std::string localListFile, std::string folder, Files& target,
                               Failed failed);
    engine::Routine CheckBundles(std::string url, Failed failed);
    void AssetBundleListDownloadSuccess(const pemmit::ABControl::AssetBundleInfoList& list);
    void ForgetTargets();

    engine::Routine Download(Done callback, Progress progress, Done allComplete, Done disconnectCallback,
                             Done IOErrorCallback);
    engine::Routine DownloadFiles(Files& target, std::filesystem::path folder, Done callback,
                                  Progress progress);
    void StoreFile(Files& target, const ResourceInfo& info, const std::filesystem::path& path,
                   std::string_view bytes, const Done& callback);
    engine::Routine DownloadBundles(Done callback, Progress progress);
    void SaveManifestOfDownload();

    engine::Routine Load(std::string bundleName, std::function<void(pemmit::ABControl::Bundle*)> callback);
    static engine::Routine InNextFrame(std::function<void()> call);

    std::string resourcePrefix;
    Bundles asset;
    // What the last check has found, less what has arrived since.
    Files masterDataTarget, soundTarget;
    pemmit::ABControl::AssetBundleInfoList assetBundleTarget;
    int donwloadTargetNum = 0;           // found by the last check
    std::optional<DownloadError> fault;  // ends the download
    std::optional<Version> newVersion;
    engine::RoutineRef run;  // the check or the download
};

}  // namespace N7::Download
