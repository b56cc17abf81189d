/*
 * Puts a settled player at home and gives tests short ways to the screens before a battle. Select
 * has to come first: it opens the stage on the server and records it as the client's choice, which
 * the supporter and party screens then go by. AtServer reaches past the client to the same
 * player's data.
 */
#pragma once

#include <gtest/gtest.h>

#include "battle/session/BattlePrepareController.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "features/quests/QuestSession.h"
#include "features/quests/StorySceneDeckController.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "server/Items.h"
#include "server/quests/Progress.h"
#include "tests/play/Home.h"

// A settled player at home, who can go to a stage's sortie as he would from the map.
class SortieScreens : public testing::Test {
protected:
    static constexpr int64_t FirstStage = 10101, FairStage = 9010101, RestrictedStage = 9010123;

    SortieScreens() { play.OpenHome(); }

    void Select(int64_t stageId, const std::function<void(N7::Data::StageData&)>& change = {}) {
        const auto row = N7::Data::MasterDataStore::GetStageData(stageId, true);
        const bool isEvent = row->InEventTree();
        // The event flag follows the stage's place in the tables and is given alike to stage,
        // episode and chapter. The change is applied afterwards, so a test can override any of it.
        N7::Data::StageData stage{.id = stageId, .master_id = stageId, .clientEventFlag = isEvent};
        if (change)
            change(stage);
        // Without this the server would not know the stage as one that the player has reached.
        AtServer([&](server::Call& call) { call.player->Part<server::Progress>().Reach(stageId); });
        N7::Data::SortieRecord::Choose(
            stage, {.id = row->episode_id, .master_id = row->episode_id, .clientEventFlag = isEvent},
            {.id = row->chapter_id, .master_id = row->chapter_id, .clientEventFlag = isEvent});
    }
    void OpenSupporters() {
        N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::Story_Friend, {},
                                                    StorySceneDeckController::SceneParam{});
        play.UntilReachable("Supporter1");
    }
    void OpenParties(StorySceneDeckController::SceneParam param = {}) {
        N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::Story_Deck, {}, param);
        // Waits until the screen is calm as well, so that a test can read the party in sight.
        play.UntilReachable("Formation");
        play.UntilCalm();
    }
    void AtServer(const std::function<void(server::Call&)>& act) {
        // The call, with the references in it, lives only as long as this change; tests copy out
        // what they need later.
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            act(call);
        });
    }
    void Tap(std::string_view path) { play.Run("tap " + std::string(path)); }

    SettledPlay play;
};
