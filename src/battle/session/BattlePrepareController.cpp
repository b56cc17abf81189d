/*
 * Gets a battle ready and holds the data it shares with the log and the snapshot. Outside the
 * tutorial, the screen first asks whether a saved battle is paid for. If so, it loads the battle
 * scene at once; otherwise it drops the snapshot, opens a transaction on the server, fetches the
 * set-up with the transaction's id and then loads the scene. The session is a global, so it
 * outlasts this screen.
 */
#include "battle/session/BattlePrepareController.h"

#include "app/device/AdSdkManager.h"
#include "app/device/Device.h"
#include "assets/GameResourceManager.h"
#include "battle/flow/BattleErrorDialogs.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/BattleResources.h"
#include "battle/kernel/BattleResource.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattleVictory.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Json.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using namespace N7::Entities;

namespace Battle {

COMPONENT(BattlePrepareController)

namespace {

// After a server reply, quest and questStr are one set-up in two forms: an object that gets flags
// added, and the text as received, which can be saved and parsed again. The accessors return
// references, so callers replace the content in place.
struct Session {
    engine::Shared<ITransactionUpdate> quest;
    std::string questStr;
    engine::Shared<ContinueData> continueData;
    BattleLog battleLog;
    engine::Shared<BattleVictory> victory;
};
engine::Global<Session> session;

void FadeSurroundings() {
    SupportSafeArea::SetBackground(true);
    if (const auto* header = HeaderManager::Instance())
        header->GetOutOfView().ToBattle(0);
}

}  // namespace

// --- The session

int64_t BattlePrepareController::QuestID() {
    return SortieRecord::Get().battle.quest.id;
}

engine::Shared<ITransactionUpdate>& BattlePrepareController::quest() {
    return session->quest;
}

std::string& BattlePrepareController::questStr() {
    return session->questStr;
}

engine::Shared<ContinueData>& BattlePrepareController::continueData() {
    return session->continueData;
}

BattleLog& BattlePrepareController::battleLog() {
    return session->battleLog;
}

bool BattlePrepareController::isRematch() {
    return SortieRecord::Get().isRematch;
}

engine::Shared<BattleVictory>& BattlePrepareController::victory() {
    return session->victory;
}

// --- The screen

void BattlePrepareController::OnStart() {
    backKeyLock.emplace();
    N7::GameResourceManager::Instance()->UnloadAllAssetBundles();
    FadeSurroundings();
    node->name = Name;

    if (N7::Tutorial::TutorialRootController::Tutee()) {
        // A copy of its own, since the battle changes the records that it is given.
        quest() = engine::MakeShared<SetUp>(
            engine::FromJson<SetUp>(engine::ToJson<SetUp>(N7::Tutorial::TutorialData::Battle())));
        LoadBattle();
    } else {
        ResumeOrBegin();
    }
}

// A saved battle that is not paid for gives way to the stage that the player has chosen since.
void BattlePrepareController::ResumeOrBegin() {
    const auto failed = WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); });
    const auto late = WhenAlive(this, [this](const APIClient::Retry& retry) { ApiTimeoutCallback(retry); });
    const auto known = WhenAlive(this, [this](bool isPaid) {
        if (isPaid)
            return LoadBattle();
        // Clears questStr too, so it has to come before Connect stores the new reply there.
        BattleContinueController::RemoveContinueData();
        BeginBattleConnection();
    });
    BattleContinueController::PaymentCheck(failed, late, known);
}

void BattlePrepareController::BeginBattleConnection() {
    busy.emplace();
    const BattleData& chosen = DataStore::TheBattleData();
    QuestTransactionData transaction{.using_deck_id = chosen.deckId,
                                     .supporting_deck_card_id = chosen.supporterId,
                                     .no_friend = isRematch()};
    // Can only add the flag, so a rematch keeps it. Outside events the stage's own flag is
    // ignored: a first battle there sends false even if quest.no_friend is true.
    if (SortieRecord::Get().IsEvent())
        transaction.no_friend |= chosen.quest.no_friend;
    SortieRecord::WithCalls([&]<class Calls>(Calls) { Connect<Calls>(transaction); });
}

// POST opens the transaction and PUT asks for the set-up with the id it returned, so the second
// call is made inside the first one's answer. Calls supplies just the request types.
template <class Calls>
void BattlePrepareController::Connect(const QuestTransactionData& transaction) {
    using Create = typename Calls::Create;
    using Update = typename Calls::Update;
    // Read once and captured by value, so both calls name the same stage even if the choice
    // changes while the first is on its way.
    const int64_t stage = DataStore::TheBattleData().quest.master_id;
    const auto failed = WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); });
    const auto late = WhenAlive(this, [this](const APIClient::Retry& retry) { ApiTimeoutCallback(retry); });
    const auto updated = [this](const typename Update::RxResult& reply) {
        // A stage id of 0 counts as a failure although the call was answered; quest and questStr
        // then stay as they were.
        if (reply.result->stage.master_id == 0)
            return ApiErrorCallback(ErrorInfo(200, reply.jsonData, false));
        questStr() = reply.jsonData;
        OnPrepareSuccess(engine::MakeShared<SetUp>(*reply.result));
    };
    const auto created = [=, this](const typename Create::RxResult& reply) {
        transactionId = reply.result->transaction.id;
        const QuestTransactionRequest update{stage, transactionId};
        Update::ProcessAPIRx(update, APIType::PUT, failed, late).Subscribe(this, updated);
    };
    Create::ProcessAPIRx(typename Create::Request{stage, transaction}, APIType::POST, failed, late)
        .Subscribe(this, created);
}

// The event flag is set before Begin takes the stage, and Begin runs before the set-up is moved
// into the session. questStr was stored earlier without the flag, so a snapshot has to carry it
// separately.
void BattlePrepareController::OnPrepareSuccess(engine::Shared<SetUp> setUp) {
    N7::AdSdkManager::SendStaminaConsumption();
    setUp->stage.clientEventFlag = SortieRecord::Get().IsEvent();
    SortieRecord::Begin(transactionId, setUp->stage);
    quest() = std::move(setUp);
    BattleResources::UnloadMenus();
    LoadBattle();
}

void BattlePrepareController::LoadBattle() {
    N7::Scene::SceneTransfer::LoadSceneSingle(BattleResource::SCENE_BATTLE, {}, {}, false);
}

// Code 0 offers a retry, which starts again at the payment check and not at the call that failed.
// With other codes the way back is shown. busy is released first in both cases.
void BattlePrepareController::ApiErrorCallback(const ErrorInfo& error) {
    busy.reset();
    if (error.responseCode == 0)
        return BattleErrorDialogs::ConfirmRetryNetwork("", WhenAlive(this, [this] { ResumeOrBegin(); }));
    SceneRootController::ApiErrorCallback(error);
    waiting->SetActive(false);
    wayBack->SetActive(true);
}

void BattlePrepareController::Leave() {
    BattleMainSceneController::FinalizeBattleScene();
}

}  // namespace Battle
