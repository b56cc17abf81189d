/*
 * Runs the title's three folding menus and the requests behind them. WireMenus connects the
 * buttons to the handlers, and Toggle keeps a second menu from being opened without closing the
 * first. Taking over an account and linking one follow the same path: check the input, ask the
 * player, post the request, store the identity from the reply, and restart from the splash scene.
 * Failures of these requests go through FailureBox, which removes the loading display and folds
 * the menu in question.
 */
#include "app/text/TextData.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "data/player/UserGameData.h"
#include "engine/controls/Button.h"
#include "engine/scene/World.h"
#include "flow/download/GameFiles.h"
#include "flow/title/ArticleDialog.h"
#include "flow/title/NewIdentity.h"
#include "flow/title/StartSceneController.h"
#include "network/N7GK.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/widgets/ExText.h"

// What the title offers before anybody is logged in: news, inquiries, clearing the cache, and accounts from
// elsewhere.

using N7::LocalData::UserGameData;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Utils::TextData;
using Templates = ModalCreatorTemplatesName;
using IDs = TextData::IDs;
using namespace N7::Entities;

namespace {

constexpr float BoxDelay = 0.5f;  // seconds until the outcome of a request shows
constexpr const char* NoAnswer =
    "サーバーからの応答がありませんでした。\n電波状況の良好な場所で、もう一度お試しください。";

// With the account it was made for. A reply may get lost after the account has moved: only the same identity
// finds it again, so it is kept until the game knows that the move is done.
struct Mover {
    std::string account, uuid;
};
engine::Global<Mover> mover;

// Gives the same uuid as long as the account stays the same: a second try with the same ID after a
// lost reply repeats the first identity, while another ID replaces it. The account must not be
// empty, since an empty one would match the cleared `mover` and yield its empty uuid;
// InheritedCheck turns empty IDs away beforehand.
const std::string& IdentityFor(const std::string& account) {
    if (mover->account != account)
        *mover = {account, NewIdentity()};
    return mover->uuid;
}

// As if the game had just been started, with the account that it has now.
void RestartGame() {
    SceneTransfer::LoadSceneSingle(
        ScenePathList::Splash,
        [](engine::Scene*) {
            // The history goes too, so that the player can't step back into scenes from before the
            // change of account.
            SceneTransfer::ClearHistory();
            N7GK::Instance()->ResetKey();
        },
        {}, false);
}

// Of all web pages here, around the middle of the screen.
constexpr engine::Vec2 PageCenter{0, 0}, PageSize{1580, 600};

// The first line of the text doubles as the title, and the body repeats the whole text. Without a
// line break find gives npos, and substr then takes everything, so a text of one line is its own
// title.
void ShowNotice(const std::string& text) {
    ModalObject::Popup(Templates::GenericMsgBoxOk, text.substr(0, text.find('\n')), text, "とじる");
}

}  // namespace

// --- Opening and closing

void StartSceneController::WireMenus() {
    // Each menu's close action leads to Close, so closing by button and closing through
    // CloseOpenMenu sound and look the same.
    subMenu->SetCloseAction([this] { Close(*subMenu); });
    subMenu->SetInformationAction([this] { OpenInformation(); });
    subMenu->SetInquiryAction([this] { OpenInquiry(); });
    subMenu->SetCacheDeleteAction([this] { OpenCacheDeleteDialog(); });
    inheritedMenu->SetCloseAction([this] { Close(*inheritedMenu); });
    inheritedMenu->SetInheritedAction(
        [this](const std::string& id, const std::string& pass) { InheritedCheck(id, pass); });
    cooperationMenu->SetCloseAction([this] { Close(*cooperationMenu); });
    cooperationMenu->SetCooperationIssueAction([this] { OpenCooperationIssue(); });
    cooperationMenu->SetCooperationConfirmAction([this] { OpenCooperationConfirm(); });
}

void StartSceneController::Toggle(TitleMenu& menu) {
    // While the title is at work no menu opens or closes, and the tap makes no sound.
    if (isWorking)
        return;
    Conductor::PlaySE(SEList::system_se_common_button);
    // Asked before CloseOpenMenu, which may fold this very menu. A tap for an open menu thus only
    // folds it, while a tap for another one folds the open menu and unfolds the new one. A menu
    // still folding counts as open, so a tap during that time doesn't unfold it again.
    const bool wasOpen = menu.IsOpen();
    CloseOpenMenu();
    if (!wasOpen)
        menu.Open(scaleDuration);
}

void StartSceneController::Close(TitleMenu& menu) {
    Conductor::PlaySE(SEList::system_se_cancel_button);
    menu.Close(scaleDuration);
}

// Closes the first open menu it finds and stops there. The result tells the caller whether there
// was one to close.
bool StartSceneController::CloseOpenMenu() {
    for (TitleMenu* menu :
         std::initializer_list<TitleMenu*>{subMenu.get(), inheritedMenu.get(), cooperationMenu.get()})
        if (menu->IsOpen()) {
            menu->CloseAction();
            return true;
        }
    return false;
}

// --- Web pages

void StartSceneController::OpenInformation() {
    // The dialog has nothing to confirm, so its ok button is hidden and the cancel button is
    // labelled as the way to close it. The two tabs get the addresses of the news and of the known
    // defects.
    CreateDialog(Templates::DoubleTabDialog)
        ->OnInit([](ModalComponents& parts, const auto&, const auto&) {
            const auto dialog = parts[ModalConstant::Base]->FetchComponent<N7::UI::DoubleTabDialog>();
            dialog->title->SetTextDataId(IDs::Infomation);
            dialog->okButton->node->SetActive(false);
            parts[ModalConstant::Cancel]->SetText(IDs::Close);
            dialog->cautionLabel->SetTextDataId(IDs::Empty);
            dialog->SetUpWebview(TextData::Get(IDs::Infomation_Update).text,
                                 TextData::Get(IDs::Infomation_Failure).text, ArticleEntity::GetURL("topics"),
                                 ArticleEntity::GetURL("defect_topics"), PageCenter, PageSize);
        })
        ->ShowPopup();
}

void StartSceneController::OpenInquiry() {
    ArticleDialog(IDs::Menu_Support_Contact, "inquiry")->ShowPopup();
}

void StartSceneController::OpenTermOfUse() {
    // Pushed where OpenInquiry uses ShowPopup: the link in the agreement dialog of ShowAgreePopup
    // also leads here, and that dialog is still waiting for its answer.
    ArticleDialog(IDs::Menu_Support_TermOfUse, ArticleEntity::ArticleInfo::Terms)->PushPopup();
}

// --- Clearing the cache

void StartSceneController::OpenCacheDeleteDialog() {
    ModalObject::Popup(Templates::ModalAlert, "キャッシュクリア", TextData::Get(IDs::CacheDeleteAlert).text,
                       "はい", "いいえ", [] {
                           // DeleteCache returns the files it could not delete. Success is silent;
                           // with three files left the player is told of 3. The resource manager
                           // is cleaned in either case, so that it doesn't go on with what was
                           // loaded from the deleted files.
                           const auto left = GameFiles::DeleteCache();
                           N7::GameResourceManager::Instance()->Clean();
                           if (!left.empty())
                               ModalObject::Popup(
                                   Templates::GenericMsgBoxOk, "キャッシュクリア",
                                   Format("{0}件のファイルを削除できませんでした。", left.size()));
                       });
}

// --- An account from another device

void StartSceneController::InheritedCheck(const std::string& id, const std::string& pass) {
    // Empty fields are refused here, before any question or request, and the ID is looked at
    // first: with both empty only the ID is mentioned.
    Conductor::PlaySE(SEList::system_se_ok_button);
    if (id.empty())
        return ShowNotice("IDが入力されていません。");
    if (pass.empty())
        return ShowNotice("パスワードが入力されていません。");
    // The move can't be taken back on the old device, so nothing is sent before the player agrees.
    // The handler copies the ID and the password, because the references end with this call while
    // the dialog stays open.
    ModalObject::Popup(Templates::ModalAlert, "データの引き継ぎを行います",
                       "ユーザーデータの引き継ぎを行います。\n"
                       "引き継ぎ後、元の端末ではこのIDでゲームをプレイする事はできなくなります。\n"
                       "本当に引き継ぎを行ってよろしいですか？",
                       "引き継ぐ", "キャンセル",
                       engine::WhenAlive(this, [=, this] { Try([&] { InheritedRequest(id, pass); }); }));
}

void StartSceneController::InheritedRequest(const std::string& id, const std::string& pass) {
    ShowLoading();
    // On failure `mover` is left as it is, so that another try with this ID sends the same uuid.
    InheritedExcuteEntity::Post(
        InheritedExcuteEntity::Request{id, pass, IdentityFor(id)},
        Then([this, id](const InheritedExcuteEntity& reply) {
            // The new identity is taken first and `mover` cleared after it. The other way round, a
            // failure in between would lose the only uuid that finds the account again.
            TakeIdentity(reply.uuid, id);
            *mover = {};
            HideLoding();
            Close(*inheritedMenu);
            // The running game still belongs to the old account, so the only way on is
            // RestartGame: tapping beside the box doesn't close it.
            ModalObject::Popup(Templates::GenericMsgBoxOk,
                               TextData::Format(IDs::Success_1, IDs::Data_Takeover),
                               "データの引き継ぎに成功しました。\nアプリを再起動します。", "Close", "",
                               RestartGame, {}, false)
                ->SetDontDissmissOnTap(true)
                ->PushPopup(BoxDelay);
        }),
        FailureBox(TextData::Format(IDs::Fail_1, IDs::Data_Takeover), *inheritedMenu));
}

// Builds the failure handler for a request started from `menu`. The title is copied into it, while
// the menu is held by reference, which is sound because the menus belong to this controller and
// WhenAlive drops the call once it is gone.
StartSceneController::Failed StartSceneController::FailureBox(std::string title, TitleMenu& menu) {
    return engine::WhenAlive(this, [this, title, &menu](const ErrorInfo& error) {
        HideLoding();
        const auto closeMenu = engine::WhenAlive(this, [this, &menu] { Close(menu); });
        // An error without a message is shown as NoAnswer. The same callback is passed twice, so
        // that the menu folds whichever way the box is left.
        ModalObject::Popup(Templates::GenericMsgBoxOk, title,
                           error.errorMessage.empty() ? NoAnswer : error.errorMessage, "Close", "", closeMenu,
                           closeMenu, false)
            ->PushPopup(BoxDelay);
    });
}

// --- An account of the portal site

void StartSceneController::OpenCooperationIssue() {
    // Linking needs an account on this device; without loaded user data there is nothing to issue
    // an ID for.
    if (!UserGameData::Instance().IsLoaded())
        return ShowNotice("連携するデータがありません。\n先にゲームを始めてください。");
    ShowLoading();
    CooperationIssueEntity::Post(CooperationIssueEntity::Request{},
                                 Then([this](const CooperationIssueEntity& reply) {
                                     HideLoding();
                                     Close(*cooperationMenu);
                                     CreateDialog(Templates::CooperationIssueDialog)
                                         ->OnInit([reply](ModalComponents& parts, const auto&, const auto&) {
                                             parts["id_text"]->SetText(reply.id);
                                             parts["pass_text"]->SetText(reply.password);
                                             parts["expiration_date_text"]->SetText(reply.expire_at);
                                         })
                                         ->ShowPopup();
                                 }),
                                 FailureBox("連携エラー", *cooperationMenu));
}

void StartSceneController::OpenCooperationConfirm() {
    // Asks for the ID and password of the account to be linked. CooperationConfirm runs when the
    // dialog succeeds.
    CreateDialog(Templates::CooperationDialog)
        ->OnInit([](ModalComponents& parts, const auto&, const auto&) {
            const auto ok = parts["ok"]->FetchComponent<engine::Button>();
            const auto id = parts["id_input"]->FetchComponent<engine::InputField>();
            const auto pass = parts["pass_input"]->FetchComponent<engine::InputField>();
            // Either field changing decides anew about the button: an ID without a password leaves
            // it off, and clearing one of two filled fields turns it off again.
            Combine(id->Changed(), pass->Changed())
                .Subscribe(ok.get(), [ok](const std::string& idText, const std::string& passText) {
                    ok->interactable = !idText.empty() && !passText.empty();
                });
        })
        ->OnSuccess(
            engine::WhenAlive(this,
                              [this](ModalComponents& parts) {
                                  // The texts are read from the dialog's own parts at the moment
                                  // of success, so they are what the player last entered.
                                  const auto text = [&](const char* name) {
                                      return parts[name]->FetchComponent<engine::InputField>()->GetText();
                                  };
                                  CooperationConfirm(text("id_input"), text("pass_input"));
                              }))
        ->ShowPopup();
}

// Only asks the server which account the ID and password stand for. The player sees its ID and
// name and has to agree before CooperationExecute sends the same pair again to do the linking.
void StartSceneController::CooperationConfirm(const std::string& id, const std::string& pass) {
    ShowLoading();
    CooperationConfirmEntity::Post(
        CooperationRequest(id, pass), Then([=, this](const CooperationConfirmEntity& reply) {
            HideLoding();
            ModalObject::Popup(Templates::ModalAlert, "データ連携確認",
                               "下記のユーザーデータを連携します\nユーザーID:" + reply.coop_id +
                                   "\nユーザーネーム:" + reply.nickname,
                               "", "", engine::WhenAlive(this, [=, this] { CooperationExecute(id, pass); }),
                               {}, false)
                ->SetPlainLabel()
                ->ShowPopup();
        }),
        FailureBox("連携エラー", *cooperationMenu));
}

void StartSceneController::CooperationExecute(const std::string& id, const std::string& pass) {
    ShowLoading();
    CooperationExecuteEntity::Post(CooperationRequest(id, pass),
                                   Then([this](const CooperationExecuteEntity& reply) {
                                       // The account code comes from the reply here, unlike in
                                       // InheritedRequest, where the ID the player typed is used.
                                       TakeIdentity(reply.uuid, reply.user_code);
                                       HideLoding();
                                       Close(*cooperationMenu);
                                       // The identity has already changed, so there is nothing
                                       // left to cancel: the cancel button is removed and a tap
                                       // beside the dialog is ignored, which leaves RestartGame as
                                       // the way on.
                                       ModalObject::Popup(Templates::ModalAlert, "データ連携完了",
                                                          "データ連携が完了しました\nタイトルへ戻ります\n",
                                                          "", "", RestartGame, {}, false)
                                           ->RemoveComponent({ModalConstant::Cancel})
                                           ->SetDontDissmissOnTap(true)
                                           ->ShowPopup();
                                   }),
                                   FailureBox("連携エラー", *cooperationMenu));
}
