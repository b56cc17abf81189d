#include "debug/DeveloperTools.h"

#include "engine/World.h"

COMPONENT(DownloaderDebug)

void DownloaderDebug::OnCreate() {
    engine::Destroy(node);
}

namespace N7::Devtools {

COMPONENT(LoginMenu)
COMPONENT(GCButton)

namespace {
engine::Global<engine::Ref<GCButton>> instance;
}

void LoginMenu::OnCreate() {
    engine::Destroy(node);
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
