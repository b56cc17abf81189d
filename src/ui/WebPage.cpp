/*
 * On each appearance a new web view is built below the page's node and loads the address that
 * SetPage stored before. The close button takes the view away and then pops the page.
 */
#include "ui/WebPage.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/Button.h"
#include "engine/Text.h"
#include "engine/World.h"
#include "ui/WebView.h"

using N7::Sound::Conductor;
using N7::Sound::SEList;

COMPONENT(WebPage)

void WebPage::OnCreate() {
    closeBtn->Clicked().Subscribe(this, [this] {
        Conductor::PlaySE(SEList::system_se_cancel_button);
        OnDissapearWindow();
        pageView->Controller->PopWindow();
    });
}

void WebPage::SetPage(const std::string& url, IDs title) {
    Url = url;
    TitleText = title;
}

void WebPage::OnAppearWindow(const std::any&) {
    Conductor::PlaySE(SEList::system_se_common_open);
    // A view left from an earlier appearance goes first, or two would lie over each other.
    OnDissapearWindow();
    web = &N7::View::WebView::CreateBelow(*node);
    web->SetRect({0, 20}, {1560, 550});
    web->LoadAndShow(Url, transparent);
    titleText->text = N7::Utils::TextData::Get(TitleText == IDs::None ? IDs::Help : TitleText).text;
}

void WebPage::OnDissapearWindow() {
    if (web)
        engine::Destroy(web->node);
}
