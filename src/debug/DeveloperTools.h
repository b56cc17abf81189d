#pragma once

#include <string>
#include <vector>

#include "app/storage/BasePref.h"
#include "engine/scene/Component.h"

namespace N7::Devtools {

// Takes itself out of scenes that players see.
class LoginMenu : public engine::Component {
public:
    MEMBERS(LoginMenu, Component)
    void OnCreate() override;
};

// Identities that a developer has played with.
struct UUIDList : Preferences::BasePref<UUIDList> {
    std::vector<std::string> UuidList;
    RECORD(UUIDList, UuidList)
};

// Marks the node that developer tools hang on through all changes of screens.
class GCButton : public engine::Component {
public:
    MEMBERS(GCButton, Component)

    static void Init();
    static engine::Ref<GCButton> Instance();  // empty before Init
};

}  // namespace N7::Devtools

class DownloaderDebug : public engine::Component {
public:
    MEMBERS(DownloaderDebug, Component)
    void OnCreate() override;
};

// Writes some of the player's cards to the log, and changes one: does the cache of records hold together?
class DataProviderTestScene : public engine::Component {
public:
    MEMBERS(DataProviderTestScene, Component)
    void OnCreate() override;
};
