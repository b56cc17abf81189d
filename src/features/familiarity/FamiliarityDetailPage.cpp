#include "features/familiarity/FamiliarityDetailPage.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "features/familiarity/FamiliarityListSceneRootController.h"

namespace N7::Familiarity {

namespace {
constexpr double SecondsBetweenSteps = 0.5;
}

COMPONENT(FamiliarityDetailPage)

void FamiliarityDetailPage::OnCreate() {
    for (const auto& arrow : {prevButton, nextButton}) {
        arrow->SetInteractable(true);
        arrow->Own().Clicked().ThrottleFirst(SecondsBetweenSteps).Subscribe(this, [this, arrow] {
            Step(arrow->right ? 1 : -1);
        });
    }
    swipe->onSwipe.Subscribe(this, [this](const engine::Vec3& way) { Step(way.x < 1 ? 1 : -1); });
    container->SetActive(false);
}

void FamiliarityDetailPage::EnableScroll(bool enable) {
    prevButton->node->SetActive(enable);
    nextButton->node->SetActive(enable);
}

void FamiliarityDetailPage::OnAppearWindow(const std::any& data) {
    const auto* model = std::any_cast<ViewModel>(&data);
    if (!model)
        return;
    mainCharaId = model->pairData.mainCharaId;
    const int64_t partner = model->pairData.pairCharaId.value_or(0);
    if (!model->pairDataList.empty())
        return Init(model->pairDataList, partner);
    GetSceneRootController<FamiliarityListSceneRootController>()->UpdateData(
        [this, partner] { Init(FamiliaritySelectPairPage::CreatePairInfo(mainCharaId), partner); });
}

// Partner 0 stands for the closest one; for one who is not in the list, the last one shows.
void FamiliarityDetailPage::Init(std::vector<PairInfo> list, int64_t partner) {
    pairList = std::move(list);
    const auto found = std::ranges::find(pairList, std::optional(partner), &PairInfo::pairCharaId);
    shown = partner == 0 ? 0 : std::min<size_t>(found - pairList.begin(), pairList.size() - 1);
    container->SetActive(true);
    detailView->SetData(pairList[shown], false);
}

void FamiliarityDetailPage::Step(int offset) {
    if (!nextButton->node->IsActive())
        return;
    shown = (shown + pairList.size() + offset) % pairList.size();
    detailView->SetData(pairList[shown], true);
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
}

void FamiliarityDetailPage::Close() {
    GetSceneRootController<FamiliarityListSceneRootController>()->AutoBack(mainCharaId);
}

}  // namespace N7::Familiarity
