#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/draw/Image.h"
#include "ui/widgets/ExText.h"

namespace N7::UI {

// One volume of the settings: a slider, its percentage, and a loudspeaker that steps through off, half and
// full.
class SoundSettingItem : public engine::Component {
public:
    engine::Ref<ExText> title;
    engine::Ref<engine::Text> volumeLabel;
    engine::Ref<engine::Slider> volumeSlider;
    std::vector<engine::Ref<engine::Node>> volumeImage;  // the loudspeaker, its small wave, its large one
    engine::Ref<engine::Button> volumeButton;
    MEMBERS(SoundSettingItem, Component, title, volumeLabel, volumeSlider, volumeImage, volumeButton)

    // The volume, 0 to 1: set it, and subscribe to what the player does.
    engine::Value<float>& ReactiveProperty() { return value; }

    void OnStart() override;

private:
    void Show(float volume);

    engine::Value<float> value;
};

}  // namespace N7::UI
