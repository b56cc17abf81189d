/*
 * Shows values as text and as bars that glide to their share of the maximum. A new value kills the
 * running tween first, so that two never pull at the same image. SetValue and the start both go
 * through FillProgress, which the bar gauge overrides. Both public Instance methods share one
 * global gauge, so the first call decides which prefab it is made from.
 */
#include "ui/widgets/Gauges.h"

#include "app/text/Format.h"
#include "data/rules/GameConstants.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace {

constexpr float fillSeconds = 1.2f;

// 0 of 0 is an empty bar.
float Share(int part, int whole) {
    // The casts keep the fraction that whole numbers would lose: 30 of 75 gives 0.4, while 80 of
    // 75 is held at 1.
    return whole > 0 ? std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.0f, 1.0f) : 0;
}

engine::Global<engine::Ref<BaseGauge>> instance;

}  // namespace

namespace N7::View {

COMPONENT(StaminaBar)

void StaminaBar::Show(int current, int maximum) {
    text->text = Format("{0}/{1}", current, maximum);
    running.Kill();
    running = engine::FillTo(fill.get(), Share(current, maximum), fillSeconds)
                  .With(engine::Ease::InOutCubic)
                  .InRealTime()
                  .OnComplete([this, current, maximum] {
                      // The colours wait until the bar has arrived: 80 of 75 fills it to 1, and
                      // only then do the bar and the 80 turn pink. 75 of 75 stays yellow.
                      const bool more = current > maximum;
                      fill->color = more ? Data::ColorPreset::Pink : Data::ColorPreset::Yellow;
                      text->text =
                          Format(more ? "<color=#E95295>{0}</color>/{1}" : "{0}/{1}", current, maximum);
                  });
}

}  // namespace N7::View

COMPONENT(BaseGauge)
COMPONENT(BarGauge)

void BaseGauge::SetValue(int wanted) {
    value = wanted;
    FillProgress();
}

void BaseGauge::FillProgress() {
    if (text)
        text->text = Format(textFormat, value);
}

BaseGauge& BaseGauge::Instance(const char* prefab) {
    if (!*instance)
        *instance = engine::Instantiate(engine::LoadTemplate(prefab)).Get<BaseGauge>();
    return **instance;
}

BaseGauge& BaseGauge::Instance() {
    return Instance("Layouts/Prefabs/BarGauge/SimpleGauge");
}

BaseGauge& BarGauge::Instance() {
    return BaseGauge::Instance("Layouts/Prefabs/BarGauge/BarGauge");
}

void BarGauge::FillProgress() {
    // There is no share of such a maximum, so bar and text stay as they are.
    if (maxValue < 1)
        return;
    running.Kill();
    running = engine::FillTo(barProgress.get(), Share(value, maxValue), fillSeconds)
                  .With(engine::Ease::OutCubic)
                  .InRealTime();
    if (text)
        text->text = Format("{0}/{1}", value, maxValue);
}
