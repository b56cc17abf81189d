/*
 * Gives menu toggles, buttons and filter marks their words, colours and pictures. Controls left
 * unset are looked up on the node at first use and then kept.
 */
#include "ui/lists/MenuButton.h"

#include "data/rules/ConstsSettings.h"

using N7::Data::ConstsSettings;

namespace N7::View::Thumb {

COMPONENT(MenuToggle)
COMPONENT(MenuButton)
COMPONENT(FilterButton)
COMPONENT(NarrowIconView)

engine::Toggle& MenuToggle::ToggleComponent() {
    if (!toggle)
        toggle = node->Get<engine::Toggle>();
    return *toggle;
}

void MenuToggle::OnCreate() {
    // ToggleComponent() fills `toggle` before the callback can run, which is why the callback
    // reads it directly.
    ToggleComponent().Changed().Subscribe(this, [this](bool on) {
        if (const auto& picture = toggle->image)
            picture->color = on ? engine::Color(0, 0, 0, 0) : engine::Color();
        typeText->color = on ? onColor : offColor;
    });
}

engine::Button& MenuButton::Own() {
    if (!button)
        button = node->Get<engine::Button>();
    return *button;
}

void MenuButton::SetClick(const engine::Object* owner, std::function<void()> click) {
    // Listeners go even when `click` is empty, so an empty function leaves the button without an
    // action.
    Own().ForgetListeners();
    if (click)
        Own().Clicked().Subscribe(owner, [click = std::move(click)] { click(); });
}

void FilterButton::SetElement(N7::Data::Element e) {
    if (e == N7::Data::Element::All) {
        elementIcon->node->SetActive(false);
        typeText->align = {{0.5f, 0.5f}};
        typeText->node->SetPosition({});
    }
    // All comes through here as well, so both tables need an entry for it.
    elementIcon->color = ConstsSettings::colors.at(e);
    SetTextDataId(ConstsSettings::displayNames.at(e));
}

void NarrowIconView::SetActive(bool active) {
    if (!narrowText || !narrowImage)
        return;
    narrowText->color.a = active ? 0.5f : 1;
    narrowImage->sprite = active ? narrowOff : narrowOn;
}

}  // namespace N7::View::Thumb
