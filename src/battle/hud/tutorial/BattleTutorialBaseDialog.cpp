/*
 * Turns the pages of a tutorial dialog. Arrows and flicks both lead to MovePage, which drops steps
 * beyond either end; ShowPage then fills in the page through the virtual SetPageData and adjusts
 * arrows, closing controls and counter. SetData must come first, as it creates the tweens that
 * ShowPage uses.
 */
#include "battle/hud/tutorial/BattleTutorialBaseDialog.h"

#include "app/text/Format.h"
#include "app/touch/FlickTrigger.h"
#include "assets/Conductor.h"
#include "battle/hud/ByAttribute.h"

using namespace engine;
using N7::Sound::Conductor;

namespace Battle {

COMPONENT(BattleTutorialBaseDialog)
COMPONENT(BattleTutorialImageDialog)

namespace {

// The goal is reckoned from where the arrow stands now, so this must run while it is at rest: x
// 100 with a way of 30 swings to 130.
Tween Nudge(Button& arrow, float way) {
    return SlideXTo(arrow.node, arrow.node->At().x + way, 0.6f).Looped().InRealTime();
}

void Offer(Button& arrow, const Tween& nudge, bool leadsOn) {
    arrow.interactable = leadsOn;
    if (leadsOn)
        nudge.Restart();
    else
        nudge.Rewind();
}

}  // namespace

void BattleTutorialBaseDialog::SetData(std::vector<N7::Tutorial::PageData> all) {
    pages = std::move(all);
    nextButton->node->SetActive(pages.size() > 1);
    prevButton->node->SetActive(pages.size() > 1);
    nextNudge = Nudge(*nextButton, 30);
    prevNudge = Nudge(*prevButton, -30);
    OnFlickAsObservable(node).Subscribe(this, [this](FlickType flick) {
        Conductor::PlaySE("system_se_011");
        // A left flick leads on, as if pulling the next page in.
        if (ObservableFlickTrigger::ContainsFlick(flick, FlickType::LEFT))
            MovePage(1);
        else if (ObservableFlickTrigger::ContainsFlick(flick, FlickType::RIGHT))
            MovePage(-1);
    });
    ShowPage(1);
}

void BattleTutorialBaseDialog::NextPage() {
    Conductor::PlaySE("system_se_006");
    MovePage(1);
}

void BattleTutorialBaseDialog::PrevPage() {
    Conductor::PlaySE("system_se_006");
    MovePage(-1);
}

// With 3 pages, a step of 1 from page 3 gives 4 and is ignored.
void BattleTutorialBaseDialog::MovePage(int step) {
    const int index = currentPageIndex + step;
    if (index >= 1 && index <= std::ssize(pages))
        ShowPage(index);
}

void BattleTutorialBaseDialog::ShowPage(int index) {
    currentPageIndex = index;
    // Pages count from 1, the vector from 0; `at` throws if there are no pages.
    SetPageData(pages.at(index - 1));
    const bool isLast = index == std::ssize(pages);
    Offer(*nextButton, nextNudge, !isLast);
    Offer(*prevButton, prevNudge, index > 1);
    black->interactable = isLast;
    closeButton->node->SetActive(isLast);
    conutLabel->text = Format("{0}/{1}", index, pages.size());
}

void BattleTutorialBaseDialog::SetPageData(const N7::Tutorial::PageData& page) {
    description->text = page.description;
}

void BattleTutorialImageDialog::SetPageData(const N7::Tutorial::PageData& page) {
    BattleTutorialBaseDialog::SetPageData(page);
    // An untitled page clears the title of the page before.
    title->text = page.title.value_or("");
    ShowOrHide(*mainImage, page.Picture());
}

}  // namespace Battle
