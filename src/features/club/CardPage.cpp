/*
 * Lets the player pick two cards for a slot. The first tap sets primaryCard, and a tap on another
 * character's card writes the pair into slotData and opens the next page. Events of cardThumList
 * drive the rest: its cells are collected in thumbs and marked anew when their data or the leader
 * changes. Characters found in the loaded slots are kept out of the candidates.
 */
#include "features/club/CardPage.h"

#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "engine/draw/Text.h"
#include "features/club/RootController.h"

namespace N7::ClubWorking {

using PlayerCharaType = CardThumbListController::PlayerCharaType;

namespace {

int64_t CharacterOf(const CardThumbnail::Card& card) {
    return card->MasterData()->character_id;
}

}  // namespace

COMPONENT(CardPage)

void CardPage::OnCreate() {
    cardThumList->AsTapThumbnailObservable().Subscribe(this,
                                                       [this](const auto& tap) { OnTapCard(tap.data); });
    cardThumList->AsSetupSettingViewObserver().Subscribe(
        this, [this](const auto& panel) { SetWorkingChara(*panel); });
    // After the grid has dressed them itself.
    cardThumList->AsNewThumbnailObserver().AtEndOfFrame().Subscribe(
        this, [this](const auto& list) { OnInitThumbnail(list); });
    // The shop may lie over this page.
    Data::DataStore::Changes(Data::PlayerList::Cards).AtEndOfFrame().Subscribe(this, [this] {
        // Card changes also arrive while the page is closed or before the slots are loaded.
        // Candidates reads the slots, so it must not run then.
        if (!slotData || !Screen().Slots || !node->IsActiveInTree())
            return;
        auto candidates = Candidates();
        message->node->SetActive(candidates.empty());
        // primaryCard is left alone here, unlike on appearing, so a leader already chosen survives
        // the exchange.
        cardThumList->Exchange(std::move(candidates));
    });
}

void CardPage::OnAppearWindow(const std::any& data) {
    BaseClubPage::OnAppearWindow(data);
    auto candidates = Candidates();
    // A choice from an earlier visit must go before the cells are dressed, since SetThumbDisplay
    // reads it.
    primaryCard = nullptr;
    message->node->SetActive(candidates.empty());
    cardThumList->DropCharaType(WorkingCharacters());
    cardThumList->SetData(std::move(candidates), nullptr);
}

CardThumbListController::Cards CardPage::Candidates() const {
    CardThumbListController::Cards candidates;
    for (const auto& [id, card] : *Data::DataStore::CardData())
        if (IsAvailable(card))
            candidates.push_back(card);
    return candidates;
}

std::vector<PlayerCharaType> CardPage::WorkingCharacters() const {
    std::vector<PlayerCharaType> away;
    // Covers both places of each slot, where 0 means nobody. Slots holding 3 and 5, then 0 and 0,
    // give the list 3, 5.
    for (const Slot& slot : Screen().Slots.value())
        for (const int64_t character : {slot->GetPrimaryCharaId(), slot->GetSecondaryCharaId()})
            if (character != 0)
                away.push_back(static_cast<PlayerCharaType>(character));
    return away;
}

bool CardPage::IsAvailable(const CardThumbnail::Card& card) const {
    // Compares characters and not card ids, so a second card of somebody who is away is held back
    // too. The list of those away is built again for each card tested.
    return std::ranges::count(WorkingCharacters(), static_cast<PlayerCharaType>(CharacterOf(card))) == 0;
}

void CardPage::SetWorkingChara(View::Thumb::SettingView& settingView) const {
    settingView.SetActiveCharaInClubWorking(WorkingCharacters());
}

void CardPage::OnInitThumbnail(const CardThumbListController::Thumbs& list) {
    thumbs.clear();
    for (const auto& cell : list) {
        auto* thumb = static_cast<CardThumbnail*>(cell.get());
        if (!thumb)
            continue;
        thumbs.emplace_back(thumb);
        SetThumbDisplay(*thumb);
        // The marks depend on the card a cell holds, so they are worked out again when the cell
        // reports new data.
        thumb->OnSetData().Subscribe(thumb, [this, thumb] { SetThumbDisplay(*thumb); });
    }
}

void CardPage::SetThumbDisplay(CardThumbnail& thumb) const {
    using enum CardThumbnail::DisplayMode;
    // If the leader is card 12 of character 3, card 12 gets the ClubWorking mark, card 15 of
    // character 3 turns gray, and other characters stay plain. Without a leader nothing is marked.
    const bool isLeader = primaryCard && thumb.CardId == primaryCard->id;
    thumb.SetCurrentyInUsed(isLeader, isLeader ? ClubWorking : List);
    thumb.SetGrayOut(primaryCard && !isLeader && thumb.CharacterId == CharacterOf(primaryCard));
    thumb.grayOutImage->GetInChildren<engine::Text>(true)->text = "同じ道守";
}

void CardPage::OnTapCard(const CardThumbnail::Card& card) {
    // Only a different character completes the pair. Tapping the leader again takes the choice
    // back, and a tap on another card of the same character makes that card the leader.
    if (primaryCard && CharacterOf(card) != CharacterOf(primaryCard))
        return OnSelectedAllCards(card);
    const bool isTakenBack = primaryCard && primaryCard->id == card->id;
    primaryCard = isTakenBack ? nullptr : card;
    // All cells are redrawn, because the former leader and the grayed cards of that character must
    // lose their marks too.
    for (const auto& thumb : thumbs)
        if (thumb)
            SetThumbDisplay(*thumb);
}

void CardPage::OnSelectedAllCards(const CardThumbnail::Card& secondaryCard) {
    // Needs a leader, which OnTapCard has checked. The slot is shared, so the next page finds the
    // pair in it.
    slotData->SetCardPair(*primaryCard, *secondaryCard);
    GotoNextPage(slotData);
}

}  // namespace N7::ClubWorking
