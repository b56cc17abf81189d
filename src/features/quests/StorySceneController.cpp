/*
 * Sets up the chapter screen on arrival, clears the pending transaction id and asks for the player
 * lists it needs. Cache packs the page stacks when the screen is left, and OnRestore unpacks them.
 * SkipBattle stands apart: it prepares and finishes a battle by requests alone, then goes home.
 */
#include "features/quests/StorySceneController.h"

#include "app/text/EnumUtil.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/api/Quests.h"
#include "engine/draw/Canvas.h"
#include "features/quests/QuestSession.h"
#include "features/quests/sortie/Departure.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"

using namespace N7::Data;
using namespace N7::Entities;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

COMPONENT(StorySceneController)

std::string StorySceneController::OwnScene() const {
    return ScenePathList::Story;
}

void StorySceneController::OnLoaded(const std::any& data) {
    QuestSession& session = QuestSession::Get();
    // A name means a fresh choice, so the list position is reset; without one, both type and
    // position stay as they were.
    if (const auto* name = N7::Scene::Handed<std::string>(data)) {
        session.CurrentChapterType = N7::Utils::ToEnum<ChapterType>(*name);
        session.chapterListAt = {};
    }
    GlobalNavSceneRootController::OnLoaded({});
    session.transactionId = 0;
    N7::Sortie::Departure::OnReturnFromBattle();
    CheckUpdateDate();
}

void StorySceneController::OnStart() {
    GlobalNavSceneRootController::OnStart();
    // Not awaited, so OnStart returns without waiting for the lists.
    for (const PlayerList needed : {PlayerList::Cards, PlayerList::Accessories, PlayerList::Decks})
        RunOn(Have(needed));
}

N7::Scene::CacheObject StorySceneController::Cache() {
    return {DateTime::Now(), GetPageStacksAndHistory(), {}};
}

void StorySceneController::OnRestore(const N7::Scene::CacheObject& cache) {
    // Kept even if the value holds no page stacks, so PrevCache still tells that the screen was
    // restored.
    prevCache = cache;
    if (const auto* pages = N7::Scene::Handed<N7::View::StringCollectionDictionary>(cache.value))
        LoadPageStacksAndHistory(*pages);
}

engine::Routine StorySceneController::SkipBattle(int64_t id) {
    const SkippedBattleRequest stage{id};
    co_await AskPost<BattlePrepareEntity>(stage);
    co_await engine::Seconds(1);
    co_await AskPost<BattleResultEntity>(stage);
    SceneTransfer::LoadSceneSingle(ScenePathList::Home);
}
