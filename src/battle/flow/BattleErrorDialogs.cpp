/*
 * Shows the dialogs for battles that can't go on as planned: a failed request that can be sent
 * again, a battle that is already over, and data that can't be loaded. Both kinds stay open when
 * tapped beside and go on through the action they were given. Only the retry dialog offers a
 * choice, between sending again and returning to the title.
 */
#include "battle/flow/BattleErrorDialogs.h"

#include "app/text/ConvertUtil.h"
#include "battle/flow/BattleMainSceneController.h"
#include "data/api/APICallBack.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"

using N7::Utils::APICallBack;
using N7::Utils::ConvertUtil;

namespace Battle {
namespace {

constexpr const char* Title = "通信エラー";
constexpr const char* BadConnection = "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。";

// The same action is passed for both answers, so however the dialog is answered, it leads to the
// same place.
void Tell(const std::string& title, const std::string& message, ModalObject::Action then) {
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk, title, message, "", "", then, then, false)
        ->SetDontDissmissOnTap(true)
        ->SetUnasked()
        ->PushPopup();
}

}  // namespace

void BattleErrorDialogs::ConfirmRetryNetwork(const std::string& message, Retry retry) {
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, Title,
                       ConvertUtil::IsNullEmptyOrWhiteSpace(message) ? BadConnection : message, "DoRetry",
                       "Return_Title", std::move(retry), APICallBack::AssertToTitle, false)
        ->SetDontDissmissOnTap(true)
        ->SetUnasked()
        ->SetSpends(false)  // to send again does no harm
        ->PushPopup();
}

void BattleErrorDialogs::ConfirmRetryNetwork(const pemmit::Network::APIClient::ErrorInfo& error,
                                             Retry retry) {
    // An error with a message shows that one. Without it, a body only leads to a general sentence,
    // and if there is no body either, the empty text makes the other overload show BadConnection.
    if (!ConvertUtil::IsNullEmptyOrWhiteSpace(error.errorMessage))
        ConfirmRetryNetwork(APICallBack::GetErrorMessage(error), std::move(retry));
    else  // a body is no words for players
        ConfirmRetryNetwork(error.hasHtmlText || !error.bodyText.empty() ? "エラーが発生しました。" : "",
                            std::move(retry));
}

// Leaves through the battle's own ending and not to the title, unlike MissingFile.
void BattleErrorDialogs::AlreadyEnded() {
    Tell(Title, "このバトルはすでに終了しています", BattleMainSceneController::FinalizeBattleScene);
}

void BattleErrorDialogs::MissingFile() {
    Tell("エラー", "バトルのデータを読み込めませんでした。\nタイトルに戻ります。",
         APICallBack::AssertToTitle);
}

}  // namespace Battle
