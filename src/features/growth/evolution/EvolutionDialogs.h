#pragma once

#include "engine/controls/Button.h"
#include "features/common/ItemWidgets.h"
#include "features/common/PaymentInfoView.h"
#include "features/growth/evolution/EvolutionAnimationData.h"
#include "features/growth/evolution/ResultCardInfoDisplay.h"

// The bodies of the three dialogs of an evolution.

namespace N7::Card::Evolution {

// What a card's recipe asks for, beside what the player has. It outlives the dialogs that show it.
struct Bill {
    // Of a card that has a recipe.
    explicit Bill(const Data::MasterCardData& cardMaster);

    int32_t cost = 0;
    int32_t resultValue = 0;                            // coins after paying
    std::array<std::optional<ItemCountData>, 3> lines;  // in the places of the recipe
    std::map<int64_t, int32_t> afterItemStas;           // what is left of the player's items, by their ids
    std::string source;                                 // where the first material that is short comes from

    bool CanBePaid() const;
    // Takes it out of purse and cache.
    void ConsumeResource() const;
};

// The card before and after, and what the player should know before he pays.
class EvolutionConfirmPage : public engine::Component {
public:
    engine::Ref<CardInfoDisplay> beforeCardInfo, afterCardInfo;
    engine::Ref<Enhancement::PaymentInfoView> coinDisplay;
    engine::Ref<engine::Node> itemCountDisplayContainer;
    engine::Ref<CardNameDisplay> cardNameDisplay;
    engine::Ref<engine::Node> grayOut;  // keeps a new picture secret
    engine::Ref<engine::Text> title, notice;
    engine::Ref<engine::Button> submit, cancel;
    MEMBERS(EvolutionConfirmPage, Component,
            required(beforeCardInfo, afterCardInfo, coinDisplay, itemCountDisplayContainer, cardNameDisplay,
                     grayOut, title, notice, submit, cancel))

    // For a card that can become another.
    void SetData(const Data::CardData& card, const Bill& bill);

private:
    void SpeakOfLimitBreak();
};

// The price once more.
class ConfirmEvolutionContent : public engine::Component {
public:
    engine::Ref<engine::Node> itemCountDisplayContainer;
    engine::Ref<Enhancement::PaymentInfoView> consumeCoinDisplay;
    MEMBERS(ConfirmEvolutionContent, Component, required(itemCountDisplayContainer, consumeCoinDisplay))

    void SetData(const Bill& bill);
};

class EvolutionResultPage : public engine::Component {
public:
    engine::Ref<ResultCardInfoDisplay> cardInfoDisplay;
    engine::Ref<CardNameDisplay> cardNameDisplay;
    engine::Ref<engine::Text> title;
    MEMBERS(EvolutionResultPage, Component, required(cardInfoDisplay, cardNameDisplay, title))

    void SetData(const EvolutionAnimationData& data);
};

}  // namespace N7::Card::Evolution
