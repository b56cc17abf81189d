/*
 * Leads from the chosen stage into its story and, for a stage without a battle, reports its start
 * and end. DailyQuestStart creates a transaction, sends an update for it and leaves its id in the
 * QuestSession; DailyEndQuest takes the id from there and asks for the result.
 * SortieRecord::WithCalls supplies the set of request types with which the two templates work.
 */
#include "features/quests/StoryReading.h"

#include "assets/GameResourceVersion.h"
#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "features/quests/QuestSession.h"
#include "features/quests/sortie/Departure.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

using namespace N7::Data;
using namespace N7::Entities;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

namespace N7::Story {
namespace {

template <class Calls>
engine::Routine BeginWithoutBattle(int64_t stageId) {
    using Create = typename Calls::Create;
    const typename Create::Request request{stageId, {}};
    const auto begun = co_await AskPost<Create>(request);
    const QuestTransactionRequest update{stageId, begun.transaction.id};
    co_await AskPut<typename Calls::Update>(update);
    // Stored only after both requests have come back, ready for DailyEndQuest.
    QuestSession::Get().transactionId = begun.transaction.id;
}

template <class Calls>
engine::Routine EndWithoutBattle(int64_t transactionId) {
    QuestResult::Request request;
    // The stage comes from the battle data and the transaction from the caller, so both must still
    // belong to the same start.
    request.quest_id = DataStore::TheBattleData().quest.master_id;
    request.transaction_id = transactionId;
    request.battle_result.finished_score_scenario = true;
    const auto reply = co_await AskPut<typename Calls::Result>(request);
    // Without a battle_result neither Win nor AddStack runs, so no victory is recorded and nothing
    // is stacked.
    if (!reply.battle_result) {
        Utils::DataUtil::UpdatePossessions();  // it may have counted
        co_return Utils::APICallBack::Error({200, {}, false});
    }
    SortieRecord::Win({reply.chapter, reply.episode, reply.stage});
    DataStore::AddStack(reply.battle_result);
}

}  // namespace

void StoryReading::LoadADVScene(const std::string& scenarioID, const std::string& prevNextScene,
                                std::shared_ptr<IADVData> book) {
    DownloadSetting setting;
    setting.Book = std::move(book);
    setting.ScenarioID = scenarioID;
    setting.PrevScene = setting.NextScene = prevNextScene;
    LoadSceneSingle(ScenePathList::ScenarioDownload, setting);
}

void StoryReading::LoadSceneSingle(const std::string& scenePath, std::any param, bool addHistory,
                                   bool isAppendScene) {
    QuestSession::Get().RefreshData = false;
    SceneTransfer::LoadSceneSingle(scenePath, {}, std::move(param), addHistory, isAppendScene);
}

engine::Routine StoryReading::DailyQuestStart() {
    Sortie::Departure::SetOut(false);
    DataStore::UpdateWithBattleResult();
    const auto stage = DataStore::TheBattleData().quest.MasterData();
    // The lambda's argument serves only to name the type Calls. The id is passed by value, so the
    // routine does not depend on the lambda's captures.
    co_await SortieRecord::WithCalls(
        [&]<class Calls>(Calls) { return BeginWithoutBattle<Calls>(stage->id); });
    LoadADVScene(stage->scenario_id_a.value_or(""), ScenePathList::Story_Sub);
}

engine::Routine StoryReading::DailyEndQuest() {
    // The id is taken and zeroed before the request starts, so it is used once: with 42 stored,
    // this call sends 42 and leaves 0.
    const int64_t transactionId = std::exchange(QuestSession::Get().transactionId, 0);
    co_await SortieRecord::WithCalls(
        [&]<class Calls>(Calls) { return EndWithoutBattle<Calls>(transactionId); });
}

}  // namespace N7::Story
