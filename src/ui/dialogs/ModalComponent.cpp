/*
 * Finds and sets the words of a dialog's part, and narrows a dialog's buttons when their area is
 * switched on.
 */
#include "ui/dialogs/ModalComponent.h"

#include "engine/controls/LayoutGroups.h"
#include "engine/draw/Text.h"

COMPONENT(ModalComponent)
COMPONENT(ModalButtonArea)

engine::Ref<engine::Text> ModalComponent::Caption() const {
    return node->GetInChildren<engine::Text>(true);
}

void ModalComponent::SetText(const std::string& text) const {
    Caption()->text = text;
}

void ModalComponent::SetText(N7::Utils::TextData::IDs id) const {
    SetText(N7::Utils::TextData::Get(id).text);
}

void ModalButtonArea::OnEnable() {
    std::vector<engine::Node*> buttons;
    for (engine::Node* child : node->Children())
        if (child->IsActive())
            buttons.push_back(child);
    const auto* row = node->Get<engine::Row>();
    // With no buttons, size() - 1 would wrap around and the room be divided by zero.
    if (!row || buttons.empty())
        return;
    // At a width of 660, padding of 10 on each side, spacing of 20 and three buttons, gaps is 40
    // and room 200: a button of 240 shrinks to 200, one of 150 keeps its width.
    const float gaps = row->spacing * (buttons.size() - 1);
    const float room = (node->Size().x - row->padding.left - row->padding.right - gaps) / buttons.size();
    for (engine::Node* button : buttons)
        button->SetSize({std::min(button->Size().x, room), button->Size().y});
}
