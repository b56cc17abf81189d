#pragma once

#include <string>

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"

namespace N7::View {

// The player's stamina as a bar and as "58/75"; more than full is pink.
class StaminaBar : public engine::Component {
public:
    engine::Ref<engine::Image> fill;
    engine::Ref<engine::Text> text;
    MEMBERS(StaminaBar, Component, fill, text)

    void Show(int current, int maximum);

private:
    engine::Tween running;
};

}  // namespace N7::View

// A number with words around it.
class BaseGauge : public engine::Component {
public:
    std::string textFormat = "{0}";
    engine::Ref<engine::Text> text;
    MEMBERS(BaseGauge, Component, textFormat, text, value, maxValue)

    int Value() const { return value; }
    void SetValue(int wanted);
    void SetMaxValue(int most) { maxValue = most; }  // shown with the next value

    virtual void FillProgress();

    void OnStart() override { FillProgress(); }

    // One for whoever wants to show a number somewhere; made on first use.
    static BaseGauge& Instance();

protected:
    static BaseGauge& Instance(const char* prefab);

    int value = 0;
    int maxValue = 10;
};

// The same with a bar that fills up to the value.
class BarGauge : public BaseGauge {
public:
    engine::Ref<engine::Image> barProgress;
    MEMBERS(BarGauge, BaseGauge, barProgress)

    void FillProgress() override;

    static BaseGauge& Instance();

private:
    engine::Tween running;
};
