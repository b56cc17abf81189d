#pragma once

#include "engine/controls/Button.h"
#include "features/growth/enhancement/ItemInfoView.h"
#include "features/growth/enhancement/ResultInfoView.h"

namespace N7::Card::Enhancement {

// The body of the dialog after a meal. A tap anywhere ends its bars at once.
class ResultPage : public engine::Component {
public:
    using Model = ResultModel;

    engine::Ref<engine::Node> cardTarget, bighitIcon;
    engine::Ref<engine::Text> titleTxt;
    engine::Ref<ResultInfoView> cardResult;
    engine::Ref<ItemInfoView> itemResult;
    engine::Ref<engine::Button> continueButton, familiarityDetailButton;
    MEMBERS(ResultPage, Component,
            required(cardTarget, bighitIcon, titleTxt, cardResult, itemResult, continueButton,
                     familiarityDetailButton))

    void Setup(const Model& data);
    // Some of the item is left, and the card can still profit from it.
    bool EnableContinueEnhance() const { return continueButton->interactable; }

    void OnDestroy() override { UnSetFullScreenTap(); }

private:
    void SetTitle(bool bigHit);
    // Until that bar has run to its end.
    void SetFullScreenTap(const View::BaseProgressBar& bar);
    void UnSetFullScreenTap();

    std::optional<engine::Subscription> fullscreenTap;
};

}  // namespace N7::Card::Enhancement
