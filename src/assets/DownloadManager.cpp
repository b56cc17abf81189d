#include "assets/DownloadManager.h"

#include <future>
#include <numeric>

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/Reading.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

using N7::Utils::PathUtil;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::AssetManager;
using pemmit::ABControl::Bundle;
using pemmit::Network::APIClient;
using pemmit::Network::DownloadAgent;
using pemmit::Network::DownloadFault;
using pemmit::Network::DownloadQueue;

namespace N7::Download {
namespace {

// A list on its way, kept by whoever is still interested.
struct Answer {
    std::string body;
    std::optional<APIClient::ErrorInfo> error;
};

auto Fetch(const std::string& url, const std::shared_ptr<Answer>& answer) {
    return engine::Callback([url, answer](const engine::Resumer& resume) {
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
    });
}

engine::Global<std::map<ResourceType, engine::Ref<DownloadManager>>> shared;

}  // namespace

DownloadManager& DownloadManager::Shared(ResourceType type) {
    auto& manager = (*shared)[type];
    if (!manager) {
        const std::string set = ResouceTypeExtension::ToString(type);
        engine::Node& node = engine::CreateNode("(DownloadManager) " + set);
        engine::Scenes::Keep(&node);
        manager = &node.Add<DownloadManager>();
        manager->Setup(set);
    }
    return *manager;
}

DownloadManager* DownloadManager::SharedIfMade(ResourceType type) {
    return (*shared)[type].get();
}

void DownloadManager::Setup(const std::string& prefix) {
    if (!PathUtil::IsSafeName(prefix))
        throw engine::DataError("no set of files can be named " + prefix);
    resourcePrefix = prefix;
    asset.Initialize(prefix);
    asset.LoadLocalManifest();
}

void DownloadManager::Clean() {
    StopAll();
    targets.clear();
    newVersion.reset();
    asset.Clean();
    if (!resourcePrefix.empty())
        Setup(resourcePrefix);
}

void DownloadManager::Cancel() {
    engine::Stop(std::exchange(run, {}));
}

// A run that ends in its first step may have begun the next one by its callback.
void DownloadManager::Run(engine::Routine routine) {
    Cancel();
    if (const auto started = Start(std::move(routine)); started.IsRunning())
        run = started;
}

// --- What differs

void DownloadManager::ResourceListCheck(const Version& local, const Version& server,
                                        std::function<void(int)> checkCallback, Failed errorCallback) {
    Run(Check(local, server, std::move(checkCallback), std::move(errorCallback)));
}

engine::Routine DownloadManager::Check(Version local, Version server, std::function<void(int)> checkCallback,
                                       Failed errorCallback) {
    targets.clear();
    newVersion.reset();
    const auto isNew = [](const Version::VersionInfo& own, const Version::VersionInfo& theirs) {
        return !theirs.url.empty() && own.version != theirs.version;
    };
    struct Kind {
        const Version::VersionInfo &own, &theirs;
        std::function<void(const std::string& list)> add;
    };
    const std::vector<Kind> kinds = {
        {local.version.master_data, server.version.master_data,
         [this](const std::string& list) { AddFiles(list, "{0}_master_data.json", ToMasterDBPath("")); }},
        {local.version.sound, server.version.sound,
         [this](const std::string& list) { AddFiles(list, "{0}_sound.json", ToSoundPath("")); }},
        {local.version.asset_bundle, server.version.asset_bundle,
         [this](const std::string& list) { AddBundles(list); }},
    };
    for (const Kind& kind : kinds) {
        if (!isNew(kind.own, kind.theirs))
            continue;
        const auto answer = std::make_shared<Answer>();
        co_await Fetch(kind.theirs.url, answer);
        if (!answer->error) {
            try {
                kind.add(answer->body);
            } catch (const engine::DataError& error) {
                engine::LogError(kind.theirs.url + ": " + error.what());
                answer->error.emplace(200, answer->body, false);
            }
        }
        if (answer->error) {
            targets.clear();
            if (errorCallback)
                errorCallback(*answer->error);
            co_return;
        }
    }
    newVersion = server;
    checkCallback(static_cast<int>(targets.size()));
}

std::vector<ResourceInfo> DownloadManager::CreateUpdateList(const std::vector<ResourceInfo>& oldList,
                                                            std::vector<ResourceInfo> newList) {
    std::erase_if(newList, [&](const ResourceInfo& info) {
        const auto old = std::ranges::find(oldList, info.name, &ResourceInfo::name);
        return old != oldList.end() && old->hash == info.hash;
    });
    return newList;
}

// A list that an installation has left on the device names files that need no second look.
void DownloadManager::AddFiles(const std::string& list, const std::string& localListFile,
                               const std::string& folder) {
    const std::string localPath = PathUtil::ToTemporaryDirectoryPath(Format(localListFile, resourcePrefix));
    ResourceList installed;
    if (std::filesystem::is_regular_file(localPath))
        installed = engine::FromJson<ResourceList>(engine::Files::Read(localPath));
    for (const ResourceInfo& info :
         CreateUpdateList(installed.resources, engine::FromJson<ResourceList>(list).resources)) {
        const std::string name = info.name.substr(info.name.rfind('/') + 1);
        if (!PathUtil::IsSafeName(name)) {
            engine::LogError("the server lists a file that can't be stored: " + info.name);
            continue;
        }
        const std::filesystem::path path = folder + name;
        if (!DownloadAgent::IsCurrent(path, info.hash))
            targets.push_back({{info.url, info.name, info.hash, info.filesize, path}, {}});
    }
}

void DownloadManager::AddBundles(const std::string& list) {
    for (const auto& info : asset.CreateDiffManifest(engine::FromJson<AssetBundleInfoList>(list)).resources)
        targets.push_back(
            {{info.url, info.name, info.hash, info.filesize, AssetManager::CacheFilePath(info.name)}, info});
}

int64_t DownloadManager::GetDownloadSize() const {
    return std::accumulate(targets.begin(), targets.end(), int64_t{0},
                           [](int64_t sum, const Target& target) { return sum + target.file.filesize; });
}

// --- Fetching it

void DownloadManager::ExecuteDownload(std::function<void()> callback, Progress progress,
                                      std::function<void()> allComplete, std::function<void()> disconnect,
                                      std::function<void()> IOError) {
    Run(Download(std::move(callback), std::move(progress), std::move(allComplete), std::move(disconnect),
                 std::move(IOError)));
}

engine::Routine DownloadManager::Download(std::function<void()> callback, Progress progress,
                                          std::function<void()> allComplete, std::function<void()> disconnect,
                                          std::function<void()> IOError) {
    std::vector<DownloadQueue> files;
    for (const Target& target : targets)
        files.push_back(target.file);
    const auto stored = [this, callback](const DownloadQueue& file) {
        const auto target =
            std::ranges::find(targets, file.path, [](const Target& known) { return known.file.path; });
        if (target == targets.end())
            return;  // called off by the callback of the file before
        if (target->bundle)
            asset.MergeManifest(*target->bundle);
        targets.erase(target);
        if (callback)
            callback();
    };
    DownloadFault fault = DownloadFault::None;
    if (!progress)
        progress = [](const std::string&, float) {};
    co_await DownloadAgent::Download(std::move(files), stored, progress, fault);
    try {
        asset.SaveLocalManifest();
    } catch (const std::filesystem::filesystem_error& error) {
        engine::LogError(error.what());
        fault = DownloadFault::Storage;
    }
    const auto& end = fault == DownloadFault::None         ? allComplete
                      : fault == DownloadFault::Connection ? disconnect
                                                           : IOError;
    if (end)
        end();
}

void DownloadManager::SaveVersionInfo(bool clearLocalReference) {
    // With files still missing, the next start must look again.
    if (newVersion && targets.empty())
        GameResourceVersion::Save(*newVersion, resourcePrefix);
    if (clearLocalReference)
        newVersion.reset();
}

// --- Using it

std::string DownloadManager::LoadAssetBundle(const std::string& bundleName) {
    return asset.LoadBundle(bundleName) ? bundleName : std::string();
}

void DownloadManager::LoadAssetBundleAsync(const std::string& bundleName,
                                           std::function<void(const std::string&)> callback) {
    LoadBundleAsync(bundleName, [bundleName, callback = std::move(callback)](Bundle* bundle) {
        if (!bundle)
            engine::LogWarning(Format("LoadFailed : {0}", bundleName));
        callback(bundle ? bundleName : std::string());
    });
}

void DownloadManager::LoadBundleAsync(const std::string& bundleName, std::function<void(Bundle*)> callback) {
    Start(Load(bundleName, std::move(callback)));
}

engine::Routine DownloadManager::Load(std::string bundleName, std::function<void(Bundle*)> callback) {
    if (!asset.Loaded(bundleName)) {
        if (auto source = asset.Find(bundleName)) {
            // Lists may name the cipher of a bundle that is only ever loaded this way without setting its
            // flag.
            source->info.encrypt |= !source->info.encrypt_type.empty();
            auto reading = std::async(std::launch::async, &AssetManager::Read, *source);
            do
                co_await engine::NextFrame();
            while (reading.wait_for(Reading::patience) != std::future_status::ready);
            asset.Keep(bundleName, reading.get());
        }
    }
    callback(asset.Loaded(bundleName));
}

engine::Routine DownloadManager::InNextFrame(std::function<void()> call) {
    co_await engine::NextFrame();
    call();
}

std::string DownloadManager::ToMasterDBPath(const std::string& db_name) {
    return PathUtil::ToTemporaryDirectoryPath("mdb/" + db_name);
}

std::string DownloadManager::ToSoundPath(const std::string& bank) {
    return PathUtil::ToPersistentDataPathDirectoryPath("snd/" + bank);
}

}  // namespace N7::Download

COMPONENT(N7::Download::DownloadManager)
