#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class WebPanel;
namespace engine {
class Button;
}

namespace N7::View {

// A web page in a rectangle of the interface.
class WebView : public engine::Component {
public:
    static constexpr const char* TemplatePath = "Layouts/Prefabs/Common/WebView";
    MEMBERS(WebView, Component)

    // A new one from its template.
    static WebView& CreateBelow(engine::Node& parent);

    // Canvas units: how far its centre is from that of the screen, and its size.
    void SetRect(engine::Vec2 center, engine::Vec2 size);
    void SetMergein(float top, float left, float bottom, float right);
    // Loads without showing.
    void Load(const std::string& url, bool transparent);
    void LoadArticle(const std::string& url);
    // When the player closes the page from within, `closeAction` runs; the next load gets a new panel.
    void LoadAndShow(const std::string& url, bool transparent, std::function<void()> closeAction);
    // The close action of a dialog's page.
    static std::function<void()> Pressing(const engine::Ref<engine::Button>& button);
    void SetShow(bool show);

    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    WebPanel& Panel();
    void Place(engine::Node& panel) const;

    struct {
        float top = 10, left = 10, bottom = 10, right = 10;  // canvas units from the edges of the screen
    } edge;
    engine::Ref<WebPanel> pluginView;
    bool isShown = false;
};

}  // namespace N7::View
