/*
 * Fills the parts of a card's detail view, taking the player's values from the card and fixed ones
 * such as names and limits from its master row. The parts share no state; the owner hands the card
 * to them one by one. Bars are shortened from the width they have at that moment, so they have to
 * be at full width when a part is filled. The evolution button changes just its own state and
 * face, and its owner reads the state to swap the pictures.
 */
#include "features/common/CardDetailParts.h"

#include "app/text/Format.h"
#include "app/text/StringUtil.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "features/common/AccessoryDetailView.h"
#include "features/common/CreateThumbnail.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Card {

using namespace Data;
using Utils::LogicUtil;
using Utils::ResourceUtil;

COMPONENT(CardDetailImage)
COMPONENT(ChangeEvolutionButton)
COMPONENT(CardNameDisplay)
COMPONENT(StatusInfoDisplay)
COMPONENT(SupportSlotDisplay)
COMPONENT(RewardPotentialDisplay)
COMPONENT(GetAccessoryDisplay)

namespace {

// Multiplies the present width, so the effect adds up: a bar of 200 at a share of 0.5 becomes 100,
// and a second call makes it 50.
void Shorten(engine::Node& bar, float share) {
    bar.SetSize({bar.Size().x * share, bar.Size().y});
}

// How far the card has come to its next level; one at its highest level is complete.
float LevelProgress(const CardData& card, const MasterCardData& master) {
    const auto reached = LogicUtil::GetLevelFromExp(master.level_category, card.exp);
    // Complete as well if no level is found for the experience, or if the experience already
    // reaches past the stored level.
    if (!reached || card.level >= master.max_level || reached->level > card.level)
        return 1;
    // Experience that falls short of the stored level gives an empty bar; the share within the
    // level counts when both agree.
    return reached->level < card.level ? 0 : LogicUtil::GetLevelUpProgress(*reached, card.exp);
}

void OpenAccessoryDetail(const Row<MasterAccessoryData>& accessory, bool obtained) {
    Dialog<AccessoryDetailView>(ModalCreatorTemplatesName::AccessoryDetailDialog,
                                [=](AccessoryDetailView& view) { view.SetData(*accessory, obtained); });
}

}  // namespace

// Steps to the next state and goes back to EvoBefore after the last one. With a close-up the round
// is EvoBefore, EvoAfter, EvoAfterZoom; without it EvoAfter is the last. At EvoAfter the face
// therefore shows toAfterZoom in the first case and toBefore in the second.
void ChangeEvolutionButton::OnClick() {
    const State last = isScaling ? State::EvoAfterZoom : State::EvoAfter;
    state = state >= last ? State::EvoBefore : static_cast<State>(static_cast<int>(state) + 1);
    const bool zoomIsNext = state == State::EvoAfter && isScaling;
    toBefore->SetActive(state == last);
    toAfter->SetActive(state == State::EvoBefore);
    toAfterZoom->SetActive(zoomIsNext);
    // EvoBefore needs no width of its own: EvoAfterZoom, the state ahead of it, has already set
    // 168.
    if (isScaling && state != State::EvoBefore)
        node->SetSize({zoomIsNext ? 250.0f : 168.0f, node->Size().y});
}

void CardNameDisplay::SetData(const CardData& card, bool distanceShort) {
    const auto master = card.MasterData();
    const std::string &name = OrEmpty(master->name), &nickname = OrEmpty(master->nickname);
    if (cardNickNameLabel) {
        cardNickNameLabel->text = nickname;
        cardNickNameLabel->node->SetActive(!nickname.empty());
    }
    // Without a label for the nickname it goes in front of the name, parted by a space; an empty
    // one adds no space.
    cardNameLabel->text = cardNickNameLabel || nickname.empty() ? name : nickname + " " + name;
    rarityIcon->sprite = ResourceUtil::GetRarityIcon(static_cast<CardRarity>(master->rarity));
    elementIcon->sprite =
        ResourceUtil::GetElementIcon(static_cast<Element>(master->element), ResourceUtil::Size::CS);
    if (const auto character = card.CharacterData(); character && characterLabel)
        characterLabel->text = OrEmpty(character->name);
    if (potential)
        potential->text = card.PotentialDisplayName();
    const std::string distance = master->GetAttackName();
    distanceTxt->text = distanceShort ? std::string(Utils::StringUtil::First(distance, 1)) : distance;
}

void StatusInfoDisplay::SetData(const CardData& card) {
    const auto master = card.MasterData();
    // The placeholders don't follow the order of the arguments: {2}, the text size of 30, is used
    // before {1}, the highest level.
    lvLabel->text = ::Format("{0}/<size={2}>{1}</size>", card.level, master->max_level, 30);
    hpLabel->text = std::to_string(card.hit_point);
    atkLabel->text = std::to_string(card.attack);
    costLabel->text = std::to_string(card.cost);
    weightLabel->text = card.WeightDisplayName();
    aglLabel->text = card.AgilityDisplayName();
    crtLabel->text = card.CriticalDisplayName();

    const float progress = LevelProgress(card, *master);
    nextLevelPerLabel->text = ::Format("{0:N0}%", progress * 100);
    Shorten(*expBar, progress);
}

void StatusInfoDisplay::SetAttackType(Range range) {
    // The parent of a label is its whole row, so the row goes and not just the number.
    for (const auto& label : {weightLabel, aglLabel, crtLabel, costLabel})
        label->node->Parent()->SetActive(range != Range::Assist);
}

void SupportSlotDisplay::SetData(const CardData& card) {
    const auto master = card.MasterData();
    SpLabel->text = std::to_string(card.support_point);
    const auto children = SlotContainer->Children();
    const std::vector<engine::Node*> slots(children.begin(), children.end());
    for (int i = 0; i < std::ssize(slots); ++i) {
        const auto& sprites = i == 0 || i == 3 ? UnitSlotSprite : AccessorySlotSprite;
        // Slots open one by one from the second evolution level on: at level 3 the limit is 2, so
        // slots 0 and 1 get the open sprite and the others the closed one.
        slots[i]->Get<engine::Image>()->sprite = sprites.at(i < master->evolution_level - 1 ? 1 : 0);
        slots[i]->SetActive(i <= master->IndexRarity());
    }
    // The loop tells supporters from charms by the original order of the children, so the move
    // comes after it. Both branches need four slots, as at(3) throws otherwise.
    if (master->rarity == static_cast<int32_t>(CardRarity::UR))
        slots.at(3)->SetSiblingIndex(1);
    else
        slots.at(3)->SetActive(false);
}

void RewardPotentialDisplay::SetData(const CardData& card) {
    // The border and the text come from the row of the highest evolution, whichever step the card
    // has reached. Without such a row, or with a border of 0, the part is hidden, which also keeps
    // the division below from a zero.
    const auto top = MasterDataStore::GetCardData(card.MasterData()->GetMaxEvolutionCardId());
    const int border = top ? top->potential_gift_border : 0;
    node->SetActive(border > 0);
    if (border <= 0)
        return;
    // Capped so that the bar can't outgrow its frame: 3 of 5 gives 0.6, while 7 of 5 gives 1 and
    // the stamp, though the label still reads 7/5.
    const float ratio = std::min(static_cast<float>(card.potential) / static_cast<float>(border), 1.0f);
    nameLabel->text = OrEmpty(top->potential_gift_text);
    necessaryPotentialLabel->text = ::Format("{0}/{1}", card.potential, border);
    Shorten(*potentialBar, ratio);
    getStamp->node->SetActive(ratio >= 1);
}

bool GetAccessoryDisplay::SetData(int64_t accessoryId, bool obtained) {
    const auto accessory = accessoryId > 0 ? MasterDataStore::GetAccessoryData(accessoryId) : nullptr;
    node->SetActive(accessory != nullptr);
    if (!accessory)
        return false;
    const Thumbnail made = CreateThumbnail(ItemCategory::Accessory, accessoryId, thumb.get());
    made.node->Get<AccessoryThumbnail>()->SetGrayOut(!obtained);
    // Throttled so that a quick double tap opens one dialog. The handler holds its own copy of the
    // row.
    node->Get<engine::Button>()->Clicked().ThrottleFirst(1).Subscribe(
        this, [=] { OpenAccessoryDetail(accessory, obtained); });
    return true;
}

}  // namespace N7::Card
