/*
 * Shows the pages of one tutorial step as a dialog and then removes itself. ShowPopup hands over
 * the touches and sorts the pages, OpenLater holds them back under a cover when there is a delay,
 * and SetDialog builds the dialog. Its taps go to CheckDismiss, which turns the page, opens a
 * second dialog for the pages kept in pageData, or ends in DismissPopup. A release from the
 * tutorial destroys the cover, the dialog and this object without sending onDismissPopup.
 */
#include "ui/tutorial/TutorialDialogObject.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/scene/Layout.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/TutorialBaseDialog.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialInput.h"

namespace N7::Tutorial {

COMPONENT(TutorialDialogObject)

void TutorialDialogObject::OnCreate() {
    TutorialRootController::OnReleased().Subscribe(this, [this] {
        if (cover)
            engine::Destroy(cover);
        if (daialog)
            engine::Destroy(daialog->node);
        engine::Destroy(this);
    });
}

void TutorialDialogObject::ShowPopup(TutorialState state, int delay) {
    ShowPopup(state, TutorialData::PagesOf(state), delay);
}

void TutorialDialogObject::ShowPopup(TutorialState state, std::vector<PageData> pages, int delay) {
    currentState = state;
    // The code below reads pages.front(), so it needs at least one page. An empty list ends like a
    // dismissed dialog, and listeners still hear of it.
    if (pages.empty()) {
        engine::LogError(Format("the tutorial has no pages for step {0}", static_cast<int32_t>(state)));
        return DismissPopup();
    }
    // Not at once: the pointer that has led here takes the input when it goes.
    engine::AfterReal(0.001, this, TutorialInput::Give);
    // The first page decides. Titled, untitled, titled gives a first dialog of two pages and
    // leaves one in pageData; if the first has no title, all stay together in one plain dialog.
    if (pages.front().title) {
        const auto isUntitled = [](const PageData& page) { return !page.title; };
        std::ranges::copy_if(pages, std::back_inserter(pageData), isUntitled);
        std::erase_if(pages, isUntitled);
    }
    if (delay < 1)
        SetDialog(std::move(pages));
    else
        Start(OpenLater(std::move(pages), delay / 1000.0));
}

engine::Routine TutorialDialogObject::OpenLater(std::vector<PageData> pages, double seconds) {
    cover = &TutorialInput::Cover(*node);
    // Workers load it meanwhile: nothing waits for it where a finger is down.
    const engine::Sprite picture = pages.front().Picture();
    const double due = engine::Time::real + seconds;
    // A frame passes before the input is looked at, so the touch that led here does not cut the
    // wait short.
    do
        co_await engine::NextFrame{};
    while (engine::Time::real < due && !engine::Input::WentDown());
    engine::Destroy(cover);
    SetDialog(std::move(pages));
}

void TutorialDialogObject::SetDialog(std::vector<PageData> pages) {
    FillingPage();
    const char* layout = pages.front().title ? TutorialConst::ImageDialogPath : TutorialConst::BaseDialogPath;
    daialog = engine::Instantiate(engine::LoadTemplate(layout), node).Get<TutorialBaseDialog>();
    daialog->node->name = "Lesson";
    daialog->SetData(std::move(pages));
    Merge(daialog->closeButton->Clicked(), daialog->black->Clicked()).Subscribe(this, [this] {
        CheckDismiss();
    });
}

void TutorialDialogObject::CheckDismiss() {
    if (!daialog->IsLast()) {
        Sound::Conductor::PlaySE("system_se_014");
        return daialog->NextPage();
    }
    Sound::Conductor::PlaySE("system_se_003");
    engine::Destroy(daialog->node);
    // The exchange empties pageData before the second dialog opens, so the last page of that one
    // ends in DismissPopup.
    if (pageData.empty())
        DismissPopup();
    else
        SetDialog(std::exchange(pageData, {}));
}

// Gone before anybody hears of it, so that a listener who asks for a dialog gets a new one.
void TutorialDialogObject::DismissPopup() {
    TutorialInput::Take();
    engine::Destroy(this);
    onDismissPopup.Send();
    if (currentState == TutorialState::Stage)
        Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::Start);
}

}  // namespace N7::Tutorial
