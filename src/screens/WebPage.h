#pragma once

#include "app/device/WebPanel.h"
#include "app/text/TextData.h"
#include "engine/controls/Button.h"
#include "screens/BaseView.h"
#include "screens/PageViewButton.h"

// A page of a screen that shows a web page while it is open. On no screen yet.
class WebPage : public N7::View::BaseView,
                public N7::View::IPageViewOnAppear,
                public N7::View::IPageViewOnDissapear,
                public N7::View::IWebPage {
public:
    std::string Url;
    N7::Utils::TextData::IDs TitleText;  // None reads "Help"
    bool transparent = true;
    engine::Ref<engine::Button> closeBtn;
    engine::Ref<engine::Text> titleText;
    MEMBERS(WebPage, BaseView, Url, TitleText, transparent, closeBtn, titleText)

    WebPage();
    void SetPage(const std::string& url, N7::Utils::TextData::IDs title) override;

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    void Close();

    engine::Ref<WebPanel> web;
};
