/*
 * Steps a popup through its pages, using the state as the index into viewList. Initialize fills
 * all pages but leaves only the current one active; NextState then finalizes a page, advances and
 * shows the next. ReturnToItems starts a second popup directly on the item page.
 */
#include "features/quests/autoplay/AutoPlayResult.h"

#include "ui/dialogs/Dialog.h"

namespace N7::AutoPlay {

COMPONENT(AutoPlayResultGetCardExp)
COMPONENT(AutoPlayResultGetReward)
COMPONENT(AutoPlayResultGetItem)
COMPONENT(AutoPlayResult)

// --- The pages

void AutoPlayResultGetCardExp::OnInitialize(const ResultParam& param) {
    teamResultCtr->Setup(param.BattleResultParam.teamInfo);
}

void AutoPlayResultGetReward::OnInitialize(const ResultParam& param) {
    itemResultCtr->Setup(param.BattleResultParam.itemInfo);
    itemResultCtr->rankupPanelCtr->Setup(param.BattleResultParam.rankupInfo);
}

void AutoPlayResultGetReward::OnShow() {
    itemResultCtr->Play();
    itemResultCtr->OnShowAnimationFinish();
}

void AutoPlayResultGetItem::OnInitialize(const ResultParam& param) {
    hasCombining = param.hasCombining;
    // Right only once the reward page has set up the items; Initialize follows viewList's order,
    // where Reward precedes Item.
    const size_t count = itemResultCtr->Items().size();
    itemNumText->text = count == 0 ? "何も見つかりませんでした" : Format("見つけたもの　{0}個", count);
}

engine::Routine AutoPlayResultGetItem::OpenBoxes() {
    constexpr size_t Animated = 18;
    nextButton->interactable = false;
    const auto& items = itemResultCtr->Items();
    // Of 20 items, indexes 0 to 17 play and 18 and 19 are skipped.
    for (size_t i = 0; i < items.size(); ++i)
        i < Animated ? items[i]->Play() : items[i]->Skip();
    itemResultCtr->scrollView->SetEnabled(true);
    co_await engine::Seconds{WaitNext};
    // The button stays disabled on this path, as the dialog closes at once.
    if (hasCombining)
        CloseDialog(*this, false);
    else
        nextButton->interactable = true;
}

void AutoPlayResultGetItem::ShowOpened() {
    // Unlike OpenBoxes, this does not look at hasCombining, so the reopened page does not close
    // itself again.
    for (const auto& item : itemResultCtr->Items())
        item->Skip();
    itemResultCtr->scrollView->SetEnabled(true);
}

// --- The popup

void AutoPlayResult::Initialize(const ResultParam& param) {
    stageNumberText->text = param.chapterName;
    stageText->text = param.episodeName;
    for (const auto& view : viewList)
        view->OnInitialize(param);
    ShowOnlyPage();
}

void AutoPlayResult::ReturnToItems() {
    resultState = ResultState::Item;
    ShowOnlyPage();
    // The cast throws std::bad_cast if the entry for Item is of another type.
    dynamic_cast<AutoPlayResultGetItem&>(Page()).ShowOpened();
}

void AutoPlayResult::OnStart() {
    constexpr double SecondsBetweenTaps = 0.5;  // two quick ones would pass over a page
    nextButton->Clicked().ThrottleFirst(SecondsBetweenTaps).Subscribe(this, [this] { NextState(); });
    // After ReturnToItems the state is already Item, and calling its OnShow would run OpenBoxes a
    // second time.
    if (resultState == ResultState::CardExp)
        Page().OnShow();
}

void AutoPlayResult::ShowOnlyPage() {
    for (const auto& view : viewList)
        view->node->SetActive(view.get() == &Page());
}

void AutoPlayResult::NextState() {
    // End has no page, so a late tap must stop before Page() looks one up.
    if (resultState == ResultState::End)
        return;
    Page().OnFinalize();
    resultState = static_cast<ResultState>(static_cast<int>(resultState) + 1);
    if (resultState == ResultState::End)
        return CloseDialog(*this, true);
    ShowOnlyPage();
    Page().OnShow();
}

}  // namespace N7::AutoPlay
