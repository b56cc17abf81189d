/*
 * Compares a set's local state with the server's lists, fetches what differs and loads bundles.
 * ResourceListCheck fills the three targets and `newVersion`; ExecuteDownload works through those
 * targets and takes out what has arrived; SaveVersionInfo writes the version only once they are
 * empty. Both long jobs are routines started by Run, which keeps one at a time in `run`, while
 * bundle loads go on beside it. Within a download `fault` is the shared signal: once set, it skips
 * the later stages and decides which callback ends the run.
 */
#include "assets/DownloadManager.h"

#include <future>
#include <set>

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/DownloadAgent.h"
#include "assets/ListEntities.h"
#include "assets/Reading.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace fs = std::filesystem;
using N7::Utils::PathUtil;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::AssetManager;
using pemmit::ABControl::Bundle;
using pemmit::Network::APIClient;
using pemmit::Network::DownloadAgent;
using pemmit::Network::DownloadQueue;

namespace N7::Download {
namespace {

// {0} is the set's name, so a set called "main" has its list of banks in "main_sound.json". Setup
// has checked that the name can be part of a file name.
constexpr const char* LOCAL_MASTER_LIST_FILE = "{0}_master_data.json";
constexpr const char* LOCAL_SOUND_LIST_FILE = "{0}_sound.json";

// Versions are compared for being different, not for being higher, so a server that goes back to
// an older one is followed too. Without an address there is no list to ask for, and the kind is
// skipped.
bool IsNew(const GameResourceVersionEntity::VersionInfo& own,
           const GameResourceVersionEntity::VersionInfo& theirs) {
    return !theirs.url.empty() && own.version != theirs.version;
}

// The views point into the strings of `list`, which outlives the set. An insert that finds the
// name already there reports false, and that is the duplicate.
void RequireEachNameOnce(const std::vector<ResourceInfo>& list) {
    std::set<std::string_view> names;
    for (const ResourceInfo& info : list)
        if (!names.insert(info.name).second)
            throw engine::DataError(info.name + " is listed twice");
}

// Folders in a listed name are dropped: "bgm/title.acb" is stored as "title.acb". A name without a
// slash stays whole, since npos + 1 is 0.
std::string StoredName(const ResourceInfo& info) {
    return info.name.substr(info.name.rfind('/') + 1);
}

bool HasAddress(const ResourceInfo& info) {
    return !info.url.empty();
}

// By the hash beside it alone: to look into hundreds of bundles would take long.
bool HasArrived(const pemmit::ABControl::AssetBundleInfo& info) {
    const std::string file = AssetManager::CacheFilePath(info.name);
    // Without the .meta file the bundle counts as not arrived, and IsCurrent isn't asked.
    return fs::exists(file + ".meta") && AssetManager::IsCurrent(file, info.hash);
}

// The agent of a batch goes with it, however that ends.
struct Batch {
    ~Batch() { engine::Destroy(agent); }

    engine::Ref<DownloadAgent> agent;
    bool isOver = false;
};

engine::Global<std::map<ResourceType, engine::Ref<DownloadManager>>> shared;

}  // namespace

DownloadManager& DownloadManager::Shared(ResourceType type) {
    // Makes an empty entry for a type that is asked for the first time. References into a std::map
    // stay valid when others are added, so `manager` can be used to the end.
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

// The look-up may leave an empty entry behind, which Shared still takes for a manager that has to
// be made.
DownloadManager* DownloadManager::SharedIfMade(ResourceType type) {
    return (*shared)[type].get();
}

void DownloadManager::Setup(const std::string& prefix) {
    // Checked before anything is changed, because the name becomes part of the paths of the local
    // lists.
    if (!PathUtil::IsSafeName(prefix))
        throw engine::DataError("no set of files can be named " + prefix);
    resourcePrefix = prefix;
    asset.Initialize(prefix);
    LoadLocalManifest();
}

void DownloadManager::LoadLocalManifest() {
    asset.LoadLocalManifest();
    if (IsLoadLocalManifest())
        engine::LogDebug(Format(">>> Loaded LocalManifestFile[{0}]. <<<", resourcePrefix));
}

void DownloadManager::Clean() {
    StopAll();
    ForgetTargets();
    asset.Clean();
    // Setup reads the local manifest again. A manager that was never set up has no name and stays
    // empty.
    if (!resourcePrefix.empty())
        Setup(resourcePrefix);
}

void DownloadManager::Cancel() {
    asset.StopDownload();
    // `run` is emptied before the stop, so a Cancel that is called again meanwhile finds nothing
    // left to stop.
    engine::Stop(std::exchange(run, {}));
}

// A run that ends in its first step may have begun the next one by its callback.
void DownloadManager::Run(engine::Routine routine) {
    Cancel();
    // Example: a check that has nothing to ask ends within Start, and its callback calls
    // ExecuteDownload. The inner Run has then put the download into `run`; storing the finished
    // check over it would leave Cancel unable to stop the download.
    if (const auto started = Start(std::move(routine)); started.IsRunning())
        run = started;
}

// --- What differs

void DownloadManager::ResourceListCheck(const Version& local, const Version& server,
                                        ListCheckendCallback checkCallback, Failed errorCallback) {
    Run(Check(local, server, std::move(checkCallback), std::move(errorCallback)));
}

// Asks for the lists one after the other, each only when its version differs. The arguments are
// taken by value, as the routine goes on after ResourceListCheck has returned. `checkCallback`
// must not be empty, because it is called without a test.
engine::Routine DownloadManager::Check(Version local, Version server, ListCheckendCallback checkCallback,
                                       Failed errorCallback) {
    ForgetTargets();
    // The targets are cleared before the callback runs: it may begin a new check, whose results
    // must not be wiped afterwards.
    const Failed failed = [this, errorCallback](const APIClient::ErrorInfo& error) {
        Cancel();
        ForgetTargets();
        if (errorCallback)
            errorCallback(error);
    };
    const Version::VersionList &own = local.version, &theirs = server.version;
    if (IsNew(own.master_data, theirs.master_data))
        co_await CheckFiles<MasterDataListEntity>(theirs.master_data.url, LOCAL_MASTER_LIST_FILE,
                                                  ToMasterDBPath(""), masterDataTarget, failed);
    if (IsNew(own.sound, theirs.sound))
        co_await CheckFiles<SoundListEntity>(theirs.sound.url, LOCAL_SOUND_LIST_FILE, ToSoundPath(""),
                                             soundTarget, failed);
    if (IsNew(own.asset_bundle, theirs.asset_bundle))
        co_await CheckBundles(theirs.asset_bundle.url, failed);
    // Set before the callback, which may call SaveVersionInfo at once when it is told 0 files.
    newVersion = server;
    // The last step of the routine, since a callback that starts a download cancels this run.
    checkCallback(donwloadTargetNum);
}

// Asks for one list and leaves in `target` the entries to fetch. The routine sleeps until
// `checked` is called; after a failure that never happens, and `failed` ends the whole run through
// Cancel.
template <class List>
engine::Routine DownloadManager::CheckFiles(std::string url, std::string localListFile, std::string folder,
                                            Files& target, Failed failed) {
    const std::string localListPath =
        PathUtil::ToTemporaryDirectoryPath(Format(localListFile, resourcePrefix));
    const auto ask = [&](const engine::Resumer& checked) {
        // Copies all it needs, because the answer may come when the routine and its variables are
        // gone. Only `target` is a reference, to a member of the manager, and it is not touched
        // before the test for Waiting.
        const auto compare = [=, this, &target](List& list) {
            // After a Cancel nobody waits any more, and the targets may belong to a newer check: a
            // late answer is dropped.
            if (!checked.Waiting())
                return;
            try {
                target = CreateDownloadList(localListPath, std::move(list.resources), folder);
            } catch (const engine::DataError& error) {
                engine::LogError(url + ": " + error.what());
                return failed({200, "", false});
            }
            // Added before `checked`, which may let Check run on to its end and report the sum.
            // With 3 databases and 2 banks the callback gets 5, plus the bundles.
            donwloadTargetNum += static_cast<int>(target.size());
            checked();
        };
        List::Get(typename List::Request{url}, compare, [checked, failed](const APIClient::ErrorInfo& error) {
            if (checked.Waiting())
                failed(error);
        });
    };
    co_await engine::Callback(ask);
}

engine::Routine DownloadManager::CheckBundles(std::string url, Failed failed) {
    const auto ask = [&](const engine::Resumer& checked) {
        asset.ChackServerManifestRX(url, failed)
            ->Subscribe(this, [this, checked](const AssetBundleInfoList& diff) {
                // Here too the target and the sum must be complete before the routine is woken.
                AssetBundleListDownloadSuccess(diff);
                checked();
            });
    };
    co_await engine::Callback(ask);
}

void DownloadManager::AssetBundleListDownloadSuccess(const AssetBundleInfoList& list) {
    assetBundleTarget = list;
    donwloadTargetNum += static_cast<int>(list.resources.size());
}

// A manager serves one story after the other: nothing of an earlier check may stay.
void DownloadManager::ForgetTargets() {
    masterDataTarget.clear();
    soundTarget.clear();
    assetBundleTarget = {};
    donwloadTargetNum = 0;
    // Otherwise a failed check would leave empty targets beside an older version, and
    // SaveVersionInfo would take that for a finished update.
    newVersion.reset();
}

// Sorts out in two steps. Entries that the local list has with the same hash, and whose file
// exists, go without a look into the file; the rest are compared with the files themselves. Say
// the local list has a and b, and the server has a unchanged, b with a new hash and c: a is
// dropped at once, b and c are checked on the device. Without a local list every entry takes the
// second step.
std::vector<ResourceInfo> DownloadManager::CreateDownloadList(const fs::path& localListPath,
                                                              std::vector<ResourceInfo> serverList,
                                                              const fs::path& filePath) {
    if (fs::is_regular_file(localListPath)) {
        auto installed = engine::FromJson<ResourceList>(engine::Files::Read(localListPath));
        std::erase_if(installed.resources, [&](const ResourceInfo& info) {
            return !fs::is_regular_file(filePath / StoredName(info));  // it has gone since
        });
        serverList = CreateUpdateList(installed.resources, std::move(serverList));
    }
    std::vector<ResourceInfo> wanted;
    for (ResourceInfo& info : serverList) {
        const std::string name = StoredName(info);
        // Such an entry is left out and not counted, so it neither fails the check nor keeps the
        // version from being saved.
        if (!PathUtil::IsSafeName(name))
            engine::LogError("the server lists a file that can't be stored: " + info.name);
        else if (AssetManager::IsCurrent(filePath / name, info.hash))
            engine::LogDebug(Format("<color=green>Already Exist</color> {0}", (filePath / name).string()));
        else
            wanted.push_back(std::move(info));
    }
    return wanted;
}

std::vector<ResourceInfo> DownloadManager::CreateUpdateList(const std::vector<ResourceInfo>& oldList,
                                                            std::vector<ResourceInfo> newList) {
    // With a name listed twice, the hash that counts would depend on the order of the entries.
    RequireEachNameOnce(oldList);
    RequireEachNameOnce(newList);
    // Matched by the full name, folders included. Entries that only the old list has are passed
    // over; their files are not removed here.
    std::erase_if(newList, [&](const ResourceInfo& info) {
        const auto old = std::ranges::find(oldList, info.name, &ResourceInfo::name);
        return old != oldList.end() && old->hash == info.hash;
    });
    return newList;
}

int64_t DownloadManager::GetDownloadSize() const {
    const auto sizeOf = [](const auto& list) {
        // Summed in 64 bits, since the files of a set may together exceed what an int can hold. An
        // entry with size 0 adds nothing.
        int64_t sum = 0;
        for (const auto& info : list)
            sum += info.filesize;
        return sum;
    };
    // A download that was broken off has left bundles that the set's own list doesn't know yet.
    auto bundles = assetBundleTarget.resources;
    // Works on a copy, so the target keeps its entries. Of three bundles of 10 bytes, one of which
    // has arrived, 20 bytes are left.
    std::erase_if(bundles, HasArrived);
    return sizeOf(masterDataTarget) + sizeOf(soundTarget) + sizeOf(bundles);
}

// --- Fetching it

void DownloadManager::ExecuteDownload(Done callback, Progress progress, Done allComplete, Done disconnect,
                                      Done IOError) {
    Run(Download(std::move(callback), std::move(progress), std::move(allComplete), std::move(disconnect),
                 std::move(IOError)));
}

// Each stage runs only while there is no fault, and what is left in the targets is where the next
// ExecuteDownload goes on.
engine::Routine DownloadManager::Download(Done callback, Progress progress, Done allComplete,
                                          Done disconnectCallback, Done IOErrorCallback) {
    fault.reset();
    if (!masterDataTarget.empty())
        co_await DownloadFiles(masterDataTarget, ToMasterDBPath(""), callback, progress);
    if (!fault && !soundTarget.empty())
        co_await DownloadFiles(soundTarget, ToSoundPath(""), callback, progress);
    if (!fault && !assetBundleTarget.resources.empty())
        co_await DownloadBundles(callback, progress);
    // Saving can set `fault` itself, so the final callback is chosen only after it.
    if (!fault)
        SaveManifestOfDownload();

    Done end = allComplete;
    if (fault) {
        engine::LogWarning(fault->message);
        // A device error goes to `IOErrorCallback` if there is one; a device error without it, and
        // each Web error, goes to `disconnectCallback`.
        end = fault->kind == DownloadError::IO && IOErrorCallback ? IOErrorCallback : disconnectCallback;
    }
    if (end)
        end();
}

// A file that fails does not hold up the others, but the batch has failed with it.
engine::Routine DownloadManager::DownloadFiles(Files& target, fs::path folder, Done callback,
                                               Progress progress) {
    // Its destructor removes the agent, also when the loop below is left early because of a fault.
    Batch batch{&node->Add<DownloadAgent>()};
    for (const ResourceInfo& info : target) {
        // `info` is captured as a copy of the entry, not as a reference: StoreFile takes entries
        // out of `target`, which moves the others.
        const auto store = [=, this, &target](const DownloadQueue& queue, const std::string& filename) {
            if (queue.downloadComplete && !fault)
                StoreFile(target, info, folder / filename, *queue.rowData, callback);
        };
        // An entry without an address stays in `target`. It doesn't fail the batch, but
        // SaveVersionInfo will not save while it is there.
        if (batch.agent->AddQueue({info.url, info.name, info.filesize}, store) ==
            DownloadAgent::QUEUE_URL_INVALID)
            engine::LogWarning(info.name + " is listed without an address");  // no retry could bring it
    }
    batch.agent->SetCompleteCallback([&] {
        engine::LogDebug(folder.string() + " dl complete!");
        batch.isOver = true;
    });
    // A lost connection only ends the wait. It becomes a fault below, because files with an
    // address are still in `target`.
    batch.agent->StartDownload([&] { batch.isOver = true; }, progress);
    do
        co_await engine::NextFrame();
    while (!batch.isOver && !fault);
    // Each stored file has left `target`, so what remains with an address has failed. If 5 are
    // listed, 3 are stored and 1 has no address, the fifth is named in the message. A fault from
    // StoreFile is kept.
    if (const auto missing = std::ranges::find_if(target, HasAddress); !fault && missing != target.end())
        fault = DownloadError{DownloadError::Web, missing->name + " did not arrive"};
}

// On a full device there is no use in fetching the rest.
void DownloadManager::StoreFile(Files& target, const ResourceInfo& info, const fs::path& path,
                                std::string_view bytes, const Done& callback) {
    // Only a device error stops the batch at once. After another error the file stays in `target`,
    // and DownloadFiles reports it when the batch is over.
    if (const auto error = AssetManager::Store(path, bytes, info.hash)) {
        if (error->kind == DownloadError::IO)
            fault = error;
        else
            engine::LogWarning(error->message);
        return;
    }
    // `info` must not be an element of `target`, because erase_if moves elements while the name is
    // still being compared. The entry goes before the callback, so a GetDownloadSize called from
    // there no longer counts it.
    std::erase_if(target, [&](const ResourceInfo& each) { return each.name == info.name; });
    if (callback)
        callback();
}

// The asset manager does the fetching; this routine sleeps until `over` is called, after success
// and failure alike. Its own variables stay alive meanwhile, so `begin` can refer to them.
engine::Routine DownloadManager::DownloadBundles(Done callback, Progress progress) {
    asset.MergeManifest(assetBundleTarget);
    const auto begin = [&](const engine::Resumer& over) {
        asset.StartDownload(progress, over, callback, [this, over](const DownloadError& error) {
            // Set before `over`, because Download tests it as soon as it goes on.
            fault = error;
            over();
        });
    };
    co_await engine::Callback(begin);
    // Taken after a fault too, so that a retry asks only for what is still marked.
    assetBundleTarget = asset.Marked();
}

// An exception would end the routine without any of its final callbacks; as a fault it reaches the
// caller like a full device does.
void DownloadManager::SaveManifestOfDownload() {
    try {
        SaveAssetBundleManifest();
    } catch (const fs::filesystem_error& error) {
        engine::LogError(error.what());
        fault = DownloadError{DownloadError::IO, "the list of bundles can't be written"};
    }
}

void DownloadManager::SaveVersionInfo(bool clearLocalReference) {
    // With files still missing, the next start must look again.
    if (newVersion && masterDataTarget.empty() && soundTarget.empty() && assetBundleTarget.resources.empty())
        GameResourceVersion::Save(*newVersion, resourcePrefix);
    // Happens even when nothing was saved: a further call then does nothing until another check
    // has succeeded. If Save throws, the version is kept.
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
    // Started without Run, so that several loads can go on at once and neither a check nor a
    // Cancel ends them.
    Start(Load(bundleName, std::move(callback)));
}

engine::Routine DownloadManager::Load(std::string bundleName, std::function<void(Bundle*)> callback) {
    co_await ReadBundle(bundleName);
    // Looks the bundle up again, so one that couldn't be read gives null.
    callback(asset.Loaded(bundleName));
}

// Reads the bundle in a thread of its own and looks once a frame whether it is done. It ends at
// once when the bundle is loaded already or can't be found.
engine::Routine DownloadManager::ReadBundle(std::string bundleName) {
    auto source = asset.Loaded(bundleName) ? std::nullopt : asset.Find(bundleName);
    if (!source)
        co_return;
    // Lists may name the cipher of a bundle that is only ever loaded this way without setting its flag.
    source->info.encrypt |= !source->info.encrypt_type.empty();
    // std::async copies the source, so the thread doesn't depend on this routine's variable. The
    // future's destructor waits for the thread, so a routine that is stopped here holds up the
    // game until the read has ended.
    auto reading = std::async(std::launch::async, &AssetManager::Read, *source);
    do
        co_await engine::NextFrame();
    while (reading.wait_for(Reading::patience) != std::future_status::ready);
    // Done by the routine, not the thread, so the loaded bundles are changed only between frames'
    // other work; `get` also passes on an exception of the read.
    asset.Keep(bundleName, reading.get());
}

// Takes `call` by value, since it must outlive the function that started the routine.
engine::Routine DownloadManager::InNextFrame(std::function<void()> call) {
    co_await engine::NextFrame();
    call();
}

// With an empty name this is the folder itself. The check and the download both take it from here:
// with different folders, stored files would be listed as missing again.
std::string DownloadManager::ToMasterDBPath(const std::string& db_name) {
    return PathUtil::ToTemporaryDirectoryPath("mdb/" + db_name);
}

std::string DownloadManager::ToSoundPath(const std::string& bank) {
    return PathUtil::ToPersistentDataPathDirectoryPath("snd/" + bank);
}

}  // namespace N7::Download

COMPONENT(N7::Download::DownloadManager)
