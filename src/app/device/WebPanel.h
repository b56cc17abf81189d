#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/text/PageText.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/io/Http.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// What a page consists of. It becomes as high as its words or its picture need, and never lower than its
// original.
class WebPiece : public engine::Component {
public:
    engine::Ref<engine::Text> words, date, lead;
    engine::Ref<engine::Image> picture;
    bool widePicture = false;  // as wide as the page
    MEMBERS(WebPiece, Component, words, date, lead, picture, widePicture)

    void Fill(const PageText::Block& block);
    void ShowPicture(engine::Sprite sprite);
    void Fit(float width);

    void OnCreate() override { least = node->Size(); }

private:
    engine::Vec2 least;
};

// The web view of a device that has none: it shows what a page says, and a button opens the page itself in
// the browser of the device. Links within the site are followed in the panel, others in the browser.
class WebPanel : public engine::Component {
public:
    engine::Ref<engine::Node> background, loading, failed, content;
    // Originals of what a page consists of; news is a link with a picture, prize an item with one.
    engine::Ref<engine::Node> heading, paragraph, item, link, picture, news, prize;
    MEMBERS(WebPanel, Component, background, loading, failed, content, heading, paragraph, item, link,
            picture, news, prize)
    ACTIONS(OpenInBrowser)

    std::function<void(const PageText::Message&)> onMessage;
    std::function<void()> onCloseRequest;  // the player follows a link to page://close

    static WebPanel& CreateBelow(engine::Node& parent);

    // A transparent page lies on a board. It begins with its title, unless the board `namesIt`.
    void Load(const std::string& address, bool transparent, bool namesIt = false);
    // A page below the one that was loaded, on the same ground.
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
    void LoadPicture(WebPiece& piece, const std::string& from);
    void Follow(std::string to);
    void FitLines();
    void AbortCalls();

    std::string address;
    bool showsTitle = false;
    float fittedWidth = 0;
    std::optional<engine::HttpCall> call;
    std::vector<engine::HttpCall> pictureCalls;
};
