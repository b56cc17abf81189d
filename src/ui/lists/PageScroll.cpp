/*
 * Cuts a scroll view's range of 0 to 1 into pages and keeps its position, tabs and arrows in step
 * with currentPage. OnStart wires the events, then CalculatePage derives pageCount and pageSpace,
 * on which the position maths rests. During a drag OnScrollChanged works out tempPage, which
 * OnEndDrag makes the current page. Turn, OnToggle and SetPage choose a page directly.
 * ProcessMovement then brings the view there, at once or by a tween.
 */
#include "ui/lists/PageScroll.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/lists/ToggleTab.h"
#include "ui/widgets/N7Toggle.h"

using N7::Sound::Conductor;
using N7::Sound::SEList;

COMPONENT(PageScroll)
COMPONENT(PageScrollButton)

namespace {

constexpr float BlinkSeconds = 1.5f;

// Faint, rising, full for a moment, fading.
float BlinkAlphaAt(float seconds) {
    constexpr float faint = 0.05f;
    if (seconds < 0.1f)
        return faint;
    if (seconds < 0.8f)
        return engine::Lerp(faint, 1.0f, (seconds - 0.1f) / 0.7f);
    // Up to second 1.0 the quotient is 1 or more and the cap holds it at full; from there it falls
    // to 0 at 1.5.
    return std::min(1.0f, (BlinkSeconds - seconds) / 0.5f);
}

// A little more than a tenth of a page is enough to turn it.
int PageTurnedTo(float page, float current) {
    // From page 2, a pull to 2.15 becomes 2.55 and rounds to 3, while 2.05 becomes 2.45 and falls
    // back to 2. Backwards, 1.85 becomes 1.45 and rounds to 1.
    const float part = page - std::floor(page);
    if (page >= current && part > 0 && part < 0.5f)
        page += 0.4f;
    else if (page < current && part > 0.5f)
        page -= 0.4f;
    return static_cast<int>(std::nearbyint(page));
}

}  // namespace

// --- The arrows

engine::Button& PageScrollButton::Own() {
    if (!button)
        button = node->Get<engine::Button>();
    return *button;
}

void PageScrollButton::SetInteractable(bool interactable) {
    Own().interactable = interactable;
    Blink(interactable);
}

void PageScrollButton::Blink(bool isActive) {
    // `start` is where the arrow stands when the tween is made. An active tween is reused, since a
    // new one made in mid-slide would take a shifted place for its start.
    if (!seq.IsActive()) {
        const auto drift = [this, start = node->At().x, way = right ? 20.0f : -20.0f](float part) {
            if (const auto& image = Own().image)
                image->color.a = BlinkAlphaAt(part * BlinkSeconds);
            node->SetAt({start + way * engine::Eased(engine::Ease::InSine, part), node->At().y});
        };
        seq = engine::Animate(this, BlinkSeconds, drift).With(engine::Ease::Linear).Looped();
    }
    isActive ? seq.Play() : seq.Pause();
}

// --- The pages

void PageScroll::OnStart() {
    if (!scrollRect)
        scrollRect = node->Get<engine::ScrollView>();
    if (!scrollRect || !scrollRect->content || !scrollRect->Viewport())
        throw std::logic_error("ScrollRectのcontentまたはviewportがnullです: " + node->Path());
    scrollRect->horizontal = IsHorizontal();
    scrollRect->vertical = !IsHorizontal();
    scrollRect->wheel = 0;
    scrollRect->Moved().Subscribe(this, [this] { OnScrollChanged(); });
    // changedSize is raised at once, but the count waits for a quiet frame. In between pageCount
    // is out of date, and OnScrollChanged mustn't report a pull past the end.
    scrollRect->Resized().Subscribe(this, [this] { changedSize = true; });
    scrollRect->Resized().AfterQuietFrames(1).Subscribe(this, [this] { CalculatePage(); });
    if (PageToggle)
        PageToggle->OnPageChangedAsObservable().Subscribe(
            this, [this](const engine::Ref<N7Toggle>& toggle) { OnToggle(*toggle); });
    if (NextButton)
        NextButton->Own().Clicked().Subscribe(this, [this] { Turn(1); });
    if (PrevButton)
        PrevButton->Own().Clicked().Subscribe(this, [this] { Turn(-1); });
    // Must come before CalculatePage, whose Tell() gives the arrows their first state.
    currentPage.Subscribe(this, [this] { ShowArrows(); });
    CalculatePage();
}

// Switched off in the middle of a drag, it has never heard the finger leave.
void PageScroll::OnEnable() {
    if (!std::exchange(isDragging, false))
        return;
    if (PageToggle)
        PageToggle->SetChangePage(currentPage);
    ProcessMovement(currentPage, true);
}

float PageScroll::Position() const {
    const engine::Vec2 position = scrollRect->Position();
    return IsHorizontal() ? position.x : position.y;
}

void PageScroll::SetPosition(float position) {
    IsHorizontal() ? scrollRect->SetHorizontal(position) : scrollRect->SetVertical(position);
}

void PageScroll::CalculatePage() {
    const engine::Vec2 content = GetContent()->Size();
    // Without a content size there is nothing to divide; the old count stays until the next
    // resize.
    if (content == engine::Vec2())
        return;
    if (!overridePageSize)
        pageSize = scrollRect->Viewport()->Size();
    const float whole = IsHorizontal() ? content.x : content.y;
    const float page = IsHorizontal() ? pageSize.x : pageSize.y;
    if (page <= 0)
        return;
    // Sizes that were added up may be a hair too large.
    pageCount = std::max(1, static_cast<int>(std::ceil(whole / page - 0.001f)));
    // The distance between two pages in scroll position: 5 pages lie 0.25 apart. The inner max
    // avoids a division by zero for a single page.
    pageSpace = 1.0f / static_cast<float>(std::max(pageCount - 1, 1));
    if (autoCreatePageToggle && PageToggle)
        CreateToggles();
    changedSize = false;
    // The page may be the same, but the arrows also depend on pageCount, so they are told anyway.
    currentPage.Tell();
    ProcessMovement(currentPage, true);
    playSE = true;
    calculateObservable.Send();
}

void PageScroll::CreateToggles() {
    // A new tab that lights up would otherwise reach OnToggle as if the player had chosen it.
    calculating = true;
    PageToggle->ClearChild();
    std::vector<engine::Toggle*> toggles;
    for (int i = 0; i < pageCount; ++i)
        if (auto* toggle =
                PageToggle->CreateToggle(i, i == currentPage, std::to_string(i + 1), pageCount == 1))
            toggles.push_back(toggle);
    calculating = false;
    if (OnAutoCreateResult)
        OnAutoCreateResult(toggles);
}

void PageScroll::ProcessMovement(int page, bool noAnim) {
    // A running tween would go on writing its own positions over the new target.
    movement.Kill();
    const float from = Position();
    const float to = static_cast<float>(std::clamp(page, 0, std::max(0, pageCount - 1))) * pageSpace;
    if (noAnim || pageSpace == 0)
        return SetPosition(to);
    // Two seconds for each page of distance, capped by minDuration: at 0.5, a tenth of a page
    // takes 0.2 seconds, and a quarter or more takes 0.5.
    const float seconds = std::min(2 * std::abs(to - from) / pageSpace, minDuration);
    movement = engine::Animate(this, from, to, seconds, [this](float position) { SetPosition(position); });
}

void PageScroll::SetPage(int page, bool force) {
    currentPage.SetAndTell(page);
    if (PageToggle)
        PageToggle->SetChangePage(page);
    ProcessMovement(page, force);
}

void PageScroll::OnScrollChanged() {
    if (pageSpace == 0)
        return;
    const float page = Position() / pageSpace;
    // With 5 pages the last rests at 4; pulled to 4.05 it gives 4.54, which rounds to 5 and counts
    // as a try to go further.
    if (std::nearbyint(page + 0.49f) >= static_cast<float>(pageCount) && !changedSize)
        tryToScrollObservable.Send();
    const int wanted = PageTurnedTo(page, static_cast<float>(*currentPage));
    if (wanted >= pageCount)
        return;
    tempPage = std::max(0, wanted);
    if (isDragging && PageToggle)
        PageToggle->SetChangePage(tempPage);
}

void PageScroll::OnBeginDrag(const engine::PointerEvent&) {
    movement.Kill();
    // A drag that doesn't move the view then ends on the page where it began.
    tempPage = currentPage;
    isDragging = userInteracted = true;
}

void PageScroll::OnEndDrag(const engine::PointerEvent&) {
    if (!isDragging)
        return;
    // Takes the final position while isDragging is still set, so the tab is brought up to date and
    // OnToggle ignores the change.
    OnScrollChanged();
    isDragging = false;
    scrollRect->Stop();
    if (tempPage != currentPage) {
        Conductor::PlaySE(SEList::system_se_common_swipe);
        currentPage = tempPage;
    }
    ProcessMovement(currentPage, false);
}

void PageScroll::Turn(int way) {
    const int page = currentPage + way;
    if (page < 0 || page >= pageCount)
        return;
    userInteracted = true;
    Conductor::PlaySE(SEList::system_se_common_swipe);
    // Set before the tabs are told: OnToggle then finds its page already current and neither plays
    // a second sound nor starts another movement.
    currentPage = page;
    if (PageToggle)
        PageToggle->SetChangePage(page);
    ProcessMovement(page, false);
}

void PageScroll::OnToggle(const N7Toggle& toggle) {
    // Whoever switches tabs by code has changed the page already.
    if (isDragging || calculating || !toggle.IsOn() || toggle.PageNo == currentPage)
        return;
    if (playSE)
        Conductor::PlaySE(SEList::system_se_common_button);
    userInteracted = true;
    currentPage = toggle.PageNo;
    ProcessMovement(currentPage, false);
}

void PageScroll::ShowArrows() {
    const auto show = [this](const engine::Ref<PageScrollButton>& arrow, bool leads) {
        if (!arrow)
            return;
        // IsInteractableNextPrev blocks the press and the blinking, but hiding depends on `leads`
        // alone.
        arrow->SetInteractable(leads && IsInteractableNextPrev);
        if (HideButtonWhenDisable)
            arrow->node->SetActive(leads);
    };
    show(NextButton, currentPage + 1 < pageCount);
    show(PrevButton, currentPage > 0);
}
