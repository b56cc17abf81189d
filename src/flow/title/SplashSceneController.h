#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "screens/BaseView.h"
#include "screens/SceneRootController.h"

// One full-screen panel of the splash; what it shows comes with the scene.
class SplashBasePanel : public N7::View::BaseView {
public:
    MEMBERS(SplashBasePanel, BaseView)

    void Show() { node->SetActive(true); }
    void Dissmiss() { node->SetActive(false); }
};

// A notice of maintenance. On no screen yet.
class SplashMentePanel : public SplashBasePanel {
public:
    MEMBERS(SplashMentePanel, SplashBasePanel)
};

class SplashTextPanel : public SplashBasePanel {
public:
    MEMBERS(SplashTextPanel, SplashBasePanel)
};

// Asks for a newer version of the game. On no screen yet.
class SplashUpdatePanel : public SplashBasePanel {
public:
    engine::Ref<engine::Button> LinkButton;
    MEMBERS(SplashUpdatePanel, SplashBasePanel, LinkButton)
};

// Shows the panels one after the other, each behind a black fade, and then the title. A tap goes on at once.
class SplashSceneController : public N7::Scene::SceneRootController {
public:
    static constexpr float FadeTime = 0.6f;
    static constexpr double WaitTime = 3.0;

    std::vector<engine::Ref<SplashBasePanel>> panels;
    engine::Ref<engine::Node> panelContainer;
    engine::Ref<engine::Button> skipButton;
    engine::Ref<engine::Image> blackEffect;
    MEMBERS(SplashSceneController, SceneRootController, panels, panelContainer, skipButton, blackEffect)

    void OnCreate() override;
    void SkipPanel();

private:
    void SetButtonListener();
    void SetPanel();
    void DismissPanelAll();
    void ShowPanel(SplashBasePanel& panel);
    void FadeIn();
    void FadeOut();
    void DOFade(float alpha, std::function<void()> callback);
    void WaitStart();
    engine::Routine CheckWaitStart();
    void CheckPanels();
    void CheckAppearPanel();

    engine::Ref<SplashBasePanel> currentPanel;
    engine::RoutineRef waitRoutine;
    engine::Tween fade;
    bool isSkip = false;  // a skip is accepted now
    size_t count = 0;     // which panel is shown
};
