/*
 * Holds a web page in a panel below its node, made on the first load and hidden until asked for.
 * SetRect and SetMergein only store margins; LoadAndShow turns them into a place for the panel,
 * shows it and starts the page, so the margins must be set before it.
 */
#include "ui/dialogs/WebView.h"

#include "app/Config.h"
#include "app/device/Platform.h"
#include "app/device/WebPanel.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7::View {
namespace {

engine::Vec2 CanvasSize(const engine::Node& node) {
    const engine::Canvas* canvas = engine::Canvas::Of(node);
    return canvas ? canvas->node->Size() : Config::SystemConfig::Resolution;
}

void OnMessage(const PageText::Message& message) {
    const auto url = message.args.find("url");
    if (message.path != "open" || url == message.args.end())
        return;
    engine::LogDebug(url->second);
    Platform::Current().OpenLink(url->second);
}

}  // namespace

COMPONENT(WebView)

WebView& WebView::CreateBelow(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate(TemplatePath), &parent).Get<WebView>();
}

void WebView::OnCreate() {
    if (auto* placeholder = node->Get<engine::Image>())
        placeholder->SetEnabled(false);
}

void WebView::SetRect(engine::Vec2 center, engine::Vec2 size) {
    const engine::Vec2 around = (CanvasSize(*node) - size) / 2;
    SetMergein(around.y - center.y, around.x - center.x, around.y + center.y, around.x + center.x);
}

void WebView::SetMergein(float top, float left, float bottom, float right) {
    edge = {top, left, bottom, right};
}

// In the dialog's own units: while it pops up, it has not its full size on the screen yet.
void WebView::Place(engine::Node& panel) const {
    engine::Anchoring place;
    place.size = CanvasSize(*node) - engine::Vec2{edge.left + edge.right, edge.top + edge.bottom};
    // Half the difference of opposite margins: 100 on the left and 40 on the right move the centre
    // 30 units to the right.
    place.at = engine::Vec2{edge.left - edge.right, edge.bottom - edge.top} / 2;
    // The panel hangs below this node, so the offsets from the node up to its canvas are taken off
    // again to keep the place relative to the canvas.
    for (const engine::Node* at = node; at && !at->Get<engine::Canvas>(); at = at->Parent())
        place.at -= at->Position().XY();
    panel.SetAnchoring(place);
}

WebPanel& WebView::Panel() {
    if (!pluginView) {
        pluginView = &WebPanel::CreateBelow(*node);
        pluginView->onMessage = OnMessage;
        SetShow(false);
    }
    return *pluginView;
}

void WebView::Load(const std::string& url, bool transparent) {
    Panel().Load(url, transparent);
}

void WebView::LoadArticle(const std::string& url) {
    Panel().LoadArticle(url);
}

// The closure holds its own reference to the button, and with a null one it does nothing. Pressing
// the button makes a close from within the page do what the dialog's button does.
std::function<void()> WebView::Pressing(const engine::Ref<engine::Button>& button) {
    return [button] {
        if (button)
            button->Press();
    };
}

void WebView::LoadAndShow(const std::string& url, bool transparent, std::function<void()> closeAction) {
    Panel().onCloseRequest = [panel = pluginView, closeAction = std::move(closeAction)] {
        if (closeAction)
            closeAction();
        if (panel)
            engine::Destroy(panel->node);
    };
    Place(*Panel().node);
    // Must follow the first Panel() call, which hides a new panel and resets isShown.
    SetShow(true);
    Panel().Load(url, transparent, transparent);  // the board's own page
}

void WebView::SetShow(bool show) {
    isShown = show;
    if (pluginView)
        pluginView->SetShow(show);
}

// The page leaves with the game, and comes back with it: its dialog would be empty.
void WebView::OnPause(bool paused) {
    // isShown itself is not changed here, so a page that was hidden before the pause stays hidden
    // after it.
    if (pluginView)
        pluginView->SetShow(isShown && !paused);
}

}  // namespace N7::View
