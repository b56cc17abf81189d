#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "assets/AssetManager.h"
#include "assets/DownloadAgent.h"
#include "assets/GameResourceVersion.h"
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

    // A database or a sound in the server's list.
    struct ResourceInfo {
        std::string url, name, hash;
        bool encrypt = true;
        int64_t crc = 0, filesize = 0;
        RECORD(ResourceInfo, url, name, hash, encrypt, crc, filesize)
    };

    // The set's name; throws when it is not a safe one.
    void Setup(const std::string& prefix);
    void LoadLocalManifest() { asset.LoadLocalManifest(); }
    // Stops what is under way and forgets what was loaded.
    void Clean();

    // How many files differ from the server's lists. One of the two callbacks runs, once.
    void ResourceListCheck(const Version& local, const Version& server,
                           std::function<void(int)> checkCallback, Failed errorCallback);
    int64_t GetDownloadSize() const;
    // `callback` runs for each file that has arrived, then one of the last three. What has arrived before a
    // fault stays and is not fetched again.
    void ExecuteDownload(std::function<void()> callback, Progress progress, std::function<void()> allComplete,
                         std::function<void()> disconnect, std::function<void()> IOError);
    // From now on this device has what the last check found on the server.
    void SaveVersionInfo();

    // The bundle's name, or nothing when there is no such bundle.
    std::string LoadAssetBundle(const std::string& bundleName);
    // Reads beside the game. A bundle that is missing is only logged.
    void LoadAssetBundleAsync(const std::string& bundleName,
                              std::function<void(const std::string&)> callback);
    void UnloadAssetBundle(const std::string& bundleName) { asset.UnLoadBundle(bundleName); }
    void UnloadAllAssetBundles() { asset.UnloadAllBundles(); }
    // Of a loaded bundle; null otherwise.
    pemmit::ABControl::Bundle* Loaded(std::string_view bundleName) const { return asset.Loaded(bundleName); }

    static std::string ToMasterDBPath(const std::string& db_name);

private:
    struct Target {
        pemmit::Network::DownloadQueue file;
        std::optional<pemmit::ABControl::AssetBundleInfo> bundle;
    };

    engine::Routine Check(Version local, Version server, std::function<void(int)> checkCallback,
                          Failed errorCallback);
    engine::Routine Download(std::function<void()> callback, Progress progress,
                             std::function<void()> allComplete, std::function<void()> disconnect,
                             std::function<void()> IOError);
    engine::Routine Load(std::string bundleName, std::function<void(const std::string&)> callback);
    void AddFiles(const std::string& list, const std::string& folder);
    void AddBundles(const std::string& list);

    std::string resourcePrefix;
    Bundles asset;
    std::vector<Target> targets;
    std::optional<Version> newVersion;
};

}  // namespace N7::Download
