#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "screens/SceneButton.h"

// A door of the footer, lit while the player is behind it.
class FooterButton : public N7::Scene::SceneButton {
public:
    engine::Ref<engine::Text> textOff, textOn;
    engine::Ref<engine::Image> activeImage, iconOFF, iconON;
    MEMBERS(FooterButton, SceneButton, textOff, textOn, activeImage, iconOFF, iconON)
    ACTIONS(OnTap)

    bool IsCurrent() const { return isCurrent; }
    void SetCurrent(bool value);
    void SetupTutorial();  // can be used, and looks so
    void OnTap();          // counts taps for the operators

    void OnCreate() override;

private:
    void Light(bool on);

    bool isCurrent = false;
    engine::Tween change;
};
