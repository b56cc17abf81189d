/*
 * Takes the slot out of the data a club page is handed, and lets a tap or the back key cut a
 * presentation short. skipPresentation is the shared state: CatchTaps fills it and ReleaseTaps
 * empties it. Tap, back key and the natural end of a cut-in can all lead to KillAnimaion, which
 * releases the taps before it destroys the scene and moves on.
 */
#include "features/club/BaseClubPage.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/scene/World.h"
#include "features/club/RootController.h"
#include "screens/Handed.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::ClubWorking {

using UI::FullScreenTap;

namespace {
constexpr double SecondsBetweenTaps = 0.5;
}

RootController& BaseClubPage::Screen() const {
    return *engine::Ref<RootController>(GetSceneRootController<RootController>());
}

void BaseClubPage::OnAppearWindow(const std::any& data) {
    if (const auto* slot = Scene::Handed<Slot, RewardModel>(data))
        slotData = *slot;
    else if (const auto* model = Scene::Handed<RewardModel, Slot>(data))
        slotData = model->slotData;
    if (enableAppearSound)
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
}

void BaseClubPage::OnDissapearWindow() {
    // Subclasses test slotData for null to tell that a late callback has come after the page
    // closed.
    slotData = nullptr;
    ReleaseTaps();
}

void BaseClubPage::OnDestroy() {
    ReleaseTaps();
}

void BaseClubPage::EnableFullScreenTap(engine::Ref<engine::Node> anim, std::any data) {
    CatchTaps([this, anim, data] { KillAnimaion(anim, data); });
}

void BaseClubPage::KillAnimaion(engine::Ref<engine::Node> anim, const std::any& data) {
    ReleaseTaps();
    engine::Destroy(anim);
    if (node->IsActiveInTree())
        GotoNextPage(data);
}

void BaseClubPage::CatchTaps(std::function<void()> skip) {
    Screen().ClearHistory();
    skipPresentation = std::move(skip);
    FullScreenTap::ON({0, 0, 0, 0}, true);
    fullscreenTap =
        FullScreenTap::OnTapObservable().ThrottleFirst(SecondsBetweenTaps).Subscribe(this, skipPresentation);
}

void BaseClubPage::ReleaseTaps() {
    // Emptying and testing in one step lets the release run once per CatchTaps. Closing the page
    // and then destroying it won't switch off a tap overlay that is no longer this page's.
    if (!std::exchange(skipPresentation, {}))
        return;
    FullScreenTap::OFF();
    fullscreenTap.End();
}

void BaseClubPage::OnBackKey() {
    // Called through a copy, because the skip reaches ReleaseTaps, which empties the member while
    // the call is still running.
    if (const auto skip = skipPresentation)
        skip();
}

}  // namespace N7::ClubWorking
