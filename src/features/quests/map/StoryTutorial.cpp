#include "features/quests/map/StoryTutorial.h"

#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/Items.h"
#include "data/player/DataStore.h"
#include "features/quests/StorySceneController.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::Entities;
using N7::Data::DataStore;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;

namespace N7::Story {
namespace {

constexpr int LastWordsDelayMilliseconds = 500;

engine::Routine ReadOwnPossessions() {
    DataStore::UpdateCardData(co_await Ask<CardsEntity>().Quietly());
    co_await StorySceneController::ReadDecks();
    DataStore::UpdateAccessoryData(co_await Ask<AccessoryListEntity>().Quietly());
    DataStore::UpdateEvolutionItems(co_await Ask<EvolutionItemsEntity>().Quietly());
    DataStore::UpdateStaminaItemData(co_await Ask<StaminaItemsEntity>().Quietly());
    DataStore::UpdateEnhancementItems(co_await Ask<EnhancementItemsEntity>().Quietly());
}

}  // namespace

void StoryTutorial::ShowUI(engine::Node& tile) {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Story);
    if (pointAt)
        pointAt(tile);
}

void StoryTutorial::UpdateStateStage(std::function<void()> finished) {
    const auto finish = [finished = std::move(finished)] {
        const auto saved = [finished](const auto&) {
            if (HeaderManager* header = HeaderManager::Instance())
                header->LoadData();
            finished();
        };
        TutorialRootController::Instance()->ProcessUpdateState(
            TutorialState::Stage, saved, Utils::APICallBack::Error, Utils::APICallBack::Timeout);
    };
    if (explain)
        explain(TutorialState::Stage, LastWordsDelayMilliseconds, finish);
    else
        finish();
    RunOn(ReadOwnPossessions());
    SceneTransfer::ClearHistory();
    SceneTransfer::PushHistory(ScenePathList::Home, engine::LoadMode::Single);
    SceneTransfer::PushHistory(ScenePathList::Story, engine::LoadMode::Additive);
}

}  // namespace N7::Story
