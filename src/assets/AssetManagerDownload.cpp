/*
 * Finds out which bundles the device lacks, fetches them and stores each with its hash beside it.
 * The check sends the differing records, MergeManifest takes them into infoList with their marks,
 * and StartDownload or DownloadLoop works through what is marked. Each bundle passes through
 * AssetBundleDownload and BringUpToDate, which clears the mark once the file is stored. The marks
 * in infoList are thus the only record of what is left to do, and they outlast a restart only if
 * SaveLocalManifest is called.
 */
#include <algorithm>

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/AssetManager.h"
#include "assets/Storage.h"
#include "assets/Transfer.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

// How bundles get onto the device.

namespace fs = std::filesystem;
using N7::Utils::PathUtil;
using pemmit::Network::APIClient;
using pemmit::Network::DownloadError;
using pemmit::Network::DownloadProgress;
using pemmit::Network::Transfer;

namespace pemmit::ABControl {
namespace {

fs::path HashFile(const fs::path& path) {
    return path.string() + ".meta";
}

bool IsSameHash(const std::string& one, const std::string& other) {
    // Hexadecimal digits may come in either case. The characters are taken as unsigned because
    // std::toupper is undefined for negative values.
    return std::ranges::equal(
        one, other, [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); });
}

// A list on its way, kept by whoever is still interested.
struct Answer {
    std::string body;
    std::optional<APIClient::ErrorInfo> error;
};

void Fetch(const std::string& url, const std::shared_ptr<Answer>& answer, const engine::Resumer& resume) {
    // Both callbacks share ownership of the answer, so a reply that comes after the routine was
    // stopped still has somewhere to go. The answer is filled before `resume`, as the routine
    // reads it once it continues.
    APIClient::Instance()->Get(
        url,
        [answer, resume](const std::string& body) {
            answer->body = body;
            resume();
        },
        [answer, resume](const APIClient::ErrorInfo& error) {
            answer->error = error;
            resume();
        });
}

}  // namespace

// --- Files and their hashes

std::string AssetManager::MakeMD5Hash(const fs::path& path) {
    return PathUtil::ToMD5Hash(engine::Files::Read(path));
}

std::string AssetManager::GetMD5Hash(const fs::path& path) {
    // A saved hash is believed without a look at the file, so later damage doesn't show here.
    // Whoever suspects damage must save a new hash first.
    if (fs::exists(HashFile(path)))
        return engine::Files::Read(HashFile(path));
    const std::string hash = MakeMD5Hash(path);
    SaveMD5Hash(path, hash);
    return hash;
}

void AssetManager::SaveMD5Hash(const fs::path& path, const std::string& hash) {
    engine::Files::Write(HashFile(path), hash);
}

bool AssetManager::IsCurrent(const fs::path& path, const std::string& hash) {
    try {
        // The file is looked for first, since a hash can lie there without it. An error from the
        // file system counts as not current, which leads to another download.
        return fs::is_regular_file(path) && IsSameHash(GetMD5Hash(path), hash);
    } catch (const fs::filesystem_error& error) {
        engine::LogWarning(error.what());
        return false;
    }
}

std::optional<DownloadError> AssetManager::Store(const fs::path& path, std::string_view bytes,
                                                 const std::string& hash) {
    // Checked before anything on the device is touched, so a damaged arrival leaves the old file
    // and its hash alone.
    if (!IsSameHash(PathUtil::ToMD5Hash(bytes), hash))
        return DownloadError{DownloadError::Web, path.filename().string() + " arrived damaged"};
    try {
        if (StorageAvailableManager::getAvailableMB() < Storage::LeastFreeMB)
            return DownloadError{DownloadError::IO, "storage available error"};
        // Without the old hash beside it, nobody takes a half-finished exchange for the old file.
        fs::remove(HashFile(path));
        engine::Files::Write(path, bytes);
        // The hash comes last. If writing breaks off before this, no hash lies beside the file,
        // and GetMD5Hash makes one from what is really there, which won't match the list.
        SaveMD5Hash(path, hash);
    } catch (const fs::filesystem_error& error) {
        engine::LogError(error.what());
        return DownloadError{DownloadError::IO, path.filename().string() + " can't be written"};
    }
    return {};
}

// --- What differs

std::optional<engine::Stream<AssetBundleInfoList>> AssetManager::ChackServerManifestRX(
    const std::string& serverUrl, APIClient::Failed errorCallback) {
    if (serverUrl.empty()) {
        engine::LogWarning("Invalid ServerlManifest path.");
        return {};
    }
    const auto diff = std::make_shared<engine::Subject<AssetBundleInfoList>>();
    // The routine shares ownership of the subject, which therefore lives until the check has
    // ended.
    Start(CheckServerManifest(serverUrl, diff, std::move(errorCallback)));
    return engine::Stream<AssetBundleInfoList>(*diff);
}

engine::Routine AssetManager::CheckServerManifest(std::string serverUrl,
                                                  std::shared_ptr<engine::Subject<AssetBundleInfoList>> diff,
                                                  APIClient::Failed errorCallback) {
    const auto answer = std::make_shared<Answer>();
    co_await engine::Callback([&](const engine::Resumer& resume) { Fetch(serverUrl, answer, resume); });
    AssetBundleInfoList server;
    try {
        if (!answer->error)
            server = engine::FromJson<AssetBundleInfoList>(answer->body);
    } catch (const engine::DataError& error) {
        engine::LogError(serverUrl + ": " + error.what());
        // A reply that arrived but is no readable list takes the same way as a failed request,
        // with the body handed on for the caller.
        answer->error.emplace(200, answer->body, false);
    }
    if (!answer->error)
        diff->Send(CreateDiffManifest(server));
    else if (errorCallback)
        errorCallback(*answer->error);
    // Runs after success and failure alike, so whoever waits for the end of the stream is not left
    // hanging.
    diff->Complete();
}

AssetBundleInfoList AssetManager::CreateDiffManifest(const AssetBundleInfoList& serverList) {
    // What is not here and no longer listed can never come.
    std::erase_if(infoList.resources, [&](const AssetBundleInfo& own) {
        // This changes the manager's own list as well. A bundle whose file is here and that isn't
        // marked stays, even when the server no longer lists it.
        return (own.needDownload || !fs::exists(CacheFilePath(own.name))) && !serverList.Find(own.name);
    });
    AssetBundleInfoList wanted;
    for (AssetBundleInfo info : serverList.resources) {
        if (!PathUtil::IsSafeName(info.name)) {
            engine::LogError("the server lists a bundle that can't be stored: " + info.name);
            continue;
        }
        const AssetBundleInfo* own = infoList.Find(info.name);
        // The file is only looked for, not hashed. Unlike IsSameHash, this comparison minds upper
        // and lower case; a bundle marked for that alone is found current by BringUpToDate and not
        // fetched again.
        info.needDownload = !own || own->needDownload || own->hash != info.hash ||
                            !fs::is_regular_file(CacheFilePath(info.name));
        if (info.needDownload)
            wanted.resources.push_back(std::move(info));
    }
    return wanted;
}

void AssetManager::MergeManifest(const AssetBundleInfoList& list) {
    // A record that is already known is replaced whole, with its hash, address and mark. The old
    // file stays in place until the new one is stored.
    for (const AssetBundleInfo& info : list.resources)
        infoList.AddOrUpdate(info);
}

AssetBundleInfoList AssetManager::Marked() const {
    AssetBundleInfoList marked;
    // These are copies, so the download loops can go through them while finished bundles change
    // infoList.
    std::ranges::copy_if(infoList.resources, std::back_inserter(marked.resources),
                         &AssetBundleInfo::needDownload);
    return marked;
}

// --- Fetching it

void AssetManager::StartDownload(DownloadProgress progressCallback, Done completeCallback,
                                 Done downloadCallback, DownloadFailed errorCallback) {
    Start(DownloadLoopMulti(std::move(progressCallback), std::move(completeCallback),
                            std::move(downloadCallback), std::move(errorCallback)));
}

engine::Routine AssetManager::DownloadLoopMulti(DownloadProgress progressCallback, Done completeCallback,
                                                Done downloadCallback, DownloadFailed errorCallback) {
    // `arrived` and `failed` refer to these locals, so this routine must not end before the
    // downloads it has started.
    int currentDownload = 0;
    std::optional<DownloadError> firstError;
    const auto arrived = [&] {
        --currentDownload;
        if (downloadCallback)
            downloadCallback();
    };
    const auto failed = [&](const DownloadError& error) {
        --currentDownload;
        if (!firstError)
            firstError = error;
    };
    const AssetBundleInfoList marked = Marked();
    for (const AssetBundleInfo& info : marked.resources) {
        // Waits for a free place, and a failure ends the wait at once. With four on their way, the
        // fifth begins in a frame after one of them has ended.
        while (!firstError && currentDownload >= Transfer::MostAtOnce)
            co_await engine::NextFrame();
        if (firstError)
            break;
        // Such a bundle is not counted and runs no callback. It keeps its mark, yet doesn't keep
        // completeCallback from running.
        if (info.url.empty()) {  // no retry could bring it
            engine::LogWarning(info.name + " is listed without an address");
            continue;
        }
        // Counted before the start, so that `arrived` or `failed` can't take the count below zero,
        // however soon the bundle ends.
        ++currentDownload;
        Start(AssetBundleDownload(info.name, arrived, progressCallback, failed));
    }
    // After a failure too, the loop stays until the last download has reported, as their callbacks
    // use its locals. The caller therefore hears of the first failure only when nothing is on its
    // way any more.
    while (currentDownload > 0)
        co_await engine::NextFrame();
    if (!firstError && completeCallback)
        completeCallback();
    if (firstError && errorCallback)
        errorCallback(*firstError);
}

engine::Routine AssetManager::DownloadLoop(DownloadProgress progressCallback, Done completeCallback,
                                           Done downloadCallback) {
    const AssetBundleInfoList marked = Marked();
    // With no error callback, a failure passes silently and the next bundle follows.
    // completeCallback thus means that each was tried, not that each arrived.
    for (const AssetBundleInfo& info : marked.resources)
        co_await AssetBundleDownload(info.name, downloadCallback, progressCallback, {});
    if (completeCallback)
        completeCallback();
}

engine::Routine AssetManager::AssetBundleDownload(std::string bundleName, Done callback,
                                                  DownloadProgress progressCallback,
                                                  DownloadFailed errorCallback) {
    std::optional<DownloadError> error;
    // The name becomes part of a path, so it is checked before it is looked up.
    const AssetBundleInfo* listed = PathUtil::IsSafeName(bundleName) ? infoList.Find(bundleName) : nullptr;
    // BringUpToDate takes its own copy of the record. The pointer may dangle once other routines
    // change infoList during the wait.
    if (listed)
        co_await BringUpToDate(*listed, std::move(progressCallback), error);
    else
        error = DownloadError{DownloadError::Web, "there is no bundle " + bundleName};
    if (!error && callback)
        callback();
    if (error && errorCallback)
        errorCallback(*error);
}

engine::Routine AssetManager::BringUpToDate(AssetBundleInfo info, DownloadProgress progressCallback,
                                            std::optional<DownloadError>& error) {
    const std::string path = CacheFilePath(info.name);
    // The file can be here although it is marked: another set may have stored it in the shared
    // folder, or the list was not saved after an earlier download. Then only the record is brought
    // up to date.
    if (IsCurrent(path, info.hash)) {
        engine::LogDebug(Format("<color=red>Already Exist</color> {0}", path));
        co_await engine::NextFrame();  // hundreds of them must not be hashed in one frame
    } else {
        Transfer request(info.url, info.filesize);
        // At least one frame passes before the first look at the request. Progress is reported
        // only while it runs, so no call with the finished state can be relied on.
        do {
            co_await engine::NextFrame();
            if (progressCallback && !request.IsDone())
                progressCallback(info.name, request.Progress());
        } while (!request.IsDone() && !request.IsCutOff());
        // A request that is done counts as done even if it also seems cut off. Without a failure
        // Store has the last word, and a wrong hash or a full device becomes the error.
        const std::string failure = request.IsDone() ? request.Error() : info.url + ": cut off";
        error = failure.empty() ? Store(path, request.Body(), info.hash)
                                : DownloadError{DownloadError::Web, failure};
    }
    // The record is left untouched, so its mark stays and the next download tries this bundle
    // again.
    if (error)
        co_return;
    // What is loaded still comes from the old file. The full and the halved form both go, so the
    // next LoadBundle reads the new one.
    UnLoadBundle(info.name);
    UnLoadBundle(info.name + std::string(LowSuffix));
    info.needDownload = false;
    infoList.AddOrUpdate(info);
}

void AssetManager::Start(engine::Routine routine) {
    // Routines that have ended are dropped at each start, which keeps the vector from growing with
    // every bundle.
    std::erase_if(routines, [](const engine::RoutineRef& each) { return !each.IsRunning(); });
    engine::RoutineRef started = engine::Start(std::move(routine));
    routines.push_back(std::move(started));
}

void AssetManager::StopDownload() {
    // The member is emptied before the first routine is stopped, so the loop runs over a vector
    // that nothing else can change.
    for (const engine::RoutineRef& routine : std::exchange(routines, {}))
        engine::Stop(routine);
}

}  // namespace pemmit::ABControl
