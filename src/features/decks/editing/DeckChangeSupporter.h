#pragma once

#include <vector>

#include "engine/draw/Text.h"
#include "features/decks/PairParts.h"
#include "features/decks/views/DeckSlot.h"

namespace N7::Deck {

// A slot of the supporter panel with the figures of what it holds. An accessory's has its cost only.
class DeckSupportComponent : public engine::Component {
public:
    engine::Ref<DeckSlot> slot;
    engine::Ref<engine::Text> costText;
    engine::Ref<engine::Text> hpText, atkText, agiText, crtText, avoidText, specialAbiText, familiarLevel;
    engine::Ref<engine::Text> hpAddText, atkAddText;
    MEMBERS(DeckSupportComponent, Component, required(slot, costText), hpText, atkText, agiText, crtText,
            avoidText, specialAbiText, familiarLevel, hpAddText, atkAddText)

    void SetupAccessory(std::optional<int64_t> id);
    // Its cost is shown less what its familiarity with the main card takes off.
    void SetupSupporter(CardId id, CardId mainId);
    void SetupAtkHpAdd(int addAtk, int addHp);

private:
    void ShowFigures(const Data::CardData& card);
    void SetupFamiliarLevel(const Data::CardData& supporter, CardId mainId);
    void ShowDiscount(bool isLess);
};

// Changes a pair's supporter and accessories, on its own copy of the pair. It takes whatever is chosen; what
// costs more than the main card can carry only blocks the confirm button.
class DeckChangeSupporter : public engine::Component {
public:
    using SlotType = DeckConstants::SlotType;

    engine::Ref<DeckSupportComponent> supporter;
    std::vector<engine::Ref<DeckSupportComponent>> accessories;
    engine::Ref<engine::Text> currentSp, maxSp, spOverLabel;
    engine::Ref<engine::Image> barGauge, barOverGauge;
    engine::Ref<engine::Button> okBtn, cancelBtn;
    MEMBERS(DeckChangeSupporter, Component,
            required(supporter, accessories, currentSp, maxSp, spOverLabel, barGauge, barOverGauge, okBtn,
                     cancelBtn))

    void SetupData(const Data::DeckCardData& d, SlotType first);
    // Into the slot that is being edited; none empties it. One accessory cannot fill both slots.
    void SelectCard(std::optional<int64_t> id);
    void UpdateDetails();  // what is chosen, as it is now
    // The confirm button waits for a supporter, and there is no way back.
    void SetupTutorial(CardId id);

    const Data::DeckCardData& DeckData() const { return data; }
    // The slot that is edited from now on.
    engine::Stream<SlotType> AsSelectedObservable() const { return selected; }
    // Each id that was written.
    engine::Stream<std::optional<int64_t>> AsDataSetObservable() const { return written; }

    void OnCreate() override;

private:
    DeckSupportComponent& ComponentOf(SlotType type) const;
    void Select(SlotType type);
    bool SetAccessory(std::optional<int64_t> id);
    void UpdateSPBar();

    Data::DeckCardData data;
    SlotType selectedSlot = DeckConstants::SUPPORTER;
    bool isInteractive = true;
    engine::Subject<SlotType> selected;
    engine::Subject<std::optional<int64_t>> written;
};

}  // namespace N7::Deck
