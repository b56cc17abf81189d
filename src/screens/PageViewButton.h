#pragma once

#include "app/text/TextData.h"
#include "engine/scene/Component.h"

namespace N7::View {

// A page that shows a web page.
struct IWebPage {
    virtual ~IWebPage() = default;
    virtual void SetPage(const std::string& url, Utils::TextData::IDs title) = 0;
};

// Stands beside a button and leads to another page of the screen, or to a web page.
class PageViewButton : public engine::Component {
public:
    engine::Ref<engine::Node> selfPage, targetPage;  // nodes with views
    std::string targetURL;
    std::string targetUrlLabel;  // of the server's list of articles
    bool openBrowser = false;    // instead of the target page
    bool addUserIdToUrl = false;
    MEMBERS(PageViewButton, Component, selfPage, targetPage, targetURL, targetUrlLabel, openBrowser,
            addUserIdToUrl)
    ACTIONS(DoAction)

    void OnStart() override;
    void DoAction();

private:
    void OpenUrl(std::string url, std::string_view label);
};

}  // namespace N7::View
