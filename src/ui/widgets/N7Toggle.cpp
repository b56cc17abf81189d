/*
 * Styles a tab by its state: white title with a ring while on, brown without one while off. The
 * ring is the outline of the title's text, and CircleOutline shows or removes it as it is enabled
 * or disabled. N7Toggle looks for that component on the title's node, switches it at each change
 * of the toggle, and then runs the Callback.
 */
#include "ui/widgets/N7Toggle.h"

#include "data/rules/ConstsSettings.h"
#include "data/rules/GameConstants.h"
#include "engine/scene/Node.h"

using N7::Data::ColorOf;
using N7::Data::ColorPreset;
using N7::Data::Element;

namespace N7::Utils {

COMPONENT(CircleOutline)

void CircleOutline::SetEffectColor(engine::Color color) {
    m_EffectColor = color;
    // While inactive it only keeps the colour, which OnEnable shows later.
    if (IsActive())
        Show(m_EffectDistance);
}

void CircleOutline::Show(float width) {
    if (auto* text = node->Get<engine::Text>()) {
        text->outline = m_nEffectNumber > 0 ? width : 0;
        text->outlineColor = m_EffectColor;
        // Dividing first cancels that out: a ring of alpha 1 on letters of 0.5 is set to 2 and
        // comes out as 1. Letters of alpha 0 are left out, as nothing can be divided by it.
        if (!m_UseGraphicAlpha && text->color.a > 0)
            text->outlineColor.a /= text->color.a;  // the text multiplies it by its own
    }
}

void CircleOutline::OnLateUpdate() {
    // The letters' alpha may have changed since the last frame, so the division is done anew.
    if (!m_UseGraphicAlpha)
        Show(m_EffectDistance);
}

}  // namespace N7::Utils

COMPONENT(N7Toggle)

void N7Toggle::OnCreate() {
    Toggle = node->Get<engine::Toggle>();
    if (title)
        circle = title->node->Get<N7::Utils::CircleOutline>();
    if (circle) {
        circle->SetEnabled(false);
        circle->SetEffectColor(ColorPreset::Brown);
    }
    // Without a Callback the tab does not follow its toggle, and the title keeps its own colour.
    if (Callback.IsEmpty())
        return;
    ShowTitle(Toggle->IsOn());
    Toggle->Changed().Skip(1).Subscribe(this, [this](bool on) {
        ShowTitle(on);
        Callback.Run(on ? "true" : "false");
    });
}

void N7Toggle::ShowTitle(bool on) {
    if (circle)
        circle->SetEnabled(on);
    if (title)
        title->color = on ? ColorPreset::White : ColorPreset::Brown;
}

void N7Toggle::SetLabelText(const std::string& text) {
    if (title && !text.empty())
        title->text = text;
}

void N7Toggle::Swap(N7Toggle& other) {
    // Page and view change places before the states do, so that a Callback run by SetOn finds them
    // already swapped.
    std::swap(PageNo, other.PageNo);
    std::swap(ConnectedView, other.ConnectedView);
    const bool wasOn = IsOn();
    SetOn(other.IsOn());
    other.SetOn(wasOn);
    if (title) {
        const std::string text = title->text;
        SetLabelText(other.TitleText());
        other.SetLabelText(text);
    }
}

void N7Toggle::SetColor(size_t index, Element element) {
    constexpr engine::Color grey = ColorOf(204, 204, 202);
    const auto& colors = N7::Data::ConstsSettings::colors;
    const auto color = colors.find(element);
    // All is grey whatever the table says, yet needs an entry there like the others. An element
    // without one changes nothing.
    if (index < attributeColor.size() && color != colors.end())
        attributeColor[index]->color = element == Element::All ? grey : color->second;
}
