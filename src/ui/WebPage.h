/*
 * Holds the address and title that a caller sets until the page appears, and the web view that
 * shows them.
 */
#pragma once

#include "app/TextData.h"
#include "screens/BaseView.h"
#include "screens/PageViewButton.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace N7::View {
class WebView;
}

// A page of a screen that shows a web page.
class WebPage : public N7::View::BaseView,
                public N7::View::IWebPage,
                public N7::View::IPageViewOnAppear,
                public N7::View::IPageViewOnDissapear {
public:
    using IDs = N7::Utils::TextData::IDs;

    std::string Url;
    IDs TitleText = IDs::None;  // None: "help"
    bool transparent = true;
    engine::Ref<engine::Button> closeBtn;
    engine::Ref<engine::Text> titleText;
    MEMBERS(WebPage, BaseView, Url, TitleText, transparent, closeBtn, titleText)

    void SetPage(const std::string& url, IDs title) override;
    // Uses Url and TitleText as they stand at that moment, so SetPage has to come before it.
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

    void OnCreate() override;

private:
    // Null until the first appearance, which makes it.
    engine::Ref<N7::View::WebView> web;
};
