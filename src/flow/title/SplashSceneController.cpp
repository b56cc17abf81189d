/*
 * Runs the splash as a chain of fade in, wait, fade out and next panel, until the panels are used
 * up and the start scene is loaded. Each fade calls the next step when it completes. A skip enters
 * the chain at FadeOut.
 */
#include "flow/title/SplashSceneController.h"

#include "engine/draw/Canvas.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

COMPONENT(SplashMentePanel)
COMPONENT(SplashTextPanel)
COMPONENT(SplashUpdatePanel)
COMPONENT(SplashSceneController)

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

void SplashSceneController::OnCreate() {
    SetButtonListener();
    SetPanel();
    FadeIn();
}

void SplashSceneController::SetButtonListener() {
    skipButton->Clicked().Subscribe(this, [this] { SkipPanel(); });
}

void SplashSceneController::SetPanel() {
    blackEffect->color = engine::Color{0, 0, 0, 1};
    DismissPanelAll();
    // There must be at least one panel, because the first is taken unchecked.
    ShowPanel(*panels[count]);
}

void SplashSceneController::DismissPanelAll() {
    for (engine::Node* child : panelContainer->Children())
        if (auto* panel = child->Get<SplashBasePanel>())
            panel->Dissmiss();
}

void SplashSceneController::ShowPanel(SplashBasePanel& panel) {
    if (currentPanel)
        currentPanel->Dissmiss();
    panel.Show();
    currentPanel = &panel;
}

void SplashSceneController::FadeIn() {
    isSkip = true;
    DOFade(0, [this] { WaitStart(); });
}

void SplashSceneController::FadeOut() {
    DOFade(1, [this] { CheckPanels(); });
}

void SplashSceneController::DOFade(float alpha, std::function<void()> callback) {
    // A skip may come in the middle of the fade-in; the old tween must not go on driving the same
    // alpha.
    fade.Kill();
    fade = FadeTo(blackEffect.get(), alpha, FadeTime)
               .With(engine::Ease::OutQuint)
               .OnComplete(engine::WhenAlive(this, std::move(callback)));
}

void SplashSceneController::WaitStart() {
    waitRoutine = Start(CheckWaitStart());
}

engine::Routine SplashSceneController::CheckWaitStart() {
    co_await engine::Seconds(WaitTime);
    FadeOut();
}

void SplashSceneController::SkipPanel() {
    if (!std::exchange(isSkip, false))
        return;
    // Otherwise the wait would run out later and start a second fade-out, which would pass over a
    // panel.
    Stop(waitRoutine);
    FadeOut();
}

void SplashSceneController::CheckPanels() {
    // Still true when the wait ran out without a skip. Cleared here, it also keeps taps from
    // fading again while the start scene loads.
    isSkip = false;
    // With three panels, count becomes 1, 2 and then 3, which ends the splash.
    if (++count == panels.size())
        return CheckAppearPanel();
    ShowPanel(*panels[count]);
    FadeIn();
}

void SplashSceneController::CheckAppearPanel() {
    SceneTransfer::LoadSceneSingle(ScenePathList::Start);
}
