/*
 * Outside a development build the first screen goes straight on to SplashScene; in one it stays
 * open and ties a toggle to the static login flag.
 */
#include "debug/DebugScene.h"

#include "data/api/ApplicationInitialize.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

COMPONENT(DebugScene)

void DebugScene::OnCreate() {
    panel->SetActive(isDevelopmentBuild);
    if (!isDevelopmentBuild)
        return OpenSplash();
    engine::EnableDebugLog(true);
    // Set before the subscription, so showing the stored value can't write back.
    loginModeVELK->SetOn(ApplicationInitialize::loginModeVELK);
    loginModeVELK->Changed().Subscribe(this, [](bool on) { ApplicationInitialize::loginModeVELK = on; });
}

void DebugScene::OpenSplash() {
    engine::Scenes::Load("SplashScene");
}

namespace N7::Utils {

COMPONENT(SceneReplayButton)

void SceneReplayButton::Replay() {
    sceneName = engine::Scenes::Active()->name;
    engine::Scenes::Load(sceneName);
}

}  // namespace N7::Utils
