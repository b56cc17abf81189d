#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// The button that leads to the lessons; its page opens them. A badge, once shown, stands on every such button
// until one of them is pressed.
class BraveButton : public engine::Component {
public:
    engine::Ref<engine::Node> badge;
    MEMBERS(BraveButton, Component, required(badge))

    static bool& availableBadge();

    void OnClick();
    void ShowBadge();
    void HideBadge();

    void OnCreate() override { badge->SetActive(availableBadge()); }
    void OnStart() override;
};
