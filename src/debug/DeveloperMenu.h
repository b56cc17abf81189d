#pragma once

#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"

// Leads to every developers' scene. Each row of the files in content/resources/Developer/ is one button.
class DeveloperMenu : public engine::Component {
public:
    struct Entry {
        std::string group, label, scene;
        bool needsPlayer = false;
    };

    engine::Ref<engine::Text> heading;  // the originals, inactive in the layout
    engine::Ref<engine::Node> grid;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Node> hint;  // tells how to get a player
    MEMBERS(DeveloperMenu, Component, required(heading, grid, button, hint))

    // In the order of the files' names, then of their rows.
    static std::vector<Entry> Entries();
    // From any screen, whose dialogs, sounds, mix and speed end with it.
    static void Return();

    void OnStart() override;

private:
    engine::Node& AddGroup(const std::string& name);
    void Offer(const Entry& entry, engine::Node& group);
};

// The tab that leads back to the menu. Once a developer has seen the menu, it lies over every other screen.
class DeveloperTab : public engine::Component {
public:
    engine::Ref<engine::Node> tab;
    MEMBERS(DeveloperTab, Component, required(tab))
    ACTIONS(OpenMenu)

    static void Install();

    void OnUpdate() override;
    void OpenMenu() { DeveloperMenu::Return(); }
};
