#pragma once

#include <functional>
#include <string>
#include <vector>

#include "network/APIClient.h"

// The sets of files that the game shares between screens.
enum class ResourceType { Game, ScenarioCommon };

// Tells the download screen what to fetch and where to go from there.
struct DownloadSetting {
    ::ResourceType ResourceType = ::ResourceType::Game;
    std::string NextScene;
    std::string PrevScene;
    std::string ScenarioID;
    std::vector<std::string> NextScenarios;
};

// Whether the files on this device are those that belong to the game now.
struct GameResourceVersion {
    using Answer = std::function<void(bool mustDownload)>;
    using Failed = pemmit::Network::APIClient::Failed;

    static void Check(ResourceType resourceType, const Answer& callback, const Failed& errorCallback) {
        if (source)
            source(resourceType, callback, errorCallback);
        else
            callback(false);
    }

    // Who knows. The program sets it before the first scene; without one, everything is up to date.
    static inline std::function<void(ResourceType, const Answer&, const Failed&)> source;
};
