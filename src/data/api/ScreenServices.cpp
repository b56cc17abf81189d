/*
 * Builds the one shared set of services with plain defaults, so that server calls work before any
 * screen registers: dialogs go to the log, and both ways to change scenes simply load.
 */
#include "data/api/ScreenServices.h"

#include "data/api/Home.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace N7::Utils {

ScreenServices& ScreenServices::Current() {
    static ScreenServices current{
        .showDialog =
            [](const ErrorDialog& dialog) { engine::LogWarning(dialog.title + ": " + dialog.label); },
        .openScene = [](const std::string& scene) { engine::Scenes::Load(scene); },
        .replaceScene = [](const std::string& scene) { engine::Scenes::Load(scene); },
        .reloadHeader =
            [] {
                Entities::HeaderEntity::Get(
                    [](const Entities::HeaderEntity& reply) { UserManager::Instance()->UpdateData(reply); });
            },
    };
    return current;
}

// Does nothing until both isTutee and enableHeaderInput are registered, as neither has a default.
void ScreenServices::GiveTutorialItsInput() const {
    if (IsTutee() && enableHeaderInput)
        enableHeaderInput();
}

}  // namespace N7::Utils
