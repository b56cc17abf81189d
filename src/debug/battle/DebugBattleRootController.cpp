/*
 * Walks a sortie through its server calls with three buttons and no fighting. StartBattle opens
 * the transaction and keeps its id, which RetireBattle and EndBattle send back before both go to
 * the map through ReturnToMap. SortieRecord::WithCalls hands over the request types for the
 * sortie, and these select the instance of Open, GiveUp or Win to run. ShowCommands keeps the
 * order: retiring and winning open up only after the transaction has begun.
 */
#include "debug/battle/DebugBattleRootController.h"

#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"

using namespace N7::Data;
using namespace N7::Entities;

COMPONENT(DebugBattleRootController)

namespace {

// The stage's id lies in the field called quest; 0 means that no stage is chosen.
int64_t StageId() {
    return DataStore::TheBattleData().quest.master_id;
}

void ReturnToMap(StoryResultData outcome) {
    SortieRecord::Win(std::move(outcome));
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Story_Sub, {}, {}, false);
}

}  // namespace

void DebugBattleRootController::OnCreate() {
    // Scenario gets no listener, so its result keeps the initial true and a win always reports it
    // as reached.
    for (const Score score : {Speed, NoInjury})
        toggle.at(score)->Changed().Subscribe(this, [this, score](bool on) { result[score] = on; });
}

void DebugBattleRootController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    const BattleData& battle = DataStore::TheBattleData();
    engine::LogInfo(engine::ToJson(battle));
    ShowCommands(false);
    // Has to follow ShowCommands(false), which enables Begin and would undo the lock.
    if (StageId() == 0) {
        button.at(Begin)->interactable = false;
        Notice("Confirm", "先にステージを選んでください。");
    }
}

void DebugBattleRootController::ShowCommands(bool hasBegun) {
    button.at(Begin)->interactable = !hasBegun;
    button.at(Retire)->interactable = button.at(End)->interactable = hasBegun;
}

template <class Create, class Update>
engine::Routine DebugBattleRootController::Open() {
    const BattleData& battle = DataStore::TheBattleData();
    const typename Create::Request sortie{
        StageId(), {.using_deck_id = battle.deckId, .supporting_deck_card_id = battle.supporterId}};
    // The reply to the first call carries the id that the second call needs. It is kept in a
    // member because GiveUp and Win use it after this coroutine has ended.
    co_await Transact<Create, Update>(sortie, [this](const Create& created) {
        transactionId = created.transaction.id;
        return QuestTransactionRequest{StageId(), transactionId};
    });
    // Reached after the transaction is through, so neither ending can be pressed while it is still
    // being opened.
    ShowCommands(true);
}

template <class Retirement>
engine::Routine DebugBattleRootController::GiveUp() {
    const QuestTransactionRequest request{StageId(), transactionId};
    co_await AskPut<Retirement>(request);
    const BattleData& battle = DataStore::TheBattleData();
    // The outcome takes chapter, episode and stage in this order, as Win passes them; the battle
    // data keeps them as stage, chapter and quest. With no result to report, the records go back
    // as they were before the sortie.
    ReturnToMap({battle.stage, battle.chapter, battle.quest});
}

template <class Result>
engine::Routine DebugBattleRootController::Win() {
    const QuestResult::Request report{.quest_id = StageId(),
                                      .transaction_id = transactionId,
                                      .battle_result = {.finished_score_scenario = result[Scenario],
                                                        .finished_score_speed = result[Speed],
                                                        .finished_score_no_injury = result[NoInjury]}};
    const Result reply = co_await AskPut<Result>(report);
    // Goes into the store before the map's scene is requested.
    DataStore::AddStack(reply.battle_result);
    ReturnToMap({reply.chapter, reply.episode, reply.stage});
}

void DebugBattleRootController::StartBattle() {
    // The argument of the lambda carries types alone; its value is not used.
    Start(SortieRecord::WithCalls(
        [this]<class Calls>(Calls) { return Open<typename Calls::Create, typename Calls::Update>(); }));
}

void DebugBattleRootController::RetireBattle() {
    Start(SortieRecord::WithCalls([this]<class Calls>(Calls) { return GiveUp<typename Calls::Retire>(); }));
}

void DebugBattleRootController::EndBattle() {
    Start(SortieRecord::WithCalls([this]<class Calls>(Calls) { return Win<typename Calls::Result>(); }));
}
