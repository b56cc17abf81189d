/*
 * Resumes a saved battle for a payment that the server confirms in steps: an order, a look at it,
 * and the payment itself. How far it has come is saved with the battle, and ContinueCheck picks
 * the next step from there, so an interrupted payment can be taken up later. The sortie and the
 * home screen both lead into ContinueCheck, while PaymentCheck only asks whether the battle is
 * paid for. The callbacks live in the one instance, and underWay names the payment whose answers
 * still count.
 */
#include "battle/session/BattleContinueController.h"

#include "battle/session/BattlePrepareController.h"
#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/Busy.h"
#include "data/api/Home.h"
#include "data/api/Quests.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "screens/FrontScreen.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"

using namespace N7::Entities;

namespace Battle {

COMPONENT(BattleContinueController)

namespace {

using Session = BattlePrepareController;

// Comes as an error but is handled as success: the battle may go on.
constexpr const char* AlreadyPaid = "A2704";
constexpr int64_t NoRoom = 507;  // as a server says it

BattleContinueRequest NameBattle(bool isEvent, int64_t transactionId) {
    return {isEvent ? "special" : "story", transactionId};
}

// There must be a saved battle, since it is read here without a test.
BattleContinueInfoEntity::Request NamePayment() {
    return {Session::continueData()->continueTransactionId};
}

// Behind the player's back: nothing may come between him and what he has paid for.
engine::Routine ShowWhatIsLeft() {
    // If the request fails, the header keeps what it shows.
    const auto reply = co_await Ask<HeaderEntity>().Quietly().Try();
    if (auto* header = HeaderManager::Instance(); header && reply)
        header->SetEntitiy(*reply);
}

}  // namespace

// Held by the callbacks of its requests, while underWay only watches it. When the last of them is
// done, the payment ends and its busy sign goes with it.
struct BattleContinueController::Payment {
    std::optional<Busy> busy;  // while the player waits for it; at home he doesn't
};

// Drops an answer that comes too late. If PaymentCheck has reset underWay, or a newer payment has
// taken its place, the comparison fails and nothing happens.
template <class Then>
auto BattleContinueController::IfAwaited(const PaymentPtr& payment, Then then) {
    return [this, payment, then](const auto& answer) {
        if (underWay.lock() == payment)
            then(answer);
    };
}

void BattleContinueController::BattleContinueCheck(Failed error, Timeout timeout,
                                                   std::function<void(bool)> callback) {
    const auto& sortie = N7::Data::SortieRecord::Get();
    BattleContinueConfirmEntity::ProcessAPIRx(NameBattle(sortie.IsEvent(), sortie.battle.transactionId),
                                              APIType::POST, std::move(error), std::move(timeout))
        .Subscribe(Instance(), [callback](const auto& reply) { callback(reply.result->validate); });
}

void BattleContinueController::PaymentCheck(Failed error, Timeout timeout,
                                            std::function<void(bool)> callback) {
    // From here on, answers to a payment that is still running are ignored, so they can't act
    // beside this check.
    Instance()->underWay.reset();
    if (!IsContinueData())
        return callback(false);
    // The saved state is enough here, and the server isn't asked.
    if (GetState() == CONTINUE_STATE::CONTINUE_OK)
        return callback(true);
    // An id of 0 means that nothing has been ordered, so nothing can have been paid.
    if (Session::continueData()->continueTransactionId == 0)
        return callback(false);
    const auto failed = [error, callback](const APIClient::ErrorInfo& info) {
        // A code from 400 to 499 is a clear no, and the battle counts as unpaid. With 500, or no
        // answer at all, it stays open whether he has paid, so that goes to the error callback.
        // AlreadyPaid is tested before both and wins whatever the code is.
        const bool isRefusal = info.responseCode >= 400 && info.responseCode < 500;
        if (info.errorCode == AlreadyPaid) {
            TakePaid();
            callback(true);
        } else if (isRefusal) {
            callback(false);
        } else {
            error(info);
        }
    };
    // An answer without an error means that the order is still unpaid, hence false.
    BattleContinueInfoEntity::ProcessAPIRx(NamePayment(), APIType::GET, failed, std::move(timeout))
        .Subscribe(Instance(), [callback](const auto&) { callback(false); });
}

void BattleContinueController::ContinueTransactionStart(Failed error, Timeout timeout, Action battleStart) {
    BattleContinueController& self = *Instance();
    self.battleCallback = std::move(battleStart);
    self.errorCollback = std::move(error);
    self.timeoutCallback = std::move(timeout);
    const auto payment = std::make_shared<Payment>();
    payment->busy.emplace();
    if (!Session::continueData() && !IsContinueData())
        return self.OnRefused(payment, "there is no saved battle");
    // Checked before anything is sent, because a payment whose progress can't be saved couldn't be
    // taken up again.
    if (!IsReadyToPay())
        return self.OnNoRoom();
    self.ContinueCheck(payment);
}

void BattleContinueController::HomeContinueCheck(Failed error, Timeout timeout, Action battleStart) {
    BattleContinueController& self = *Instance();
    // Going on from home doesn't start the battle at once but puts the question first. The screen
    // is noted now, so that AskAt can tell later whether the player has left it.
    self.battleCallback = [battleStart, home = N7::Scene::FrontScreen()] { RunOn(AskAt(home, battleStart)); };
    self.errorCollback = std::move(error);
    self.timeoutCallback = std::move(timeout);
    // The callbacks above have been replaced already, so the running payment will report to the
    // new ones.
    if (!self.underWay.expired())
        return;  // its answer will ask here
    // This payment has no busy sign, which is also how OnRefused knows that nobody waits for it.
    if (IsContinueData())
        self.ContinueCheck(std::make_shared<Payment>());
    else
        RemoveContinueData();
}

// Looked up when it comes: he may have left the screen, and come back, since the call was sent.
BattleContinueController::Timeout BattleContinueController::ToWhoWaits() {
    return WhenAlive(this, [this](const APIClient::Retry& retry) {
        if (timeoutCallback)
            timeoutCallback(retry);
        else
            N7::Utils::APICallBack::Timeout(retry);
    });
}

void BattleContinueController::ContinueCheck(const PaymentPtr& payment) {
    // Set before any request goes out, or IfAwaited would drop the answers.
    underWay = payment;
    switch (GetState()) {
        case CONTINUE_STATE::TRANSACTION_SEND:
            return ContinueTransaction(payment);
        // Even a battle saved as paid is confirmed with the server again; AlreadyPaid then leads
        // straight on to it.
        case CONTINUE_STATE::TRANSACTION_OK:
        case CONTINUE_STATE::CONTINUE_OK:
            return ContinueConfirm(payment);
        case CONTINUE_STATE::NONE:
            break;
    }
    // He has given it up. What he had ordered before may have been paid since.
    if (Session::continueData() && Session::continueData()->continueTransactionId != 0)
        ContinueConfirm(payment);
    else
        RemoveContinueData();
}

void BattleContinueController::ContinueTransaction(const PaymentPtr& payment) {
    const auto& record = *Session::continueData();
    const auto failed = IfAwaited(payment, [this, payment](const APIClient::ErrorInfo& error) {
        // Only 400 counts as a refusal. After other errors the saved state is left as it was, so
        // the order can be sent again.
        error.responseCode == 400 ? OnRefused(payment, error) : Fail(error);
    });
    BattleContinueEntity::ProcessAPIRx(NameBattle(record.clientStageEventFlg, record.transactionId),
                                       APIType::POST, WhenAlive(this, failed), ToWhoWaits())
        .Subscribe(this, IfAwaited(payment, [this, payment](const auto& reply) {
                       // The id is saved before the next step. If it hasn't reached the disk, the
                       // payment stops here, since he could otherwise pay for something that is
                       // forgotten when the game closes.
                       SaveContinueData(CONTINUE_STATE::TRANSACTION_OK, reply.result->transaction.id);
                       IsOnDisk() ? ContinueCheck(payment) : OnNoRoom();
                   }));
}

void BattleContinueController::ContinueConfirm(const PaymentPtr& payment) {
    const auto failed =
        IfAwaited(payment, [this](const APIClient::ErrorInfo& error) { OnConfirmFailed(error); });
    BattleContinueInfoEntity::ProcessAPIRx(NamePayment(), APIType::GET, WhenAlive(this, failed), ToWhoWaits())
        .Subscribe(this, IfAwaited(payment, [this, payment](const auto& reply) {
                       // The order was never paid and he has given the battle up, so the save can
                       // go.
                       if (GetState() == CONTINUE_STATE::NONE)
                           RemoveContinueData();
                       else if (reply.result->battle_continue)
                           Continue(payment);
                       else
                           OnRefused(payment, reply.jsonData);
                   }));
}

void BattleContinueController::OnConfirmFailed(const APIClient::ErrorInfo& error) {
    // This holds even if he had given the battle up: what is paid for can be played.
    if (error.errorCode == AlreadyPaid) {
        TakePaid();
        return battleCallback();
    }
    ForgetWhatWasRead();
    // A state of NONE is left alone, or a battle he has given up would come back as an open order.
    if (IsContinueData() && GetState() != CONTINUE_STATE::NONE)
        SaveContinueData(CONTINUE_STATE::TRANSACTION_OK);  // it is asked again, also by the next sortie
    Fail(error);
}

// The step that pays. Until its answer comes, the saved state doesn't change, so a lost answer
// leads back to ContinueConfirm, which finds out whether it went through.
void BattleContinueController::Continue(const PaymentPtr& payment) {
    const auto failed = IfAwaited(payment, [this](const APIClient::ErrorInfo& error) { Fail(error); });
    BattleContinueInfoEntity::ProcessAPIRx(NamePayment(), APIType::PUT, WhenAlive(this, failed), ToWhoWaits())
        .Subscribe(this, IfAwaited(payment, [this, payment](const auto& reply) {
                       if (!reply.result->battle_continue)
                           return OnRefused(payment, reply.jsonData);
                       // Saved before the battle starts, so that PaymentCheck can answer from the
                       // saved state.
                       TakePaid();
                       battleCallback();
                   }));
}

// The preparation need not ask once more.
void BattleContinueController::TakePaid() {
    SaveContinueData(CONTINUE_STATE::CONTINUE_OK);
    RunOn(ShowWhatIsLeft());
}

void BattleContinueController::OnNoRoom() {
    // No server is involved; the error is made here so that it takes the same way to the player as
    // the others.
    APIClient::ErrorInfo error(NoRoom, "", false);
    error.errorMessage =
        "空き容量が足りないため、バトルを保存できませんでした。\n"
        "端末の空き容量を増やしてから、もう一度お試しください。";
    Fail(error);
}

void BattleContinueController::OnRefused(const PaymentPtr& payment, const std::string& reply) {
    engine::LogWarning("Continue Error:" + reply);
    // Gives a reply that was no error the form of one, so that both kinds of refusal end in the
    // same place.
    APIClient::ErrorInfo error(200, reply, false);
    error.errorMessage = "コンティニューできませんでした。";
    OnRefused(payment, error);
}

// Whoever waits for the payment must hear that it has not come about. At home nobody does: the battle has
// ended elsewhere, and there is nothing to resume.
void BattleContinueController::OnRefused(const PaymentPtr& payment, const APIClient::ErrorInfo& error) {
    // A payment started by the sortie has a busy sign, one started at home has none.
    payment->busy ? Fail(error) : RemoveContinueData();
}

void BattleContinueController::Fail(const APIClient::ErrorInfo& error) {
    if (errorCollback)
        errorCollback(error);
    else
        N7::Utils::APICallBack::Error(error);
}

// When he has closed what is open above it, like the shop or the news. A question that waited behind a dialog
// could come up on the next screen.
engine::Routine BattleContinueController::AskAt(N7::Scene::FrontScreen home, Action battleStart) {
    // The screen and the callback are taken by value because the routine outlives the call that
    // started it. It also wakes when the screen is gone, so it can't wait forever; then nothing is
    // asked and the save stays.
    co_await engine::Until(
        [&] { return home.IsGone() || (home.IsStillInFront() && ModalController::Instance()->IsEmpty()); });
    if (!home.IsGone())
        ContinueTransactionCheck(battleStart);
}

// A no loses what is paid for, so only its button says it: the back key may be on its way when the question
// comes.
void BattleContinueController::ContinueTransactionCheck(Action callback) {
    const Modal question =
        ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, "Btl_Cont_Title", "Btl_Cont_MSG",
                           "Yes", "No", std::move(callback), RemoveContinueData, false);
    // Keeps the popup's own filling and runs it first, then changes the cancel button. It is
    // copied before OnInit puts this function in its place.
    const auto fill = [write = question->onInitFunc](ModalComponents& parts, const Action& yes,
                                                     const Action& no) {
        write(parts, yes, no);
        ModalComponent& cancel = *parts[ModalConstant::Cancel];
        // With its dismissal taken away, cancel no longer answers for other ways of closing, and
        // the click subscribed below is what says no.
        cancel.componentDismiss = ModalComponent::ComponentDissmissEnum::None;
        const auto button = cancel.FetchComponent<engine::Button>();
        button->spends = true;
        button->Clicked().Subscribe(&cancel, no);
    };
    // A tap beside the popup doesn't close it either, so he has to choose.
    question->OnInit(fill)->SetDontDissmissOnTap(true)->ShowPopup();
}

}  // namespace Battle
