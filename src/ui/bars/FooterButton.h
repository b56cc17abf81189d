#pragma once

#include "engine/base/OrderedMap.h"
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

    void SetShortCuts(N7::Scene::ShortCuts target);  // where it leads, and its words
    bool IsCurrent() const { return isCurrent; }
    void SetCurrent(bool value);
    void SetupTutorial();  // can be used, and looks so
    void OnTap();          // counts taps for the operators
    // Moves a part of a door: a picture to that height, anything else to that place sideways.
    static void SetPosition(engine::Component& target, float pos);

    void OnCreate() override;

private:
    void Light(bool on);

    bool isCurrent = false;
    engine::Tween change;
};

// The icons of the doors, lit and not, by the place they lead to.
class FooterImageStocker : public engine::Component {
public:
    engine::OrderedMap<N7::Scene::ShortCuts, engine::Sprite> onSprites, offSprites;
    MEMBERS(FooterImageStocker, Component, onSprites, offSprites)
};
