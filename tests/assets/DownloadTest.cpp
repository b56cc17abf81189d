#include <gmock/gmock.h>
#include <zip.h>

#include "app/storage/AES.h"
#include "app/storage/PathUtil.h"
#include "assets/DownloadAgent.h"
#include "assets/DownloadManager.h"
#include "assets/Storage.h"
#include "engine/base/Files.h"
#include "network/GK.h"
#include "tests/Errors.h"
#include "tests/Unplugged.h"
#include "tests/data/GameServer.h"

using N7::Download::DownloadManager;
using N7::Download::ResourceList;
using N7::Utils::PathUtil;
using pemmit::ABControl::AssetBundleInfo;
using pemmit::ABControl::AssetBundleInfoList;
using pemmit::ABControl::AssetManager;
using testing::ElementsAre;

namespace {

std::string Packed(const std::string& text) {
    const std::string file = testing::TempDir() + "packed_" + std::to_string(getpid());
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(archive, "words", zip_source_buffer(archive, text.data(), text.size(), 0), 0);
    const std::string_view layout = "<template><node name=\"Thing\"><node name=\"Part\"/></node></template>";
    zip_file_add(archive, "Thing.xml", zip_source_buffer(archive, layout.data(), layout.size(), 0), 0);
    zip_close(archive);
    const std::string bytes = engine::Files::Read(file);
    std::filesystem::remove(file);
    return bytes;
}

struct Downloads : Online {
    Downloads() { manager->Setup("game"); }
    ~Downloads() { Storage::LeastFreeMB = least; }

    // What the server has from now on; `sent` is what it sends instead.
    void Offer(const std::string& name, const std::string& bytes, std::optional<std::string> sent = {}) {
        AssetBundleInfo info{.name = name, .hash = PathUtil::ToMD5Hash(bytes), .url = server.Url("/" + name)};
        info.filesize = static_cast<int64_t>(bytes.size());
        offered.AddOrUpdate(info);
        server.On("GET /" + name, {{.body = sent.value_or(bytes), .type = "application/octet-stream"}});
    }

    // The same for a database or a bank.
    void Offer(ResourceList& list, const std::string& name, const std::string& bytes,
               std::optional<std::string> sent = {}) {
        std::erase_if(list.resources, [&](const auto& info) { return info.name == name; });
        list.resources.push_back({.url = server.Url("/" + name),
                                  .name = name,
                                  .hash = PathUtil::ToMD5Hash(bytes),
                                  .filesize = std::ssize(bytes)});
        server.On("GET /" + name, {{.body = sent.value_or(bytes), .type = "application/octet-stream"}});
    }
    template <class List>
    DownloadManager::Version::VersionInfo Publish(const std::string& path, const List& list, int status) {
        server.On("GET " + path,
                  {{.status = status, .body = engine::ToJson(list), .type = "application/json"}});
        return {std::to_string(versions), list.resources.empty() ? "" : server.Url(path)};
    }

    // The files that had to be fetched, or -1.
    int Check(int status = 200) {
        ++versions;
        DownloadManager::Version version;
        version.version.master_data = Publish("/databases", databases, status);
        version.version.sound = Publish("/banks", banks, status);
        version.version.asset_bundle = Publish("/list", offered, status);
        std::optional<int> found;
        manager->ResourceListCheck(
            {}, version, [&](int files) { found = files; }, [&](const auto&) { found = -1; });
        Until([&] { return found.has_value(); });
        return *found;
    }
    std::string Fetch(double frame = 0.02) {
        std::string end;
        arrived = 0;
        manager->ExecuteDownload([&] { ++arrived; }, {}, [&] { end += "complete"; },
                                 [&] { end += "disconnected"; }, [&] { end += "full"; });
        Until([&] { return !end.empty(); }, frame);
        return end;
    }
    bool IsVersionSaved() {
        manager->SaveVersionInfo();
        return GameResourceVersion::GetLocalVersion("game").version.sound.version == std::to_string(versions);
    }
    size_t Agents() const { return manager->node->GetAll<pemmit::Network::DownloadAgent>().size(); }
    static std::string Bank(const std::string& name) {
        return engine::Files::Read(DownloadManager::ToSoundPath(name));
    }
    std::string Words(const std::string& bundle) {
        if (manager->LoadAssetBundle(bundle).empty())
            return "(none)";
        return manager->Loaded(bundle)->GetText("words").value_or("(no words)");
    }

    engine::Ref<DownloadManager> manager = &engine::CreateNode("Downloads").Add<DownloadManager>();
    AssetBundleInfoList offered;
    ResourceList databases, banks;
    const int64_t least = Storage::LeastFreeMB;
    int versions = 0, arrived = 0;
};

}  // namespace

TEST_F(Downloads, FetchWhatIsNewOrChangedAndNothingElse) {
    for (int i = 0; i < 9; ++i)
        Offer("card/" + std::to_string(i), Packed("card " + std::to_string(i)));
    EXPECT_EQ(Check(), 9);
    EXPECT_GT(manager->GetDownloadSize(), 9 * 100);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(arrived, 9);
    EXPECT_EQ(Words("card/7"), "card 7");

    Offer("card/7", Packed("another"));
    manager->Clean();  // as after a new start
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("card/7"), "another");
    EXPECT_EQ(server.All("GET /card/7").size(), 2u);
    EXPECT_EQ(server.All("GET /card/6").size(), 1u);
}

TEST_F(Downloads, DatabasesComeFirstThenBanksThenBundles) {
    Offer("bundle", Packed("words"));
    Offer(banks, "voices/bank", "sounds");
    Offer(databases, "rows", "a table");
    EXPECT_EQ(Check(), 3);
    EXPECT_EQ(manager->GetDownloadSize(), offered.resources[0].filesize + 6 + 7);
    std::string order;
    const auto look = [&] {
        for (const char* name : {"rows", "voices/bank", "bundle"})
            order += std::to_string(server.All("GET /" + std::string(name)).size());
        order += " ";
    };
    manager->ExecuteDownload(look, {}, [&] { order += "end"; }, {}, {});
    Until([&] { return order.ends_with("end"); });
    EXPECT_EQ(order, "100 110 111 end");
    EXPECT_EQ(Bank("bank"), "sounds");
    EXPECT_EQ(engine::Files::Read(DownloadManager::ToMasterDBPath("rows")), "a table");
    EXPECT_EQ(Agents(), 0u);
    EXPECT_TRUE(IsVersionSaved());
    EXPECT_EQ(Check(), 0);

    // The hash beside a file speaks for it; a lost one is made anew.
    AssetManager::SaveMD5Hash(DownloadManager::ToSoundPath("bank"), "another");
    std::filesystem::remove(DownloadManager::ToMasterDBPath("rows.meta"));
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(manager->GetDownloadSize(), 6);
    EXPECT_EQ(engine::Files::Read(DownloadManager::ToMasterDBPath("rows.meta")), databases.resources[0].hash);
}

TEST_F(Downloads, ABankThatFailsLetsTheOthersComeButNotTheVersion) {
    Offer(banks, "0", "old");
    Check();
    Fetch();
    Offer(banks, "0", "new", "bad");
    for (int i = 1; i < 9; ++i)
        Offer(banks, std::to_string(i), "sounds");
    server.On("GET /1", {{.status = 503}});
    Offer("bundle", Packed("words"));
    Check();
    EXPECT_EQ(Fetch(), "disconnected");
    EXPECT_EQ(arrived, 7);
    EXPECT_EQ(Bank("0"), "old");
    EXPECT_FALSE(IsVersionSaved());

    Offer(banks, "0", "new");
    Offer(banks, "1", "sounds");
    EXPECT_EQ(Check(), 3);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Bank("0"), "new");
    EXPECT_TRUE(IsVersionSaved());
    EXPECT_EQ(Check(500), -1);
}

TEST_F(Downloads, ADeviceThatGoesOfflineIsToldAtOnce) {
    Offer(banks, "bank", "sounds");
    Offer("bundle", Packed("words"));
    for (const std::string name : {"bank", "bundle"}) {
        SCOPED_TRACE(name);
        Check();
        server.On("GET /" + name, {{.silent = true}});
        {
            const Unplugged device;
            EXPECT_EQ(Fetch(0.001), "disconnected");
        }
        EXPECT_EQ(engine::Http::InFlight(), 0);
        EXPECT_EQ(Agents(), 0u);
        EXPECT_FALSE(IsVersionSaved());
        banks = {};
    }
}

TEST_F(Downloads, ACancelledRunTakesItsRequestsAlong) {
    for (int i = 0; i < 9; ++i) {
        Offer(banks, "bank" + std::to_string(i), "sounds");
        Offer("bundle" + std::to_string(i), Packed("words"));
    }
    for (const char* kind : {"banks", "bundles"}) {
        SCOPED_TRACE(kind);
        Check();
        int heard = 0;
        const auto hear = [&] { ++heard; };
        const auto cancel = [&] {
            hear();
            manager->Cancel();
        };
        manager->ExecuteDownload(cancel, {}, hear, hear, hear);
        EXPECT_EQ(engine::Http::InFlight(), 4);
        Until([&] { return heard > 0; });
        EXPECT_EQ(engine::Http::InFlight(), 0);
        world.Frame(0.02);
        EXPECT_EQ(heard, 1);
        EXPECT_FALSE(IsVersionSaved());
        banks = {};
    }

    // So does the end of the program.
    Offer(banks, "last", "sounds");
    Check();
    manager->ExecuteDownload({}, {}, {}, {}, {});
}

TEST_F(Downloads, ABundleThatNeverCameIsGivenUpWhenTheServerDropsIt) {
    Offer("a", Packed("words"));
    Offer("mistake", Packed("words"), "");
    Check();
    EXPECT_EQ(Fetch(), "disconnected");
    offered.resources.pop_back();
    Offer("a", Packed("later"));
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_TRUE(IsVersionSaved());
}

TEST_F(Downloads, BundlesCanComeOneAtATimeAndThoseOnTheDeviceNeedNoRequest) {
    Offer("broken", Packed("words"), "");
    Offer("there", "on the device");
    Offer("a", Packed("words"));
    engine::Files::Write(AssetManager::CacheFilePath("there"), "on the device");
    AssetManager bundles;
    bundles.MergeManifest(bundles.CreateDiffManifest(offered));
    bool isOver = false;
    manager->Start(bundles.DownloadLoop(
        {}, [&] { isOver = true; }, [&] { ++arrived; }));
    Until([&] {
        EXPECT_LE(engine::Http::InFlight(), 1);
        return isOver;
    });
    EXPECT_EQ(arrived, 2);
    EXPECT_TRUE(server.All("GET /there").empty());
    EXPECT_TRUE(bundles.LoadBundle("a"));
    EXPECT_THAT(bundles.Marked().resources, ElementsAre(testing::Field(&AssetBundleInfo::name, "broken")));
}

TEST_F(Downloads, CopiesOutliveTheirBundle) {
    Offer("a", Packed("words"));
    Check();
    Fetch();
    std::string loaded;
    std::optional<std::string> missing;
    manager->LoadAssetBundleAsync("missing", [&](const auto& name) { missing = name; });
    EXPECT_EQ(missing, "");
    manager->LoadAssetBundleAsync("a", [&](const auto& name) { loaded = name; });
    Until([&] { return !loaded.empty(); });
    EXPECT_EQ(loaded, "a");
    const engine::Node& copy = engine::Instantiate(*manager->Loaded("a")->GetTemplate("Thing"));
    EXPECT_EQ(manager->Loaded("a")->GetTemplate("Other"), nullptr);
    manager->UnloadAllAssetBundles();
    EXPECT_EQ(manager->Loaded("a"), nullptr);
    EXPECT_TRUE(copy.Child("Part"));
}

TEST_F(Downloads, WhatArrivesDamagedNeverReplacesWhatIsThere) {
    Offer("a", Packed("old"));
    Check();
    Fetch();
    const std::string good = Packed("new");
    for (const std::string& sent : {good.substr(0, good.size() - 5), good + "more", std::string("<html>")}) {
        Offer("a", good, sent);
        EXPECT_EQ(Check(), 1);
        EXPECT_EQ(Fetch(), "disconnected");
        manager->UnloadAllAssetBundles();
        EXPECT_EQ(Words("a"), "old");
        manager->SaveVersionInfo();
        EXPECT_EQ(GameResourceVersion::GetLocalVersion("game").version.asset_bundle.version, "");
    }
    Offer("a", good);
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("a"), "new");
    manager->SaveVersionInfo();
    EXPECT_EQ(GameResourceVersion::GetLocalVersion("game").version.asset_bundle.version,
              std::to_string(versions));
}

TEST_F(Downloads, AServerThatDropsOutCostsOnlyWhatHadNotArrived) {
    for (int i = 0; i < 40; ++i)
        Offer(std::to_string(i), Packed("file " + std::to_string(i)));
    server.On("GET /2", {{.status = 503}});
    Check();
    EXPECT_EQ(Fetch(), "disconnected");
    EXPECT_EQ(Words("0"), "file 0");
    EXPECT_TRUE(server.All("GET /39").empty());

    const int before = arrived;
    Offer("2", Packed("file 2"));
    EXPECT_EQ(Check(), 40 - before);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("39"), "file 39");
    EXPECT_EQ(server.All("GET /0").size(), 1u);

    // One that never answers, and one without its list.
    Offer("2", Packed("later"));
    Check();
    server.On("GET /2", {{.silent = true}});
    EXPECT_EQ(Fetch(1), "disconnected");
    EXPECT_EQ(Check(500), -1);
}

TEST_F(Downloads, ARetryEndsWithTheSameFilesWhereverTheServerDroppedOut) {
    constexpr int files = 7;
    for (int dropped = 0; dropped < files; ++dropped) {
        const auto words = [&](int file) { return std::to_string(dropped * 10 + file); };
        for (int i = 0; i < files; ++i)
            Offer(std::to_string(i), Packed(words(i)), i == dropped ? std::optional("") : std::nullopt);
        Check();
        EXPECT_EQ(Fetch(), "disconnected");
        Offer(std::to_string(dropped), Packed(words(dropped)));
        Check();
        EXPECT_EQ(Fetch(), "complete");
        for (int i = 0; i < files; ++i)
            EXPECT_EQ(Words(std::to_string(i)), words(i));
    }
}

TEST_F(Downloads, AfterAnInterruptionThePlayerIsToldOnlyWhatIsStillToCome) {
    const std::string words = Packed("words");
    Offer("arrived", words);
    Offer("broken", words + "more", "half");
    EXPECT_EQ(Check(), 2);
    EXPECT_EQ(manager->GetDownloadSize(), 2 * std::ssize(words) + 4);
    EXPECT_EQ(Fetch(), "disconnected");
    manager->Clean();  // as after a new start
    Check();
    EXPECT_EQ(manager->GetDownloadSize(), std::ssize(words) + 4);
    Offer("arrived", words + "new");
    Check();
    EXPECT_EQ(manager->GetDownloadSize(), 2 * std::ssize(words) + 7);
}

TEST_F(Downloads, AFileWithoutAnAddressKeepsNobodyOutButItsSetIsNotWhole) {
    offered.resources.push_back({.name = "nowhere", .hash = "0"});
    Offer("a", Packed("words"));
    EXPECT_EQ(Check(), 2);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("a"), "words");
    manager->SaveVersionInfo();
    EXPECT_EQ(GameResourceVersion::GetLocalVersion("game").version.asset_bundle.version, "");
}

TEST_F(Downloads, ANewCheckSilencesTheRunBeforeIt) {
    Offer("a", Packed("words"));
    Check();
    int heard = 0;
    const auto hear = [&] { ++heard; };
    manager->ExecuteDownload(hear, {}, hear, hear, hear);
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(heard, 0);
}

TEST_F(Downloads, StopWhenTheDeviceIsFull) {
    Offer("a", Packed("words"));
    Check();
    Storage::LeastFreeMB = Storage::AvailableStorageMB() + 100'000;
    EXPECT_EQ(Fetch(), "full");
    EXPECT_FALSE(std::filesystem::exists(AssetManager::CacheFilePath("a")));
    Storage::LeastFreeMB = 0;
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("a"), "words");
}

TEST_F(Downloads, NamesCannotLeaveTheirFolder) {
    ExpectErrors("can't be stored");
    for (const char* name : {"../out", "a/../../out", "/tmp/out", "a//b", "", ".meta", "a\\b", "a\nb"}) {
        SCOPED_TRACE(name);
        EXPECT_FALSE(PathUtil::IsSafeName(name));
        offered.resources.push_back({.name = name, .hash = "0", .url = server.Url("/out")});
    }
    EXPECT_TRUE(PathUtil::IsSafeName("card/icon_000012"));
    EXPECT_EQ(Check(), 0);
    EXPECT_ANY_THROW(manager->Setup("../game"));
    EXPECT_ANY_THROW(GameResourceVersion::GetLocalVersion("../game"));
}

TEST_F(Downloads, BundlesAreDecipheredAsTheirRecordsSay) {
    using namespace pemmit::Data::Crypt;
    const std::string clear = Packed("words");
    const std::string aes(gk::AsText(AES::EncryptAes(gk::AsBytes(clear))));
    const std::string stream(gk::AsText(GK("0123456789abcdef").ToLHB(gk::AsBytes(clear))));
    const struct {
        bool encrypt;
        std::string type, file;
        bool isAsync;
    } cases[] = {{true, "", aes, false},      {true, "AES", aes, true},   {true, "GK", stream, false},
                 {true, "NONE", clear, true}, {false, "", clear, true},   {false, "AES", clear, false},
                 {false, "AES", aes, true},   {false, "GK", stream, true}};
    for (const auto& each : cases) {
        const std::string name = "bundle" + std::to_string(&each - cases);
        Offer(name, each.file);
        offered.resources.back().encrypt = each.encrypt;
        offered.resources.back().encrypt_type = each.type;
        Check();
        Fetch();
        std::optional<std::string> loaded;
        if (each.isAsync)
            manager->LoadAssetBundleAsync(name, [&](const auto& result) { loaded = result; });
        else
            loaded = manager->LoadAssetBundle(name);
        Until([&] { return loaded.has_value(); });
        EXPECT_EQ(loaded, name);
    }
}

TEST_F(Downloads, DamagedFilesAreLoadedAsNothingAndComeAnew) {
    ExpectErrors("this is no bundle");
    ExpectErrors("the list of bundles is damaged");
    Offer("a", Packed("words"));
    Check();
    Fetch();
    engine::Files::Write(AssetManager::CacheFilePath("a"), "no bundle");
    manager->UnloadAllAssetBundles();
    std::optional<std::string> loaded;
    manager->LoadAssetBundleAsync("a", [&](const auto& name) { loaded = name; });
    Until([&] { return loaded.has_value(); });
    EXPECT_EQ(loaded, "");
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    EXPECT_EQ(Words("a"), "words");

    // The list of what is there as well: everything is looked at anew.
    manager->UnloadAllAssetBundles();
    engine::Files::Write(AssetManager::CacheFilePath("a"), "no bundle");
    EXPECT_EQ(Words("a"), "(none)");
    engine::Files::Write(PathUtil::ToTemporaryDirectoryPath("game/game_asset_bundle.json"), "garbage");
    manager->LoadLocalManifest();
    EXPECT_EQ(Check(), 1);
}

TEST_F(Downloads, ASetThatTheDeviceHasDeletedInPartIsCompletedAtTheNextStart) {
    Offer("listed", Packed("words"));
    Offer("dropped", Packed("words"));
    Check();
    Fetch();
    for (const char* name : {"listed", "dropped"})
        std::filesystem::remove(AssetManager::CacheFilePath(name));
    manager->Clean();  // as after a new start
    EXPECT_FALSE(manager->IsLoadLocalManifest());

    offered.resources.pop_back();
    EXPECT_EQ(Check(), 1);
    EXPECT_EQ(Fetch(), "complete");
    manager->Clean();
    EXPECT_TRUE(manager->IsLoadLocalManifest());
    EXPECT_EQ(Words("listed"), "words");
}
