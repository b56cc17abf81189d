#pragma once

#include "engine/scene/Routine.h"
#include "features/gacha/top/GachaPlayButtonView.h"

namespace N7::Gacha::Top {

// The strip of a select draw: leads to the choice, shows it, and lets no draw begin without it.
class SelectGachaView : public engine::Component {
public:
    engine::Ref<engine::Text> buttonText;
    engine::Ref<engine::Node> whiteButton, greenButton, charaImage;
    MEMBERS(SelectGachaView, Component, required(buttonText, whiteButton, greenButton, charaImage))
    ACTIONS(OpenPicker, ShowChosen)

    void Init(const SelectGachaCardsEntity::content& offer);
    void SetSelectGachaTapAction(GachaPlayButtonView& gachaButton);
    void OpenPicker();
    void ShowChosen();

private:
    bool IsFixed() const { return content.cards.empty() && !content.selected_cards.empty(); }
    engine::Routine OfferChange();
    engine::Routine ConfirmChoice(std::function<void()> proceed);

    SelectGachaCardsEntity::content content;
};

}  // namespace N7::Gacha::Top
