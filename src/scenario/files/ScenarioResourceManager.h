/*
 * Forwards the work on a set of files to the DownloadManager of the class that derives from it.
 * The derived class passes itself as Keeper, so its downloader() is found at compile time without
 * a virtual call. Nothing is kept here: each call asks for the manager anew.
 */
#pragma once

#include "app/Singleton.h"
#include "assets/DownloadManager.h"

namespace N7 {

// What the two keepers of the stories' files have in common: each hands the care for its set on to the
// DownloadManager that `Keeper::downloader()` gives.
template <class Keeper>
class ScenarioResourceManager : public pemmit::Utils::SingletonComponent<Keeper> {
public:
    using Files = Download::DownloadManager;
    using Done = std::function<void()>;

    bool IsLoadLocalManifest() { return Set().IsLoadLocalManifest(); }
    void ResourceListCheck(const Files::Version& local, const Files::Version& server,
                           std::function<void(int)> checkCallback, Files::Failed errorCallback) {
        Set().ResourceListCheck(local, server, std::move(checkCallback), std::move(errorCallback));
    }
    int64_t GetDownloadSize() { return Set().GetDownloadSize(); }
    // Four of these callbacks have the same type, so the compiler won't notice two that are
    // swapped. Keep their order in step with DownloadManager.
    void ExecuteDownload(Done callback, Files::Progress progress, Done allComplete, Done disconnect,
                         Done IOError) {
        Set().ExecuteDownload(std::move(callback), std::move(progress), std::move(allComplete),
                              std::move(disconnect), std::move(IOError));
    }
    void SaveVersionInfo(bool clearLocalReference) { Set().SaveVersionInfo(clearLocalReference); }
    void SaveAssetBundleManifest() { Set().SaveAssetBundleManifest(); }
    void UnloadAssetBundle(const std::string& bundleName) { Set().UnloadAssetBundle(bundleName); }
    void UnloadAllAssetBundles() { Set().UnloadAllAssetBundles(); }

private:
    // The cast holds only while Keeper itself derives from ScenarioResourceManager<Keeper>.
    Files& Set() { return static_cast<Keeper*>(this)->downloader(); }
};

}  // namespace N7
