/*
 * Each call adds a fresh tutorial component to the screen's root node, ties the caller's
 * continuation to its dismissal and then sets it going. Pointing is left to
 * TutorialCommonUIObject, explaining to TutorialDialogObject.
 */
#include "ui/tutorial/Guide.h"

#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialCommonUIObject.h"
#include "ui/tutorial/TutorialDialogObject.h"

namespace N7::Tutorial {
namespace {

template <class Tool>
Tool& AddTo(engine::Node& screen, std::function<void()> then) {
    Tool& tool = screen.Add<Tool>();
    // Subscribed before the tool is started, since FooterShow can give up and dismiss at once, and
    // a later subscriber would miss that.
    if (then)
        tool.AsDismissPopup().Subscribe(&screen, std::move(then));
    return tool;
}

}  // namespace

void PointAt(engine::Node& screen, engine::Node& control, std::function<void()> then) {
    auto& pointer = AddTo<TutorialCommonUIObject>(screen, std::move(then));
    // A dialog's button stays in its dialog: a copy is shown, which passes the press on.
    if (control.GetInParents<ModalController>())
        pointer.SetupModalButton(control);
    else
        pointer.Show(&control);
}

void PointAt(engine::Node& screen, engine::Node& control, engine::Node& part) {
    auto& pointer = AddTo<TutorialCommonUIObject>(screen, {});
    pointer.part = &part;
    pointer.Show(&control);
}

void PointAt(engine::Node& screen, TutorialState door, std::function<void()> then) {
    AddTo<TutorialCommonUIObject>(screen, std::move(then)).FooterShow(door);
}

void Explain(engine::Node& screen, TutorialState step, int delayMilliseconds, std::function<void()> then) {
    AddTo<TutorialDialogObject>(screen, std::move(then)).ShowPopup(step, delayMilliseconds);
}

}  // namespace N7::Tutorial
