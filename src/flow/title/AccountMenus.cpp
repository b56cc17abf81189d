/*
 * Carries out the requests of the title's two account menus. OnCreate ties the menus to routines
 * that check the input or ask the player, then call the server inside Work, which blocks other
 * input and reports exceptions. A refused request ends in FailureBox, which closes the menu. A
 * successful takeover or link goes through Become, tells the player and restarts the game, so that
 * nothing of the former account stays in use.
 */
#include "flow/title/AccountMenus.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Account.h"
#include "data/api/Ask.h"
#include "data/api/Title.h"
#include "data/player/UserGameData.h"
#include "engine/controls/Button.h"
#include "engine/scene/World.h"
#include "flow/title/NewIdentity.h"
#include "flow/title/TitleDialogs.h"
#include "network/N7GK.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

COMPONENT(AccountMenus)

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::TextData;
using Templates = ModalCreatorTemplatesName;
using IDs = TextData::IDs;
using namespace N7::Entities;

namespace {

constexpr float BoxDelay = 0.5f;  // seconds until the outcome of a request shows
constexpr const char* NoAnswer =
    "サーバーからの応答がありませんでした。\n電波状況の良好な場所で、もう一度お試しください。";

// As if the game had just been started, with the account that it has now.
void RestartGame() {
    // Clearing the history and the key keeps the former account's screens and session out of the
    // new start.
    SceneTransfer::LoadSceneSingle(
        ScenePathList::Splash,
        [](engine::Scene*) {
            SceneTransfer::ClearHistory();
            N7GK::Instance()->ResetKey();
        },
        {}, false);
}

void ShowNotice(const std::string& text) {
    // The first line doubles as the title; a text without a line break is its own title, as find
    // then gives npos and substr takes it all.
    Notice(text.substr(0, text.find('\n')), text, "とじる");
}

Modal OutcomeBox(const std::string& title, const std::string& words) {
    return ModalObject::Popup(Templates::GenericMsgBoxOk, title, words, "Close", "", {}, {}, false)
        ->PushPopup(BoxDelay);
}

// Shows the server's message, and closes the menu after it.
engine::Routine FailureBox(std::string title, APIClient::ErrorInfo error, engine::Ref<TitleMenu> menu) {
    // The parameters are copies, because the callers return this routine without awaiting it and
    // their own arguments may be gone when it resumes.
    co_await OutcomeBox(title, error.errorMessage.empty() ? NoAnswer : error.errorMessage)->SetUnasked();
    menu->CloseAction();
}

engine::Routine InheritedExecuteFailed(const APIClient::ErrorInfo& error, engine::Ref<TitleMenu> menu) {
    return FailureBox(TextData::Format(IDs::Fail_1, IDs::Data_Takeover), error, menu);
}

engine::Routine CooperationFailed(const APIClient::ErrorInfo& error, engine::Ref<TitleMenu> menu) {
    return FailureBox("連携エラー", error, menu);
}

// Nothing else can be touched meanwhile; a dialog that the steps show can be answered.
engine::Routine Work(engine::Routine steps) {
    // Lives in the routine's frame, so it holds until the steps have ended, by an exception too.
    const Busy busy;
    try {
        co_await steps;
    } catch (const std::exception& error) {
        TitleDialogs::TellUnfinished(error);
    }
}

engine::Ref<engine::InputField> Field(ModalComponents& parts, const char* name) {
    return parts[name]->FetchComponent<engine::InputField>();
}

}  // namespace

void AccountMenus::OnCreate() {
    // The takeover and the confirmation are started without Work because they question the player
    // first; they enter it once there is something to send. The issue asks the server right away.
    inheritedMenu->SetInheritedAction(
        [this](const std::string& id, const std::string& pass) { Start(InheritedCheck(id, pass)); });
    cooperationMenu->SetCooperationIssueAction([this] { Start(Work(OpenCooperationIssue())); });
    cooperationMenu->SetCooperationConfirmAction([this] { Start(OpenCooperationConfirm()); });
}

// Called after the server has agreed, so a refused request leaves the identity and the shown code
// as they were.
void AccountMenus::Become(const std::string& uuid, const std::string& userCode) {
    TakeIdentity(uuid, userCode);
    userIdArea->text = userCode;
}

// --- An account from another device

engine::Routine AccountMenus::InheritedCheck(std::string id, std::string pass) {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_ok_button);
    if (id.empty())
        co_return ShowNotice("IDが入力されていません。");
    if (pass.empty())
        co_return ShowNotice("パスワードが入力されていません。");
    // Nothing has been sent up to here, and declining ends the routine without a trace.
    if (co_await ModalObject::Popup(
            Templates::ModalAlert, "データの引き継ぎを行います",
            "ユーザーデータの引き継ぎを行います。\n"
            "引き継ぎ後、元の端末ではこのIDでゲームをプレイする事はできなくなります。\n"
            "本当に引き継ぎを行ってよろしいですか？",
            "引き継ぐ", "キャンセル")
            ->SetSpends(true))
        co_await Work(InheritedRequest(id, pass));
}

engine::Routine AccountMenus::InheritedRequest(std::string id, std::string pass) {
    N7GK::Instance()->ResetKey();  // the call belongs to no session, and the last one may have ended
    const InheritedExcuteEntity::Request request{id, pass, PendingMove::For(id).uuid};
    // Try returns a failure as a reply that tests false, so it is handled below and doesn't reach
    // Work as an exception.
    const auto reply = co_await AskPost<InheritedExcuteEntity>(request).Quietly().Try();
    if (!reply) {
        // Behind the dots nobody would see that he types on after the wrong one.
        if (reply.error.responseCode == 400)
            inheritedMenu->passInput->SetText("");
        co_return co_await InheritedExecuteFailed(reply.error, inheritedMenu);
    }
    // The reply brings the uuid, while the typed id serves as the user code. The pending move is
    // forgotten after that; a failed request returns earlier and leaves it.
    Become(reply->uuid, id);
    PendingMove::Forget();
    inheritedMenu->CloseAction();
    co_await OutcomeBox(TextData::Format(IDs::Success_1, IDs::Data_Takeover),
                        "データの引き継ぎに成功しました。\nアプリを再起動します。")
        ->SetDontDissmissOnTap(true);
    // Reached when the box above has been answered.
    RestartGame();
}

// --- An account of the portal site

engine::Routine AccountMenus::OpenCooperationIssue() {
    if (!N7::LocalData::UserGameData::Instance().IsLoaded())
        co_return ShowNotice("連携するデータがありません。\n先にゲームを始めてください。");
    const auto reply =
        co_await AskPost<CooperationIssueEntity>(CooperationIssueEntity::Request{}).Quietly().Try();
    if (!reply)
        co_return co_await CooperationFailed(reply.error, cooperationMenu);
    cooperationMenu->CloseAction();
    // The dialog fills its texts from reply by reference, which holds because this routine waits
    // for it.
    co_await DialogInTurn<ModalComponent>(Templates::CooperationIssueDialog,
                                          [&](ModalComponent&, ModalComponents& parts) {
                                              parts["id_text"]->SetText(reply->id);
                                              parts["pass_text"]->SetText(reply->password);
                                              parts["expiration_date_text"]->SetText(reply->expire_at);
                                          });
}

engine::Routine AccountMenus::OpenCooperationConfirm() {
    // Filled by read and used after the dialog; both live in this routine's frame while it waits.
    std::string id, pass;
    const auto needBoth = [](ModalComponent&, ModalComponents& parts) {
        const auto ok = parts["ok"]->FetchComponent<engine::Button>();
        Combine(Field(parts, "id_input")->Changed(), Field(parts, "pass_input")->Changed())
            .Subscribe(ok, [ok](const std::string& idText, const std::string& passText) {
                // With an id but an empty password the button stays off; it takes both.
                ok->interactable = !idText.empty() && !passText.empty();
            });
    };
    const auto read = [&](ModalComponent&, ModalComponents& parts) {
        id = Field(parts, "id_input")->GetText();
        pass = Field(parts, "pass_input")->GetText();
    };
    if (co_await DialogInTurn<ModalComponent>(Templates::CooperationDialog, needBoth, read))
        co_await Work(CooperationConfirm(id, pass));
}

engine::Routine AccountMenus::CooperationConfirm(std::string id, std::string pass) {
    N7GK::Instance()->ResetKey();  // likewise
    const auto reply =
        co_await AskPost<CooperationConfirmEntity>(CooperationRequest(id, pass)).Quietly().Try();
    if (!reply)
        co_return co_await CooperationFailed(reply.error, cooperationMenu);
    // The first request just names the account, so the player can check the id and nickname before
    // CooperationExecute sends the same id and password to link it.
    const std::string whose = "下記のユーザーデータを連携します\nユーザーID:" + reply->coop_id +
                              "\nユーザーネーム:" + reply->nickname;
    if (co_await ModalObject::Popup(Templates::ModalAlert, "データ連携確認", whose)
            ->SetPlainLabel()
            ->SetSpends(true))
        co_await CooperationExecute(id, pass);
}

engine::Routine AccountMenus::CooperationExecute(std::string id, std::string pass) {
    const auto reply =
        co_await AskPost<CooperationExecuteEntity>(CooperationRequest(id, pass)).Quietly().Try();
    if (!reply)
        co_return co_await CooperationFailed(reply.error, cooperationMenu);
    // Here the user code comes from the reply, as the typed id belongs to the portal site.
    Become(reply->uuid, reply->user_code);
    PendingMove::SetAside();
    cooperationMenu->CloseAction();
    // With Cancel removed and taps ignored, the one remaining button leads on to the restart.
    co_await ModalObject::Popup(Templates::ModalAlert, "データ連携完了",
                                "データ連携が完了しました\nタイトルへ戻ります\n")
        ->RemoveComponent({ModalConstant::Cancel})
        ->SetDontDissmissOnTap(true);
    RestartGame();
}
