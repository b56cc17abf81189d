/*
 * Opens one of four editors beside its card list, as the handed Visit says, and leads a tap on a
 * cell through the rules, the changes to the other pairs and then the editor. The chosen pair
 * lives in the editor: after a choice it is copied into `rules.edited`, and the cells are marked
 * from there. OnAppearWindow has to fill `visit`, `rules`, `changes` and `cardList` before a tap
 * or a save can work. Saving joins the editor's pair with the changed ones and then goes back; a
 * tutee's choice is written into the stored record without a save.
 */
#include "features/decks/editing/SelectPairPage.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "engine/draw/Text.h"
#include "features/common/ModalUtil.h"
#include "features/decks/DeckRootController.h"
#include "features/decks/PlayerDecks.h"
#include "screens/Handed.h"
#include "ui/dialogs/Dialog.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Deck {

using Data::DataStore;
using Tutorial::TutorialRootController;
using Utils::ModalUtil;

COMPONENT(SelectPairPage)

namespace {

// The tutorial's own records.
constexpr int64_t tutorialDeck = 1, tutorialMainCard = 1, tutorialSupporter = 2,
                  tutorialSupporterRow = Tutorial::TutorialConst::SupportCardId;

// The null in front is the entry that empties a slot: a tap on it comes without data, and
// OnChangeCard hands nullopt to the panel. Three owned accessories make four entries.
AccessoryThumbnailListController::Accessories AccessoryEntries() {
    AccessoryThumbnailListController::Accessories accessories{nullptr};
    for (const auto& [id, accessory] : *DataStore::AccessoryData())
        accessories.push_back(accessory);
    return accessories;
}

Modal Refuse(const std::string& why) {
    return Notice("DeckFormation", why, "Ok");
}

// The list hands out its cells under a base type and the cast is unchecked, so Cell must be the
// type that this list really creates.
template <class Cell, class List, class Use>
void ForCells(List& list, Use use) {
    list.GetThumblist([&](const auto& cells) {
        for (const auto& cell : cells)
            use(static_cast<Cell&>(*cell));
    });
}

// A dark one that is not itself in use says why it can't be chosen.
template <class Cell>
void Darken(Cell& cell, bool isDark, bool isInUse, const char* why) {
    // Both are written on every call, also to take them away again, since a cell that is used anew
    // may still carry the marks of its last record.
    cell.SetGrayOut(isDark);
    cell.grayOutImage->template GetInChildren<engine::Text>(true)->text = isInUse ? "" : why;
}

}  // namespace

// --- Opening

void SelectPairPage::OnCreate() {
    BasePage::OnCreate();
    // The four lists are subscribed once for the life of the page, though a visit uses one of
    // them. The handlers therefore read `visit` and `cardList` when the tap comes, not here.
    for (const auto& list : {cardListMain, cardListSupporter, cardListAssist, cardListSupportHelper})
        Listen(*list);
    ListenToAccessories();
    ListenToSupporterPanel();
    // The shop may lie over the lists: it sells cards and charms.
    DataStore::Changes(Data::PlayerList::Cards, Data::PlayerList::Accessories)
        .AtEndOfFrame()
        .Subscribe(this, [this] {
            // Before the first visit there is no pair and no `cardList` to renew. A tutee is left
            // out because his list holds all owned cards, and RenewList would replace them with
            // what the rules offer.
            if (visit.pair && node->IsActiveInTree() && !TutorialRootController::Tutee())
                RenewList();
        });
}

void SelectPairPage::Listen(CardThumbListController& list) {
    list.AsTapThumbnailObservable().Subscribe(this, [this](const auto& tap) { OnChangeCard(tap); });
    list.AsLongHoldObserver().Subscribe(this, [&list](const auto& hold) {
        // The remove entry has no data, and so no card to open.
        if (hold.data && !TutorialRootController::Tutee())
            ModalUtil::CardOpne(hold.data, list.SortedData());
    });
    list.AsNewThumbnailObserver().Subscribe(this, [this, &list] {
        ForCells<CardThumbnail>(list, [this](CardThumbnail& cell) {
            // A cell is marked at once for the record that it already shows, and again whenever it
            // is given another one while scrolling.
            cell.OnSetData().Subscribe(this, [this, &cell] { Mark(cell); });
            Mark(cell);
        });
    });
}

void SelectPairPage::ListenToAccessories() {
    accListSupporter->AsTapThumbnailObservable().Subscribe(this,
                                                           [this](const auto& tap) { OnChangeCard(tap); });
    accListSupporter->AsLongHoldObserver().Subscribe(this, [this](const auto& hold) {
        if (hold.data)
            ModalUtil::AccessoryOpen(hold.data, false, AccessoryThumbnail::DisplayMode::Gacha,
                                     accListSupporter->SortedData());
    });
    accListSupporter->AsNewThumbnailObserver().Subscribe(this, [this] {
        ForCells<AccessoryThumbnail>(*accListSupporter, [this](AccessoryThumbnail& cell) {
            cell.OnSetData().Subscribe(this, [this, &cell] { Mark(cell); });
            Mark(cell);
        });
    });
}

void SelectPairPage::ListenToSupporterPanel() {
    // The place goes into the root controller's sight so that DeckListPage::ReturnTo can open the
    // editor at the same slot again. Any slot but SUPPORTER counts as an accessory place.
    supporterChangeScript->AsSelectedObservable().Subscribe(this, [this](DeckConstants::SlotType slot) {
        if (auto& edited = DeckRootController::Of(*node)->inSight.edited)
            edited->place = slot;
        SwitchThumbnailListType(slot == DeckConstants::SUPPORTER ? ThumbnailListType::CARD
                                                                 : ThumbnailListType::ACCESSORY);
    });
    supporterChangeScript->AsDataSetObservable().Subscribe(this, [this](CardId id) {
        if (TutorialRootController::Tutee())
            supporterChangeScript->SetupTutorial(id);
    });
}

// Data without a Visit, or a Visit without a pair, leaves the former visit in force. The order
// below matters: StoredParty reads `visit`, Offered asks `rules`, `changes` needs the offered ids,
// and `cardList` must be set before OpenEditor, because the supporter panel selects its first
// place there and that already switches the lists.
void SelectPairPage::OnAppearWindow(const std::any& data) {
    const auto* wanted = Scene::Handed<Visit>(data);
    if (!wanted || !wanted->pair)
        return;
    visit = *wanted;
    PlayerDecks::Remember(visit.deckId);
    rules = {visit.type, PairsOf(StoredParty()), visit.pair->GetData(visit.deckId), visit.pair->IsLeader()};
    // Kept apart from `rules.edited`, which moves on with each choice. PartyChanges must be told
    // what the stored party has in the slot, even after three cards have been tried.
    storedCard = rules.Current();
    std::vector<int64_t> offered;
    for (const auto& card : Offered())
        offered.push_back(card->id);
    changes = PartyChanges(StoredParty(), visit.pair->SetId(), visit.type, std::move(offered));

    // EditType serves as the index below, so the order here has to follow its values.
    const engine::Ref<CardThumbListController> lists[] = {cardListMain, cardListSupporter, cardListAssist,
                                                          cardListSupportHelper};
    for (const auto& list : lists)
        list->node->SetActive(false);
    cardList = lists[static_cast<int>(visit.type)];
    // Forgets the type of the last visit. If that one ended on cards and this one begins with
    // them, SwitchThumbnailListType would otherwise see no change and never fill the new list.
    currentThumbnailType = ThumbnailListType::NONE;
    OpenEditor();
    if (visit.type != EditType::Support)  // its panel has opened the list of the first place
        InitThumb();
    // Comes last because it replaces the entries that the panel's first place has just put into
    // the list.
    if (TutorialRootController::Tutee() && visit.type == EditType::Support)
        SetupTutorial();
}

void SelectPairPage::OpenEditor() {
    // All four are switched, not just the wanted one, since an earlier visit may have left another
    // open.
    mainUnit->node->SetActive(visit.type == EditType::Main);
    supporterChangeScript->node->SetActive(visit.type == EditType::Support);
    assistUnit->node->SetActive(visit.type == EditType::Assist);
    supportHelperUnit->node->SetActive(visit.type == EditType::SupportHelper);
    switch (visit.type) {
        case EditType::Main:
            return mainUnit->Setup(*visit.pair);
        case EditType::Support:
            return supporterChangeScript->SetupData(visit.pair->GetData(visit.deckId), visit.place);
        case EditType::Assist:
            return assistUnit->Setup(*visit.pair);
        case EditType::SupportHelper:
            return supportHelperUnit->Setup(*visit.pair);
    }
}

// The pair as the open editor has it, with choices that are not saved yet. StoredParty, in
// contrast, gives what was last stored.
const Data::DeckCardData& SelectPairPage::Edited() const {
    switch (visit.type) {
        case EditType::Support:
            return supporterChangeScript->DeckData();
        case EditType::Assist:
            return assistUnit->DeckData();
        case EditType::SupportHelper:
            return supportHelperUnit->DeckData();
        default:
            return mainUnit->DeckData();
    }
}

// Looked up at every call, because the decks may be read anew while the page is open. The deck of
// the visit must be in the store.
const Data::DeckData& SelectPairPage::StoredParty() const {
    return *DataStore::DeckData()->at(visit.deckId);
}

// --- The lists

void SelectPairPage::SwitchThumbnailListType(ThumbnailListType type) {
    // Stores the new type and compares the old one in a single step. Going from the first
    // accessory place to the second is ACCESSORY to ACCESSORY and ends here, so the list is not
    // filled again.
    if (std::exchange(currentThumbnailType, type) == type)
        return;
    cardList->node->SetActive(type == ThumbnailListType::CARD);
    accListSupporter->node->SetActive(type == ThumbnailListType::ACCESSORY);
    type == ThumbnailListType::CARD ? ShowCards() : ShowAccessories();
}

SelectPairPage::Cards SelectPairPage::Offered() const {
    Cards cards;
    const auto owned = DataStore::CardData();
    for (const auto& [id, card] : *owned)
        if (rules.Offers(*card))
            cards.push_back(card);
    return cards;
}

SelectPairPage::Cards SelectPairPage::CardEntries() const {
    Cards cards = Offered();
    cards.insert(cards.begin(), nullptr);
    return cards;
}

void SelectPairPage::ShowCards() {
    // Without a restriction on characters the list's own setting is not touched.
    if (const auto& allowed = DeckRootController::Of(*node)->EnableCharaIds())
        cardList->SetCharaType(*allowed);
    cardList->SetData(CardEntries(), DataStore::GetCardData(rules.Current()));
}

void SelectPairPage::ShowAccessories() {
    // An accessory has to share the main card's element, so that element goes along with the
    // entries.
    accListSupporter->SetData(AccessoryEntries(), ElementOf(rules.edited.user_card_id));
}

// Fills the list on show again after cards or accessories have changed. The editor is redrawn
// before the marks, because RefreshSelection reads the pair back from it.
void SelectPairPage::RenewList() {
    if (currentThumbnailType == ThumbnailListType::CARD)
        cardList->Exchange(CardEntries());
    else
        accListSupporter->Exchange(AccessoryEntries());
    RedrawEditor();
    RefreshSelection();
}

// The choice stays; its figures may have risen.
void SelectPairPage::RedrawEditor() {
    // The assist and helper editors are given their own choice once more, so it survives the
    // redraw. The main editor can start from the visit's pair, since a main card is submitted at
    // once and does not wait here for a confirmation.
    switch (visit.type) {
        case EditType::Main:
            return mainUnit->Setup(*visit.pair);
        case EditType::Support:
            return supporterChangeScript->UpdateDetails();
        case EditType::Assist:
            return assistUnit->UpdateSelection(assistUnit->DeckData().assist_user_card_id);
        case EditType::SupportHelper:
            return supportHelperUnit->UpdateSelection(supportHelperUnit->DeckData().support_user_card_2_id);
    }
}

// The rules must get the editor's pair before any cell is marked, as Mark asks them and not the
// editor. A change to the editor that skips this step leaves the lists judging by the pair before
// it.
void SelectPairPage::RefreshSelection() {
    rules.edited = Edited();
    ForCells<CardThumbnail>(*cardList, [this](CardThumbnail& cell) { Mark(cell); });
    ForCells<AccessoryThumbnail>(*accListSupporter, [this](AccessoryThumbnail& cell) { Mark(cell); });
}

// The remove entry comes back from a scroll without a word, with the marks of another cell.
void SelectPairPage::OnLateUpdate() {
    // This runs every frame, so it touches just the cells whose remove icon is on. The others are
    // marked through OnSetData.
    const auto markRemoveEntry = [this](auto& cell) {
        if (cell.removeIcon->node->IsActive())
            Mark(cell);
    };
    if (currentThumbnailType == ThumbnailListType::CARD)
        ForCells<CardThumbnail>(*cardList, markRemoveEntry);
    else
        ForCells<AccessoryThumbnail>(*accListSupporter, markRemoveEntry);
}

void SelectPairPage::Mark(CardThumbnail& cell) const {
    cell.SetCurrentyInUsed(rules.IsCardInUse(cell.CardId));
    if (cell.CardId == PairRules::RemoveEntry)
        cell.currentlyInUseIcon->node->SetActive(false);  // it is dimmed; the label would cover its own
    // The tutorial's list is filled past the rules with all owned cards, so there the cell's own
    // state decides what is dark. Otherwise a card is dark when its character collides with the
    // pair.
    const bool isTutorial = cardList->DisplayMode == CardThumbnail::DisplayMode::Tutorial;
    const bool isDark = isTutorial ? cell.GetCurrentlyInUsed() : rules.CheckCharacterCollision(cell.CardId);
    Darken(cell, isDark, cell.GetCurrentlyInParty(), isTutorial ? "あとで" : "同じ道守");
}

void SelectPairPage::Mark(AccessoryThumbnail& cell) const {
    cell.SetDisplayMode(AccessoryThumbnail::DisplayMode::DeckSelect);
    // Has to come before Darken, which reads the stand-by icon as the sign that the accessory is
    // in use and then leaves out the reason.
    cell.SetCurrentyInUsed(rules.IsAccessoryInUse(cell.AccessoryId));
    Darken(cell, rules.CheckIfSameElement(cell.AccessoryId), cell.stanby->IsActive(), "属性ちがい");
}

// --- Choosing

void SelectPairPage::OnChangeCard(const CardThumbListController::TapObject& tap) {
    const CardId id = tap.data ? CardId(tap.data->id) : std::nullopt;
    // A blocked cell changes nothing: neither the other pairs nor the editor have been asked yet.
    if (static_cast<CardThumbnail&>(*tap.thumb).GetCurrentlyInUsed())
        return TellCollision(id);
    // Asked before the editor changes, so a refusal leaves the choice on show as it was. The
    // remove entry skips the question, as it takes no card from another pair.
    if (id && !changes.CheckOtherDeck(*id, storedCard)) {
        Refuse("リーダーの代わりになるカードがないため\n編成できません");
        return;
    }
    if (!Put(id))
        return;
    if (id) {
        // D2 pads the character's number to two digits: character 7 ends the sound's name in 07.
        Sound::SoundUtil::Speak(Sound::SEList::select_deck + ToText(CharacterOf(id), "D2"));
    } else {
        Sound::Conductor::StopAllVOICE();
        changes.DataToChangeReset();
    }
    // A main card leads away from the page once saved, so its marks need no renewal here.
    visit.type == EditType::Main ? Submit() : RefreshSelection();
}

// Stays silent when the tapped entry is what the pair already has. With an empty supporter slot
// the remove entry compares nullopt with nullopt and says nothing either. For the types other than
// Support the comparison is with the pair's main card.
void SelectPairPage::TellCollision(CardId id) const {
    if (visit.type == EditType::Support) {
        if (id != rules.edited.support_user_card_id)
            Refuse("Deck_Alert_SameChar");
    } else if (id != rules.edited.user_card_id) {
        Refuse("Deck_Alert_SameCharMain")->SetPreferedSize({1120, 420});
    }
}

// Only the main editor can turn a card down; the other three take what they are given. False means
// that the choice ends here, without voice, marks or save.
bool SelectPairPage::Put(CardId id) {
    switch (visit.type) {
        case EditType::Main:
            if (mainUnit->UpdateSelection(id) != DeckConstants::DeckMessageType::SUCCESS)
                return false;
            engine::LogDebug("DeckConstants.DeckMessageType.SUCCESS");
            break;
        case EditType::Support:
            supporterChangeScript->SelectCard(id);
            break;
        case EditType::Assist:
            assistUnit->UpdateSelection(id);
            break;
        case EditType::SupportHelper:
            supportHelperUnit->UpdateSelection(id);
            break;
    }
    return true;
}

// No other pair is asked at this point. PartyChanges first sees a chosen accessory when Save hands
// the edited pair to Collect.
void SelectPairPage::OnChangeCard(const AccessoryThumbnailListController::TapObject& tap) {
    if (static_cast<AccessoryThumbnail&>(*tap.thumb).GetCurrentlyInUsed()) {
        Refuse("Deck_Alert_DiffElement");
        return;
    }
    supporterChangeScript->SelectCard(tap.data ? std::optional(tap.data->id) : std::nullopt);
    RefreshSelection();
}

// Null releases the former pair and leaves none picked. Picking the same pair twice keeps its
// selection.
void SelectPairPage::OnSelectPair(const engine::Ref<DeckPairSmallView>& pair) {
    if (currentPair && currentPair.get() != pair.get())
        currentPair->RelaseSelected();
    currentPair = pair;
}

void SelectPairPage::OnSelectCard(const engine::Ref<CardThumbnail>& card,
                                  const engine::Ref<PartyListView>& view) {
    const bool letsGo = !card || card.get() == selectedCard.card.get();
    selectedCard = letsGo ? SelectedCardObject() : SelectedCardObject{card, view};
}

// --- Leaving

void SelectPairPage::Submit() {
    // A tutee always gets the tutorial's supporter, and the text handed back tells DeckListPage to
    // go on to the next step.
    if (!TutorialRootController::Tutee()) {
        Start(Save());
        return;
    }
    SetTutorialSupporter(tutorialSupporter);
    GotoBackPage(std::string(SupportSet));
}

engine::Routine SelectPairPage::Save() {
    Data::DeckCardData edited = Edited();
    // Set on a copy, so the editor's own pair stays as it is if the save does not go through.
    edited.deckId = visit.deckId;
    // The other editors keep their changes, to be confirmed again.
    const auto forgetMainCard = [this] {
        if (visit.type == EditType::Main)
            mainUnit->Setup(*visit.pair);
    };
    co_await PlayerDecks::Save(visit.deckId, changes.Collect(edited), StoredParty().name, forgetMainCard);
    GotoBackPage();
}

void SelectPairPage::Back() {
    if (!TutorialRootController::Tutee())
        GotoBackPage();
}

// --- The tutorial

void SelectPairPage::SetTutorialSupporter(CardId id) {
    // Writes straight into the stored record. Nullopt empties the slot, which is how the deck list
    // prepares the tutorial; a pair without a support record is passed over.
    const auto decks = DataStore::DeckData();
    if (!decks || !decks->contains(tutorialDeck))
        return;
    for (const auto& pair : decks->at(tutorialDeck)->cards)
        if (pair->user_card_id == tutorialMainCard && pair->support)
            pair->support->user_card_id = id;
}

// The display mode has to stand before SetData, because cells are marked as they get their data
// and Mark looks at the mode. There is no null entry here, so a tutee cannot take a card out.
void SelectPairPage::SetupTutorial() {
    supporterChangeScript->SetupTutorial(std::nullopt);
    Cards cards;
    const auto owned = DataStore::CardData();
    for (const auto& [id, card] : *owned)
        cards.push_back(card);
    cardList->TutorialSelectId = tutorialSupporterRow;
    cardList->DisplayMode = CardThumbnail::DisplayMode::Tutorial;
    cardList->SetData(std::move(cards), nullptr);
    cardList->View().SetTutorial();

    // The first fitting cell is pointed out; if no cell shows the card, there is no pointer.
    engine::Node* wanted = nullptr;
    ForCells<CardThumbnail>(*cardList, [&](CardThumbnail& cell) {
        if (!wanted && cell.MasterCardId == tutorialSupporterRow)
            wanted = cell.node;
    });
    if (wanted)
        DeckRootController::Of(*node)->ShowUI(*wanted);
}

}  // namespace N7::Deck
