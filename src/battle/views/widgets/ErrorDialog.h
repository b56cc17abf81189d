#pragma once

#include <string>

#include "engine/draw/Text.h"
#include "engine/scene/Node.h"

namespace Battle::BattleMain {

// Where a battle reports faults of its data. A player never sees them: the battle goes on without what is
// missing, so Show opens nothing. On no screen yet.
class ErrorDialog : public engine::Component {
public:
    engine::Ref<engine::Node> errorDialog;
    engine::Ref<engine::Text> title, description;
    MEMBERS(ErrorDialog, Component, errorDialog, title, description)
    ACTIONS(Close)

    static void Show(const std::string& heading = {}, const std::string& words = {});

    void SetTitle(std::string text) { title->text = std::move(text); }
    void SetDescription(std::string text) { description->text = std::move(text); }
    void Close() { errorDialog->SetActive(false); }
};

}  // namespace Battle::BattleMain
