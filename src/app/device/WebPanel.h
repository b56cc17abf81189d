#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/text/PageText.h"
#include "engine/draw/Text.h"
#include "engine/io/Http.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// The web view of a device that has none: it shows what a page says, and a button opens the page itself in
// the browser of the device. Links within the site are followed in the panel, others in the browser.
class WebPanel : public engine::Component {
public:
    engine::Ref<engine::Node> background, loading, failed, content;
    engine::Ref<engine::Node> heading, paragraph, item, link;  // originals of what a page consists of
    MEMBERS(WebPanel, Component, background, loading, failed, content, heading, paragraph, item, link)
    ACTIONS(OpenInBrowser)

    std::function<void(const PageText::Message&)> onMessage;
    std::function<void()> onCloseRequest;  // the player follows a link to page://close

    static WebPanel& CreateBelow(engine::Node& parent);

    // A transparent page lies on a board that names it; others begin with their title.
    void Load(const std::string& address, bool transparent);
    // A page below the one that was loaded, with its headline: the board around it names only the first.
    void LoadArticle(const std::string& address);
    // How far it stays away from the edges of the screen, in pixels.
    void SetInsets(float top, float left, float bottom, float right);
    void SetShow(bool show) { node->SetActive(show); }
    void OpenInBrowser();

    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    void Show(const engine::HttpReply& reply);
    void Add(const PageText::Block& block);
    void Follow(std::string to);
    void FitLines();

    std::string address;
    bool showsTitle = false;
    float fittedWidth = 0;
    std::optional<engine::HttpCall> call;
};
