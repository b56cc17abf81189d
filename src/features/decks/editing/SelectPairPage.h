#pragma once

#include "features/cards/AccessoryThumbnailListController.h"
#include "features/cards/CardThumbListController.h"
#include "features/decks/editing/DeckChangeSupporter.h"
#include "features/decks/editing/EditUnits.h"
#include "features/decks/editing/PairRules.h"
#include "features/decks/editing/PartyChanges.h"
#include "features/decks/views/PairStrips.h"
#include "features/decks/views/PartyListView.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/widgets/BasePage.h"

namespace N7::Deck {

// Changes one part of one pair: an editor beside a list. A new main card is saved at once, all else when the
// player confirms. PairRules says what the lists mark, PartyChanges what happens to the other pairs.
class SelectPairPage : public Card::BasePage {
public:
    using EditType = DeckConstants::EditType;
    // What the page is opened with.
    struct Visit {
        EditType type = EditType::Main;
        engine::Ref<DeckPairView> pair;
        int64_t deckId = 0;
        DeckConstants::SlotType place = DeckConstants::SUPPORTER;  // the first that the panel changes
    };
    // A card that was picked on a party's page.
    struct SelectedCardObject {
        engine::Ref<CardThumbnail> card;
        engine::Ref<PartyListView> view;
    };
    // What the page before gets when a tutee has chosen his supporter.
    static constexpr const char* SupportSet = Tutorial::TutorialConst::SupportSet;

    engine::Ref<EditMainUnit> mainUnit;
    engine::Ref<DeckChangeSupporter> supporterChangeScript;
    engine::Ref<EditAssistUnit> assistUnit;
    engine::Ref<EditSupportHelperUnit> supportHelperUnit;
    engine::Ref<CardThumbListController> cardListMain, cardListSupporter, cardListAssist,
        cardListSupportHelper;
    engine::Ref<DeckAccessoryThumbnailListController> accListSupporter;
    MEMBERS(SelectPairPage, BasePage,
            required(mainUnit, supporterChangeScript, assistUnit, supportHelperUnit, cardListMain,
                     cardListSupporter, cardListAssist, cardListSupportHelper, accListSupporter))
    ACTIONS(Submit, Back, InitThumb)

    void Submit();  // saves the party, and leaves when that has worked
    void Back();    // a tutee stays
    void InitThumb() { SwitchThumbnailListType(ThumbnailListType::CARD); }

    // For layouts that pick from strips or party pages. One of each is picked at most; picking the same card
    // again lets go of it.
    void OnSelectPair(const engine::Ref<DeckPairSmallView>& pair);
    void OnSelectCard(const engine::Ref<CardThumbnail>& card, const engine::Ref<PartyListView>& view);
    const SelectedCardObject& SelectedCard() const { return selectedCard; }

    // In the tutorial's own deck, for the card that it teaches with.
    static void SetTutorialSupporter(CardId id);

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;
    void OnLateUpdate() override;

private:
    enum class ThumbnailListType { NONE, CARD, ACCESSORY };
    using Cards = CardThumbListController::Cards;

    void Listen(CardThumbListController& list);
    void ListenToAccessories();
    void ListenToSupporterPanel();
    void OpenEditor();
    void SwitchThumbnailListType(ThumbnailListType type);
    void ShowCards();
    void ShowAccessories();
    void RenewList();
    void RedrawEditor();
    Cards Offered() const;
    Cards CardEntries() const;  // those, after the entry that removes
    const Data::DeckData& StoredParty() const;
    const Data::DeckCardData& Edited() const;

    void RefreshSelection();
    void Mark(CardThumbnail& cell) const;
    void Mark(AccessoryThumbnail& cell) const;

    void OnChangeCard(const CardThumbListController::TapObject& tap);
    void OnChangeCard(const AccessoryThumbnailListController::TapObject& tap);
    void TellCollision(CardId id) const;
    bool Put(CardId id);
    engine::Routine Save();

    void SetupTutorial();

    Visit visit;
    PairRules rules;
    PartyChanges changes;
    CardId storedCard;                              // in the slot that the card list fills
    engine::Ref<CardThumbListController> cardList;  // the one of this visit
    ThumbnailListType currentThumbnailType = ThumbnailListType::NONE;
    engine::Ref<DeckPairSmallView> currentPair;
    SelectedCardObject selectedCard;
};

}  // namespace N7::Deck
