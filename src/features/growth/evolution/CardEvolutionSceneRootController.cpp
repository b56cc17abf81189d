/*
 * Runs the evolution screen: it opens the card page, sends the evolution request and passes the
 * new record on. Data from the cut-scene makes it open on the result; without it the page starts
 * as a plain selection. The tutorial takes its own path, in which a prepared answer replaces the
 * server's and the guide points at the next thing to tap.
 */
#include "features/growth/evolution/CardEvolutionSceneRootController.h"

#include "app/device/AdSdkManager.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "features/common/PlayerCards.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialData.h"

namespace N7::Card::Evolution {

using Data::DataStore;
using Tutorial::TutorialRootController;
using Tutorial::TutorialState;
using Answer = EvolutionCardResultEntitiy;

COMPONENT(CardEvolutionSceneRootController)

std::string CardEvolutionSceneRootController::OwnScene() const {
    return Scene::ScenePathList::CardEvolution;
}

void CardEvolutionSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    selectCardPage->ReturnTo(placeBefore);
    const auto* evolved = Scene::Handed<EvolutionAnimationData>(data);
    // Coming back from the cut-scene, the tutee only needs the page in tutorial mode. The full
    // introduction, with its state change and pointer, belongs to the first visit.
    if (TutorialRootController::Tutee()) {
        if (evolved)
            selectCardPage->SetTutorial();
        else
            Start(SetupTutorial());
    }
    // WhenAlive ties the callback to this controller, as the result may be closed after the screen
    // has gone.
    if (evolved)
        selectCardPage->ShowConfirmEvolutionResult(
            *evolved, engine::WhenAlive(this, [this] { TutorialEvolutionResult(); }));
}

std::any CardEvolutionSceneRootController::Place() {
    return selectCardPage->CardList().Place();
}

void CardEvolutionSceneRootController::ProcessEvolutionItemsEntity(std::function<void()> onSuccess) {
    if (!TutorialRootController::Tutee())
        Start(LoadItems(std::move(onSuccess)));
}

engine::Routine CardEvolutionSceneRootController::LoadItems(std::function<void()> onSuccess) {
    {
        // The inner block ends Busy before onSuccess runs, so the callback is not covered by it.
        const Busy busy;
        co_await Renew(Data::PlayerList::EvolutionItems);
    }
    onSuccess();
}

void CardEvolutionSceneRootController::ProcessEvolution(const OwnedCard& card, Evolved onSuccess) {
    Start(Evolve(card, std::move(onSuccess)));
}

// Both parameters are taken by value, because the routine can outlive the caller's references
// while it waits for the answer.
engine::Routine CardEvolutionSceneRootController::Evolve(OwnedCard card, Evolved onSuccess) {
    Answer answer;
    if (TutorialRootController::Tutee()) {
        TutorialRootController::Instance()->ProcessUpdateState(TutorialState::EvolutionResult);
        answer = Tutorial::TutorialData::EvolutionResult();
        // The prepared record takes the id of the chosen card, so that what is kept below belongs
        // to the card the player picked.
        answer.card->id = card->id;
    } else {
        const auto request = Answer::Request::NextLevelOf(*card);
        engine::LogDebug(request.ToString());
        // A failed call starts ReadAgain, which fetches the state anew instead of assuming that
        // nothing changed.
        answer = co_await AskPut<Answer>(request).AfterError([this] { Start(ReadAgain()); });
    }
    AdSdkManager::SendEvolution();
    // The new record is stored before the callback, which may look it up. The reload of all cards
    // is started but not awaited, so onSuccess does not depend on its end.
    DataStore::KeepCard(answer.card);
    RunOn(PlayerCards::Load());
    onSuccess(answer.card);
}

// The card may have evolved although the call has failed.
engine::Routine CardEvolutionSceneRootController::ReadAgain() {
    if (HeaderManager* header = HeaderManager::Instance())
        header->LoadData();
    co_await PlayerCards::Load();
    // The thumbnails are set up only after the cards have been loaded, or they would show the old
    // state.
    selectCardPage->InitThumb();
    co_await Renew(Data::PlayerList::EvolutionItems);
}

// --- The tutorial

engine::Routine CardEvolutionSceneRootController::SetupTutorial() {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Evolution);
    selectCardPage->SetTutorial();
    {
        // Holds Busy for half a second before the pointer appears, and releases it before
        // PointAtCard.
        const Busy busy;
        co_await engine::Seconds(0.5);
    }
    selectCardPage->PointAtCard(*node);
}

void CardEvolutionSceneRootController::TutorialEvolutionConfirm(engine::Ref<engine::Node> button) {
    // The button belongs to a dialog that may close during the explanation; WhenAlive then drops
    // the step that would point at it.
    Tutorial::Explain(*node, TutorialState::Evolution, 500,
                      engine::WhenAlive(button, [this, button] { Tutorial::PointAt(*node, *button); }));
}

void CardEvolutionSceneRootController::TutorialEvolutionResult() {
    // The result dialog calls this for everyone, so players outside the tutorial are turned away
    // here.
    if (!TutorialRootController::Tutee())
        return;
    Tutorial::Explain(*node, TutorialState::EvolutionResult, 0,
                      [this] { Tutorial::PointAt(*node, TutorialState::Gacha); });
}

}  // namespace N7::Card::Evolution
