#pragma once

#include <string>

#include "engine/base/Members.h"

// What a build of the game must share with its servers and with the files that players have: address,
// credentials and keys. Another deployment replaces single values by a JSON file that the environment
// variable VERDANE_DEPLOYMENT names. None of this belongs in a log.
struct Deployment {
    std::string apiServer = "http://127.0.0.1:8080/api/v1";
    std::string basicAuthId = "vorladev";
    std::string basicAuthPassword = "k3vq8m1ztw5ra9pd";

    std::string apiKey = "75e68b17f0e7ddcb";     // bodies, until a session brings its own key
    std::string binaryKey = "a7ebd635a92a4fde";  // downloaded files, and files about a battle to continue
    std::string binaryIV = "5306417982635170";
    std::string streamIV = "8841290736154420";
    std::string settingsKey = "fd6f06553129be46";                // preference files
    std::string staticKey = "q7hd0x2mnb5kt9wz4rj8c1vy6fls3gpe";  // identity file, version lists
    std::string staticIV = "2716059384402957";

    std::string attributionKey;  // of the service that counts milestones
    std::string testHost;        // "https://..." of pages for developers; empty: the game server's
    std::string testDataStore = "http://127.0.0.1:8000/quests/";  // of developers' battle tables

    static const Deployment& Current();

    RECORD(Deployment, apiServer, basicAuthId, basicAuthPassword, apiKey, binaryKey, binaryIV, streamIV,
           settingsKey, staticKey, staticIV, attributionKey, testHost, testDataStore)
};
