/*
 * Opens the dialogs of the title as static functions that hold no state of their own, so they can
 * be called without a scene controller. The web pages get their addresses from ArticleEntity, and
 * clearing the cache runs only after the player has agreed.
 */
#include "flow/title/TitleDialogs.h"

#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/api/Title.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "flow/download/GameFiles.h"
#include "flow/title/ArticleDialog.h"
#include "scenario/files/ScenarioCommonResourceManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/widgets/ExText.h"

using N7::Entities::ArticleEntity;
using N7::UI::DoubleTabDialog;
using N7::Utils::TextData;
using Templates = ModalCreatorTemplatesName;
using IDs = TextData::IDs;

namespace {

// The files go first, then both managers are cleaned, so that neither keeps hold of what came from
// them. Only files that could not be deleted are reported, by their number.
void DeleteCache() {
    const auto left = GameFiles::DeleteCache();
    N7::GameResourceManager::Instance()->Clean();
    N7::ScenarioCommonResourceManager::Instance()->Clean();
    if (!left.empty())
        Notice("キャッシュクリア", Format("{0}件のファイルを削除できませんでした。", left.size()));
}

}  // namespace

// Returns the dialog, so that the caller can wait for it. Both ways out give one, the notice as
// well as the web pages.
Modal TitleDialogs::OpenInformationAt(const std::string& openUrl) {
    const std::string topics = ArticleEntity::GetURL("topics"),
                      defects = ArticleEntity::GetURL("defect_topics");
    // Both addresses have to be empty for the notice; with one of them the tabs still open.
    if (topics.empty() && defects.empty())  // a game that must be updated is not told of any pages
        return Notice(TextData::Get(IDs::Infomation).text, "このページは表示できません。");
    // The addresses are captured by value, because the dialog may be set up after this function
    // has returned.
    return DialogInTurn<DoubleTabDialog>(
        Templates::DoubleTabDialog, [=](DoubleTabDialog& dialog, ModalComponents& parts) {
            dialog.title->SetTextDataId(IDs::Infomation);
            dialog.okButton->node->SetActive(false);
            parts[ModalConstant::Cancel]->SetText(IDs::Close);
            dialog.cautionLabel->SetTextDataId(IDs::Empty);
            dialog.SetUpWebview(TextData::Get(IDs::Infomation_Update).text,
                                TextData::Get(IDs::Infomation_Failure).text, topics, defects, PageCenter,
                                PageSize, openUrl);
        });
}

void TitleDialogs::OpenInquiry() {
    ArticleDialog(IDs::Menu_Support_Contact, "inquiry")->ShowPopup();
}

void TitleDialogs::OpenTermOfUse() {
    ArticleDialog(IDs::Menu_Support_TermOfUse, ArticleEntity::ArticleInfo::Terms)->PushPopup();
}

void TitleDialogs::OpenCacheDeleteDialog() {
    ModalObject::Popup(Templates::ModalAlert, "キャッシュクリア", "CacheDeleteAlert", "はい", "いいえ",
                       DeleteCache);
}

void TitleDialogs::TellUnfinished(const std::exception& error) {
    // The exception's own text goes only to the log; the player gets a general message with
    // advice.
    engine::LogError(std::string("title: ") + error.what());
    Notice("エラー", "処理を完了できませんでした。\n端末の空き容量をご確認のうえ、もう一度お試しください。");
}
