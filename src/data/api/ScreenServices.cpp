#include "data/api/ScreenServices.h"

#include "engine/Log.h"
#include "engine/World.h"

namespace N7::Utils {

ScreenServices& ScreenServices::Current() {
    static ScreenServices current{
        .showDialog =
            [](const ErrorDialog& dialog) { engine::LogWarning(dialog.title + ": " + dialog.label); },
        .openScene = [](const std::string& scene) { engine::Scenes::Load(scene); },
    };
    return current;
}

void ScreenServices::GiveTutorialItsInput() const {
    if (IsTutee() && enableHeaderInput)
        enableHeaderInput();
}

}  // namespace N7::Utils
