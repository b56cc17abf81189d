#pragma once

#include "engine/scene/Component.h"

// Ways of using dialogs, for those who write screens.
class ModalExample : public engine::Component {
public:
    MEMBERS(ModalExample, Component)
    ACTIONS(OpenModal, OpenModalCustom, OpenModalCustom2, OpenScrollViewDialog)

    void OpenModal();             // one over the other; an urgent and a normal one come later
    void OpenModalCustom();       // put together from parts, with a field
    void OpenModalCustom2();      // the same, which closes only when something was typed
    void OpenScrollViewDialog();  // a list, then a button more, then a choice
};

// Opens every template with something in it, to look at.
class DialogSheet : public engine::Component {
public:
    MEMBERS(DialogSheet, Component)
    ACTIONS(Open, OpenHelp, OpenError)

    void Open(const std::string& templateName);  // below Layouts/Prefabs/Modal/
    void OpenHelp();
    void OpenError();
};
