/*
 * Shows a pair's supporter and two accessories with their figures and lets the player exchange
 * them on a copy of the pair. SetupData takes the copy, draws it and selects a slot; SelectCard
 * then puts an id into whichever slot is selected. An accepted change ends in UpdateSPBar, which
 * weighs the cost against the budget and decides whether the confirm button works. Listeners are
 * told last, when copy and display are up to date.
 */
#include "features/decks/editing/DeckChangeSupporter.h"

#include "app/text/ConvertUtil.h"
#include "app/text/TextIds.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "data/rules/GameConstants.h"
#include "features/decks/DeckRootController.h"
#include "ui/tutorial/TutorialRootController.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Deck {

using namespace Data;
using Utils::TextData;

COMPONENT(DeckSupportComponent)
COMPONENT(DeckChangeSupporter)

namespace {

constexpr DeckConstants::SlotType slotTypes[] = {DeckConstants::SUPPORTER, DeckConstants::ACC_1,
                                                 DeckConstants::ACC_2};

// An empty text shows as dashes.
void Write(const engine::Ref<engine::Text>& label, const std::string& text) {
    Utils::ConvertUtil::SetTextAnimated(label.get(), text, "---");
}

}  // namespace

// --- One slot

void DeckSupportComponent::SetupAccessory(std::optional<int64_t> id) {
    const auto accessory = AccessoryOf(id);
    slot->Setup(accessory, false, false);
    // The slot gets no id without a record. SetAccessory reads the ids back from the slots, so an
    // accessory that the player doesn't own drops out of the pair there.
    slot->SetId(accessory ? id : std::nullopt);
    Write(costText, accessory ? ToText(accessory->cost) : "");
}

void DeckSupportComponent::SetupSupporter(CardId id, CardId mainId) {
    const auto card = DataStore::GetCardData(id);
    slot->Setup(card, false, false);
    slot->SetId(card ? id : std::nullopt);
    slot->HideBadges();
    if (card) {
        ShowFigures(*card);
        return SetupFamiliarLevel(*card, mainId);
    }
    // The labels are reused from card to card, so they are blanked here, or the figures of the
    // previous supporter would stay beside an empty slot.
    for (const auto& label :
         {hpText, hpAddText, atkText, atkAddText, agiText, crtText, avoidText, costText, specialAbiText})
        Write(label, "");
    familiarLevel->text = "";
    ShowDiscount(false);
}

void DeckSupportComponent::ShowFigures(const CardData& card) {
    Write(hpText, ToText(card.hit_point));
    Write(atkText, ToText(card.attack));
    Write(agiText, card.AgilityDisplayName());
    Write(crtText, card.CriticalDisplayName());
    Write(avoidText, card.WeightDisplayName());
    const auto skill = MasterDataStore::GetActiveSkillData(card.active_skill_id);
    const std::string level = TextData::Format(TextData::IDs::Lv, card.active_skill_level);
    Write(specialAbiText, skill ? Format("{0} {1}", OrEmpty(skill->name), level) : "");
}

// A supporter that costs 12, with 2 points taken off, shows 10 in green. Without a main card
// nothing is taken off, the cost stays black and the rank is blank.
void DeckSupportComponent::SetupFamiliarLevel(const CardData& supporter, CardId mainId) {
    const auto main = DataStore::GetCardData(mainId);
    const int32_t discount = main ? main->ApplyFriendshipBonus(supporter.id).additional_support_point : 0;
    familiarLevel->text = main ? ToText(main->FamiliarRank) : "";
    Write(costText, ToText(supporter.cost - discount));
    ShowDiscount(discount != 0);
}

void DeckSupportComponent::ShowDiscount(bool isLess) {
    costText->color = isLess ? ColorPreset::Green : ColorPreset::Black;
    // The outline is optional; a label without one only changes its colour.
    if (auto* outline = costText->node->Get<Utils::CircleOutline>())
        outline->SetEnabled(isLess);
}

void DeckSupportComponent::SetupAtkHpAdd(int addAtk, int addHp) {
    Write(hpAddText, "+" + ToText(addHp));
    Write(atkAddText, "+" + ToText(addAtk));
}

// --- The panel

void DeckChangeSupporter::OnCreate() {
    barGauge->fill = 0;
    const engine::Color label = spOverLabel->color;
    // Both loops run without end. UpdateSPBar only shows or hides the gauge and the label that
    // they colour.
    engine::ColorTo(barOverGauge, {1, 1, 1, 0}, 1).Looped(-1, engine::Loop::PingPong);
    // Red goes to full while green and blue fall to 70 percent: a green of 0.5 swings between 0.5
    // and 0.35.
    engine::ColorTo(spOverLabel, {1, 0.7f * label.g, 0.7f * label.b, 1}, 1)
        .Looped(-1, engine::Loop::PingPong);
    for (const SlotType type : slotTypes)
        ComponentOf(type).slot->AsClickObservable().Subscribe(this, [this, type] {
            // A tutee's taps are ignored, so the slot that SetupData chose stays selected.
            if (!Tutorial::TutorialRootController::Tutee())
                Select(type);
        });
}

// Needs two accessories in the list, the one for ACC_1 first; at() throws when the entry is
// missing.
DeckSupportComponent& DeckChangeSupporter::ComponentOf(SlotType type) const {
    return type == DeckConstants::SUPPORTER ? *supporter
                                            : *accessories.at(type == DeckConstants::ACC_1 ? 0 : 1);
}

void DeckChangeSupporter::SetupData(const DeckCardData& d, SlotType first) {
    data = d;
    UpdateDetails();
    // Comes last because it notifies the listeners, who may read DeckData and must find the new
    // pair there.
    Select(first);
}

void DeckChangeSupporter::UpdateDetails() {
    supporter->SetupSupporter(data.support_user_card_id, data.user_card_id);
    for (size_t slot = 0; slot < accessories.size(); ++slot)
        accessories[slot]->SetupAccessory(data.AccessoryAt(slot));
    // Whether a slot is open depends on the main card and not on what the slot holds, so a locked
    // slot can still have an id.
    for (const SlotType type : slotTypes)
        ComponentOf(type).slot->SetLockType(
            IsSlotOpen(data.user_card_id, type) ? DeckSlot::Status::UNUSED : DeckSlot::Status::LOCKED,
            WhatOpens(data.user_card_id, type));
    UpdateSPBar();
}

void DeckChangeSupporter::Select(SlotType type) {
    selectedSlot = type;
    for (const SlotType each : slotTypes)
        ComponentOf(each).slot->SetActive(each == type);
    selected.Send(type);
}

void DeckChangeSupporter::SelectCard(std::optional<int64_t> id) {
    if (selectedSlot == DeckConstants::SUPPORTER) {
        data.support_user_card_id = id;
        supporter->SetupSupporter(id, data.user_card_id);
    } else if (!SetAccessory(id)) {
        // A refused accessory changes nothing, so there is neither a new sum to draw nor an id to
        // send.
        return;
    }
    UpdateSPBar();
    written.Send(id);
}

bool DeckChangeSupporter::SetAccessory(std::optional<int64_t> id) {
    const SlotType other = selectedSlot == DeckConstants::ACC_1 ? DeckConstants::ACC_2 : DeckConstants::ACC_1;
    // Only a real id can clash. Without the first test, an empty choice would equal an empty other
    // slot, and the last accessory could not be removed.
    if (id && id == ComponentOf(other).slot->Held())
        return false;
    ComponentOf(selectedSlot).SetupAccessory(id);
    // The slot had to be set first, since the pair's list is rebuilt from what both slots hold.
    data.SetAccessories({accessories.at(0)->slot->Held(), accessories.at(1)->slot->Held()});
    return true;
}

void DeckChangeSupporter::UpdateSPBar() {
    const auto points = DeckConstants::CalcSupportPoint(data);
    currentSp->text = ToText(points.used);
    currentSp->color = points.IsOver() ? ColorPreset::Red : ColorPreset::Black;
    maxSp->text = ToText(points.budget);
    // The divisor is at least 1, so a budget of 0 causes no division by zero. With 15 used of 12
    // the share is 1.25; the bar stops at 1 while the number shows 15 in red.
    const float share = static_cast<float>(points.used) / static_cast<float>(std::max(points.budget, 1));
    engine::FillTo(barGauge, std::clamp(share, 0.0f, 1.0f), 0.5f).With(engine::Ease::OutSine);
    barOverGauge->node->SetActive(points.IsOver());
    spOverLabel->node->SetActive(points.IsOver());
    okBtn->interactable = isInteractive && !points.IsOver();
}

void DeckChangeSupporter::SetupTutorial(CardId id) {
    // Has to be set before UpdateSPBar, which switches the button by it. A pair over its budget
    // keeps the button off even with a supporter.
    isInteractive = id.has_value();
    cancelBtn->interactable = false;
    UpdateSPBar();
    if (isInteractive)
        DeckRootController::Of(*node)->ShowUI(*okBtn->node);
}

}  // namespace N7::Deck
