/*
 * Declares a scrollable page of decks and the actions on a whole deck. The scroll's current page
 * picks the deck, and the names under ACTIONS are the entry points. Longer work is declared as
 * routines that receive the deck as a parameter. The deck data and the views that draw it are kept
 * in two separate lists.
 */
#pragma once

#include <vector>

#include "features/decks/DeckRootController.h"
#include "features/decks/list/DeckListParts.h"
#include "features/decks/views/PartyListView.h"
#include "ui/lists/PageScroll.h"
#include "ui/widgets/BasePage.h"

namespace N7::Deck {

// The player's decks, one on a page, and what he does with a whole one. Its next page edits a pair.
class DeckListPage : public Card::BasePage {
public:
    engine::Template partyPrefab;
    engine::Ref<engine::Button> autoButton, resetButton, copyButton, pasteButton, renameButton;
    engine::Ref<DeckFavoriteButton> favoriteButton;
    engine::Ref<engine::Text> partyName;
    engine::Ref<PageScroll> pageScroll;
    engine::Ref<engine::ScrollView> tabScrollRect;
    engine::Ref<LeaderSkillItem> leaderSkill;
    MEMBERS(DeckListPage, BasePage,
            required(partyPrefab, autoButton, resetButton, copyButton, pasteButton, renameButton,
                     favoriteButton, partyName, pageScroll, tabScrollRect, leaderSkill))
    ACTIONS(AutoFormation, Reset, Copy, Paste, Favorite, SetPartyName)

    // For the deck of the current page; nothing happens before the decks have come.
    void AutoFormation();
    void Reset();
    void Copy();
    void Paste();
    void Favorite();
    void SetPartyName();

    void ChangeLeader(int64_t deckid, int64_t setid);

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    using Party = engine::Shared<Data::DeckData>;
    using Pairs = std::vector<Data::DeckCardData>;

    engine::Routine Load();
    engine::Routine ReturnTo(DeckRootController::Sight before);
    void SetupView(int page);
    bool ShowsOwnedParties() const;
    bool ShowParties();
    void AddPartyPage();
    void Edit(DeckConstants::EditType type, const PartyListView::PairView& pair, size_t page,
              DeckConstants::SlotType place);
    void ShowPage(int page);
    void SetLeaderSkill(const std::optional<Data::DeckCardData>& leader);
    // Asked of the scroll at each call, so there is no second page number to go stale. After a
    // wait the answer may be another page.
    int CurrentPage() const { return pageScroll->CurrentPage(); }
    Party CurrentDeck() const;

    // The deck comes in as a shared handle, so a routine keeps to the same deck even if the page
    // turns while it waits.
    engine::Routine ConfirmAutoFormation(Party deck);
    engine::Routine SetFormation(Party deck, int priority);
    engine::Routine ConfirmReset(Party deck);
    engine::Routine ConfirmPaste(Party deck);
    engine::Routine Rename(Party deck, std::string name, std::function<void()> close);
    engine::Routine Save(Party deck, Pairs pairs);

    void SetupTutorial(const std::any& data);
    void PointAtSupporter();

    std::vector<Party> deckDataList;
    std::vector<engine::Ref<PartyListView>> partyPages;
    // Holds the pairs by value, not a handle to their deck, so a later change to that deck's list
    // leaves the copy as it was.
    Pairs cardsStorage;  // the copy
    bool isLoaded = false, isSetup = false;
};

}  // namespace N7::Deck
