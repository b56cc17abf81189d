#pragma once

#include "engine/scene/Streams.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {

class TutorialCommonUI;

// Points at the one button that the player is to press, and is gone once he has. A screen adds it to its root
// node. What can't be pressed is logged, and the pointer is dismissed with the input left on.
class TutorialCommonUIObject : public engine::Component {
public:
    engine::Ref<engine::Node> part;  // of the button, where the arrow stands; none: its middle
    MEMBERS(TutorialCommonUIObject, Component, part)

    // After half a second, in which nothing can be touched.
    void Show(engine::Node* button, bool isClone = false, bool isModal = false);
    // For a button of a dialog that is being built.
    void SetupModalButton(engine::Node& button);
    // At once. The door leads to that step.
    void FooterShow(TutorialState state);
    static int GetFooterButtonIndex(TutorialState state);

    engine::Stream<> AsDismissPopup() const { return onDismissPopup; }

    void OnCreate() override;

private:
    engine::Routine PointLater(engine::Ref<engine::Node> button, bool isClone, bool isModal);
    engine::Node& Place(engine::Node& button, bool isClone, bool isModal);
    void Listen(engine::Node& target);
    void CommonProcess();
    void GiveUp(const engine::Node* button);
    void Dismiss();
    void Leave();

    engine::Subject<> onDismissPopup;
    engine::Ref<engine::Node> cover;
    std::function<void()> allowHolding;  // the control that is pointed at
    engine::Ref<TutorialCommonUI> commonUI;
};

}  // namespace N7::Tutorial
