#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/api/BaseEntity.h"

struct IADVData;

// The sets of files that the game shares between screens.
enum class ResourceType { Game, ScenarioCommon };
inline constexpr ResourceType SharedSets[] = {ResourceType::Game, ResourceType::ScenarioCommon};

namespace N7::Download {

struct ResouceTypeExtension {
    // The set's name, in addresses and folders.
    static std::string ToString(ResourceType type) {
        return type == ResourceType::Game             ? "game"
               : type == ResourceType::ScenarioCommon ? "scenario_common"
                                                      : "";
    }
};

// Which version of a set the server has, and where its lists are.
struct GameResourceVersionEntity : Entities::BaseEntity<GameResourceVersionEntity> {
    struct VersionInfo {
        std::string version;
        std::string url;  // empty: there is nothing of this kind
        RECORD(VersionInfo, version, url)
    };
    struct VersionList {
        VersionInfo asset_bundle, master_data, sound;
        RECORD(VersionList, asset_bundle, master_data, sound)
    };
    struct Request {
        std::string type;
        RECORD(Request, type)
    };
    VersionList version;
    RECORD(GameResourceVersionEntity, version)

    // Addresses do not count.
    bool Equals(const GameResourceVersionEntity& other) const {
        return version.asset_bundle.version == other.version.asset_bundle.version &&
               version.master_data.version == other.version.master_data.version &&
               version.sound.version == other.version.sound.version;
    }
};

}  // namespace N7::Download

// Tells the download screen, or the player of stories, what to fetch and where to go from there.
struct DownloadSetting {
    ::ResourceType ResourceType = ::ResourceType::Game;
    std::string NextScene;
    std::string PrevScene;
    std::string ScenarioID;
    std::shared_ptr<IADVData> Book = nullptr;              // of that story, in the album
    std::vector<std::shared_ptr<IADVData>> NextScenarios;  // played one after the other
};

// Whether the files on this device are those that belong to the game now.
struct GameResourceVersion {
    using Entity = N7::Download::GameResourceVersionEntity;
    using Answer = std::function<void(bool mustDownload)>;
    using VersionCheckEndCallback = std::function<void(const Entity& local, const Entity& server)>;
    using Failed = pemmit::Network::APIClient::Failed;

    static void Check(ResourceType resourceType, const Answer& callback, const Failed& errorCallback);
    // Sets are also the private files of one scenario, named by its id.
    static void Check(const std::string& set, const Answer& callback, const Failed& errorCallback);
    // What the server has, for a download that looks at every file.
    static void ProgressDownload(ResourceType resourceType, const VersionCheckEndCallback& callback,
                                 const Failed& errorCallback);
    static void ProgressDownload(const std::string& set, const VersionCheckEndCallback& callback,
                                 const Failed& errorCallback);

    // Of the last complete download; empty when there was none.
    static Entity GetLocalVersion(const std::string& set);
    static void Save(const Entity& version, const std::string& set);
};
