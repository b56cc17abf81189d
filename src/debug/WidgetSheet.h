#pragma once

#include <vector>

#include "ui/overlays/FadeEffectView.h"
#include "ui/widgets/BaseProgressBar.h"
#include "ui/widgets/Gauges.h"

// Sets the widgets of its scene in motion, to look at.
class WidgetSheet : public engine::Component {
public:
    std::vector<engine::Ref<N7::View::BaseProgressBar>> bars;
    engine::Ref<N7::View::StaminaBar> stamina;
    engine::Ref<FadeEffectView> curtain;
    std::vector<engine::Sprite> pictures;  // for the changer of pictures
    MEMBERS(WidgetSheet, Component, bars, stamina, curtain, pictures)
    ACTIONS(Grow, Load, CatchTaps, Fade, CutIn)

    void Grow();       // several levels at once
    void Load();       // the cover of the whole screen, for three seconds
    void CatchTaps();  // the next tap anywhere ends it
    void Fade();
    void CutIn();  // another character each time

    void OnStart() override;

private:
    int character = 0;
};
