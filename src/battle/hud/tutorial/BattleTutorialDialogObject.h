#pragma once

#include "battle/session/BattleTutorial.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layout.h"
#include "engine/scene/Routine.h"

namespace Battle {

// Opens the lesson of a step of the tutorial.
class BattleTutorialDialogObject : public engine::Component {
public:
    // After `delay` milliseconds, or at the first touch before. Calls back once: when the dialog is closed,
    // or at once when the step has no pages.
    void ShowPopup(int state, std::function<void()> closeCallback, int delay);

    engine::Template baseDialog, imageDialog;
    MEMBERS(BattleTutorialDialogObject, Component, baseDialog, imageDialog)

private:
    engine::Routine Open(std::vector<BattleTutorial::PageData> pages, std::function<void()> closeCallback,
                         double seconds);
};

}  // namespace Battle
