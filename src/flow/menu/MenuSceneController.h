#pragma once

#include "screens/GlobalNavSceneRootController.h"

// The menu: settings, help, moving to another device, and the way back to the title.
class MenuSceneController : public GlobalNavSceneRootController {
public:
    MEMBERS(MenuSceneController, GlobalNavSceneRootController)
    ACTIONS(ReturnToTitle)

    void ReturnToTitle();

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return GetPageStacksAndHistory(); }
};
