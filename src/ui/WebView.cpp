/*
 * Places a web page over part of a canvas. The wanted rectangle becomes four edge distances in
 * screen pixels, kept in edge, and LoadAndShow hands them to the panel. So the rectangle has to be
 * set before that call.
 */
#include "ui/WebView.h"

#include "app/Config.h"
#include "app/WebPanel.h"
#include "engine/Canvas.h"
#include "engine/Image.h"
#include "engine/Layout.h"
#include "engine/Screen.h"
#include "engine/World.h"

namespace N7::View {

COMPONENT(WebView)

WebView& WebView::CreateBelow(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate(TemplatePath), &parent).Get<WebView>();
}

void WebView::OnCreate() {
    if (auto* placeholder = node->Get<engine::Image>())
        placeholder->SetEnabled(false);
}

// The centre counts from the middle of the canvas, with y upwards. On a canvas 1000 high, a height
// of 550 around y 20 leaves 225 - 20 = 205 above and 225 + 20 = 245 below.
void WebView::SetRect(engine::Vec2 center, engine::Vec2 size) {
    const engine::Canvas* canvas = engine::Canvas::Of(*node);
    const engine::Vec2 whole = canvas ? canvas->node->Size() : Config::SystemConfig::Resolution;
    const engine::Vec2 around = (whole - size) / 2;
    SetMergein(around.y - center.y, around.x - center.x, around.y + center.y, around.x + center.x);
}

void WebView::SetMergein(float top, float left, float bottom, float right) {
    const engine::Canvas* canvas = engine::Canvas::Of(*node);
    const float height = canvas ? canvas->node->Size().y : Config::SystemConfig::Resolution.y;
    const float pixels = engine::Screen::Size().y / height;
    edge = {top * pixels, left * pixels, bottom * pixels, right * pixels};
}

// Made at the first use and hidden, so that Load can prepare a page for SetShow to reveal.
WebPanel& WebView::Panel() {
    if (!pluginView) {
        pluginView = &WebPanel::CreateBelow(*node);
        pluginView->SetShow(false);
    }
    return *pluginView;
}

void WebView::Load(const std::string& url, bool transparent) {
    Panel().Load(url, transparent);
}

void WebView::LoadAndShow(const std::string& url, bool transparent) {
    Panel().SetInsets(edge.top, edge.left, edge.bottom, edge.right);
    Panel().SetShow(true);
    Panel().Load(url, transparent);
}

void WebView::SetShow(bool show) {
    if (pluginView)
        pluginView->SetShow(show);
}

// A page is not left open for whoever takes up the device next.
void WebView::OnPause(bool) {
    SetShow(false);
}

}  // namespace N7::View
