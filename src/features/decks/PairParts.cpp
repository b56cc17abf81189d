/*
 * Answers questions about the cards of a pair, from ids looked up in the player's DataStore: whose
 * they are, which slots are open, who can help and how strong the pair is. PlainStats adds up the
 * parts as they stand, and FullStats builds on it with the friendship bonuses and the assist card.
 * Ids that lead to no owned card give neutral answers in most of these, such as 0 or an empty
 * text.
 */
#include "features/decks/PairParts.h"

#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/LogicUtil.h"

namespace N7::Deck {

using Data::DataStore;
using Utils::LogicUtil;

namespace {

template <class Record>
void Add(PairStats& stats, const engine::Shared<Record>& part) {
    // A missing part adds nothing, so callers can pass the result of a lookup unchecked.
    if (!part)
        return;
    stats.hitPoint += part->hit_point;
    stats.attack += part->attack;
}

// `main` holds the bonus of the partner that counts.
PairStats WithBonus(PairStats stats, const Data::CardData& main) {
    const auto raise = [](int32_t value, int32_t bonus, double factor) {
        return LogicUtil::CalcAddedFamiliarityAndAssist(static_cast<float>(value), static_cast<float>(bonus),
                                                        factor);
    };
    return {raise(stats.hitPoint, main.bonus_hit_point, main.additional_hit_point),
            raise(stats.attack, main.bonus_attack, main.additional_attack)};
}

}  // namespace

int64_t CharacterOf(CardId card) {
    const auto owned = DataStore::GetCardData(card);
    // With no such card the answer is 0, which callers have to tell from a real character.
    return owned ? owned->MasterData()->character_id : 0;
}

Data::Element ElementOf(CardId card) {
    const auto owned = DataStore::GetCardData(card);
    return owned ? static_cast<Data::Element>(owned->MasterData()->element) : Data::Element::All;
}

bool IsSlotOpen(CardId mainCard, DeckConstants::SlotType slot) {
    return LogicUtil::CheckIsSlotOpen(
        slot, LogicUtil::CheckOpenSlotByEvolution(DataStore::GetCardData(mainCard).get()));
}

std::string WhatOpens(CardId mainCard, DeckConstants::SlotType slot) {
    const auto owned = DataStore::GetCardData(mainCard);
    if (!owned)
        return "";
    // A copy is raised one level above what EvolutionMaxIndex gives, and the slot is tested on it
    // while the owned card keeps its level. If the slot opens on the copy, evolution is named as
    // the way; otherwise the text names the rarity SR.
    Data::CardData grown = *owned;
    grown.evolution_level = grown.MasterData()->EvolutionMaxIndex(true) + 1;
    return LogicUtil::CheckIsSlotOpen(slot, LogicUtil::CheckOpenSlotByEvolution(&grown)) ? "進化で"
                                                                                         : "SRから";
}

engine::Shared<Data::AccessoryData> AccessoryOf(std::optional<int64_t> id) {
    return id ? DataStore::GetAccessoryData(id) : nullptr;
}

bool CanHelp(const Data::CardData& card, CardId mainCard) {
    const auto master = card.MasterData();
    // A helper is another copy of the same character, never the main card itself and never a UR.
    return card.id != mainCard && master->character_id == CharacterOf(mainCard) &&
           master->rarity != static_cast<int>(Data::CardRarity::UR);
}

std::vector<Data::DeckCardData> PairsOf(const Data::DeckData& deck) {
    std::vector<Data::DeckCardData> pairs;
    // The pairs are copied out, so changing the result leaves the deck alone. Each entry is
    // dereferenced and must not be null.
    for (const auto& pair : deck.cards)
        pairs.emplace_back(*pair);
    return pairs;
}

// Counts the main card, the support card and the accessories, without any bonus. The assist card
// is left out here, and FullStats adds it.
PairStats PlainStats(const Data::DeckCardData& pair) {
    PairStats stats;
    Add(stats, DataStore::GetCardData(pair.user_card_id));
    Add(stats, DataStore::GetCardData(pair.support_user_card_id));
    for (size_t slot = 0; slot < DeckConstants::AccessorySize; ++slot)
        Add(stats, AccessoryOf(pair.AccessoryAt(slot)));
    return stats;
}

PairStats FullStats(const Data::DeckCardData& pair) {
    const auto main = DataStore::GetCardData(pair.user_card_id);
    // Without a main card the whole pair counts as zero, even if its other places are filled.
    if (!main)
        return {};
    PairStats assist;
    Add(assist, DataStore::GetCardData(pair.assist_user_card_id));
    // The assist's stats are raised by the bonus between it and the main card, worked out on a
    // temporary copy so that it stays apart from the support's bonus below.
    assist = WithBonus(assist, Data::CardData(*main).ApplyFriendshipBonus(pair.assist_user_card_id));
    const PairStats own = WithBonus(PlainStats(pair), main->ApplyFriendshipBonus(pair.support_user_card_id));
    // Both sums are raised separately before they are added: 1000 for the pair and 200 for the
    // assist make 1200, and the support's bonus never touches the 200.
    return {own.hitPoint + assist.hitPoint, own.attack + assist.attack};
}

}  // namespace N7::Deck
