/*
 * Writes the name first and then fits the plate to it, if there is one.
 */
#include "scenario/player/ActorNameView.h"

#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioFonts.h"

namespace pemmit::Scenario::UI {

// The narrator has no name, and no plate.
void ActorNameView::SetName(const std::string& name) {
    uiText->text = name;
    UseFont(*uiText, ScenarioConfig::Instance()->detaultNameFont);
    if (!nameBG)
        return;
    // Measured after text and font are set, since both change it: a name 300 wide gives 440, one
    // 200 wide stays at 400.
    const float width = std::max(DEFAULT_BG_WIDTH, uiText->PreferredSize().x + SIDE_SPACE);
    nameBG->node->SetSize({width, nameBG->PreferredSize().y});
    nameBG->SetEnabled(!name.empty());
}

}  // namespace pemmit::Scenario::UI

COMPONENT(pemmit::Scenario::UI::ActorNameView)
