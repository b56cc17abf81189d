#pragma once

#include "engine/controls/Button.h"
#include "ui/widgets/BasePage.h"
#include "ui/widgets/ExText.h"

namespace N7::Card {

// The page of the card menu over which the list of items lies. That scene is there only while the page is.
class ItemPage : public BasePage {
public:
    MEMBERS(ItemPage, BasePage)
    ACTIONS(Close)

    void Close() { GotoTopPage(); }

    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    void OnLoaded(engine::Scene* scene);

    engine::Ref<engine::Node> itemScene;  // one of its nodes
    bool shown = false;
};

// A board with a title that tells how something went.
class ResultView : public View::BaseView {
public:
    engine::Ref<UI::ExText> title;
    engine::Ref<engine::Button> closeButton;
    MEMBERS(ResultView, BaseView, title, closeButton)
    ACTIONS(Show, Dissmiss)

    void Show() { node->SetActive(true); }
    void Dissmiss() { node->SetActive(false); }
};

}  // namespace N7::Card
