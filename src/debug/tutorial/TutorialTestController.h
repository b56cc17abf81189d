#pragma once

#include "engine/controls/Button.h"
#include "screens/GlobalNavSceneRootController.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {

// Tries the tutorial's pages and its pointer. It stands only in the title scene, and leads there from any
// other.
class TutorialTestController : public GlobalNavSceneRootController {
public:
    engine::Ref<engine::Button> imageButton;     // pages, then the pointer
    engine::Ref<engine::Button> baseButton;      // pages alone
    engine::Ref<engine::Button> commonUIButton;  // a step of the progress, and the pointer
    TutorialState initState = TutorialState::Home;
    MEMBERS(TutorialTestController, GlobalNavSceneRootController,
            required(imageButton, baseButton, commonUIButton), initState)

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;

private:
    void ExplainThenPoint();
    void StepAndPoint();
    void PointAt(TutorialState state);
};

// Opens the title with the tutorial's test screen over it.
class TutorialTestLauncher : public engine::Component {
public:
    MEMBERS(TutorialTestLauncher, Component)

    void OnStart() override;
};

}  // namespace N7::Tutorial
