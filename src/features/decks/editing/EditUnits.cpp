/*
 * Three editors that each change one card of a pair, on a copy taken from the pair's view. Setup
 * fills the copy through Open and shows its card, UpdateSelection writes a new choice into it, and
 * DeckData hands it out. The assist and helper editors draw each choice anew and share a small
 * skill box that opens the full text in a dialog. The main card's editor only checks and writes,
 * and clears the rest of the pair.
 */
#include "features/decks/editing/EditUnits.h"

#include "app/text/StringUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7::Data;
using namespace N7::Deck;
using N7::Utils::StringUtil;

COMPONENT(EditMainUnit)
COMPONENT(EditAssistUnit)
COMPONENT(EditSupportHelperUnit)

namespace {
const std::string nothing = "---";
}

void EditUnit::Open(const DeckPairView& pair) {
    deckdata = pair.GetData(-1);
    mainSlot->SetLockType(DeckSlot::Status::UNUSED);
    mainSlot->SetActive(true);
}

EditUnit::Card EditUnit::ShowCard(CardId id) {
    const Card card = DataStore::GetCardData(id);
    mainSlot->Setup(card, false, false);
    elementMark->node->SetActive(card != nullptr);
    // Elements count from 1 and the images from 0, so element 3 shows image 2. An empty slot has
    // its mark hidden and the index left alone.
    if (card)
        elementMark->SetIndex(card->MasterData()->element - 1);
    return card;
}

// --- The main card

void EditMainUnit::Setup(const DeckPairView& data) {
    Open(data);
    isLeader = data.IsLeader();
    const Card card = ShowCard(deckdata.user_card_id);
    const PairStats totals = FullStats(deckdata);  // as on the party page
    hpText->text = card ? ToText(totals.hitPoint) : nothing;
    atkText->text = card ? ToText(totals.attack) : nothing;
    spText->text = card ? ToText(card->support_point) : nothing;
    ShowSkill(card);
    if (board)
        board->SetIndex(isLeader ? 0 : 1);
    if (leaderMark)
        leaderMark->SetActive(isLeader);
}

void EditMainUnit::ShowSkill(const Card& card) {
    // Id 0 has to find no skill: a skill that is found makes the lines below read the card, which
    // is null for an empty slot.
    const auto skill = MasterDataStore::GetActiveSkillData(card ? card->active_skill_id : 0);
    skillNameText->text = skill ? OrEmpty(skill->name) : nothing;
    skillLvlText->text = skill ? ToText(card->active_skill_level) : "-";
    skillDescText->text = skill ? skill->ReplaceInfo(skill->detail, card->active_skill_level) : nothing;
}

DeckConstants::DeckMessageType EditMainUnit::UpdateSelection(CardId id) {
    // Refused before anything is written, so the copy still has the leader's main card.
    if (!id && isLeader)
        return DeckConstants::DeckMessageType::IN_USE;
    deckdata.user_card_id = id;
    deckdata.support_user_card_id = deckdata.assist_user_card_id = deckdata.support_user_card_2_id =
        std::nullopt;
    deckdata.accessory_ids.reset();
    return DeckConstants::DeckMessageType::SUCCESS;
}

// --- Cards that lend a skill

EditUnit::Card EditSkillUnit::SetCardId(CardId id) {
    // The old subscription ends first. A card without a support skill leaves the box blank, and a
    // tap on it must not open the skill of the card before.
    skillTaps.End();
    skillInfoDisplay->SetData(SkillCategory::Support, nothing, nothing, 0, Element::Red);
    const Card card = ShowCard(id);
    if (card)
        SetSkillText(*card);
    return card;
}

void EditSkillUnit::SetSkillText(const CardData& card) {
    const int level = card.support_skill_level;
    if (const auto skill = MasterDataStore::GetPassiveSkillData(card.MasterData()->support_skill_id))
        SetupSkillDisplay(OrEmpty(skill->name), skill->ReplaceInfo(skill->detail, level), level,
                          ElementOf(card.id));
}

// The box gets name and description cut to a room of 20, the dialog gets both uncut.
void EditSkillUnit::SetupSkillDisplay(const std::string& name, const std::string& description, int level,
                                      Element element) {
    constexpr int room = 20;
    skillInfoDisplay->SetData(SkillCategory::Support, StringUtil::LimitString(name, room),
                              StringUtil::LimitString(description, room), level, element);
    // Captures by value, because the tap comes after this call has returned, when the strings
    // behind the two references may be gone.
    const auto fill = [=](SkillInfoDisplay& whole) {
        whole.SetData(SkillCategory::Support, name, description, level, element);
    };
    // ThrottleFirst lets the first tap through and drops those that follow closely, so a double
    // tap opens one dialog. The subscription is kept so that SetCardId can end it.
    skillTaps = skillInfoDisplay->node->Get<engine::Button>()->Clicked().ThrottleFirst(1).Subscribe(
        this, [fill] { Dialog<SkillInfoDisplay>(ModalCreatorTemplatesName::SkillDetailsDialog, fill); });
}

void EditAssistUnit::Setup(const DeckPairView& data) {
    Open(data);
    UpdateSelection(deckdata.assist_user_card_id);
}

// Serves Setup too, which passes the card that the copy already has, just to have it drawn.
void EditAssistUnit::UpdateSelection(CardId id) {
    deckdata.assist_user_card_id = id;
    const Card card = SetCardId(id);
    hpText->text = card ? ToText(card->hit_point) : nothing;
    atkText->text = card ? ToText(card->attack) : nothing;
}

void EditSupportHelperUnit::Setup(const DeckPairView& data) {
    Open(data);
    charaNameText->text = OrEmpty(DataStore::GetCardData(deckdata.user_card_id)->MasterData()->name);
    UpdateSelection(deckdata.support_user_card_2_id);
}

// In an older party this card may be the pair's supporter.
void EditSupportHelperUnit::UpdateSelection(CardId id) {
    // The card cannot fill both slots, so it leaves the supporter's. Setup comes through here as
    // well: opening such a pair already clears the supporter on the copy.
    if (id && id == deckdata.support_user_card_id)
        deckdata.support_user_card_id.reset();
    deckdata.support_user_card_2_id = id;
    SetCardId(id);
}
