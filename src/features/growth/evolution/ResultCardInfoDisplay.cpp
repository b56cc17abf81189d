/*
 * Shows an evolved card's new values beside the old ones and prepares the unlocking of its slot.
 * SetData keeps the old card in cardData before anything is drawn, because SetSlot draws the slots
 * from there.
 */
#include "features/growth/evolution/ResultCardInfoDisplay.h"

#include "data/master/CardTables.h"
#include "features/growth/evolution/EvolutionAnimationData.h"
#include "ui/figures/AnimationEvents.h"

namespace N7::Card::Evolution {

using Data::CardData;

COMPONENT(ResultCardInfoDisplay)

void ResultCardInfoDisplay::SetData(const CardData& card, const CardData& oldCard) {
    cardData = oldCard;
    Show(card, *card.MasterData());
    SetOldStatus(oldCard);
    SetRewards(card, *card.MasterData());
}

void ResultCardInfoDisplay::SetOldStatus(const CardData& oldCard) {
    beforeLvLabel->text = GetLevel(oldCard);
    beforeHpLabel->text = std::to_string(oldCard.hit_point);
    beforeAtkLabel->text = std::to_string(oldCard.attack);
    beforeWeightLabel->text = oldCard.WeightDisplayName();
    beforeAglLabel->text = oldCard.AgilityDisplayName();
    beforeCrtLabel->text = oldCard.CriticalDisplayName();
}

void ResultCardInfoDisplay::SetEvolIcon(const CardData& card) {
    CardInfoDisplay::SetEvolIcon(card);
    const bool isLimitBreak = card.evolution_level > LastEvolutionLevel;
    const auto& flashes = isLimitBreak ? limitBreakFlash : evoIconFlash;
    // Turns the level into an index: level 2 lights the first evolution flash, LastEvolutionLevel
    // + 1 the first limit break flash. Level 1 would give -1, which becomes a huge size_t and
    // fails the check below.
    const auto mark = static_cast<size_t>(card.evolution_level - (isLimitBreak ? LastEvolutionLevel + 1 : 2));
    if (mark < flashes.size())
        flashes[mark]->SetActive(true);
}

void ResultCardInfoDisplay::SetSlot(const CardData& card) {
    // The slots start in the old card's state, while the support points are already the new
    // card's.
    CardInfoDisplay::SetSlot(cardData);
    SetSupportPoint(card);
    const auto slots = SlotsOf(card);
    // Level 2 opens slot 0, level 3 slot 1. A level without a slot of its own leaves the callbacks
    // unset.
    const int target = card.evolution_level - 2;
    if (target < 0 || target >= std::ssize(slots))
        return;
    engine::Image* slot = slots[static_cast<size_t>(target)];
    auto* effect = slot->node->GetInChildren<UnlockEffect>(true);
    // Two steps: the timeline switches the effect on, and the effect's UnlockAction then swaps in
    // the open sprite.
    timelineCallback->callback = [effect] { effect->node->SetActive(true); };
    effect->UnlockAction = [slot, open = SlotSprite(target, true)] { slot->sprite = open; };
}

}  // namespace N7::Card::Evolution
