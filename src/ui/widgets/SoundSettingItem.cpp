/*
 * Keeps a volume, its slider and its display in step: a new value moves the slider, and a moved
 * slider writes the value back and redraws icons and percentage.
 */
#include "ui/widgets/SoundSettingItem.h"

#include "app/text/Format.h"

COMPONENT(N7::UI::SoundSettingItem)

namespace N7::UI {
namespace {

constexpr float audible = 1 / 300.0f, loud = 2 / 3.0f;

}  // namespace

void SoundSettingItem::OnStart() {
    value.Subscribe(this, [this](float volume) { volumeSlider->SetValue(volume); });
    volumeSlider->Changed().Subscribe(this, [this](float volume) {
        value = volume;
        Show(volume);
    });
    volumeButton->Clicked().Subscribe(this, [this] {
        const float volume = volumeSlider->Get();
        // From 0 it goes to 0.5, from 0.5 to 1 and from 0.8 to 0. A slider left at 0.3 goes to 1.
        volumeSlider->SetValue(volume >= loud ? 0 : volume > audible ? 1 : 0.5f);
    });
}

void SoundSettingItem::Show(float volume) {
    volumeImage.at(1)->SetActive(volume >= audible);
    volumeImage.at(2)->SetActive(volume >= loud);
    volumeLabel->text = ToText(static_cast<int>(volume * 100));
}

}  // namespace N7::UI
