#pragma once

#include <any>
#include <string>

#include "screens/SceneTransfer.h"

namespace N7::Story {

// Opens a screen that lies over the story's and closes by itself.
inline void OpenOver(const std::string& scenePath, std::any data = {}) {
    if (!Scene::SceneTransfer::SceneIsTransferring())
        Scene::SceneTransfer::LoadSceneAdditive(scenePath, {}, std::move(data), false, true);
}

}  // namespace N7::Story
