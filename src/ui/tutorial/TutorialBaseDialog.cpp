/*
 * Shows a list of pages one at a time. SetData stores them and shows the first; later turns go
 * through MovePage to ShowPage, which sets the index before anything else because IsLast reads it.
 * The image dialog extends the virtual steps with its title, picture and dots. Page numbers start
 * at 1, so the number of the last page equals the page count.
 */
#include "ui/tutorial/TutorialBaseDialog.h"

#include "app/text/TextIds.h"
#include "app/touch/FlickTrigger.h"
#include "assets/Conductor.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "ui/tutorial/TutorialConst.h"

namespace N7::Tutorial {

using Utils::TextData;

COMPONENT(TutorialBaseDialog)
COMPONENT(TutorialImageDialog)

namespace {

constexpr float BounceWay = 30, BounceSeconds = 0.6f, FlickSeconds = 1;

engine::Tween Bounce(const engine::Button& arrow, float way) {
    // The goal is counted from where the arrow stands now, so the tweens are made once, in
    // OnCreate, and afterwards only restarted or rewound.
    return SlideXTo(arrow.node, arrow.node->At().x + way, BounceSeconds).Looped().InRealTime();
}

void Offer(engine::Button& arrow, const engine::Tween& bounce, bool leadsOn) {
    arrow.interactable = leadsOn;
    leadsOn ? bounce.Restart() : bounce.Rewind();
}

}  // namespace

void TutorialBaseDialog::OnCreate() {
    nextSeq = Bounce(*nextButton, BounceWay);
    prevSeq = Bounce(*prevButton, -BounceWay);
    auto& flicks = node->GetOrAdd<ObservableFlickTrigger>();
    flicks.DragTresholdTime = FlickSeconds;
    flicks.OnFlickAsObservable().Subscribe(this, [this](FlickType flick) {
        // Sounds for each flick, also for one that MovePage then ignores.
        Sound::Conductor::PlaySE("system_se_011");
        if (ObservableFlickTrigger::ContainsFlick(flick, FlickType::LEFT))
            NextPage();
        else if (ObservableFlickTrigger::ContainsFlick(flick, FlickType::RIGHT))
            PrevPage();
    });
}

void TutorialBaseDialog::SetData(std::vector<PageData> all) {
    pages = std::move(all);
    nextButton->node->SetActive(pages.size() > 1);
    prevButton->node->SetActive(pages.size() > 1);
    // The dots must exist before ShowPage, which marks the one of the first page.
    SetupDot(static_cast<int>(pages.size()));
    ShowPage(minIndex);
}

void TutorialBaseDialog::MovePage(int add) {
    // With 3 pages, a step on from page 3 gives 4 and a step back from page 1 gives 0; both are
    // out of range and change nothing.
    if (const int index = currentPageIndex + add; index >= minIndex && index <= std::ssize(pages))
        ShowPage(index);
}

void TutorialBaseDialog::ShowPage(int index) {
    currentPageIndex = index;
    UpdatePage(index);
    // Page 1 is element 0. An empty list makes at() throw, hence the demand for at least one page.
    SetPageData(pages.at(index - minIndex));
}

void TutorialBaseDialog::UpdatePage(int index) {
    Offer(*nextButton, nextSeq, !IsLast());
    Offer(*prevButton, prevSeq, index > minIndex);
    // It takes a press on the last page only, so a stray tap can't end the dialog before the pages
    // are read.
    black->interactable = IsLast();
    closeButton->node->GetInChildren<engine::Text>()->text =
        TextData::Get(IsLast() ? TextData::IDs::Close : TextData::IDs::Next_2).text;
}

void TutorialBaseDialog::SetPageData(const PageData& page) {
    description->text = page.description;
}

// --- With pictures

void TutorialImageDialog::SetupDot(int count) {
    // The list is emptied before the old dots are destroyed, so the loop below counts from zero
    // when SetData is called again.
    for (const auto& dot : std::exchange(dotList, {}))
        engine::Destroy(dot->node);
    const engine::Node& dot = engine::LoadTemplate(TutorialConst::DialogDotTemplate);
    while (std::ssize(dotList) < count)
        dotList.emplace_back(engine::Instantiate(dot, dotContainer.get()).Get<engine::Toggle>());
}

void TutorialImageDialog::UpdatePage(int index) {
    TutorialBaseDialog::UpdatePage(index);
    // Counts from 1 along with the dots: on page 2 of 3 they become off, on, off.
    for (int page = 1; const auto& dot : dotList)
        dot->SetOn(page++ == index);
}

void TutorialImageDialog::SetPageData(const PageData& page) {
    TutorialBaseDialog::SetPageData(page);
    title->text = page.title.value_or("");
    mainImage->sprite = page.Picture();
    // A page without a picture has an empty sprite, and then the whole image node is hidden.
    mainImage->node->SetActive(static_cast<bool>(mainImage->sprite));
}

}  // namespace N7::Tutorial
