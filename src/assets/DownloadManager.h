#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "assets/AssetManager.h"
#include "assets/DownloadAgent.h"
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
    using Progress = pemmit::Network::DownloadAgent::Progress;
    using Bundles = pemmit::ABControl::AssetManager;

    // The one of a set that all screens share, set up and kept for the rest of the run.
    static DownloadManager& Shared(ResourceType type);
    static DownloadManager* SharedIfMade(ResourceType type);

    // The set's name; throws when it is not a safe one.
    void Setup(const std::string& prefix);
    const std::string& Prefix() const { return resourcePrefix; }
    void LoadLocalManifest() { asset.LoadLocalManifest(); }
    bool IsLoadLocalManifest() const { return asset.IsLoadLocalManifest(); }
    // Stops what is under way, forgets what was loaded, and looks anew at what the device has.
    void Clean();
    // Ends the check or the download that is under way; none of its callbacks will run.
    void Cancel();

    // How many files differ from the server's lists. One of the two callbacks runs, once. Cancels an older
    // run.
    void ResourceListCheck(const Version& local, const Version& server,
                           std::function<void(int)> checkCallback, Failed errorCallback);
    int64_t GetDownloadSize() const;
    // `callback` runs for each file that has arrived, then one of the last three. What has arrived before a
    // fault stays and is not fetched again.
    void ExecuteDownload(std::function<void()> callback, Progress progress, std::function<void()> allComplete,
                         std::function<void()> disconnect, std::function<void()> IOError);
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
    // The entries of the new list that the old one lacks, or has with another hash.
    static std::vector<ResourceInfo> CreateUpdateList(const std::vector<ResourceInfo>& oldList,
                                                      std::vector<ResourceInfo> newList);

private:
    struct Target {
        pemmit::Network::DownloadQueue file;
        std::optional<pemmit::ABControl::AssetBundleInfo> bundle;
    };

    void Run(engine::Routine routine);
    engine::Routine Check(Version local, Version server, std::function<void(int)> checkCallback,
                          Failed errorCallback);
    engine::Routine Download(std::function<void()> callback, Progress progress,
                             std::function<void()> allComplete, std::function<void()> disconnect,
                             std::function<void()> IOError);
    engine::Routine Load(std::string bundleName, std::function<void(pemmit::ABControl::Bundle*)> callback);
    static engine::Routine InNextFrame(std::function<void()> call);
    void AddFiles(const std::string& list, const std::string& localListFile, const std::string& folder);
    void AddBundles(const std::string& list);

    std::string resourcePrefix;
    Bundles asset;
    std::vector<Target> targets;
    std::optional<Version> newVersion;
    engine::RoutineRef run;  // the check or the download
};

}  // namespace N7::Download
