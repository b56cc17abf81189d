#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/Singleton.h"
#include "data/player/ContinueData.h"
#include "network/APIClient.h"
#include "screens/FrontScreen.h"

namespace Battle {

// Lets a lost battle go on for premium points. The battle is frozen into two files, and each step of the
// payment is written there before the next one: a game that was ended in between finishes it from home.
class BattleContinueController : public pemmit::Utils::SingletonComponent<BattleContinueController> {
public:
    using Action = std::function<void()>;
    using Failed = pemmit::Network::APIClient::Failed;
    using Timeout = pemmit::Network::APIClient::Timeout;
    enum class CONTINUE_STATE { NONE, TRANSACTION_SEND, TRANSACTION_OK, CONTINUE_OK };

    // --- The snapshot
    static std::string GetQuestDataPath();
    static std::string GetContinueDataPath();
    // Whether both files are there, belong together and to this player; others are deleted.
    static bool IsContinueData();
    // What the running battle goes on from; null for a new one.
    static const N7::Data::ContinueData* Resumed();
    static CONTINUE_STATE GetState();
    // Freezes the running battle into the session's record.
    static void CreateContinueData();
    // A transaction id of 0 keeps the stored one.
    static void SaveContinueData(CONTINUE_STATE state, int64_t continueTransactionId = 0);
    // Restores the session at once, and calls back when the story is up to date. Nothing without a snapshot.
    static void LoadContinueData(Action callback = {});
    // Whether the files would let the battle go on if the game ended now. What had no room is written again.
    static bool IsOnDisk();
    static void RemoveContinueData();
    static void RemoveContinueSaveData();  // only the files
    // The files stay: the next question reads them again, and asks whose they are.
    static void ForgetWhatWasRead();

    // --- The server
    // Whether the battle is still open there.
    static void BattleContinueCheck(Failed error, Timeout timeout, std::function<void(bool)> callback);
    // Whether the saved battle is paid for: a payment that was opened may have gone through.
    static void PaymentCheck(Failed error, Timeout timeout, std::function<void(bool)> callback);
    // Pays, unless an earlier attempt has, and then starts the battle. Nothing is paid for a battle that
    // could not be saved.
    static void ContinueTransactionStart(Failed error, Timeout timeout, Action battleStart);
    // Finishes a payment that was interrupted, and asks whether the battle shall go on. Whoever has left the
    // screen by then is asked at the next check.
    static void HomeContinueCheck(Failed error, Timeout timeout, Action battleStart);

private:
    enum class CONTINUE_CHECK { NOCHECK, NG, OK };

    // Shared by the calls of one payment: there is one as long as any of them is on its way.
    struct Payment;
    using PaymentPtr = std::shared_ptr<Payment>;

    // For a step's answer. It no longer counts when a battle has begun since: the record is that battle's.
    template <class Then>
    auto IfAwaited(const PaymentPtr& payment, Then then);
    Timeout ToWhoWaits();
    void ContinueCheck(const PaymentPtr& payment);
    void ContinueTransaction(const PaymentPtr& payment);
    void ContinueConfirm(const PaymentPtr& payment);
    void OnConfirmFailed(const pemmit::Network::APIClient::ErrorInfo& error);
    void Continue(const PaymentPtr& payment);
    static bool IsReadyToPay();
    static void TakePaid();
    void OnNoRoom();
    void OnRefused(const PaymentPtr& payment, const std::string& reply);
    void OnRefused(const PaymentPtr& payment, const pemmit::Network::APIClient::ErrorInfo& error);
    void Fail(const pemmit::Network::APIClient::ErrorInfo& error);
    static engine::Routine AskAt(N7::Scene::FrontScreen home, Action battleStart);
    static void ContinueTransactionCheck(Action callback);

    std::weak_ptr<Payment> underWay;
    CONTINUE_CHECK isContinueDataCheckOk = CONTINUE_CHECK::NOCHECK;
    Action battleCallback;
    Failed errorCollback;
    Timeout timeoutCallback;
};

}  // namespace Battle
