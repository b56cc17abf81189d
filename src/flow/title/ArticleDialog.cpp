/*
 * Opens a web page from a button, in the device's browser or in a web view dialog. A click turns
 * the label into an address first: an empty one ends in a message box, and otherwise openBrowser
 * picks the way. ArticleDialog only builds the modal, so its caller has to show it.
 */
#include "flow/title/ArticleDialog.h"

#include "app/device/Platform.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Title.h"
#include "engine/controls/Button.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/WebViewDialogs.h"

COMPONENT(ArticleButton)

using N7::Entities::ArticleEntity;
using N7::Utils::TextData;

Modal ArticleDialog(TextData::IDs title, const std::string& label) {
    return ModalObject::CreateModal(ModalCreatorTemplatesName::SupportWebViewDialog)
        ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut)
        ->OnInit([=](ModalComponents& parts, const auto&, const auto&) {
            // The callback holds copies of title and label, so it doesn't depend on the caller's
            // string. It looks the address up again by the label instead of being given it.
            const auto dialog = parts[ModalConstant::Base]->FetchComponent<N7::UI::SupportWebViewDialog>();
            dialog->okButton->node->SetActive(false);
            dialog->SetUpWebview(TextData::Get(title).text, ArticleEntity::GetURL(label), PageCenter,
                                 PageSize);
        });
}

ArticleButton::ArticleButton() : title(TextData::IDs::Help) {}

void ArticleButton::OnStart() {
    node->GetOrAdd<engine::Button>().Clicked().Subscribe(this, [this] { Open(); });
}

void ArticleButton::Open() {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_button);
    const std::string url = ArticleEntity::GetURL(label);
    // Tested before either way is taken, so neither the browser nor the dialog is handed an empty
    // address.
    if (url.empty())
        ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk, TextData::Get(title).text,
                           "このページは表示できません。");
    else if (openBrowser)
        Platform::Current().OpenLink(url);
    else
        ArticleDialog(title, label)->ShowPopup();
}
