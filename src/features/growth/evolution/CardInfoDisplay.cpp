/*
 * Shows a card either as it is or as it will be after evolving, and highlights what grows. Both
 * SetData overloads first store the present card in cardData; Show then writes the given card and
 * compares it with that one. For a preview the given card is a computed copy, and the rewards are
 * added last. When a card is shown as it is, it is compared with itself, so no value stands out.
 */
#include "features/growth/evolution/CardInfoDisplay.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/GameConstants.h"
#include "data/rules/LogicUtil.h"
#include "features/growth/evolution/EvolutionAnimationData.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Card::Evolution {

using namespace Data;
using Utils::LogicUtil;

namespace {

constexpr const char *attentionColor = "FFFFFF", *defalutColor = "3F312B";
// The order of the arguments differs from the order in the text: {0} is the level, {1} the maximum
// and {2} the colour.
constexpr const char* levelTextFormat = "{0}/<color=#{2}>{1}</color>";
constexpr const char* statusTextFormat = "<color=#{1}>{0}</color>";
// An index in the opening order that SlotsOf returns, not in the order of the children.
constexpr int SecondSupporterSlot = 3;

bool IsUltraRare(const MasterCardData& master) {
    return master.rarity == static_cast<int32_t>(CardRarity::UR);
}

void Write(engine::Text& label, const std::string& value, bool grows) {
    label.text = ::Format(statusTextFormat, value, grows ? attentionColor : defalutColor);
    // The outline is optional; where a label has one, it is on only for values that grow.
    if (auto* outline = label.node->Get<Utils::CircleOutline>())
        outline->SetEnabled(grows);
}

void SetStatusText(int after, int before, engine::Text& label) {
    Write(label, std::to_string(after), before < after);
}

// Growth within a rank does not show.
void SetStatusText(int after, int before, const std::string& afterRank, const std::string& beforeRank,
                   engine::Text& label) {
    // Both the number and its rank must change. A rise from 40 to 45 with rank B on both sides
    // stays plain; a rise to 50 that turns B into A is highlighted.
    Write(label, afterRank, before < after && afterRank != beforeRank);
}

}  // namespace

COMPONENT(CardInfoDisplay)

void CardInfoDisplay::SetData(const CardData& card) {
    cardData = card;
    Show(card, *card.MasterData());
}

void CardInfoDisplay::SetData(const CardData& card, const MasterCardData& evolData) {
    // Must be set before Show, which reads it as the state to compare with. It keeps the present
    // card, not the preview.
    cardData = card;
    const CardData preview = LogicUtil::GetStatusAfterEvolution(card, evolData);
    Show(preview, evolData);
    // Comes after Show, which hides both reward displays.
    SetRewards(preview, evolData);
}

void CardInfoDisplay::Show(const CardData& card, const MasterCardData& cardMaster) {
    accessoryInfoDisplay->SetActive(false);
    coinDisplay->SetActive(false);
    SetSlot(card);
    SetEvolIcon(card);
    SetImage(cardMaster);
    SetStatus(card, cardMaster);
}

void CardInfoDisplay::SetStatus(const CardData& card, const MasterCardData& cardMaster) {
    lvLabel->text = std::to_string(card.level);
    // The maximum comes from the master rows, not from the card: the row being shown against the
    // row of the present card.
    SetStatusText(cardMaster.max_level, cardData.MasterData()->max_level, *maxLvLabel);
    SetStatusText(card.hit_point, cardData.hit_point, *hpLabel);
    SetStatusText(card.attack, cardData.attack, *atkLabel);
    // Hides the label's parent, so that the whole row goes and not just its value. The texts are
    // still written below, which does no harm while hidden.
    for (const auto& label : {weightLabel, aglLabel, crtLabel})
        label->node->Parent()->SetActive(!card.IsAssist());
    SetStatusText(card.footing_point, cardData.footing_point, card.WeightDisplayName(),
                  cardData.WeightDisplayName(), *weightLabel);
    SetStatusText(card.agility, cardData.agility, card.AgilityDisplayName(), cardData.AgilityDisplayName(),
                  *aglLabel);
    SetStatusText(card.critical, cardData.critical, card.CriticalDisplayName(),
                  cardData.CriticalDisplayName(), *crtLabel);
}

// With level 40, a present maximum of 50 and a new one of 60, this gives 40/60 with the 60 in the
// attention colour.
std::string CardInfoDisplay::GetLevel(const CardData& card) const {
    const int most = card.MasterData()->max_level;
    return ::Format(levelTextFormat, card.level, most,
                    cardData.MasterData()->max_level < most ? attentionColor : defalutColor);
}

void CardInfoDisplay::SetEvolIcon(const CardData& card) {
    const int count = card.MasterData()->EvolutionMaxIndex(false);
    int index = 0;
    // Marks beyond the card's maximum are hidden, the rest are on or off. With a maximum of 4 and
    // level 3, marks 0 and 1 are on, 2 and 3 are off. The search includes inactive marks, so those
    // hidden by an earlier card can return.
    for (auto* mark : evolIconContainer->GetAllInChildren<Utils::ImageSwapper>(true)) {
        mark->node->SetActive(index < count);
        mark->SetIndex(index < card.evolution_level - 1);
        ++index;
    }
    // Level 5 still shows the row of marks; level 6 replaces it with the limit break display.
    const bool isLimitBroken = card.evolution_level > LastEvolutionLevel;
    evolIconContainer->SetActive(!isLimitBroken);
    limitBreaks->SetActive(isLimitBroken);
}

void CardInfoDisplay::SetImage(const MasterCardData& cardMaster) {
    engine::Node& area = *cardDetailImage->cardImage->node;
    engine::Node& figure = GameResourceManager::Instance()->GetCardBustup(cardMaster.image_id, &area);
    // One factor for both axes fits the width and keeps the proportions: an area 300 wide and a
    // figure 600 wide give 0.5.
    const float factor = area.Size().x / figure.Size().x;
    figure.SetPosition({});
    figure.SetScale({factor, factor, 1});
    figure.SetSiblingIndex(0);
    // The picture is darkened when evolving leads to a different base card. The image is tinted to
    // 40 percent and stays opaque.
    if (cardData.MasterData()->base_card_id != cardMaster.base_card_id)
        figure.GetInChildren<engine::Image>(true)->color = {0.4f, 0.4f, 0.4f, 1};
    cardEffect->node->SetActive(IsUltraRare(cardMaster));
    cardFrame->node->SetActive(!IsUltraRare(cardMaster));
    // UR cards use the effect instead, so the frame's index is set only for the others. It counts
    // from 0, one below IndexRarity.
    if (!IsUltraRare(cardMaster))
        cardFrame->SetIndex(cardMaster.IndexRarity() - 1);
    cardDetailImage->SetElement(cardMaster.element);
}

// --- Slots

void CardInfoDisplay::SetSlot(const CardData& card) {
    supportSlotDisplay->node->SetActive(!card.IsAssist());
    SetSupportPoint(card);
    const auto master = card.MasterData();
    int index = 0;
    for (engine::Image* slot : SlotsOf(card)) {
        // Rarity decides how many slots are visible, and evolution how many are open. With
        // IndexRarity 2, slots 0 to 2 appear; at level 3, slots 0 and 1 are open and slot 2 is
        // closed. Slot 3 also requires a UR card.
        slot->node->SetActive(index <= master->IndexRarity() &&
                              (index != SecondSupporterSlot || IsUltraRare(*master)));
        slot->sprite = SlotSprite(index, index < card.evolution_level - 1);
        ++index;
    }
}

void CardInfoDisplay::SetSupportPoint(const CardData& card) {
    engine::Text& label = *supportSlotDisplay->SpLabel;
    label.text = std::to_string(card.support_point);
    label.color = cardData.support_point < card.support_point ? ColorPreset::Green : ColorPreset::Brown;
}

// The second supporter of a UR card stands beside the first, but opens last.
std::vector<engine::Image*> CardInfoDisplay::SlotsOf(const CardData& card) const {
    std::vector<engine::Image*> slots;
    for (engine::Node* slot : supportSlotDisplay->SlotContainer->Children())
        slots.push_back(slot->Get<engine::Image>());
    // Moves the second child to the end and keeps the order of the rest: A, B, C, D becomes A, C,
    // D, B. The size check keeps begin() + 2 within the range.
    if (IsUltraRare(*card.MasterData()) && slots.size() > 1)
        std::rotate(slots.begin() + 1, slots.begin() + 2, slots.end());
    return slots;
}

const engine::Sprite& CardInfoDisplay::SlotSprite(int index, bool isOpen) const {
    const bool isUnit = index == 0 || index == SecondSupporterSlot;
    // The flag serves as the index: 0 is the closed sprite, 1 the open one.
    return (isUnit ? supportSlotDisplay->UnitSlotSprite : supportSlotDisplay->AccessorySlotSprite).at(isOpen);
}

// --- Rewards

void CardInfoDisplay::SetRewards(const CardData& card, const MasterCardData& reached) {
    // An id of 0 or less means no accessory, and its display stays hidden as Show left it.
    if (const int64_t charm = reached.GetEvolutionRewardAccessoryId(); charm > 0) {
        accessoryInfoDisplay->SetActive(true);
        accessoryInfoDisplay->SetCount(LogicUtil::GetAccessoryCountByEvolution(card));
        accessoryInfoDisplay->SetData(*MasterDataStore::GetAccessoryData(charm));
    }
    // Computed from the present card's row, not from the one reached. Zero leaves the coin display
    // hidden.
    if (const int bells = LogicUtil::GetBraveCoinAfterEvolution(*cardData.MasterData())) {
        coinDisplay->SetActive(true);
        coinDisplay->GetInChildren<engine::Text>(true)->text = ::Format("x{0}", bells);
    }
}

}  // namespace N7::Card::Evolution
