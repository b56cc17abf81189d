#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Node.h"

namespace Battle {

// A white cover that clips fade in and out. On no screen yet.
class ScreenFlashSetter : public engine::Component {
public:
    engine::Ref<engine::Node> flashImageObj;  // with an Image
    float alphaAddValue = 0.1f;               // in each frame
    MEMBERS(ScreenFlashSetter, Component, flashImageObj, alphaAddValue)
    ACTIONS(WhiteIn, WhiteOut, WhiteZero, WhiteMax)

    void WhiteIn();
    void WhiteOut();  // switches the cover off at its end
    void WhiteZero() { SetAlpha(0); }
    void WhiteMax() { SetAlpha(1); }

private:
    void Fade(float from, float step);
    engine::Routine Fading(float alpha, float step);
    void SetAlpha(float alpha);

    engine::RoutineRef fading;
};

}  // namespace Battle
