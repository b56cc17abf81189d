/*
 * Fills one pair of cards on screen and reads it back. A record of the player's pair goes through
 * SetSlots into the slots, the locks, seals and buttons follow its main card, and GetData builds a
 * record from the slots' ids again. A friend's pair takes another way: its cards are drawn without
 * setting ids. isDirty rises on edits and falls only when a player's pair is loaded with SetData.
 * Touches joins a button and its slots into one stream of the pair's id and remembers the touched
 * slot for TouchedPlace.
 */
#include "features/decks/views/DeckPairView.h"

#include "app/text/Format.h"
#include "app/touch/LongPressTrigger.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/FriendData.h"
#include "data/player/SortieRecord.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/GameConstants.h"
#include "features/decks/DeckRootController.h"
#include "features/decks/PlayerDecks.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Deck {

using namespace Data;
using Status = DeckSlot::Status;

COMPONENT(AssistSlotTextView)
COMPONENT(DeckPairView)

namespace {

// Stands for a figure that has no value.
constexpr const char* nothing = "---";

void Write(const engine::Ref<engine::Text>& label, const std::string& text) {
    if (label)
        label->text = text;
}

// Green tells that the pair changes the main card's own value: own 1200 and total 1500 give a
// green 1500, while a total of 1200 stays black.
void WriteTotal(const engine::Ref<engine::Text>& label, int32_t total, int32_t own) {
    if (!label)
        return;
    label->text = ToText(total);
    label->color = total == own ? ColorPreset::Black : ColorPreset::Green;
}

// A card that stays is drawn anew without a pop: it may have grown.
void PlaceCard(const engine::Ref<DeckSlot>& slot, CardId id) {
    if (!slot)
        return;
    // Must be read before SetId, which replaces the held id. Empty before and after also counts as
    // staying.
    const bool stays = slot->Held() == id;
    slot->SetId(id);
    slot->Setup(DataStore::GetCardData(id), stays, false);
}

// A slot that the layout lacks reads like an empty one, so callers need no check of their own.
CardId HeldBy(const engine::Ref<DeckSlot>& slot) {
    return slot ? slot->Held() : std::nullopt;
}

// Only the number of copies: the screen has put marks of its own on the thumbnail.
void ShowPotential(const engine::Ref<DeckSlot>& slot) {
    if (const auto card = DataStore::GetCardData(HeldBy(slot)); card && slot->CardThumb())
        slot->CardThumb()->potential->text = card->PotentialDisplayName();
}

void Lock(const engine::Ref<DeckSlot>& slot, CardId mainCard, DeckConstants::SlotType type) {
    if (slot)
        slot->SetLockType(IsSlotOpen(mainCard, type) ? Status::UNUSED : Status::LOCKED,
                          WhatOpens(mainCard, type));
}

// A group of slots that is still closed has one sign with the way to open it, not a padlock for each.
void Seal(const engine::Ref<engine::Node>& sign, bool isClosed,
          const std::vector<engine::Ref<DeckSlot>>& slots) {
    // Without a sign the slots keep the status that Lock gave them, padlocks included.
    if (!sign)
        return;
    sign->SetActive(isClosed);
    // Overrides the LOCKED status from Lock, so Seal has to run after it. An open group is left
    // alone and keeps what Lock has set.
    for (const auto& slot : slots)
        if (slot && isClosed)
            slot->SetLockType(Status::NORMAL);
}

// Compares only the cards and accessories. The pair's id and the deck's id are left out, as they
// are no edit of the contents.
bool HoldTheSame(const DeckCardData& a, const DeckCardData& b) {
    return a.user_card_id == b.user_card_id && a.support_user_card_id == b.support_user_card_id &&
           a.accessory_ids == b.accessory_ids && a.assist_user_card_id == b.assist_user_card_id &&
           a.support_user_card_2_id == b.support_user_card_2_id;
}

}  // namespace

void AssistSlotTextView::SetData(bool visible, Element element) {
    backGround->color = visible ? ConstsSettings::colors.at(element) : ColorPreset::Clear;
    skillIcon->node->SetActive(visible);
    // Within a deck screen the text stays on even when the elements don't match; elsewhere it goes
    // away with the icon.
    attackTypeText->node->SetActive(visible || DeckRootController::Of(*node));
}

void DeckPairView::OnCreate() {
    ExplainAtTouch(supportSeal, "サポーターとお守り",
                   "メインの道守が進化すると使えます。\n1回目でサポーター、2回目からお守りです。");
    ExplainAtTouch(helperSeal, "ヘルパー", "メインのUR道守が最後まで進化すると使えます。");
    // The shop may lie over the parties: a second copy makes a card stronger.
    DataStore::Changes(PlayerList::Cards).AtEndOfFrame().Subscribe(this, [this] {
        // Without a main card's id there is nothing to refresh, and a hidden view is skipped.
        if (!mainSlot->Held() || !node->IsActiveInTree())
            return;
        UpdateStatusText(GetData(0));
        for (const auto& slot : {mainSlot, supporterSlot, assistSlot, supportHelperSlot})
            ShowPotential(slot);
    });
}

void DeckPairView::ExplainAtTouch(const engine::Ref<engine::Node>& seal, const std::string& what,
                                  const std::string& howToOpen) {
    // A layout may have no seal, or a seal without a button; then nothing is subscribed.
    if (auto* sign = seal ? seal->Get<engine::Button>() : nullptr)
        sign->Clicked().Subscribe(this, [what, howToOpen] { Notice(what, howToOpen); });
}

// --- Filling

void DeckPairView::SetData(const CardDataWithSupport& data) {
    setId = data.id;
    showsFriend = false;
    SetSlots(DeckCardData(data));
    // Comes after SetSlots, which sets the slots up anew.
    supporterSlot->HideBadges();
    if (supportHelperSlot)
        supportHelperSlot->HideBadges();
    // The pair as loaded is the baseline, so a view that was edited before starts unchanged again.
    isDirty = false;
}

bool DeckPairView::UpdateData(const DeckCardData& data) {
    // Taken from the slots before they are overwritten; afterwards the old pair is gone.
    const DeckCardData before = GetData(0);
    setId = data.setId;
    SetSlots(data);
    // Only raises the flag. If a supporter goes from 5 to 7 and back to 5 in two calls, both
    // return true, until SetData lowers it.
    if (!HoldTheSame(before, GetData(0)))
        isDirty = true;
    return isDirty;
}

void DeckPairView::SetSlots(const DeckCardData& pair) {
    // The main card goes first: setting none empties the other slots, and the assist's label
    // compares its element with the main card already in place.
    SetPrimaryCardId(pair.user_card_id);
    SetSecondaryCardId(pair.support_user_card_id);
    for (int slot = 0; slot < DeckConstants::AccessorySize; ++slot)
        SetAccessoryCardId(pair.AccessoryAt(slot), slot);
    SetAssistCardId(pair.assist_user_card_id);
    SetSupportHelperCardId(pair.support_user_card_2_id);
    UpdateSlotLock(pair.user_card_id);
    UpdateStatusText(pair);
}

void DeckPairView::SetData(const FriendPropertyData& data) {
    setId = data.id;
    showsFriend = true;
    // The friend's record must have a leader card, since it is dereferenced unchecked.
    const CardDataWithSupport& leader = *data.leader_card;
    // A supporter record without a card id counts as no supporter.
    const bool isSupported = leader.support && leader.support->user_card_id;
    mainSlot->Setup(DeckSlot::Card(data.leader_card), false, true);
    supporterSlot->Setup(isSupported ? DeckSlot::Card(leader.support) : nullptr, false, true);
    // Runs over the slots, not the accessories: with one accessory and two slots, the second slot
    // is set up empty.
    for (size_t slot = 0; slot < accessorySlot.size(); ++slot)
        accessorySlot[slot]->Setup(slot < leader.accessories.size() ? leader.accessories[slot] : nullptr,
                                   false, true);
    for (const auto& slot : {mainSlot, supporterSlot, accessorySlot.at(0), accessorySlot.at(1), assistSlot})
        if (slot)
            slot->SetLockType(Status::NORMAL);
    // Locks don't apply to a friend's pair, so the signs are just hidden. The slot lists may be
    // empty because an open group's slots aren't touched.
    Seal(supportSeal, false, {});
    Seal(helperSeal, false, {});
    elementBack->node->SetActive(true);
    // Elements of single cards count from 1 and images from 0, so element 1 takes image 0.
    elementBack->SetIndex(leader.MasterData()->element - 1);
}

void DeckPairView::ChangeSelectedCardData(CardId id, DeckConstants::SlotType type) {
    if (type == DeckConstants::MAIN)
        SetPrimaryCardId(id);
    else if (type == DeckConstants::SUPPORTER)
        SetSecondaryCardId(id);
    else if (type == DeckConstants::ACC_1 || type == DeckConstants::ACC_2)
        SetAccessoryCardId(id, type == DeckConstants::ACC_1 ? 0 : 1);
    else if (type == DeckConstants::SUPPORT_HELPER)
        SetSupportHelperCardId(id);
    // Uses the main card now in the slot, so a change of the main card opens or closes the other
    // slots at once.
    UpdateSlotLock(mainSlot->Held());
    SetSupportSkill();
    // Raised for each call, without comparing the new card with the old one.
    isDirty = true;
}

DeckCardData DeckPairView::GetData(int64_t deckId) const {
    DeckCardData pair;
    pair.setId = setId;
    pair.deckId = deckId;
    pair.user_card_id = mainSlot->Held();
    pair.support_user_card_id = supporterSlot->Held();
    // Needs at least two accessory slots in the layout; at() throws if there are fewer.
    pair.SetAccessories({accessorySlot.at(0)->Held(), accessorySlot.at(1)->Held()});
    pair.assist_user_card_id = HeldBy(assistSlot);
    pair.support_user_card_2_id = HeldBy(supportHelperSlot);
    return pair;
}

// --- Slots

void DeckPairView::SetPrimaryCardId(CardId id) {
    PlaceCard(mainSlot, id);
    // A new main card leaves the other slots as they are. Only taking it out goes on to clear
    // them, as they can't stand without it.
    if (id)
        return;
    SetSecondaryCardId({});
    for (int slot = 0; slot < DeckConstants::AccessorySize; ++slot)
        SetAccessoryCardId({}, slot);
    SetAssistCardId({});
    SetSupportHelperCardId({});
}

void DeckPairView::SetSecondaryCardId(CardId id) {
    PlaceCard(supporterSlot, id);
}

void DeckPairView::SetAccessoryCardId(std::optional<int64_t> id, int slotno) {
    DeckSlot& slot = *accessorySlot.at(slotno);
    // As in PlaceCard, the comparison must precede SetId. Accessories have their own lookup, so
    // they can't go through that helper.
    const bool stays = slot.Held() == id;
    slot.SetId(id);
    slot.Setup(AccessoryOf(id), stays, false);
}

void DeckPairView::SetAssistCardId(CardId id) {
    PlaceCard(assistSlot, id);
    const Element element = ElementOf(id);
    // Lit only for a shared single element: two cards of the same one match, but two of
    // Element::All don't.
    if (assistSlotTextView)
        assistSlotTextView->SetData(element != Element::All && element == ElementOf(mainSlot->Held()),
                                    element);
}

void DeckPairView::SetSupportHelperCardId(CardId id) {
    PlaceCard(supportHelperSlot, id);
}

void DeckPairView::UpdateSlotLock(CardId cardId) {
    // The main and assist slots don't depend on the main card's growth, so they are open in any
    // case.
    mainSlot->SetLockType(Status::UNUSED);
    if (assistSlot)
        assistSlot->SetLockType(Status::UNUSED);
    // All locks are set before the seals below, which replace the padlocks of a closed group.
    Lock(supporterSlot, cardId, DeckConstants::SUPPORTER);
    Lock(accessorySlot.at(0), cardId, DeckConstants::ACC_1);
    Lock(accessorySlot.at(1), cardId, DeckConstants::ACC_2);
    Lock(supportHelperSlot, cardId, DeckConstants::SUPPORT_HELPER);
    // The supporter's slot is the first of its group to open.
    Seal(supportSeal, !IsSlotOpen(cardId, DeckConstants::SUPPORTER),
         {supporterSlot, accessorySlot.at(0), accessorySlot.at(1)});
    Seal(helperSeal, !IsSlotOpen(cardId, DeckConstants::SUPPORT_HELPER), {supportHelperSlot});
}

// --- Figures

void DeckPairView::SetSupportSkill() {
    const auto [used, budget] = DeckConstants::CalcSupportPoint(GetData(0));
    // Used 12 of 20 reads "12/20"; a budget of 0 gives the dashes instead of "0/0".
    if (showSupportMaxMin)
        Write(SpText, budget < 1 ? nothing : Format("{0}/{1}", used, budget));
    else
        Write(SpText, ToText(used));
}

void DeckPairView::UpdateStatusText(const DeckCardData& input) {
    const auto main = DataStore::GetCardData(input.user_card_id);
    // Done before the return for an empty pair, so that its buttons are updated too.
    ShowButtons(input.user_card_id);
    if (backgroundItem)
        backgroundItem->SetIndex(isLeader);
    leaderMark->SetActive(isLeader);
    elementBack->node->SetActive(main != nullptr);
    if (!main)
        return ShowNoStatus();
    const PairStats totals = FullStats(input);
    elementBack->SetIndex(main->MasterData()->element - 1);
    WriteTotal(HpText, totals.hitPoint, main->hit_point);
    WriteTotal(AtkText, totals.attack, main->attack);
    // Writes the main card's own points to the label that SetSupportSkill also uses. The later
    // call wins, so call that one afterwards to show the points used.
    Write(SpText, ToText(main->support_point));
}

void DeckPairView::ShowNoStatus() {
    // These two may still be green from an earlier pair, and the dashes should be black.
    for (const auto& label : {HpText, AtkText})
        if (label)
            label->color = ColorPreset::Black;
    for (const auto& label : {HpText, AtkText, SpText, SpecialAtkText})
        Write(label, nothing);
    Write(SpecialAtkLvlText, "");
}

void DeckPairView::ShowButtons(CardId mainId) {
    if (supportHelperButton)
        supportHelperButton->interactable = IsSlotOpen(mainId, DeckConstants::SUPPORT_HELPER);
    if (!bottomButton)
        return;
    bottomButton->interactable = IsSlotOpen(mainId, DeckConstants::SUPPORTER);
    // Image 0 is the open look and 1 the closed one; a button without a swapper only changes its
    // interactable state.
    if (auto* look = bottomButton->node->Get<Utils::ImageSwapper>())
        look->SetIndex(bottomButton->interactable ? 0 : 1);
}

// --- Marks

void DeckPairView::SetLeaderFlag(bool leads) {
    if (backgroundItem)
        backgroundItem->SetIndex(leads);
    auto* look = leaderMark->Get<Utils::ImageSwapper>();
    // A mark with a swapper has a look for both cases and stays visible; a plain one is shown for
    // the leader only. UpdateStatusText sets the mark again from isLeader, so call this after
    // filling the view.
    leaderMark->SetActive(leads || look);
    if (look)
        look->SetIndex(leads);
}

void DeckPairView::SetIsFriend(bool isFriend) {
    friendMark->SetActive(isFriend);
    guestMark->SetActive(!isFriend);
}

void DeckPairView::SetNoFriend() {
    // Borrows the restriction mark. A later SetIsAttackRestrictions may hide it again.
    attackRestrictionsMark->SetActive(true);
    if (topButton)
        topButton->interactable = false;
}

void DeckPairView::SetIsAttackRestrictions(int64_t character_id, int64_t support_character_id,
                                           int64_t assist_character_id) {
    const auto stage = DataStore::TheBattleData().quest.MasterData();
    const DeckRootController* screen = DeckRootController::Of(*node);
    // Leaves the mark as it was, rather than clearing it, when no stage is chosen or the screen
    // doesn't use the restrictions.
    if (!stage || (screen && !screen->EnableCharaIds()))
        return;
    const int64_t limitId = stage->battle_limit_table_id;
    // Without a main character or a limit on the stage nothing can be forbidden.
    if (character_id == 0 || limitId == 0)
        return attackRestrictionsMark->SetActive(false);

    const auto limit = MasterDataStore::GetBattleLimitEntries(limitId);
    // A missing list becomes an empty one, and then each character other than 0 counts as
    // forbidden.
    const auto allowed = (limit ? limit->GetEnableId() : std::nullopt).value_or(std::vector<int32_t>());
    const auto isForbidden = [&](int64_t character) {
        return character != 0 && std::ranges::find(allowed, character) == allowed.end();
    };
    // One forbidden character marks the whole pair: with 3 and 5 allowed, the ids 3, 0 and 8 set
    // the mark because of 8.
    attackRestrictionsMark->SetActive(isForbidden(character_id) || isForbidden(support_character_id) ||
                                      isForbidden(assist_character_id));
}

// --- Touches

void DeckPairView::SetUpTutorial() {
    if (topButton)
        topButton->SetEnabled(false);
    // The thumbnail takes taps and long presses by itself, so switching off the top button alone
    // would not be enough.
    if (const CardThumbnail* thumb = mainSlot->CardThumb()) {
        thumb->node->Get<engine::Button>()->SetEnabled(false);
        thumb->node->Get<ObservableLongPointerDownTrigger>()->SetEnabled(false);
    }
}

engine::Stream<int64_t> DeckPairView::AsSupporterButtonObservable() {
    return Touches(bottomButton, {supporterSlot, accessorySlot.at(0), accessorySlot.at(1)});
}

DeckConstants::SlotType DeckPairView::TouchedPlace() const {
    if (touchedSlot == accessorySlot.at(0))
        return DeckConstants::ACC_1;
    // A touch of the button itself leaves no slot and so falls to the supporter.
    return touchedSlot == accessorySlot.at(1) ? DeckConstants::ACC_2 : DeckConstants::SUPPORTER;
}

engine::Stream<int64_t> DeckPairView::Touches(const engine::Ref<engine::Button>& button,
                                              const std::vector<engine::Ref<DeckSlot>>& slots) {
    // Without the button the stream is empty, even if the slots are there.
    if (!button)
        return engine::Stream<int64_t>::Empty();
    engine::Stream<bool> touches = button->Clicked().Map([this] {
        // Clears the slot of an earlier touch, or TouchedPlace would still name it. All streams of
        // this view share the field, so read it while handling the touch.
        touchedSlot = nullptr;
        return false;
    });
    for (const auto& slot : slots)
        if (slot)
            touches = engine::Merge(touches, slot->AsClickObservable().Map([this, slot](bool isHeld) {
                touchedSlot = slot;
                return isHeld;
            }));
    // A friend's pair lets short taps through but drops long presses. Both showsFriend and setId
    // are read at the touch, so a subscription made before SetData still gives the current pair.
    return touches.Where([this](bool isHeld) { return !(isHeld && showsFriend); }).Map([this] {
        return setId;
    });
}

}  // namespace N7::Deck
