#pragma once

#include <string>
#include <vector>

#include "app/storage/BasePref.h"
#include "engine/draw/Text.h"

namespace N7::Devtools {

// Identities that a developer has played with.
struct UUIDList : Preferences::BasePref<UUIDList> {
    std::vector<std::string> UuidList;
    RECORD(UUIDList, UuidList)
};

// Marks the node that developer tools hang on through all changes of screens.
class GCButton : public engine::Component {
public:
    int32_t d1 = 0, d2 = 0;
    bool show = false;
    MEMBERS(GCButton, Component, d1, d2, show)

    static void Init();
    static engine::Ref<GCButton> Instance();  // empty before Init
};

}  // namespace N7::Devtools

// Takes itself out of scenes that players see. On no screen yet.
class DownloaderDebug : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    MEMBERS(DownloaderDebug, Component, text)

    void OnCreate() override;
};

// Writes some of the player's cards to the log, and changes one: does the cache of records hold together?
class DataProviderTestScene : public engine::Component {
public:
    MEMBERS(DataProviderTestScene, Component)
    void OnCreate() override;
};
