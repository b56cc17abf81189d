/*
 * Turns pages in a ring by drag, arrow or tab. Drags and arrows go through Turn, which sets
 * currentPage at once and then animates the view; at the end Arrange re-parents the pages of a
 * horizontal ring and Rest puts the view back on the middle slot. A tab jumps without animation.
 * `isMoving` locks out a second turn, except that a move begun by a drag can be finished early.
 */
#include "features/gacha/top/PageInfiniteScroll.h"

#include <algorithm>
#include <cmath>

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/widgets/N7Toggle.h"

COMPONENT(PageInfiniteScroll)

namespace {

constexpr int centerIndex = 1;
constexpr float LeastDrag = 0.1f;  // of a page

bool HasFriendDraw(const N7::Gacha::GachaProductData& product) {
    return product.kind == N7::Gacha::Kind::Friend &&
           std::ranges::any_of(product.lineups, &N7::Gacha::Lineup::consumable);
}

}  // namespace

void PageInfiniteScroll::OnStart() {
    if (!scrollRect)
        scrollRect = node->Get<engine::ScrollView>();
    if (!scrollRect || !scrollRect->Viewport())
        throw std::logic_error("ScrollRectのContentまたはViewportがnullになってます");
    scrollRect->wheel = 0;
    scrollRect->Resized().Subscribe(this, [this] { SetSlot(centerIndex); });
    scrollRect->Resized().AfterQuietFrames(1).Subscribe(this, [this] { CalculatePage(); });
    // FinishFling comes first because Turn refuses while a move runs. A move begun by an arrow is
    // not cut short, so another press during it does nothing.
    const auto turn = [this](int way) {
        return [this, way] {
            FinishFling();
            Turn(way);
        };
    };
    if (NextButton)
        NextButton->Own().Clicked().Subscribe(this, turn(1));
    if (PrevButton)
        PrevButton->Own().Clicked().Subscribe(this, turn(-1));
    if (PageToggle)
        PageToggle->OnPageChangedAsObservable().Subscribe(this, [this](const engine::Ref<N7Toggle>& tab) {
            if (tab && tab->IsOn())
                OnTab(tab->PageNo);
        });
    CalculatePage();
}

void PageInfiniteScroll::CalculatePage() {
    const auto along = [this](engine::Vec2 size) { return IsHorizontal() ? size.x : size.y; };
    const float whole = along(scrollRect->content->Size());
    const float page = along(overridePageSize ? pageSize : scrollRect->Viewport()->Size());
    if (whole <= 0 || page <= 0)
        return;
    // Sizes that were added up may be a hair too large.
    const float pageCount = std::ceil(whole / page - 0.001f);
    // Scroll positions run from 0 to 1, so three pages have two steps between them: 1 / (3 - 1) =
    // 0.5, and slot 1 stands at 0.5. The max avoids a division by zero for a single page.
    pageSpace = 1 / std::max(pageCount - 1, 1.0f);
    if (!isMoving)
        SetSlot(centerIndex);
}

void PageInfiniteScroll::SetPage(int page, Pages list, int num) {
    movement.Kill();
    containerList = std::move(list);
    // Must not exceed the number of pages, as CreateTabs reads one page for each tab.
    tabCount = num;
    if (!containerList.empty()) {
        currentPage.Set(page);
        Arrange();
    }
    Rest();
    CreateTabs();
    for (const auto& arrow : {NextButton, PrevButton})
        if (arrow) {
            arrow->node->SetActive(CanTurn());
            arrow->SetInteractable(CanTurn());
        }
}

int PageInfiniteScroll::PageAt(int way) const {
    const int count = static_cast<int>(containerList.size());
    // Adding count keeps the result from going negative: with 5 pages, page 0 and way -1 give (0 +
    // 5 - 1) % 5 = 4. The list must not be empty.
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
    if (!autoCreatePageToggle || !PageToggle)
        return;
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
    // A tab tapped during a drag is refused, and the toggle is set back to the present page.
    if (isDragging)
        return PageToggle->SetChangePage(*currentPage % tabCount);
    movement.Kill();
    currentPage.Set(tab);
    tappedTab.SetAndTell(tab);
    // A jump has no movement whose end would call these two, so they are called here.
    Arrange();
    Rest();
}

bool PageInfiniteScroll::FinishFling() {
    if (!isFlung)
        return false;
    movement.Complete();
    return true;
}

void PageInfiniteScroll::OnBeginDrag(const engine::PointerEvent& event) {
    if (FinishFling())
        scrollRect->OnBeginDrag(event);  // from where the pages are now
    isDragging = true;
    // A drag does not count during a move that could not be finished early, nor with fewer than
    // three pages.
    isDuplication = !CanTurn();
}

// Takes the drag away from the view, which would else hold the content where the finger found it.
void PageInfiniteScroll::OnDrag(const engine::PointerEvent& event) {
    if (isDuplication)
        scrollRect->OnEndDrag(event);
}

void PageInfiniteScroll::OnEndDrag(const engine::PointerEvent&) {
    isDragging = false;
    if (isDuplication || !CanTurn()) {
        if (!isMoving)
            Rest();
        return;
    }
    // Distance from the middle in pages: slot 1.25 gives 0.25 and turns forward, 1.05 falls short
    // of LeastDrag and snaps back.
    const float way = Slot() - centerIndex;
    if (std::abs(way) < LeastDrag)
        return SetSlot(centerIndex);
    Turn(way > 0 ? 1 : -1);
    isFlung = true;
}

void PageInfiniteScroll::Turn(int way) {
    if (!CanTurn())
        return;
    isMoving = true;
    // Set before the toggle is told, so that OnTab finds the tab already current and does not jump
    // as well.
    currentPage.Set(PageAt(way));
    if (PageToggle && IsHorizontal())
        PageToggle->SetChangePage(*currentPage % tabCount);
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_swipe);
    const float from = Slot(), to = static_cast<float>(centerIndex + way);
    // Two seconds for a full page, capped at minDuration. With the default 0.5, a drag let go at
    // slot 1.8 needs 0.4 seconds to reach 2.
    const float seconds = std::min(std::abs(to - from) * 2, minDuration);
    movement =
        engine::Animate(this, from, to, seconds, [this](float slot) { SetSlot(slot); }).OnComplete([this] {
            if (IsHorizontal())
                Arrange();
            Rest();
        });
}

void PageInfiniteScroll::Arrange() {
    const int shown[] = {PageAt(-1), PageAt(0), PageAt(1)};
    for (int i = 0; i < std::ssize(containerList); ++i)
        if (!std::ranges::count(shown, i))
            containerList[i]->node->SetParent(tmpContainer.get(), false);
    // Appending in this order lays the pages out as previous, present, next: with 5 pages and page
    // 0 present, 4, 0, 1.
    for (const int i : shown) {
        containerList[i]->node->SetParent(currentContainerObj.get(), false);
        containerList[i]->node->SetAsLastSibling();
    }
}

void PageInfiniteScroll::Rest() {
    // Cleared first, because CanTurn below depends on isMoving.
    isMoving = isFlung = false;
    scrollRect->horizontal = CanTurn() && IsHorizontal();
    scrollRect->vertical = CanTurn() && !IsHorizontal();
    if (IsHorizontal())
        SetSlot(centerIndex);
}
