#include "features/quests/StorySceneDeckController.h"

#include "engine/draw/Canvas.h"
#include "features/quests/QuestSession.h"
#include "screens/Handed.h"

COMPONENT(StorySceneDeckController)

void StorySceneDeckController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    SetParam(data);
}

void StorySceneDeckController::SetParam(const std::any& data) {
    if (const auto* param = N7::Scene::Handed<SceneParam>(data)) {
        cache.value = *param;
        QuestSession::Get().AutoPlay = param->AutoPlay;
    }
}
