/*
 * Two selectors built on thumbnails: a strip where one of two cards is picked, and a row of tabs
 * with one pair each. The strip dims the picked card and sends itself, and the owner then swaps
 * that card's data or releases the pick. The tabs keep a copy of the pairs, and both a touch and
 * SetupControl select through OnClick.
 */
#include "features/decks/views/PairStrips.h"

#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "engine/scene/World.h"

namespace N7::Deck {

using Data::DataStore;

COMPONENT(DeckPairSmallView)
COMPONENT(SupportTabControl)

// --- Two cards

void DeckPairSmallView::OnCreate() {
    cardA = MakeCard(buttonA.get());
    cardB = MakeCard(buttonB.get());
}

engine::Ref<CardThumbnail> DeckPairSmallView::MakeCard(engine::Node* place) {
    engine::Node& made = engine::Instantiate(*thumbnail, place);
    const engine::Ref<CardThumbnail> card = made.Get<CardThumbnail>();
    made.Get<engine::Button>()->Clicked().Subscribe(this, [this, card] { OnSelectCard(card); });
    // Hidden until SetData has a pair to show.
    made.SetActive(false);
    return card;
}

void DeckPairSmallView::SetData(const Data::CardDataWithSupport& data) {
    const Data::DeckCardData pair(data);
    cardA->node->SetActive(true);
    cardB->node->SetActive(true);
    cardA->SetData(DataStore::GetCardData(pair.user_card_id));
    cardB->SetData(DataStore::GetCardData(pair.support_user_card_id));
}

void DeckPairSmallView::OnSelectCard(const engine::Ref<CardThumbnail>& card) {
    // The old pick must brighten before `selectedCard` is replaced, since FadeSelected acts on
    // whatever that holds.
    FadeSelected(1);
    selectedCard = card;
    FadeSelected(0.5f);
    selected.Send(this);
}

void DeckPairSmallView::FadeSelected(float alpha) {
    if (selectedCard)
        engine::FadeTo(selectedCard->mainImage, alpha, 0.1f);
}

void DeckPairSmallView::ChangeSelectedCardData(const DeckSlot::Card& data) {
    // The card becomes opaque again but stays selected, so further changes still go to it.
    FadeSelected(1);
    if (selectedCard)
        selectedCard->SetData(data);
}

void DeckPairSmallView::RelaseSelected() {
    if (!selectedCard)
        return;
    // A fade still running would overwrite the alpha set below.
    engine::KillTweens(selectedCard->mainImage);
    selectedCard->mainImage->color.a = 1;
    selectedCard = nullptr;
}

// --- Tabs

void SupportTabControl::SetupControl(const std::vector<Data::DeckCardData>& data, int64_t selectedSetId) {
    if (data.empty())
        return;
    // Without this reset, OnClick would ignore the tab that was selected before, and its new pair
    // would not be sent.
    onSelectedId = -1;
    // Grows but never shrinks: after five pairs, a call with three leaves tabs 3 and 4 clickable.
    mainCards.resize(std::max(mainCards.size(), data.size()));
    int wanted = -1;
    for (int tab = 0; tab < std::ssize(data); ++tab) {
        mainCards[tab] = data[tab];
        ShowTab(tab);
        if (data[tab].setId == selectedSetId)
            wanted = tab;
    }
    // With no match this is -1, which OnClick ignores, so nothing is selected. Of several matches
    // the last wins.
    OnClick(wanted);
}

void SupportTabControl::ShowTab(size_t tab) {
    const auto card = DataStore::GetCardData(mainCards[tab].user_card_id);
    DeckSlot& slot = *tabSlot.at(tab);
    slot.SetId(mainCards[tab].user_card_id);
    // The flags mean no pop, and a long press that is only reported.
    slot.Setup(card, true, true);
    slot.SetLockType(DeckSlot::Status::UNUSED);
    if (!card)
        return;
    // The table counts from 1 and the images from 0, so element 3 takes image 2.
    elementsImage.at(tab)->SetIndex(card->MasterData()->element - 1);
    distanceImage.at(tab)->SetIndex(card->MasterData()->attack_type - 1);
}

void SupportTabControl::OnClick(int i) {
    if (i == onSelectedId || i < 0 || i >= std::ssize(mainCards))
        return;
    // Set before sending, so that listeners who ask TabIndex or GetCardData get the new tab.
    onSelectedId = i;
    tabBackgroundImage->SetIndex(i);
    selections.Send({mainCards[i], tabSlot.at(i)});
}

}  // namespace N7::Deck
