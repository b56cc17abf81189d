/*
 * Logs and changes cached cards, takes a debug node out of its scene, and keeps one GCButton node
 * through scene changes for other tools to hang on. Init must run before Instance gives anything;
 * later calls of Init do nothing.
 */
#include "debug/DeveloperTools.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

using N7::Data::DataStore;

COMPONENT(DownloaderDebug)
COMPONENT(DataProviderTestScene)

namespace {

void PrintCard(int64_t key) {
    const auto& card = DataStore::CardData()->at(key);
    engine::LogInfo(Format("CardData:{0},{1},{2},{3}", card->id, card->MasterData()->name.value_or(""),
                           card->exp, card->hit_point));
}

}  // namespace

void DataProviderTestScene::OnCreate() {
    PrintCard(0);
    PrintCard(999);
    // Changed through a lookup of its own: the next print shows 555 only if both lookups reach the
    // same record.
    DataStore::CardData()->at(0)->exp = 555;
    PrintCard(0);
}

void DownloaderDebug::OnCreate() {
    engine::Destroy(node);
}

namespace N7::Devtools {

COMPONENT(GCButton)

namespace {
engine::Global<engine::Ref<GCButton>> instance;
}

void GCButton::Init() {
    if (*instance)
        return;
    engine::Node& holder = engine::CreateNode("GCButton");
    engine::Scenes::Keep(&holder);
    *instance = &holder.Add<GCButton>();
}

engine::Ref<GCButton> GCButton::Instance() {
    return *instance;
}

}  // namespace N7::Devtools
