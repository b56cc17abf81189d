#include "features/gacha/top/PageInfiniteScroll.h"

#include <algorithm>
#include <cmath>

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/widgets/N7Toggle.h"

COMPONENT(PageInfiniteScroll)

namespace {

constexpr int centerIndex = 1;
constexpr float pageSpace = 0.5f;
constexpr float LeastDrag = 0.1f;  // of a page

bool HasFriendDraw(const N7::Gacha::GachaProductData& product) {
    return product.kind == N7::Gacha::Kind::Friend &&
           std::ranges::any_of(product.lineups, &N7::Gacha::Lineup::consumable);
}

}  // namespace

void PageInfiniteScroll::OnStart() {
    NextButton->Own().Clicked().Subscribe(this, [this] { Turn(1); });
    PrevButton->Own().Clicked().Subscribe(this, [this] { Turn(-1); });
    scrollRect->Resized().Subscribe(this, [this] { SetSlot(centerIndex); });
    PageToggle->OnPageChangedAsObservable().Subscribe(this, [this](const engine::Ref<N7Toggle>& tab) {
        if (tab && tab->IsOn())
            OnTab(tab->PageNo);
    });
}

void PageInfiniteScroll::SetPage(int page, Pages list, int num) {
    movement.Kill();
    containerList = std::move(list);
    tabCount = num;
    currentPage.Set(page);
    Arrange();
    CreateTabs();
    for (const auto& arrow : {NextButton, PrevButton}) {
        arrow->node->SetActive(CanTurn());
        arrow->SetInteractable(CanTurn());
    }
}

int PageInfiniteScroll::PageAt(int way) const {
    const int count = static_cast<int>(containerList.size());
    return (*currentPage + count + way) % count;
}

float PageInfiniteScroll::Slot() const {
    const engine::Vec2 position = scrollRect->Position();
    return (IsHorizontal() ? position.x : position.y) / pageSpace;
}

void PageInfiniteScroll::SetSlot(float slot) {
    scrollRect->Stop();
    IsHorizontal() ? scrollRect->SetHorizontal(slot * pageSpace) : scrollRect->SetVertical(slot * pageSpace);
}

void PageInfiniteScroll::CreateTabs() {
    PageToggle->ClearChild();
    for (int i = 0; i < tabCount; ++i) {
        const auto* tab =
            PageToggle->CreateToggle(i, i == *currentPage % tabCount, std::to_string(i + 1), tabCount == 1);
        tab->node->Get<N7Toggle>()->badge->SetActive(HasFriendDraw(containerList[i]->Product()));
    }
}

void PageInfiniteScroll::OnTab(int tab) {
    if (tab == *currentPage % tabCount)
        return;
    movement.Kill();
    currentPage.Set(tab);
    Arrange();
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_swipe);
}

void PageInfiniteScroll::OnBeginDrag(const engine::PointerEvent&) {
    isDuplication = !CanTurn();
}

void PageInfiniteScroll::OnEndDrag(const engine::PointerEvent&) {
    if (isDuplication || !CanTurn()) {
        if (!isMoving)
            SetSlot(centerIndex);
        return;
    }
    const float way = Slot() - centerIndex;
    if (std::abs(way) < LeastDrag)
        SetSlot(centerIndex);
    else
        Turn(way > 0 ? 1 : -1);
}

void PageInfiniteScroll::Turn(int way) {
    if (!CanTurn())
        return;
    isMoving = true;
    currentPage.Set(PageAt(way));
    PageToggle->SetChangePage(*currentPage % tabCount);
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_swipe);
    const float from = Slot(), to = static_cast<float>(centerIndex + way);
    const float seconds = std::min(std::abs(to - from) * 2, minDuration);
    movement =
        engine::Animate(this, from, to, seconds, [this](float slot) { SetSlot(slot); }).OnComplete([this] {
            isMoving = false;
            if (IsHorizontal())
                Arrange();
        });
}

void PageInfiniteScroll::Arrange() {
    isMoving = false;
    const int shown[] = {PageAt(-1), PageAt(0), PageAt(1)};
    for (int i = 0; i < std::ssize(containerList); ++i)
        if (!std::ranges::count(shown, i))
            containerList[i]->node->SetParent(tmpContainer.get(), false);
    for (const int i : shown) {
        containerList[i]->node->SetParent(currentContainerObj.get(), false);
        containerList[i]->node->SetAsLastSibling();
    }
    scrollRect->horizontal = IsHorizontal() && CanTurn();
    scrollRect->vertical = !IsHorizontal() && CanTurn();
    SetSlot(centerIndex);
}
