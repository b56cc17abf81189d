/*
 * Runs one pointing from start to end. Show covers the screen, waits, and then either lays the
 * button over a veil through TutorialCommonUI and listens for its press, or gives up; FooterShow
 * lays out a copy of a footer button without waiting. A press returns the button, takes the input
 * and dismisses the pointer, which clears everything away before it tells the listeners.
 */
#include "ui/tutorial/TutorialCommonUIObject.h"

#include <limits>

#include "app/touch/LongPressTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/scene/Layout.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/tutorial/TutorialCommonUI.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialInput.h"

namespace N7::Tutorial {

using engine::Node;

COMPONENT(TutorialCommonUIObject)

namespace {

constexpr double WaitSeconds = 0.5;

// A control must be active and able to interact, and one that isn't is refused even if it has a
// long-press trigger. The trigger counts only for nodes without a control.
bool CanBePressed(const Node& target) {
    if (!target.IsActiveInTree())
        return false;
    if (const auto* control = target.Get<engine::Control>())
        return control->IsActive() && control->CanInteract();
    return target.Get<ObservableLongPointerDownTrigger>() != nullptr;
}

}  // namespace

void TutorialCommonUIObject::OnCreate() {
    // The release of the tutorial can come during the wait or while the button is lifted, so both
    // the cover and the button are dealt with. Nothing is sent to onDismissPopup, so the caller's
    // next step doesn't run.
    TutorialRootController::OnReleased().Subscribe(this, [this] {
        if (cover)
            engine::Destroy(cover);
        if (commonUI)
            commonUI->PutBack();
        Leave();
    });
}

void TutorialCommonUIObject::Show(Node* button, bool isClone, bool isModal) {
    Start(PointLater(button, isClone, isModal));
}

void TutorialCommonUIObject::SetupModalButton(Node& button) {
    Show(&button, true, true);
}

// The button is held as a Ref because it may be destroyed during the waits. It is tested only
// after them, which gives a dialog under construction time to become active.
engine::Routine TutorialCommonUIObject::PointLater(engine::Ref<Node> button, bool isClone, bool isModal) {
    cover = &TutorialInput::Cover(*node);
    co_await engine::RealSeconds(WaitSeconds);
    // Buttons that lead to a screen hear no press until the last change of screens is over.
    co_await engine::Until([] { return !Scene::SceneTransfer::SceneIsTransferring(); });
    engine::Destroy(cover);
    if (button && CanBePressed(*button))
        Listen(Place(*button, isClone, isModal));
    else
        GiveUp(button.get());
}

Node& TutorialCommonUIObject::Place(Node& button, bool isClone, bool isModal) {
    TutorialInput::Give();
    commonUI =
        engine::Instantiate(engine::LoadTemplate(TutorialConst::CommonUIPath), node).Get<TutorialCommonUI>();
    // Set before GetButton, which aims the arrow at once.
    commonUI->part = part;
    return *commonUI->GetButton(&button, isClone, isModal);
}

void TutorialCommonUIObject::Listen(Node& target) {
    // A long press would open details in place of the next step: here it counts as a tap.
    if (const engine::Ref<ObservableLongPointerDownTrigger> hold =
            target.Get<ObservableLongPointerDownTrigger>()) {
        // The usual time is kept for Leave to restore, since a lifted button lives on in its
        // screen after the pointer is gone.
        const float usual = std::exchange(hold->IntervalSecond, std::numeric_limits<float>::infinity());
        allowHolding = engine::WhenAlive(hold, [hold, usual] { hold->IntervalSecond = usual; });
    }
    if (const auto* button = target.Get<engine::Button>())
        button->Clicked().Subscribe(this, [this] { CommonProcess(); });
    else
        OnLongPointerDownAsObservable(&target).Subscribe(this, [this] { CommonProcess(); });
}

void TutorialCommonUIObject::CommonProcess() {
    // Comes first, because Dismiss destroys the veil that holds a lifted button.
    commonUI->PutBack();
    // Taken before the listeners run: one that points at a footer button gives the input back at
    // once, and a later Take would undo that.
    TutorialInput::Take();
    Dismiss();
}

void TutorialCommonUIObject::GiveUp(const Node* button) {
    engine::LogError("the tutorial points at what can't be pressed: " +
                     (button ? button->Path() : "nothing"));
    // Gives the input back so that the player isn't stuck. Listeners are then told just as after a
    // press.
    TutorialInput::Give();
    Dismiss();
}

// Gone before anybody hears of it, so that a listener who asks for a pointer gets a new one.
void TutorialCommonUIObject::Dismiss() {
    Leave();
    onDismissPopup.Send();
}

void TutorialCommonUIObject::Leave() {
    // Empty when the target had no long-press trigger, or when nothing was placed yet.
    if (allowHolding)
        allowHolding();
    if (commonUI)
        engine::Destroy(commonUI->node);
    engine::Destroy(this);
}

// --- The footer

int TutorialCommonUIObject::GetFooterButtonIndex(TutorialState state) {
    switch (state) {
        case TutorialState::Card:
        case TutorialState::Enhancement:
        case TutorialState::Evolution:
        case TutorialState::Deck:
            return 2;
        case TutorialState::Gacha:
            return 4;
        case TutorialState::Story:
            return 1;
        default:
            return 0;
    }
}

void TutorialCommonUIObject::FooterShow(TutorialState state) {
    const FooterManager* footer = FooterManager::Instance();
    if (!footer)
        return GiveUp(nullptr);
    // A copy, so the footer stays whole and there is nothing to put back. It isn't tied to the
    // original's press; the handler below plays the sound and changes the step itself.
    Node& door = Place(*footer->Buttons().at(GetFooterButtonIndex(state))->node, true, false);
    door.Get<FooterButton>()->SetupTutorial();
    door.Get<engine::Button>()->Clicked().Subscribe(this, [this, state] {
        Sound::Conductor::PlaySE(Sound::SEList::system_se_footer_button);
        CommonProcess();
        // Comes after CommonProcess, so the caller's continuation runs before the move.
        TutorialRootController::Instance()->MoveTo(state);
    });
}

}  // namespace N7::Tutorial
