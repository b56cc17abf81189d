/*
 * Runs a help popup that leads through illustrated pages. OnCreate wires the arrows and flicks
 * once, while SetData takes the pages, rebuilds the dots and renews the other listeners. Each way
 * of turning a page ends in MovePage, which changes currentPageIndex; the subscription to that
 * value then redraws through UpdatePage. CheckDismiss turns pages until the last one and destroys
 * the node there.
 */
#include "ui/dialogs/CommonHelpPopup.h"

#include "app/text/TextIds.h"
#include "app/touch/FlickTrigger.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "screens/BackKeyManager.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalController.h"

using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Utils::TextData;

COMPONENT(CommonHelpPopup)

namespace {

constexpr const char* DotTemplate = "Layouts/Prefabs/Tutorial/DialogDot";
constexpr float LongestFlick = 1;  // second

engine::Tween Sway(const engine::Ref<engine::Button>& arrow, float way) {
    // The target is counted from where the arrow stands at creation; Rewind in SetMoving brings it
    // back there when the arrow is switched off.
    return engine::SlideXTo(arrow->node, arrow->node->At().x + way, 0.6f).Looped().InRealTime();
}

void SetMoving(const engine::Ref<engine::Button>& arrow, const engine::Tween& sway, bool moving) {
    arrow->interactable = moving;
    if (moving)
        sway.Restart();
    else
        sway.Rewind();
}

}  // namespace

void CommonHelpPopup::OnCreate() {
    nextSeq = Sway(nextButton, 30);
    prevSeq = Sway(prevButton, -30);
    nextButton->Clicked().Subscribe(this, [this] {
        Conductor::PlaySE(SEList::system_se_006);
        NextPage();
    });
    prevButton->Clicked().Subscribe(this, [this] {
        Conductor::PlaySE(SEList::system_se_006);
        PrevPage();
    });
    auto& flicks = node->GetOrAdd<ObservableFlickTrigger>();
    flicks.DragTresholdTime = LongestFlick;
    flicks.OnFlickAsObservable().Subscribe(this, [this](FlickType way) {
        // The sound plays for every flick, even when there is no page that way.
        Conductor::PlaySE(SEList::system_se_011);
        if (ObservableFlickTrigger::ContainsFlick(way, FlickType::RIGHT))
            PrevPage();
        else if (ObservableFlickTrigger::ContainsFlick(way, FlickType::LEFT))
            NextPage();
    });
}

void CommonHelpPopup::SetData(std::vector<PageData> data) {
    engine::Node& canvas = *ModalController::Instance()->Canvas().node;
    node->SetParent(&canvas, false);
    node->SetSiblingIndex(0);  // below dialogs: the back key answers those first
    node->SetPosition({});
    node->SetScale({1, 1, 1});
    // It goes with the screen that it explains, wherever a failed call leads from there.
    SceneTransfer::OnLoadComplete().Subscribe(this, [this, screen = SceneTransfer::LatestScenePath()] {
        if (SceneTransfer::LatestScenePath() != screen)
            engine::Destroy(node);
    });

    pages = std::move(data);
    nextButton->node->SetActive(pages.size() != 1);
    prevButton->node->SetActive(pages.size() != 1);
    // The loop relies on Destroy taking the child out of its parent at once; otherwise it would
    // not end.
    while (!dotContainer->Children().empty())
        engine::Destroy(dotContainer->Children().front());
    dotList.clear();
    for (size_t i = 0; i < pages.size(); ++i)
        dotList.push_back(
            engine::Instantiate(engine::LoadTemplate(DotTemplate), dotContainer.get()).Get<engine::Toggle>());

    // Without this, a second SetData would leave the old listeners in place: one click on
    // closeButton would turn two pages, and setting the index would also draw through the old
    // subscription.
    for (auto& old : listening)
        old.End();
    currentPageIndex = 1;
    // The index subscription also draws the first page, as nothing else calls UpdatePage.
    listening = {closeButton->Clicked().Subscribe(this, [this] { CheckDismiss(); }),
                 black->Clicked().Subscribe(this, [this] { CheckDismiss(); }),
                 currentPageIndex.Subscribe(this, [this](int index) { UpdatePage(index); })};
    // It would stay open over the screen to which the key leads.
    N7::Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { CheckDismiss(); });
}

// Steps that leave the range are ignored: on page 3 of 3, a step of 1 gives 4 and changes nothing.
// Without pages no step has an effect.
void CommonHelpPopup::MovePage(int step) {
    const int page = currentPageIndex + step;
    if (page >= 1 && page <= std::ssize(pages))
        currentPageIndex = page;
}

void CommonHelpPopup::UpdatePage(int index) {
    if (pages.empty())
        return;
    // The index counts from 1, the vector from 0.
    const PageData& page = pages[index - 1];
    title->text = page.title;
    mainImage->sprite = N7::GameResourceManager::Instance()->GetTutorialImage(page.image_id);
    SetMoving(nextButton, nextSeq, !IsLast());
    SetMoving(prevButton, prevSeq, index != 1);
    // Before the last page `black` takes no clicks, while closeButton stays usable and reads as
    // the way to the next page.
    black->interactable = IsLast();
    closeButton->node->GetInChildren<engine::Text>()->text =
        TextData::Get(IsLast() ? TextData::IDs::Close : TextData::IDs::Next_2).text;
    for (int i = 0; i < std::ssize(dotList); ++i)
        dotList[i]->SetOn(i + 1 == index);
}

// Without pages IsLast is false, as it compares 1 with 0. The empty case is therefore tested by
// itself, or the popup could not be closed.
void CommonHelpPopup::CheckDismiss() {
    if (pages.empty() || IsLast()) {
        Conductor::PlaySE(SEList::system_se_003);
        engine::Destroy(node);
        return;
    }
    Conductor::PlaySE(SEList::system_se_014);
    NextPage();
}
