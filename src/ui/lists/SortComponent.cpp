/*
 * Runs one group of buttons: it sets the grid, fills in the headings, hands its toggle group and
 * button area to the code that adds a button, and keeps "All" apart from the other choices.
 */
#include "ui/lists/SortComponent.h"

#include "engine/draw/Text.h"
#include "ui/lists/SortButton.h"

COMPONENT(SortComponent)

std::vector<SortComponent::SortButton*> SortComponent::GetSortButtons() const {
    std::vector<SortButton*> buttons;
    for (const engine::Node* child : buttonArea->Children())
        if (auto* button = child->Get<SortButton>(); button && child->IsActive())
            buttons.push_back(button);
    return buttons;
}

void SortComponent::SetSize(float buttonSize, int column) {
    grid->cell.x = buttonSize;
    grid->columns = column;
}

void SortComponent::Setup(const std::string& title,
                          const std::function<void(engine::ToggleGroup&, engine::Node&)>& setup,
                          const std::string& headLineTitleText) {
    const auto show = [](const auto& line, const auto& words, const std::string& text) {
        // Setup runs once for each button, and an empty text leaves a heading as it was.
        if (text.empty() || !line)
            return;
        line->SetActive(true);
        words->text = text;
    };
    show(headLine, headLineTitle, headLineTitleText);
    show(underLine, underLineTitle, title);
    if (setup)
        setup(*toggleGroup, *buttonArea);
}

void SortComponent::SetComponentSpriteImpl(bool isAll) {
    // With "All" in the list, it goes on and the others go off. With a list of A and B, only "All"
    // is switched off, and A and B are not touched.
    for (SortButton* button : GetSortButtons())
        if (isAll || button->isAll)
            button->ToggleComponent().SetOn(isAll && button->isAll);
}
