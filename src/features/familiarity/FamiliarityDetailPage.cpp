/*
 * Shows one pair out of a list and steps round that list by arrow or swipe. The list comes with
 * the page's data or, if that is empty, is made once the root controller has the familiarity data.
 * Init picks the pair to start with, and ShowDetail keeps the index and the partner in step, so
 * that InSight can name the pair on view.
 */
#include "features/familiarity/FamiliarityDetailPage.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "features/familiarity/FamiliarityListSceneRootController.h"
#include "screens/Handed.h"

namespace N7::Familiarity {

namespace {

constexpr double SecondsBetweenSteps = 0.5;

// Drops further clicks for half a second after one that counts. Each arrow has its own limit, and
// swipes have none.
engine::Stream<> StepsOf(PageScrollButton& arrow) {
    return arrow.Own().Clicked().ThrottleFirst(SecondsBetweenSteps);
}

}  // namespace

COMPONENT(FamiliarityDetailPage)

void FamiliarityDetailPage::OnCreate() {
    prevButton->SetInteractable(true);
    nextButton->SetInteractable(true);
    StepsOf(*prevButton).Subscribe(this, [this] { OnPrevButtonClick(); });
    StepsOf(*nextButton).Subscribe(this, [this] { OnNextButtonClick(); });
    // An x of 1 or more leads to the previous pair; less than that, 0 included, leads to the next.
    swipe->onSwipe.Subscribe(
        this, [this](const engine::Vec3& way) { way.x < 1 ? OnNextButtonClick() : OnPrevButtonClick(); });
    container->SetActive(false);
}

// Hiding the arrows turns off swipes as well, since Step does nothing while the next arrow is
// inactive.
void FamiliarityDetailPage::EnableScroll(bool enable) {
    prevButton->node->SetActive(enable);
    nextButton->node->SetActive(enable);
}

void FamiliarityDetailPage::OnAppearWindow(const std::any& data) {
    const auto* model = Scene::Handed<ViewModel>(data);
    if (!model)
        return;
    mainCharaId = model->pairData.mainCharaId;
    partner = model->pairData.pairCharaId.value_or(0);
    if (!model->pairDataList.empty())
        return Init(model->pairDataList);
    GetSceneRootController<FamiliarityListSceneRootController>()->UpdateData(
        [this] { Init(FamiliaritySelectPairPage::CreatePairInfo(mainCharaId)); });
}

// Partner 0 stands for the closest one; for one who is not in the list, the last one shows.
void FamiliarityDetailPage::Init(std::vector<PairInfo> list) {
    pairList = std::move(list);
    // A partner who is not found gives the end of the list, one past the last index: in a list of
    // 5 that is 5, which the min brings down to 4. The list must not be empty.
    const auto found = std::ranges::find(pairList, std::optional(partner), &PairInfo::pairCharaId);
    shown = partner == 0 ? 0 : std::min<size_t>(found - pairList.begin(), pairList.size() - 1);
    container->SetActive(true);
    ShowDetail(0, false);
}

void FamiliarityDetailPage::Step(int offset) {
    if (!nextButton->node->IsActive())
        return;
    ShowDetail(offset, true);
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
}

void FamiliarityDetailPage::ShowDetail(int offset, bool isSwap) {
    // The size is added first so that the unsigned index can't fall below zero: from 0 in a list
    // of 5, a step of -1 gives (0 + 5 - 1) % 5 = 4.
    shown = (shown + pairList.size() + offset) % pairList.size();
    partner = pairList[shown].pairCharaId.value_or(0);
    detailView->SetData(pairList[shown], isSwap);
}

void FamiliarityDetailPage::Close() {
    GetSceneRootController<FamiliarityListSceneRootController>()->AutoBack(mainCharaId);
}

}  // namespace N7::Familiarity
