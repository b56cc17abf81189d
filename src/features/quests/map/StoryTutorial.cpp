/*
 * Points the player to a chapter's tile, and later explains the map while his lists are read anew
 * and his way back is laid.
 */
#include "features/quests/map/StoryTutorial.h"

#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/Guide.h"

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;

namespace N7::Story {
namespace {

constexpr int LastWordsDelayMilliseconds = 500;

engine::Node& RootOf(const engine::Scene* scene) {
    return *SceneTransfer::GetSceneRootController(scene)->node;
}

engine::Routine ReadOwnPossessions() {
    using enum Data::PlayerList;
    return Data::Renew(Cards, Decks, Accessories, EvolutionItems, StaminaItems, EnhancementItems);
}

}  // namespace

void StoryTutorial::ShowUI(engine::Node& tile) {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Story);
    Tutorial::PointAt(RootOf(tile.GetScene()), tile);
}

void StoryTutorial::UpdateStateStage(std::function<void()> finished) {
    // Handed to Explain, this moves the tutorial's state to Stage. finished is called from the
    // first of the three callbacks, not from those for an error or a timeout.
    const auto finish = [finished = std::move(finished)] {
        const auto saved = [finished](const auto&) {
            // A scene without a header must still reach finished.
            if (HeaderManager* header = HeaderManager::Instance())
                header->LoadData();
            finished();
        };
        TutorialRootController::Instance()->ProcessUpdateState(
            TutorialState::Stage, saved, Utils::APICallBack::Error, Utils::APICallBack::Timeout);
    };
    Tutorial::Explain(RootOf(engine::Scenes::Find(ScenePathList::Story_Sub)), TutorialState::Stage,
                      LastWordsDelayMilliseconds, finish);
    RunOn(ReadOwnPossessions());
    // The history is built anew, oldest first, so that the way back leads to Story and then to
    // Home.
    SceneTransfer::ClearHistory();
    SceneTransfer::PushHistory(ScenePathList::Home, engine::LoadMode::Single);
    SceneTransfer::PushHistory(ScenePathList::Story, engine::LoadMode::Additive);
}

}  // namespace N7::Story
