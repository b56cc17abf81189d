#include "features/quests/StorySceneDeckController.h"

#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "features/decks/PlayerDecks.h"
#include "features/quests/QuestSession.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"

using N7::Scene::ScenePathList;

COMPONENT(StorySceneDeckController)

void StorySceneDeckController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    // The parties, from where the player may return, have a door of their own.
    if (FooterManager* footer = FooterManager::Instance())
        footer->SetButtonInteractable(ScenePathList::GetScenePath(ScenePathList::ShortCuts::Story));
    SetParam(data);
    // Whoever comes back sees the party that he left, here or in the editor, all others the one used last.
    const auto* before = PlaceBefore<N7::Deck::SortieSight>();
    N7::Data::SortieRecord::ChooseParty(before ? before->deckId : UserManager::Cache().LastBattleDeck);
}

std::any StorySceneDeckController::Place() {
    return N7::Deck::SortieSight{N7::Data::DataStore::TheBattleData().deckId};
}

void StorySceneDeckController::SetParam(const std::any& data) {
    if (const auto* param = N7::Scene::Handed<SceneParam>(data)) {
        cache.value = *param;
        QuestSession::Get().AutoPlay = param->AutoPlay;
    }
}
