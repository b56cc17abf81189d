#pragma once

#include "screens/SceneRootController.h"

namespace N7::Event {

class RewardListView;

// What the screen is handed.
struct RewardChapterData {
    int64_t ChapterId = 0, StackPoint = 0;
};

// What the points of an event bring, over its map.
class RewardRootController : public Scene::SceneRootController {
public:
    engine::Ref<RewardListView> listPage;
    MEMBERS(RewardRootController, SceneRootController, required(listPage))
    ACTIONS(Unload)

    void Unload();

    void OnLoaded(const std::any& data) override;
};

}  // namespace N7::Event
