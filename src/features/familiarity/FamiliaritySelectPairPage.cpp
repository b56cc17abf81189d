/*
 * Lists the partners of one character, closest first, and opens the detail page of the pair that
 * is tapped. Appearing with an id stores it, asks the scene's root controller to update the data
 * and builds the list in its callback. SetPairList fills pairDataList and the rows together,
 * because a row finds its pair by its index in that vector.
 */
#include "features/familiarity/FamiliaritySelectPairPage.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "features/common/ScrollBack.h"
#include "features/familiarity/FamiliarityListSceneRootController.h"
#include "screens/Handed.h"

namespace N7::Familiarity {

using Sound::Conductor;
using Sound::SEList;

COMPONENT(FamiliarityPairItemView)
COMPONENT(FamiliaritySelectPairPage)

void FamiliarityPairItemView::SetData(const PairInfo& pair) {
    partner->Setup(pair.pairCharaId.value());
    familiarityLv->text = std::to_string(pair.Rank());
    assistLv->text = Format("{0:#,0}", pair.AssistLevel());
    bestFriendHeart->SetActive(pair.bestFriend);
    hartFam->ShowStep(FamiliarityDetailView::GetStepByRank(pair.Rank()));
}

std::vector<PairInfo> FamiliaritySelectPairPage::CreatePairInfo(int64_t mainCharaId) {
    std::vector<PairInfo> pairs;
    for (const int64_t partner : FamiliarityCharaListPage::GetCharaMap())
        if (partner != mainCharaId)
            pairs.emplace_back(mainCharaId, partner);
    // Rank counts first, then familiarity, then assist level, each descending: rank 5 with 10
    // points stands before rank 4 with 900. The stable sort leaves full ties in the order of
    // GetCharaMap.
    std::ranges::stable_sort(pairs, std::greater(), [](const PairInfo& pair) {
        return std::tuple(pair.Rank(), pair.Familiarity(), pair.AssistLevel());
    });
    // Relies on the sort above: the heart can go to the first pair alone, and with 0 points nobody
    // gets it.
    pairs.front().bestFriend = pairs.front().Familiarity() > 0;
    return pairs;
}

void FamiliaritySelectPairPage::OnCreate() {
    scrollView->Outgrown().Subscribe(this, [this] { SetPairList(); });
}

void FamiliaritySelectPairPage::OnAppearWindow(const std::any& data) {
    Conductor::PlaySE(SEList::system_se_footer_button);
    const auto* id = Scene::Handed<int64_t>(data);
    if (!id)
        return;
    // Stores the new id and compares the old one with it. Coming back to the same character keeps
    // the scroll position; another one starts a fresh list.
    const bool isBack = std::exchange(mainCharaId, *id) == *id;
    mainCharaImage->sprite = GameResourceManager::Instance()->GetSDCharacterImage(mainCharaId);
    mainCharaNameImage->sprite = Utils::ResourceUtil::GetCharacterNameImage(mainCharaId);
    GetSceneRootController<FamiliarityListSceneRootController>()->UpdateData([this, isBack] {
        // Read before SetPairList, which removes the rows that the position belongs to.
        const float scrolled = scrollView->scrollRect->Scrolled().y;
        SetPairList();
        if (isBack)
            View::ScrollBackTo(*scrollView, scrolled);
    });
}

void FamiliaritySelectPairPage::SetPairList() {
    pairDataList = CreatePairInfo(mainCharaId);
    scrollView->RemoveAllItems();
    for (const auto& item : scrollView->Setup(pairDataList, *entryTemplate)) {
        auto* entry = static_cast<FamiliarityPairItemView*>(item.get());
        // The index is read at the tap, not here, so a row that has meanwhile been given other
        // data opens the pair it now shows.
        entry->button->Clicked().Subscribe(
            entry, [this, entry] { ShowDetail(pairDataList.at(entry->DataIndex())); });
    }
}

void FamiliaritySelectPairPage::ShowDetail(const PairInfo& pair) {
    Conductor::PlaySE(SEList::system_se_common_button);
    GotoNextPage(FamiliarityDetailPage::ViewModel{pair, pairDataList});
}

void FamiliaritySelectPairPage::Close() {
    GetSceneRootController<FamiliarityListSceneRootController>()->AutoBack(mainCharaId);
}

}  // namespace N7::Familiarity
