/*
 * Runs the card menu: on load it fetches the cards and picks what to open. A page named in the
 * handed data comes first, with "deck" leading to a scene of its own, then the pages that the
 * player left. In the tutorial none of these is opened; StartTutorial leaves a single button
 * usable instead.
 */
#include "features/cards/CardSceneRootController.h"

#include "data/api/Ask.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "features/common/PlayerCards.h"
#include "screens/BaseView.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Card {

using Scene::ScenePathList;
using Scene::SceneTransfer;
using Tutorial::TutorialRootController;
using Tutorial::TutorialState;

COMPONENT(CardSceneRootController)

namespace {

constexpr int deckButton = 1, enhancementButton = 2, evolutionButton = 3;

// Where the tutorial leads next.
int TutorialButton(TutorialState state) {
    // The comparisons rely on TutorialState being declared in the order in which the tutorial
    // runs.
    if (state <= TutorialState::Enhancement)
        return enhancementButton;
    // The scene history decides here: if it is empty the guide points to enhancement again,
    // otherwise on to evolution.
    if (state == TutorialState::EnhancementResult)
        return SceneTransfer::Histories().empty() ? enhancementButton : evolutionButton;
    return state <= TutorialState::EvolutionResult ? evolutionButton : deckButton;
}

}  // namespace

std::string CardSceneRootController::OwnScene() const {
    return ScenePathList::Card;
}

void CardSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    if (TutorialRootController::Tutee() || !CheckUpdateDate())
        return;
    RunOn(PlayerCards::Load());
    // An empty name counts as none, so the earlier pages are restored.
    const auto* page = Scene::Handed<std::string>(data);
    if (page && *page == "deck")
        Start(GoOnToDeck());  // a screen of its own
    else if (page && !page->empty())
        AddPageOverride({*page, {}});
    else if (const auto* pages = PlaceBefore<View::StringCollectionDictionary>())
        ReturnTo(*pages);
    const auto* footer = FooterManager::Instance();
    // Without a footer the badge stays hidden.
    storyAlbumBadge->SetActive(footer && (footer->HasBingoExchangable || footer->HasNewStory()));
}

void CardSceneRootController::StartTutorial(const Tutorial::TutorialSendData&) {
    const int chosen = TutorialButton(TutorialRootController::CurrentState());
    const auto buttons = buttonBase->Children();
    // Needs at least four children, each with a Button. The one at index 0 is never chosen.
    for (int i = 0; i < std::ssize(buttons); ++i)
        buttons[i]->Get<engine::Button>()->interactable = i == chosen;
    Tutorial::PointAt(*node, *buttons[chosen]);
}

engine::Routine CardSceneRootController::GoOnToDeck() {
    // OnLoaded starts this routine rather than calling ChangeToDeck itself, so that the switch
    // waits until no scene transfer is running.
    co_await engine::Until([] { return !SceneTransfer::SceneIsTransferring(); });
    ChangeToDeck();
}

void CardSceneRootController::ChangeToDeck() {
    // A deck page that some scene already holds is switched to; otherwise its scene is loaded
    // first.
    if (GetPageViewAcrossScene("deck").view)
        SwitchWindowAcrossScene("deck", GetCurrentActiveWindow());
    else
        SceneTransfer::LoadSceneAdditive(ScenePathList::GetScenePath(ScenePathList::ShortCuts::Deck));
}

Scene::CacheObject CardSceneRootController::Cache() {
    // Without a page in view the cache keeps its earlier value, such as the one from OnRestore.
    if (const auto* page = GetCurrentActiveWindow(); page && page->baseView)
        cache.value = page->baseView->windowId.Id;
    return cache;
}

}  // namespace N7::Card
