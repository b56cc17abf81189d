/*
 * Compares the server's version of the game's files with the local one, fetches the list of files
 * when they differ, and downloads them if they are few enough. Each step starts in the callback of
 * the one before, and the outcome goes to one of the caller's two callbacks.
 */
#include "assets/QuietUpdate.h"

#include "assets/GameResourceManager.h"

namespace {

using ErrorInfo = pemmit::Network::APIClient::ErrorInfo;

ErrorInfo DeviceIsFull() {
    ErrorInfo error;
    error.responseCode = 507;
    error.errorMessage = "端末の空き容量が不足しています。\n空き容量を増やしてから、もう一度お試しください。";
    return error;
}

void Download(const GameResourceVersion::Answer& callback, const GameResourceVersion::Failed& errorCallback) {
    auto& files = N7::GameResourceManager::Instance()->Downloader();
    // Exactly 10 MiB, 10485760 bytes, is still fetched here; one byte more answers true before
    // anything is downloaded.
    if (files.GetDownloadSize() > QuietUpdate::MostBytes)
        return callback(true);
    files.ExecuteDownload(
        {}, {},
        [callback] {
            // Saved only once the download is complete. Saved earlier, a broken download would
            // look up to date on the next run.
            N7::GameResourceManager::Instance()->Downloader().SaveVersionInfo();
            callback(false);
        },
        [errorCallback] { errorCallback(ErrorInfo()); }, [errorCallback] { errorCallback(DeviceIsFull()); });
}

}  // namespace

void QuietUpdate::Run(ResourceType type, const GameResourceVersion::Answer& callback,
                      const GameResourceVersion::Failed& errorCallback) {
    if (type != ResourceType::Game)
        return callback(false);  // stories bring their files along when they are opened
    GameResourceVersion::ProgressDownload(
        N7::Download::ResouceTypeExtension::ToString(type),
        [callback, errorCallback](const auto& none, const auto& server) {
            if (GameResourceVersion::GetLocalVersion("game").Equals(server))
                return callback(false);
            N7::GameResourceManager::Instance()->Downloader().ResourceListCheck(
                none, server, [callback, errorCallback](int) { Download(callback, errorCallback); },
                errorCallback);
        },
        errorCallback);
}
