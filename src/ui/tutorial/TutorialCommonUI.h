#pragma once

#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"

namespace N7::Tutorial {

// The veil over a screen on which one button lies, with an arrow at it.
class TutorialCommonUI : public engine::Component {
public:
    static constexpr int MoveY = 20;
    static constexpr float MoveTime = 1.2f;

    engine::Ref<engine::Node> activeButtonArea;
    engine::Ref<engine::Image> arrow;
    engine::Ref<engine::Node> part;  // of a lifted button, where the arrow stands; none: its middle
    MEMBERS(TutorialCommonUI, Component, required(activeButtonArea, arrow), part)

    // Lifts the button over the veil, or a copy of it, and gives that; it keeps its place on the screen. The
    // copy of a dialog's button (`isModal`) presses the original.
    engine::Node* GetButton(engine::Node* button, bool isClone, bool isModal);
    // A lifted original returns to where it was; a copy ends with the veil.
    void PutBack();
    void PlayArrowMotion(engine::Vec3 position);

    void OnLateUpdate() override;

private:
    engine::Node& TakeOut(engine::Node& button);
    engine::Node& Copy(engine::Node& button, bool pressesOriginal);
    void FollowOriginal();

    engine::Ref<engine::Node> placed;
    // What stays behind: the copied button, or a blank that keeps the place in its row or grid.
    engine::Ref<engine::Node> original;
    bool isCopy = false;
    engine::Tween bounce;
};

}  // namespace N7::Tutorial
