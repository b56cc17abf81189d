#include "battle/hud/tutorial/BattleTutorialDialogObject.h"

#include <algorithm>

#include "assets/Conductor.h"
#include "battle/hud/tutorial/BattleTutorialBaseDialog.h"
#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/scene/World.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/TutorialData.h"

using namespace engine;

namespace Battle {

COMPONENT(BattleTutorialDialogObject)

namespace {

// Who taps on and on, at an attack that will not fire, would close the lesson unread. Who taps on although he
// sees it means to close it.
Routine AwaitCalmFinger(Ref<CanvasGroup> closer) {
    constexpr double Calm = 1.5, Longest = 3;
    closer->interactable = false;
    const double end = Time::real + Longest;
    for (double due = Time::real + Calm; Time::real < std::min(due, end);) {
        co_await NextFrame{};
        if (Input::IsDown() || Input::WentDown())
            due = Time::real + Calm;
    }
    if (closer)
        closer->interactable = true;
}

}  // namespace

void BattleTutorialDialogObject::ShowPopup(int state, std::function<void()> closeCallback, int delay) {
    const auto step = static_cast<N7::Tutorial::TutorialState>(state);
    ShowPopup(N7::Tutorial::TutorialData::PagesOf(step), std::move(closeCallback), delay);
}

void BattleTutorialDialogObject::ShowPopup(std::vector<N7::Tutorial::PageData> pages,
                                           std::function<void()> closeCallback, int delay) {
    if (pages.empty())
        return closeCallback();
    isTitledSeries = pages.front().title && pages.size() > 1;
    if (isTitledSeries)
        std::erase_if(pages, [](const auto& page) { return !page.title; });
    Start(Open(std::move(pages), std::move(closeCallback), delay / 1000.0));
}

Routine BattleTutorialDialogObject::Open(std::vector<N7::Tutorial::PageData> pages,
                                         std::function<void()> closeCallback, double seconds) {
    // Workers load it meanwhile: nothing waits for it where a finger is down.
    const Sprite picture = pages.front().Picture();
    for (const double due = Time::real + seconds; Time::real < due && !Input::WentDown();)
        co_await NextFrame{};

    FillingPage();
    Node& board = Instantiate(pages.front().title ? *imageDialog : *baseDialog, node);
    dialog = board.Get<BattleTutorialBaseDialog>();
    dialog->SetData(std::move(pages));
    for (const auto& button : {dialog->closeButton, dialog->black}) {
        button->Clicked().Subscribe(dialog.get(), [this, closeCallback] { Close(closeCallback); });
        dialog->Start(AwaitCalmFinger(&button->node->Add<CanvasGroup>()));
    }
}

// The callback is a copy, since the subscription that holds it ends with the dialog.
void BattleTutorialDialogObject::Close(std::function<void()> closeCallback) {
    N7::Sound::Conductor::PlaySE("system_se_003");
    if (!isTitledSeries)
        onDismissPopup.Send();
    Destroy(dialog->node);
    closeCallback();
}

BattleTutorialBaseDialog* BattleTutorialDialogObject::Dialog() const {
    return dialog.get();
}

}  // namespace Battle
