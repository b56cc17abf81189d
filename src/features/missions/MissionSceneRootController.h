#pragma once

#include "engine/draw/Canvas.h"
#include "features/missions/MissionPageView.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Scene {
struct APISceneInfo;
}

namespace N7::Mission {

// Daily and other missions: the player reports those that are complete, and is led to where the others are
// played.
class MissionSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<MissionPageView> missionPageView;
    MEMBERS(MissionSceneRootController, GlobalNavSceneRootController, required(missionPageView))
    ACTIONS(CloseMission, Hide)

    void CloseMission();
    void Hide();  // for good
    void OnDoMission(const Scene::APISceneInfo& sceneInfo);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override;  // the box of missions that is shown

private:
    engine::Routine LoadMission();
    engine::Routine RefleshData();
    void UpdatePossessions(const UpdateEntityData& result);
    engine::Routine Report(MissionCategory category, int64_t id);
    engine::Routine OfferToTry(MissionData mission);
    engine::Routine ShowEffect(Animation cast);

    engine::RoutineRef errand;  // what the last tap on a mission began
};

}  // namespace N7::Mission
