/*
 * Shows a web page in a panel that is made when the window appears and destroyed when it goes.
 * SetPage merely keeps the address and title, so it has to run before OnAppearWindow, which loads
 * them. The button and the panel's own close request both lead to Close, which removes the panel
 * before it pops the window.
 */
#include "screens/WebPage.h"

#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

COMPONENT(WebPage)

using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Utils::TextData;

WebPage::WebPage() : TitleText(TextData::IDs::None) {}

void WebPage::SetPage(const std::string& url, TextData::IDs title) {
    Url = url;
    TitleText = title;
}

void WebPage::OnCreate() {
    if (closeBtn)
        closeBtn->Clicked().Subscribe(this, [this] { Close(); });
}

void WebPage::OnAppearWindow(const std::any&) {
    Conductor::PlaySE(SEList::system_se_common_open);
    engine::LogDebug("url " + Url);
    web = &WebPanel::CreateBelow(*node);
    web->node->SetAnchoring({.at = {0, 20}, .size = {1560, 550}});
    // Pressing the button sends the panel's request the same way as a tap; without a button Close
    // is called directly.
    web->onCloseRequest = [this] { closeBtn ? closeBtn->Press() : Close(); };
    web->Load(Url, transparent, titleText != nullptr);
    if (titleText)
        titleText->text =
            TextData::Get(TitleText == TextData::IDs::None ? TextData::IDs::Help : TitleText).text;
}

void WebPage::OnDissapearWindow() {
    if (web)
        engine::Destroy(web->node);
}

void WebPage::Close() {
    Conductor::PlaySE(SEList::system_se_cancel_button);
    OnDissapearWindow();
    if (pageView)
        pageView->Controller->PopWindow();
}
