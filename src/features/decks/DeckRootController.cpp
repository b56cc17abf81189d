#include "features/decks/DeckRootController.h"

#include "data/master/QuestTables.h"
#include "engine/draw/Canvas.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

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
    if (tutorial.explain && tutorial.pointAtFooter)
        tutorial.explain(*node, TutorialState::SupportSetting, 500, engine::WhenAlive(this, [this] {
            tutorial.pointAtFooter(*node, TutorialState::Story);
        }));
}

void DeckRootController::ShowUI(engine::Node& control) {
    if (tutorial.pointAt)
        tutorial.pointAt(*node, control);
}

}  // namespace N7::Deck
