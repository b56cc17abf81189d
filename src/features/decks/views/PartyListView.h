#pragma once

#include <optional>
#include <vector>

#include "features/decks/views/DeckPairView.h"

// One deck as a page: three pairs side by side, the leader in the middle.
class PartyListView : public engine::Component {
public:
    using PairView = engine::Ref<N7::Deck::DeckPairView>;

    std::vector<PairView> slots;  // left, middle, right
    MEMBERS(PartyListView, Component, required(slots))

    // Needs the player's cards and accessories: see PlayerDecks::Load.
    void SetData(const N7::Data::DeckData& item);
    std::optional<N7::Data::DeckCardData> GetLeader() const;
    const std::vector<PairView>& GetSlots() const { return slots; }

    // The pair whose button or slot was touched.
    engine::Stream<PairView> AsClickDeckObservable() const { return OnClickDeckObservable; }
    engine::Stream<PairView> AsClickSupporterObservable() const { return OnClickSupporterObservable; }
    engine::Stream<PairView> AsClickAssistObservable() const { return OnClickAssistObservable; }
    engine::Stream<PairView> AsClickSupportHelperObservable() const { return OnClickSupportHelperObservable; }

    void OnCreate() override;

private:
    void Relay(const engine::Stream<int64_t>& touches, const PairView& pair,
               const engine::Subject<PairView>& to);

    engine::Subject<PairView> OnClickDeckObservable, OnClickSupporterObservable, OnClickAssistObservable,
        OnClickSupportHelperObservable;
};
