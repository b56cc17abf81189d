#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Layout.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Streams.h"
#include "ui/tutorial/TutorialDialogEntity.h"

namespace Battle {

class BattleTutorialBaseDialog;

// Opens the lesson of a step of the tutorial.
class BattleTutorialDialogObject : public engine::Component {
public:
    // After `delay` milliseconds, or at the first touch before; it can be closed once the finger has
    // rested for a moment, or after three seconds. Calls back once: when the dialog is closed, or at once
    // when the step has no pages.
    void ShowPopup(int state, std::function<void()> closeCallback, int delay);
    void ShowPopup(std::vector<N7::Tutorial::PageData> pages, std::function<void()> closeCallback, int delay);
    // Tells of a dialog that is closed, unless it was a lesson of several pages under a title.
    engine::Stream<> AsDismissPopup() const { return onDismissPopup; }
    BattleTutorialBaseDialog* Dialog() const;  // null while none is open

    engine::Template baseDialog, imageDialog;
    MEMBERS(BattleTutorialDialogObject, Component, baseDialog, imageDialog)

private:
    engine::Routine Open(std::vector<N7::Tutorial::PageData> pages, std::function<void()> closeCallback,
                         double seconds);
    void Close(std::function<void()> closeCallback);

    engine::Subject<> onDismissPopup;
    engine::Ref<BattleTutorialBaseDialog> dialog;
    bool isTitledSeries = false;
};

}  // namespace Battle
