#pragma once

#include <vector>

#include "data/player/DeckData.h"
#include "features/decks/views/DeckSlot.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Deck {

// A pair's main card and supporter side by side, of which the player picks one: the template Deck/PairStrip.
class DeckPairSmallView : public engine::Component {
public:
    engine::Template thumbnail;
    engine::Ref<engine::Node> buttonA, buttonB;  // where the two stand
    MEMBERS(DeckPairSmallView, Component, required(thumbnail, buttonA, buttonB))

    void SetData(const Data::CardDataWithSupport& data);
    void ChangeSelectedCardData(const DeckSlot::Card& data);
    void RelaseSelected();
    engine::Stream<engine::Ref<DeckPairSmallView>> OnSelected() const { return selected; }

    void OnCreate() override;

private:
    engine::Ref<CardThumbnail> MakeCard(engine::Node* place);
    void OnSelectCard(const engine::Ref<CardThumbnail>& card);
    void FadeSelected(float alpha);

    engine::Ref<CardThumbnail> cardA, cardB, selectedCard;
    engine::Subject<engine::Ref<DeckPairSmallView>> selected;
};

// A tab for each pair of a party, with its main card: the template Deck/PairTabs.
class SupportTabControl : public engine::Component {
public:
    struct Tab {
        Data::DeckCardData pair;
        engine::Ref<DeckSlot> slot;
    };

    engine::Ref<Utils::ImageSwapper> tabBackgroundImage;  // by the selected tab
    std::vector<engine::Ref<DeckSlot>> tabSlot;
    std::vector<engine::Ref<Utils::ImageSwapper>> elementsImage, distanceImage;
    MEMBERS(SupportTabControl, Component, required(tabBackgroundImage, tabSlot, elementsImage, distanceImage))
    ACTIONS(OnClick)

    // Tabs beyond `data` keep their pairs.
    void SetupControl(const std::vector<Data::DeckCardData>& data, int64_t selectedSetId);
    void OnClick(int i);

    engine::Stream<Tab> OnClickAsObservable() const { return selections; }
    int TabIndex() const { return onSelectedId; }  // -1: none
    const Data::DeckCardData& GetCardData() const { return mainCards.at(onSelectedId); }
    const std::vector<Data::DeckCardData>& GetAllCardData() const { return mainCards; }

    void OnDestroy() override { selections.Complete(); }

private:
    void ShowTab(size_t tab);

    std::vector<Data::DeckCardData> mainCards;
    int onSelectedId = -1;
    engine::Subject<Tab> selections;
};

}  // namespace N7::Deck
