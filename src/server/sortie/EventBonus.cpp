/*
 * Works out how many percent more of an event's item a party brings home, and lists the cards that
 * earn such a bonus. The overloads of RateOf build on each other: one table row for one card, then
 * all rows for a card and an item, then all cards of a deck. The reward and the screen of effects
 * both use the rate of the deck, so they agree. The two card lists apply the single rows to
 * AllLines instead.
 */
#include "server/sortie/EventBonus.h"

#include "data/api/Cards.h"
#include "data/master/CardTables.h"
#include "data/master/EventTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "server/decks/Decks.h"

// Some cards and characters bring home more of an event's items. Rates are percent, and add up over all cards
// of a party, its assists and helpers too.

using namespace N7::Data;
using engine::MakeShared;
using Effects = N7::ExchangeBooth::GetEventBonusEffectsEntity;

namespace server {
namespace {

// Once for the card, and again for each step of its potential.
int32_t RateOf(const MasterSpecialAttackCardsData& bonus, const CardData& card) {
    // The first card of the line is compared, so a bonus holds for every card of that line. With a
    // rate of 5, potential 0 gives 5 percent and potential 3 gives 5 * 4 = 20.
    const bool fits = card.MasterData()->base_card_id == bonus.base_card_id;
    return fits ? bonus.potential_effect_rate * (card.potential + 1) : 0;
}

// From the row's rarity upward.
int32_t RateOf(const MasterSpecialAttackCharactersData& bonus, const CardData& card) {
    const auto master = card.MasterData();
    // A row of rarity 3 fits cards of rarity 3 and 4, but not 2. Potential adds nothing here.
    const bool fits =
        master->character_id == bonus.character_id && static_cast<int32_t>(master->rarity) >= bonus.rarity;
    return fits ? bonus.effect_rate : 0;
}

// A card can fit rows of both tables and then gets the sum: 20 for its line and 10 for its
// character make 30.
int32_t RateOf(const CardData& card, const MasterEventItemData& item) {
    int32_t rate = 0;
    // The two tables have different row types, so the lambda is generic, and the type of the row
    // picks the overload. Chapter and content must both match the item's.
    const auto add = [&](const auto& bonuses) {
        for (const auto& bonus : bonuses)
            if (bonus->special_chapter_id == item.special_chapter_id && bonus->content_id == item.content_id)
                rate += RateOf(*bonus, card);
    };
    add(MasterDataStore::GetSpecialAttackCardsData());
    add(MasterDataStore::GetSpecialAttackCharactersData());
    return rate;
}

// Ids that aren't among the player's cards add nothing.
int32_t RateOf(const Player& player, const Deck& deck, const MasterEventItemData& item) {
    int32_t rate = 0;
    for (const Pair& pair : deck.pairs)
        for (const int64_t id : pair.Cards())
            if (const auto card = player.cards.find(id); card != player.cards.end())
                rate += RateOf(card->second, item);
    return rate;
}

// Each line of cards once: as the player has it, or else as it would come to him. Lines go by their first
// card, so those whose first card the tables lack are left out.
std::vector<CardData> AllLines(const Player& player) {
    std::map<int64_t, CardData> lines;
    // If the player has several cards of one line, the one visited last replaces the others.
    for (const auto& [id, card] : player.cards)
        lines[card.MasterData()->base_card_id] = card;
    // An existing entry is left alone, so the player's own cards must go in before this loop. For
    // a line that he lacks, the first row met fills the place.
    for (const auto& master : MasterDataStore::AllCards())
        lines.try_emplace(master->base_card_id, master->id);
    std::vector<CardData> cards;
    for (const auto& [base, card] : lines)
        if (!MasterDataStore::LacksCard(base))
            cards.push_back(card);
    return cards;
}

Reply GetBonusCards(Call& call) {
    EventBonusCardsEntity reply;
    const auto cards = AllLines(*call.player);
    // Each line occurs once in the list, so a row adds at most one entry. Its rate follows the
    // potential of the player's card, or of a new one if he has none.
    for (const auto& bonus : MasterDataStore::GetSpecialAttackCardsData())
        for (const CardData& card : cards)
            if (const int32_t rate = RateOf(*bonus, card); rate > 0)
                reply.event_bonus_cards.push_back(MakeShared<EventBonusCardData>(
                    EventBonusCardData{.master_id = bonus->base_card_id,
                                       .special_chapter_id = bonus->special_chapter_id,
                                       .content_id = bonus->content_id,
                                       .effect_rate = static_cast<float>(rate)}));
    return reply;
}

Reply GetBonusCharacters(Call& call) {
    EventBonusCharacterCardsEntity reply;
    const auto cards = AllLines(*call.player);
    for (const auto& bonus : MasterDataStore::GetSpecialAttackCharactersData()) {
        EventBonusCharacterCardData entry{.id = bonus->id,
                                          .special_chapter_id = bonus->special_chapter_id,
                                          .effect_rate = static_cast<float>(bonus->effect_rate),
                                          .content_id = bonus->content_id};
        // Rarity is tested on the card as AllLines gives it, but the reply names the first card of
        // its line. A row that no card fits is left out.
        for (const CardData& card : cards)
            if (RateOf(*bonus, card) > 0)
                entry.card.push_back(static_cast<int32_t>(card.MasterData()->base_card_id));
        if (!entry.card.empty())
            reply.event_bonus_cards.push_back(MakeShared<EventBonusCharacterCardData>(entry));
    }
    return reply;
}

Reply GetEffects(Call& call) {
    const auto event = call.Read<Effects::Request>().special_chapter_id;
    Effects reply;
    for (const Deck& deck : Decks::Of(*call.player).all) {
        // The entry is made before the items are looked at, so a deck is listed even if the event
        // has no items. Items with a rate of 0 are listed too.
        auto& entry = reply.event_bonus_effects.emplace_back(Effects::Deck{static_cast<int32_t>(deck.id)});
        for (const auto& item : MasterDataStore::GetEventItemData())
            if (item->special_chapter_id == event)
                entry.items.push_back(
                    {static_cast<int32_t>(item->id), static_cast<float>(RateOf(*call.player, deck, *item))});
    }
    return reply;
}

const Calls bonuses{{"GET /cards/event_bonus_cards", GetBonusCards},
                    {"GET /cards/event_bonus_character_cards", GetBonusCharacters},
                    {"POST /event_bonus_effects/get_event_bonus_effects", GetEffects}};

}  // namespace

// Rounded up, so that small finds grow too.
Item WithEventBonus(Call& call, const Sortie& sortie, Item found) {
    // Items of other categories get an empty row, and so come back unchanged, as does a find
    // without a deck to count.
    const auto item = found.category == ItemCategory::EventItem ? MasterDataStore::GetEventItemData(found.id)
                                                                : Row<MasterEventItemData>();
    // One item at 15 percent gives (15 + 99) / 100 = 1 more, and 20 items give (300 + 99) / 100 =
    // 3. At 0 percent 99 / 100 is 0, so nothing is added.
    if (const Deck* deck = sortie.Fighters(*call.player); deck && item)
        found.quantity += (found.quantity * RateOf(*call.player, *deck, *item) + 99) / 100;
    return found;
}

}  // namespace server
