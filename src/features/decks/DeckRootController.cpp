/*
 * Ties the deck screen to the stage it was opened for and to the tutorial. OnLoaded keeps the
 * characters that a stage's limit allows, and the remaining methods pass tutorial steps on when
 * parts of the screen call them.
 */
#include "features/decks/DeckRootController.h"

#include "data/master/QuestTables.h"
#include "engine/draw/Canvas.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/Guide.h"

namespace N7::Deck {

using Tutorial::TutorialRootController;
using Tutorial::TutorialState;

COMPONENT(DeckRootController)

DeckRootController* DeckRootController::Of(const engine::Node& part) {
    return Scene::SceneTransfer::GetSceneRootController<DeckRootController>(part.GetScene());
}

std::string DeckRootController::OwnScene() const {
    return Scene::ScenePathList::CardDeck;
}

void DeckRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    // Data of another kind or an empty row leaves enableCharaIds unset, which means no limit.
    if (const auto* limit = Scene::Handed<Data::Row<Data::MasterBattleLimitEntries>>(data); limit && *limit)
        enableCharaIds = (*limit)->GetEnableId();
}

void DeckRootController::UpdateStateLoaded() {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Deck);
}

void DeckRootController::UpdateStateSupportSetting() {
    if (!TutorialRootController::Tutee())
        return;
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::SupportSetting);
    // The pointer to the story step waits in the callback, so that it follows the explanation.
    Tutorial::Explain(*node, TutorialState::SupportSetting, 500,
                      [this] { Tutorial::PointAt(*node, TutorialState::Story); });
}

void DeckRootController::ShowUI(engine::Node& control) {
    Tutorial::PointAt(*node, control);
}

}  // namespace N7::Deck
