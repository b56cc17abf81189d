/*
 * Fills a dialog of two tabs with titles and with either nodes that the caller made or two web
 * pages. Nodes go into the dialog's scroll list and are switched on and off with the toggles. Web
 * pages are prepared by SetUpWebview but loaded in OnStart, so SetUpWebview has to come before the
 * start. From then on a tab loads its page when it is switched on, and again when it is touched
 * while lit.
 */
#include "ui/dialogs/DoubleTabDialog.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Image.h"
#include "engine/scene/World.h"
#include "ui/dialogs/WebView.h"
#include "ui/lists/ToggleTab.h"
#include "ui/overlays/UILoading.h"
#include "ui/widgets/ExText.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::UI {

namespace {

// Tells of a touch on a tab that is lit already, of which a toggle makes nothing.
class LitTab : public engine::Component, public engine::IPointerDown, public engine::IPointerClick {
public:
    MEMBERS(LitTab, Component)

    engine::Subject<> touched;

    // The state is kept at the press, because by the click the toggle may have been switched on by
    // that very touch. A press on an unlit tab leaves wasOn false, so its click sends nothing.
    void OnPointerDown(const engine::PointerEvent&) override { wasOn = node->Get<engine::Toggle>()->IsOn(); }
    void OnPointerClick(const engine::PointerEvent& event) override {
        if (wasOn && !event.dragging)
            touched.Send();
    }

private:
    bool wasOn = false;
};

}  // namespace

COMPONENT(DoubleTabDialog)

void DoubleTabDialog::SetUp(const std::string& leftTitle, const std::string& rightTitle) {
    for (auto* text : leftButton->node->GetAllInChildren<engine::Text>(true))
        text->text = leftTitle;
    for (auto* text : rightButton->node->GetAllInChildren<engine::Text>(true))
        text->text = rightTitle;
}

void DoubleTabDialog::SetUp(const std::string& leftTitle, const std::string& rightTitle,
                            engine::Node& content) {
    SetUp(leftTitle, rightTitle);
    Put(content);
}

void DoubleTabDialog::Put(engine::Node& content) {
    // Content that already holds the list's content node stays where it is: moved, it would hang
    // below its own child.
    engine::Node* place = recScroll->scrollRect->content.get();
    if (!place->IsBelow(&content))
        content.SetParent(place, false);
}

void DoubleTabDialog::SetUp(const std::string& leftTitle, const std::string& rightTitle,
                            engine::Node& leftContent, engine::Node& rightContent) {
    SetUp(leftTitle, rightTitle, leftContent);
    Put(rightContent);
    rightContent.SetActive(false);
    // Both toggles are read anew at each change, so it does not matter which of them caused it.
    toggleTab->OnPageChangedAsObservable().Subscribe(this,
                                                     [this, left = engine::Ref<engine::Node>(&leftContent),
                                                      right = engine::Ref<engine::Node>(&rightContent)] {
                                                         left->SetActive(leftButton->IsOn());
                                                         right->SetActive(rightButton->IsOn());
                                                     });
}

void DoubleTabDialog::SetUpWebview(const std::string& leftTitle, const std::string& rightTitle,
                                   const std::string& leftUrl, const std::string& rightUrl,
                                   engine::Vec2 center, engine::Vec2 size, const std::string& openUrl) {
    SetUp(leftTitle, rightTitle);
    webView = &View::WebView::CreateBelow(*node);
    webView->SetRect(center, size);
    // The addresses are captured as copies, since the parameters are references that may be gone
    // by the time OnStart runs.
    onStart = [=, this] { OnWebViewStart(leftUrl, rightUrl, openUrl); };
}

void DoubleTabDialog::OnStart() {
    // Emptied before the call, so that a second start would not load and subscribe again. Without
    // web pages there is nothing to run.
    if (const auto start = std::exchange(onStart, {}))
        start();
}

void DoubleTabDialog::OnWebViewStart(const std::string& leftUrl, const std::string& rightUrl,
                                     const std::string& openUrl) {
    if (!leftUrl.empty())
        webView->LoadAndShow(leftUrl, true, View::WebView::Pressing(cancelButton));
    Follow(*leftButton, leftUrl);
    Follow(*rightButton, rightUrl);
    if (!openUrl.empty())
        webView->LoadArticle(openUrl);
}

void DoubleTabDialog::Follow(engine::Toggle& tab, const std::string& url) {
    // A tab without an address is not followed: switching to it leaves the web view as it is.
    if (url.empty())
        return;
    const auto open = [this, url] {
        // A pause may have hidden it.
        webView->LoadAndShow(url, true, View::WebView::Pressing(cancelButton));
        PlayButtonSE();
    };
    tab.Changed().Subscribe(this, [open](bool isOn) {
        if (isOn)
            open();
    });
    tab.node->GetOrAdd<LitTab>().touched.Subscribe(this, open);  // back from an article
}

void DoubleTabDialog::PlayButtonSE() {
    // The first call only clears the flag; the sound begins with the second.
    if (!std::exchange(isFirstSE, false))
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
}

}  // namespace N7::UI
