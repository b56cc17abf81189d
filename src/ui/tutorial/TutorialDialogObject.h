#pragma once

#include "engine/scene/Streams.h"
#include "ui/tutorial/TutorialDialogEntity.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Tutorial {

class TutorialBaseDialog;

// Explains one step of the tutorial, and is gone afterwards. A screen adds it to its root node:
//
//     auto& dialog = node->Add<TutorialDialogObject>();
//     dialog.AsDismissPopup().Subscribe(this, [this] { ... });
//     dialog.ShowPopup(TutorialState::Home, 500);
class TutorialDialogObject : public engine::Component {
public:
    MEMBERS(TutorialDialogObject, Component)

    // After `delay` milliseconds, or at the first touch before. The last step's dialog leads to the title.
    void ShowPopup(TutorialState state, int delay);
    // The same with other pages than the step's own.
    void ShowPopup(TutorialState state, std::vector<PageData> pages, int delay);
    engine::Stream<> AsDismissPopup() const { return onDismissPopup; }

    void OnCreate() override;

private:
    engine::Routine OpenLater(std::vector<PageData> pages, double seconds);
    void SetDialog(std::vector<PageData> pages);
    void CheckDismiss();
    void DismissPopup();

    engine::Subject<> onDismissPopup;
    engine::Ref<engine::Node> cover;
    engine::Ref<TutorialBaseDialog> daialog;
    std::vector<PageData> pageData;  // the pages without a title, which follow those that have one
    TutorialState currentState = TutorialState::None;
};

}  // namespace N7::Tutorial
