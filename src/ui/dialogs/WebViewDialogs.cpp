/*
 * Puts a web page into a dialog in two steps. SetUpWebview creates the WebView and sets its
 * rectangle at once, but only stores the load; OnStart runs it. SetUpWebview therefore has to come
 * before OnStart, which does nothing without it. A close from within the page presses the dialog's
 * own button.
 */
#include "ui/dialogs/WebViewDialogs.h"

#include "engine/controls/Button.h"
#include "ui/dialogs/WebView.h"
#include "ui/widgets/ExText.h"

using N7::View::WebView;

COMPONENT(GenericWebViewDialog)

namespace {

std::function<void()> Prepare(engine::Node& dialog, const std::string& url, bool transparent,
                              engine::Vec2 center, engine::Vec2 size,
                              const engine::Ref<engine::Button>& close) {
    WebView& web = WebView::CreateBelow(dialog);
    web.SetRect(center, size);
    // Runs after Prepare has returned, so the address and the button are captured by value.
    return [page = engine::Ref<WebView>(&web), url, transparent, close] {
        page->LoadAndShow(url, transparent, WebView::Pressing(close));
    };
}

}  // namespace

void GenericWebViewDialog::SetupHeader(const std::string& text) {
    headerObject->SetActive(!text.empty());
    title->text = text;
}

void GenericWebViewDialog::SetUpWebview(const std::string& url, engine::Vec2 center, engine::Vec2 size) {
    onStart = Prepare(*node, url, false, center, size, cancelButton);
}

void GenericWebViewDialog::OnStart() {
    // Emptied before the call, so the page is loaded once even if OnStart runs again.
    if (const auto start = std::exchange(onStart, {}))
        start();
}

namespace N7::UI {

COMPONENT(SupportWebViewDialog)

void SupportWebViewDialog::SetUpWebview(const std::string& text, const std::string& url, engine::Vec2 center,
                                        engine::Vec2 size) {
    title->text = text;
    onStart = Prepare(*node, url, true, center, size, closeButton);
}

void SupportWebViewDialog::OnStart() {
    if (const auto start = std::exchange(onStart, {}))
        start();
}

}  // namespace N7::UI
