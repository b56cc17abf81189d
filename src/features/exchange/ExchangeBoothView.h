#pragma once

#include "engine/controls/Toggle.h"
#include "features/exchange/ExchangeBoothSortDialog.h"
#include "features/exchange/ExchangeItemNode.h"

namespace N7::ExchangeBooth {

// When a booth closes, and what the player has to pay with.
class ExchangeBoothHeader : public engine::Component {
public:
    engine::Ref<engine::Text> deadlineText;           // shown and hidden with its parent
    std::vector<engine::Ref<engine::Text>> balances;  // likewise
    std::vector<engine::Ref<engine::Image>> icons;
    MEMBERS(ExchangeBoothHeader, Component, required(deadlineText, balances, icons))

    void Show(const ExchangeBooth& booth);
};

// One booth at a time, below a tab for each.
class ExchangeBoothView : public engine::Component {
public:
    engine::Ref<UI::RecycleScrollView> scrollView;
    engine::Ref<ExchangeItemNode> row;
    engine::Ref<engine::Node> nothingExchangeText;
    std::vector<engine::Ref<engine::Toggle>> tabs;  // by TabType
    engine::Sprite lastTabImage;                    // ends the row, whichever tab that is
    engine::Ref<ExchangeBoothHeader> exchangeBoothHeader;
    engine::Ref<engine::Node> buttons;  // of details and filter: shown once there is a booth
    engine::Ref<engine::Text> informationText;
    engine::Ref<ExchangeBoothSortDialog> exchangeBoothSortDialog;
    MEMBERS(ExchangeBoothView, Component,
            required(scrollView, row, nothingExchangeText, tabs, exchangeBoothHeader, buttons,
                     informationText, exchangeBoothSortDialog),
            lastTabImage)
    ACTIONS(OpenFilter)

    std::function<void(const Offer&)> onChosen;

    // The booths come in the order of their tabs.
    void Init(std::vector<ExchangeBooth> exchangeBooths, TabType first);
    // In place of the booth of its tab.
    void SetData(const ExchangeBooth& booth);
    // Null before Init.
    const ExchangeBooth* CurrentBooth() const { return booths.empty() ? nullptr : &booths[current]; }
    void OpenFilter();

private:
    void OnTab(size_t tab);
    void ChangeTab(size_t tab);
    std::vector<Offer> GetSortData(const ExchangeBooth& booth) const;
    void SetNode(const std::vector<Offer>& offers);

    std::vector<ExchangeBooth> booths;
    size_t current = 0;
    double coolUntil = 0;
};

}  // namespace N7::ExchangeBooth
