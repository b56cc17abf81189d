/*
 * Shows every stored party as a page of a scroll, leads taps on a pair to its editor, and changes
 * whole decks by building new pairs and saving them. `deckDataList` and `partyPages` run side by
 * side, so one page number finds both the record and its view; ShowParties rebuilds them together.
 * Saves of a whole deck end in SetupView, which shows the records that the store has by then. The
 * deck in sight and the part being edited are noted in the root controller, and Load uses such a
 * note to return to the same place.
 */
#include "features/decks/list/DeckListPage.h"

#include "app/text/TextIds.h"
#include "data/api/Busy.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "data/rules/GameConstants.h"
#include "engine/controls/InputField.h"
#include "features/decks/PlayerDecks.h"
#include "features/decks/editing/SelectPairPage.h"
#include "features/decks/list/AutoFormation.h"
#include "screens/Handed.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/lists/ToggleTab.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialRootController.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Deck {

using Data::DataStore;
using Tutorial::TutorialRootController;
using EditType = DeckConstants::EditType;

COMPONENT(DeckListPage)

namespace {

Modal Question(const std::string& title, const std::string& what, const std::string& yes) {
    return ModalObject::Popup(ModalCreatorTemplatesName::ModalAlert, title, what + "\nよろしいですか？", yes,
                              "やめとく");
}

// The empty text belongs to the confirming button, which is then taken out, so the closing one
// remains.
void Tell(const std::string& title, const std::string& words, const std::string& close = "とじる") {
    ModalObject::Popup(ModalCreatorTemplatesName::ModalAlert, title, words, "", close)
        ->RemoveComponent({ModalConstant::Ok});
}

// A number past the table gives no name. A negative one becomes a huge size_t and ends there too.
std::string PriorityText(size_t priority) {
    constexpr std::pair<const char*, const char*> names[] = {
        {"white", "パラメーター"}, {"red", "赤属性"},    {"blue", "青属性"},
        {"green", "緑属性"},       {"yellow", "黄属性"}, {"magenta", "紫属性"}};
    if (priority >= std::size(names))
        return "";
    return Format("<color={0}><size=40>{1}</size></color>", names[priority].first, names[priority].second);
}

Modal ConfirmPriority(int priority) {
    const auto fill = [priority](ModalComponent&, ModalComponents& parts) {
        parts["ok"]->SetText(Utils::TextData::IDs::Ok);
        parts["cancel"]->SetText(Utils::TextData::IDs::Back);
        const auto label = parts["label"]->Caption();
        label->text = PriorityText(priority) + "優先で編成します？";
        if (priority == 0 || priority == static_cast<int>(Data::Element::Yellow))
            return;
        // The darker colours would drown in the board.
        label->color = Data::ColorPreset::Black;
        parts["paper"]->node->SetActive(true);
    };
    return Dialog<ModalComponent>(ModalCreatorTemplatesName::GenericlBlackAutoText, fill)->SetSpends(false);
}

// Null when the screen was not opened from there.
SortieSight* SortieBelow() {
    // The place before the current one. With a pointer, any_cast gives null for another type
    // instead of throwing. The result leads into the history itself, so ShowPage can write to it.
    auto& screens = Scene::SceneTransfer::Histories();
    return screens.size() < 2 ? nullptr : std::any_cast<SortieSight>(&screens[screens.size() - 2].place);
}

}  // namespace

// --- Showing

void DeckListPage::OnCreate() {
    BasePage::OnCreate();
    // This may come while there are no parties yet; ShowPage then stops after the favourite
    // button.
    pageScroll->CurrentPage().Subscribe(this, [this](int page) { ShowPage(page); });
    pageScroll->CalculateAsObservable().Subscribe(this, [this] {
        for (int page = 0; page < pageScroll->PageCount(); ++page)
            pageScroll->PageToggle->SetToggleAttribute(page);
    });
    // They are also read anew after a change whose reply got lost.
    DataStore::Changes(Data::PlayerList::Decks).AtEndOfFrame().Subscribe(this, [this] {
        // ShowParties stands last because it does the rebuilding, and the conditions before it
        // must hold first. If SetupView has already shown the new records, ShowsOwnedParties is
        // true and nothing is built twice.
        if (!isLoaded || !node->IsActiveInTree() || TutorialRootController::Tutee() || ShowsOwnedParties() ||
            !ShowParties())
            return;
        ShowPage(CurrentPage());
        pageScroll->PageToggle->SetToggleAttribute(CurrentPage());
    });
}

void DeckListPage::OnAppearWindow(const std::any& data) {
    // With this page in front nothing is being edited, so no later return may open an editor
    // again.
    DeckRootController::Of(*node)->inSight.edited.reset();
    if (isLoaded)
        SetupView(CurrentPage());
    if (TutorialRootController::Tutee())
        SetupTutorial(data);  // after the view: the step that follows the supporter's has no cards to show
    // The parties are loaded once; later appearances just set up the view from the store.
    if (!isLoaded && (TutorialRootController::Tutee() || DeckRootController::Of(*node)->CheckUpdateDate()))
        Start(Load());
}

engine::Routine DeckListPage::Load() {
    co_await PlayerDecks::Load();
    isLoaded = true;
    // Copied before SetupView, because showing a page writes its deck into the same record. If the
    // sortie asks for deck 3 and the last battle used deck 1, the wish for 3 would be lost.
    const SortieSight sortie = SortieBelow() ? *SortieBelow() : SortieSight();
    SetupView(CurrentPage());
    // The place noted by the deck screen itself comes before the sortie's, as it may also name the
    // editor to open.
    if (const auto* before = DeckRootController::Of(*node)->PlaceBefore<DeckRootController::Sight>())
        co_await ReturnTo(*before);
    else
        co_await ReturnTo({.deckId = sortie.deckId});
}

// Takes `before` by value, since the routine goes on after its caller's data may be gone. A deck
// that no longer exists leaves the page where it is.
engine::Routine DeckListPage::ReturnTo(DeckRootController::Sight before) {
    const auto deck =
        std::ranges::find(deckDataList, before.deckId, [](const Party& party) { return party->id; });
    if (deck == deckDataList.end())
        co_return;
    const auto page = static_cast<size_t>(deck - deckDataList.begin());
    pageScroll->SetPage(static_cast<int>(page), true);
    if (!before.edited)
        co_return;
    // Held until the routine ends, so ChangeLeader does nothing during the wait. The editor is
    // opened only when the root controller's stack is empty.
    const Busy busy;
    co_await engine::Until([this] { return DeckRootController::Of(*node)->IsStackEmpty(); });
    for (const auto& pair : partyPages.at(page)->GetSlots())
        if (pair->SetId() == before.edited->id)
            Edit(before.edited->type, pair, page, before.edited->place);
}

// The page asked for is a fallback: the deck of the last battle wins if it is still there.
// Otherwise page 4 with three decks becomes page 2. ShowParties has made sure that there is at
// least one deck, so the result is not negative.
void DeckListPage::SetupView(int page) {
    if (!ShowParties())
        return;
    const auto last = std::ranges::find(deckDataList, UserManager::Cache().LastBattleDeck,
                                        [](const Party& deck) { return deck->id; });
    if (last != deckDataList.end())
        page = static_cast<int>(last - deckDataList.begin());
    page = std::min<int>(page, static_cast<int>(deckDataList.size()) - 1);
    pageScroll->SetPage(page, true);
    pageScroll->PageToggle->SetToggleAttribute(page);
    // The exchange lets the pointer be set up once, though the view is set up after every save and
    // return.
    if (TutorialRootController::Tutee() && !std::exchange(isSetup, true))
        PointAtSupporter();
}

// Compares the records by identity, not by content. A deck that was read anew counts as a change;
// one altered in place does not.
bool DeckListPage::ShowsOwnedParties() const {
    const auto decks = DataStore::DeckData();
    return decks &&
           std::ranges::equal(*decks, deckDataList, {}, [](const auto& entry) { return entry.second; });
}

// False while something is missing that they need.
bool DeckListPage::ShowParties() {
    const auto decks = DataStore::DeckData();
    if (!decks || decks->empty() || !DataStore::CardData() || !DataStore::AccessoryData())
        return false;
    // Cleared only after the check above, so missing data leaves the old pages standing. Existing
    // pages are filled again, new ones are added at need, and surplus ones go from the end: five
    // pages for three decks lose the last two.
    deckDataList.clear();
    for (const auto& [id, deck] : *decks) {
        if (partyPages.size() == deckDataList.size())
            AddPartyPage();
        // The length of the list so far is the index of this deck's page, so the record is added
        // afterwards.
        partyPages[deckDataList.size()]->SetData(*deck);
        deckDataList.push_back(deck);
    }
    for (; partyPages.size() > deckDataList.size(); partyPages.pop_back())
        engine::Destroy(partyPages.back()->node);
    return true;
}

void DeckListPage::AddPartyPage() {
    auto& party = *engine::Instantiate(*partyPrefab, pageScroll->GetContent()).Get<PartyListView>();
    party.node->name = "Party" + ToText(partyPages.size() + 1);
    const auto leadTo = [&](EditType type, const engine::Stream<PartyListView::PairView>& taps) {
        // The page is not in the list yet, so the size is its future index. The number is kept for
        // good, which works because pages are added and removed at the end and never change
        // places.
        taps.Subscribe(this, [this, type, page = partyPages.size()](const auto& pair) {
            Edit(type, pair, page, pair->TouchedPlace());
        });
    };
    leadTo(EditType::Main, party.AsClickDeckObservable());
    leadTo(EditType::Support, party.AsClickSupporterObservable());
    leadTo(EditType::Assist, party.AsClickAssistObservable());
    leadTo(EditType::SupportHelper, party.AsClickSupportHelperObservable());
    partyPages.emplace_back(&party);
}

void DeckListPage::Edit(EditType type, const PartyListView::PairView& pair, size_t page,
                        DeckConstants::SlotType place) {
    // A helper depends on the main card, so without one there is nothing to choose from.
    if (type == EditType::SupportHelper && !pair->mainSlot->Held())
        return;
    DeckRootController::Of(*node)->inSight.edited = {type, pair->SetId()};
    // The deck is looked up by page at the time of the tap, since its record may have been
    // replaced after the page was made.
    GotoNextPage(SelectPairPage::Visit{type, pair, deckDataList.at(page)->id, place});
}

DeckListPage::Party DeckListPage::CurrentDeck() const {
    // Null before the parties are there, when page 0 is not below a size of 0. Callers have to
    // check.
    return CurrentPage() < std::ssize(deckDataList) ? deckDataList[CurrentPage()] : nullptr;
}

void DeckListPage::ShowPage(int page) {
    favoriteButton->SetActive(UserManager::Cache().FavoriteDeckIndex == page);
    const Party deck = CurrentDeck();
    if (!deck)
        return;
    // Keeps the sortie's choice in step with the page, so going back there finds the deck that was
    // last in sight.
    if (SortieSight* sortie = SortieBelow())
        sortie->deckId = deck->id;
    DeckRootController::Of(*node)->inSight.deckId = deck->id;
    SetLeaderSkill(partyPages[page]->GetLeader());
    pageScroll->PageToggle->KeepInSight(*tabScrollRect, page, static_cast<int>(deckDataList.size()));
    // The name goes into the record, not just onto the screen, so a later save of this deck sends
    // it along. Page 0 gets the number 1.
    if (!deck->name)
        deck->name = "パーティ" + ToText(page + 1);
    partyName->text = *deck->name;
}

// No leader and a leader without a card both end in an empty display, which also clears the skill
// of the page before.
void DeckListPage::SetLeaderSkill(const std::optional<Data::DeckCardData>& leader) {
    const auto card = leader ? DataStore::GetCardData(leader->user_card_id) : nullptr;
    if (!card)
        return leaderSkill->Show({});
    leaderSkill->Show(Data::MasterDataStore::GetPassiveSkillData(card->MasterData()->leader_skill_id));
    leaderSkill->SetupElement(ElementOf(card->id));
}

// --- Changing a whole deck

engine::Routine DeckListPage::Save(Party deck, Pairs pairs) {
    // Deck and pairs are the routine's own copies, so they outlast the wait even if the store
    // replaces its records meanwhile.
    co_await PlayerDecks::Save(deck->id, std::move(pairs), deck->name);
    SetupView(CurrentPage());
}

void DeckListPage::ChangeLeader(int64_t deckid, int64_t setid) {
    if (!Busy::IsHeld())
        Start(PlayerDecks::ChangeLeader(deckid, setid));
}

void DeckListPage::AutoFormation() {
    if (const Party deck = CurrentDeck())
        Start(ConfirmAutoFormation(deck));
}

engine::Routine DeckListPage::ConfirmAutoFormation(Party deck) {
    // Going back from the second dialog asks for the priority again; leaving the first one ends
    // the whole thing.
    while (true) {
        const DialogAnswer choice =
            co_await Dialog<ConfirmAutoFormationDialog>(ModalCreatorTemplatesName::ConfirmAutoFormation);
        if (!choice || choice.pressed.empty())
            co_return;
        // The choices of the dialog must be named by numbers, as stoi throws on anything else. 0
        // stands for the figures alone.
        const int priority = std::stoi(choice.pressed);
        if (!co_await ConfirmPriority(priority))
            continue;
        co_await SetFormation(deck, priority);
        co_return;
    }
}

engine::Routine DeckListPage::SetFormation(Party deck, int priority) {
    Pairs pairs = FormAutomatically(*deck, priority, DeckRootController::Of(*node)->EnableCharaIds());
    // An empty result means that no party can be formed. The deck is then not saved, so it keeps
    // its pairs.
    if (pairs.empty())
        Tell("おまかせ編成", "このステージに出撃できるカードがありません");
    else
        co_await Save(deck, std::move(pairs));
}

void DeckListPage::Reset() {
    if (const Party deck = CurrentDeck())
        Start(ConfirmReset(deck));
}

engine::Routine DeckListPage::ConfirmReset(Party deck) {
    if (!co_await Question("編成リセット確認", "現在の編成を初期状態にリセットします", "リセットする"))
        co_return;
    // Every place stays in the list with its id, so the save empties it instead of leaving it out.
    // The leader keeps his main card and nothing else: three places give one card and two empty
    // pairs.
    Pairs pairs;
    for (const auto& place : deck->cards) {
        pairs.emplace_back().deck_card_id = place->id;
        if (place->id == deck->leader_deck_card_id)
            pairs.back().user_card_id = place->user_card_id;
    }
    co_await Save(deck, std::move(pairs));
}

void DeckListPage::Copy() {
    const Party deck = CurrentDeck();
    if (!deck)
        return;
    // The copy stays on the page, so it can be pasted into several decks.
    cardsStorage = PairsOf(*deck);
    Tell("編成をコピー", "パーティ編成をコピーしました");
}

void DeckListPage::Paste() {
    if (const Party deck = CurrentDeck())
        Start(ConfirmPaste(deck));
}

engine::Routine DeckListPage::ConfirmPaste(Party deck) {
    if (!co_await Question("編成をペースト", "現在の編成を上書きします", "ペーストする") ||
        cardsStorage.empty())
        co_return;
    // The pairs take on the ids of the target's places; with their old ids they would still name
    // the deck they were copied from. The shorter of the two lists sets the limit. The storage
    // itself is changed, which does no harm to a further paste, as that writes the ids again.
    for (size_t i = 0; i < std::min(cardsStorage.size(), deck->cards.size()); ++i)
        cardsStorage[i].deck_card_id = deck->cards[i]->id;
    co_await Save(deck, cardsStorage);
    Tell("編成をペースト", "パーティ編成をペーストしました");
}

void DeckListPage::Favorite() {
    if (!CurrentDeck())
        return;
    // The favourite is a page number, not a deck's id. Pressing on page 2 while 2 is the favourite
    // clears it; on another page it moves there.
    auto& favorite = UserManager::Cache().FavoriteDeckIndex;
    const bool isNew = favorite != CurrentPage();
    favoriteButton->SetActive(isNew);
    favorite = isNew ? std::optional<int64_t>(CurrentPage()) : std::nullopt;
    UserManager::SaveCache();
    if (isNew)
        Tell("Deck_Favorite_Title", "Deck_Favorite_Text", "Close");
}

void DeckListPage::SetPartyName() {
    const Party deck = CurrentDeck();
    if (!deck)
        return;
    const auto fill = [this, deck](ModalComponents& parts, const ModalObject::Action& close, const auto&) {
        parts["title"]->SetText("パーティ名変更");
        parts["center"]->SetText("パーティ名を入力してください（１０文字以内）");
        parts["ok"]->SetText("変更する");
        // Pressing the button must not close the dialog by itself: Rename calls `close` after the
        // save has come back and the view is renewed.
        parts["ok"]->componentDismiss = ModalComponent::ComponentDissmissEnum::None;
        const auto ok = parts["ok"]->FetchComponent<engine::Button>();
        const auto input = parts["input"]->FetchComponent<engine::InputField>();
        input->SetText(deck->name.value_or(""));
        // An emptied field blocks the button, so no empty name is sent.
        input->Changed().Subscribe(ok, [ok](const std::string& text) { ok->interactable = !text.empty(); });
        // The parties may have been read anew meanwhile.
        ok->Clicked().Subscribe(
            this, [this, input, close] { Start(Rename(CurrentDeck(), input->GetText(), close)); });
    };
    ModalObject::CreateModal(ModalCreatorTemplatesName::MenuRenameDialog)
        ->OnInit(engine::WhenAlive(this, fill))
        ->SetDontDissmissOnTap(true)
        ->PushPopup();
}

engine::Routine DeckListPage::Rename(Party deck, std::string name, std::function<void()> close) {
    // The save takes a whole party, so the pairs go along unchanged with the new name.
    co_await PlayerDecks::Save(deck->id, PairsOf(*deck), std::move(name));
    SetupView(CurrentPage());
    close();
}

// --- The tutorial

void DeckListPage::SetupTutorial(const std::any& data) {
    DeckRootController& screen = *DeckRootController::Of(*node);
    // Coming back from the supporter's choice moves the tutorial on and stops here. Going further
    // would lock the page again and, at the end, take out the supporter just chosen.
    if (const auto* step = Scene::Handed<std::string>(data); step && *step == SelectPairPage::SupportSet)
        return screen.UpdateStateSupportSetting();

    screen.UpdateStateLoaded();
    for (const auto& button : {autoButton, resetButton, copyButton, pasteButton, renameButton})
        button->interactable = false;
    favoriteButton->Interactable(false);
    pageScroll->scrollRect->SetEnabled(false);
    pageScroll->IsInteractableNextPrev = false;
    // The tabs do not exist yet when the page first appears, so they are locked as they are made.
    // This has to be set before Load fills the scroll.
    pageScroll->OnAutoCreateResult = [](const std::vector<engine::Toggle*>& tabs) {
        for (engine::Toggle* tab : tabs)
            tab->interactable = false;
    };
    // Leaves the slot empty for the tutee to fill.
    SelectPairPage::SetTutorialSupporter(std::nullopt);
}

// Every pair on the first page is prepared, but the pointer goes to the second pair, and only in
// the tutorial's deck state.
void DeckListPage::PointAtSupporter() {
    const auto& pairs = partyPages.front()->GetSlots();
    for (const auto& pair : pairs)
        pair->SetUpTutorial();
    if (TutorialRootController::CurrentState() != Tutorial::TutorialState::Deck)
        return;
    const auto button = pairs.at(1)->bottomButton;
    const auto slot = pairs.at(1)->supporterSlot;
    // Controls and long-press triggers under the button are switched off first, so none of them
    // answers in place of the button. Ten frames later the button alone is switched on again,
    // together with the pointer that leads to it.
    for (auto* control : button->node->GetAllInChildren<engine::Control>(true))
        control->SetEnabled(false);
    for (auto* trigger : button->node->GetAllInChildren<ObservableLongPointerDownTrigger>(true))
        trigger->SetEnabled(false);
    engine::AfterFrames(10).Subscribe(button, [button, slot] {
        button->SetEnabled(true);
        Tutorial::PointAt(*DeckRootController::Of(*button->node)->node, *button->node, *slot->node);
    });
}

}  // namespace N7::Deck
