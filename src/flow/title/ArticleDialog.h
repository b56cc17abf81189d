#pragma once

#include "app/text/TextData.h"
#include "engine/scene/Component.h"
#include "ui/dialogs/ModalObject.h"

// Where pages stand in such dialogs: around the middle of the screen.
constexpr engine::Vec2 PageCenter{0, 0}, PageSize{1580, 600};

// One of the game's web pages, which the server names by labels. Still to be shown.
Modal ArticleDialog(N7::Utils::TextData::IDs title, const std::string& label);

// Stands beside a button and opens such a page.
class ArticleButton : public engine::Component {
public:
    N7::Utils::TextData::IDs title;
    std::string label;
    bool openBrowser = false;  // instead of a dialog
    MEMBERS(ArticleButton, Component, title, label, openBrowser)

    ArticleButton();  // titled "Help"
    void OnStart() override;

private:
    void Open();
};
