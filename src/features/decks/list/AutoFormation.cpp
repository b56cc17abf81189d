/*
 * Forms the party greedily from stocks sorted best first: whatever is taken leaves its stock, so
 * nothing is given out twice. One role is filled for all pairs before the next, so that no
 * supporter uses up a card that a later pair needs as its main card. Supporters, helpers and
 * accessories depend on the main card, which is why it comes first, and the assist goes to the
 * leading pair alone. The result is returned, not saved.
 */
#include "features/decks/list/AutoFormation.h"

#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "features/decks/PairParts.h"

namespace N7::Deck {

using namespace Data;

namespace {

// What is still to be had, the best first.
template <class Record>
using Stock = std::vector<const Record*>;
using Pairs = std::vector<DeckCardData>;

// Records of equal worth keep the order in which they are owned, so the same cards give the same
// party. The stock holds bare pointers and must not outlive the store's records.
template <class Record, class Worth>
Stock<Record> BestFirst(const DataStore::Records<Record>& owned, Worth worth) {
    Stock<Record> stock;
    for (const auto& [id, record] : owned)
        stock.push_back(record.get());
    std::ranges::stable_sort(stock, std::greater(), [&](const Record* record) { return worth(*record); });
    return stock;
}

// Hit points 500 and attack 300 at evolution level 2 make 1600, or 1600000 for the wanted element,
// which so comes before nearly everything else. The sum starts in 64 bits to keep the product from
// overflowing.
int64_t Score(const CardData& card, int priority) {
    const int64_t favour = card.MasterData()->element == priority ? 1000 : 1;
    return (int64_t{card.hit_point} + card.attack) * favour * card.evolution_level;
}

// The stock is sorted, so the first that fits is the best that fits. The id is read before the
// erase, which makes `found` invalid.
template <class Record, class Fits>
std::optional<int64_t> TakeFirst(Stock<Record>& stock, Fits fits) {
    const auto found = std::ranges::find_if(stock, [&](const Record* record) { return fits(*record); });
    if (found == stock.end())
        return std::nullopt;
    const int64_t id = (*found)->id;
    stock.erase(found);
    return id;
}

// FindAvailable chooses between this and the next one by the type of its stock.
bool Suits(const CardData& supporter, const MasterCardData& main) {
    return supporter.MasterData()->character_id != main.character_id;
}

bool Suits(const AccessoryData& accessory, const MasterCardData& main) {
    return static_cast<int>(accessory.MasterData()->element) == main.element;
}

// For a pair that has a main card. Familiarity is not counted on.
template <class Record>
std::optional<int64_t> FindAvailable(Stock<Record>& stock, const DeckCardData& pair) {
    // The main card's points pay for supporter and accessories together. Of 20 points a supporter
    // that costs 12 leaves 8, and a first accessory for 5 leaves 3 for the second.
    const auto main = DataStore::GetCardData(pair.user_card_id);
    int32_t left = main->support_point;
    if (const auto supporter = DataStore::GetCardData(pair.support_user_card_id))
        left -= supporter->cost;
    for (const int64_t id : pair.Accessories())
        left -= AccessoryOf(id)->cost;
    return TakeFirst(stock, [&](const Record& record) {
        return record.cost <= left && Suits(record, *main->MasterData());
    });
}

void ChooseMainCards(Pairs& pairs, Stock<CardData>& cards) {
    // Sees the pairs as they fill, so each pick bars its character from the next. With cards of
    // two characters the third pair stays empty.
    const auto isNewCharacter = [&](const CardData& card) {
        return std::ranges::none_of(pairs, [&](const DeckCardData& pair) {
            return CharacterOf(pair.user_card_id) == card.MasterData()->character_id;
        });
    };
    for (DeckCardData& pair : pairs)
        pair.user_card_id = TakeFirst(cards, isNewCharacter);
}

void ChooseSupporters(Pairs& pairs, Stock<CardData>& cards) {
    for (DeckCardData& pair : pairs)
        if (IsSlotOpen(pair.user_card_id, DeckConstants::SUPPORTER))
            pair.support_user_card_id = FindAvailable(cards, pair);
}

// A helper costs no points here; CanHelp alone decides.
void ChooseHelpers(Pairs& pairs, Stock<CardData>& cards) {
    for (DeckCardData& pair : pairs)
        if (IsSlotOpen(pair.user_card_id, DeckConstants::SUPPORT_HELPER))
            pair.support_user_card_2_id =
                TakeFirst(cards, [&](const CardData& card) { return CanHelp(card, pair.user_card_id); });
}

void ChooseAccessories(Pairs& pairs) {
    // The larger figure counts, not the sum: 100 and 0 go before 60 and 60.
    auto accessories = BestFirst(*DataStore::AccessoryData(), [](const AccessoryData& accessory) {
        return std::max(accessory.hit_point, accessory.attack);
    });
    for (DeckCardData& pair : pairs) {
        if (accessories.empty())
            return;
        // The slots belong to the pair itself, so the second search already counts what the first
        // accessory costs.
        auto& slots = pair.accessory_ids.emplace(DeckConstants::AccessorySize);
        if (IsSlotOpen(pair.user_card_id, DeckConstants::ACC_1))
            slots[0] = FindAvailable(accessories, pair);
        if (IsSlotOpen(pair.user_card_id, DeckConstants::ACC_2))
            slots[1] = FindAvailable(accessories, pair);
    }
}

void ChooseAssist(DeckCardData& pair, Stock<CardData>& assists) {
    if (!pair.user_card_id)
        return;
    pair.assist_user_card_id = TakeFirst(assists, [&](const CardData& card) {
        const int64_t character = card.MasterData()->character_id;
        return character != CharacterOf(pair.user_card_id) &&
               character != CharacterOf(pair.support_user_card_id);
    });
}

// The leader's place first.
Pairs EmptyPairs(const DeckData& deck) {
    // Works on a copy, as the deck must keep its order. Places 11, 12, 13 with leader 12 become
    // 12, 11, 13, and the best main card then falls to the leader.
    auto places = deck.cards;
    std::ranges::stable_partition(places,
                                  [&](const auto& place) { return place->id == deck.leader_deck_card_id; });
    Pairs pairs(DeckConstants::PairCount);
    for (int k = 0; k < DeckConstants::PairCount; ++k) {
        pairs[k].setId = k;
        pairs[k].deck_card_id = places[k]->id;
    }
    return pairs;
}

}  // namespace

std::vector<DeckCardData> FormAutomatically(const DeckData& deck, int priority,
                                            const std::optional<std::vector<int32_t>>& allowed) {
    if (deck.cards.size() < DeckConstants::PairCount) {
        engine::LogInfo("cards need to be 3");
        return {};
    }
    Stock<CardData> fighters, assists;
    const auto score = [priority](const CardData& card) { return Score(card, priority); };
    const auto owned = DataStore::CardData();
    // Splitting keeps the order, so both stocks are still sorted.
    for (const CardData* card : BestFirst(*owned, score))
        if (!allowed || std::ranges::count(*allowed, card->MasterData()->character_id) > 0)
            (card->IsAssist() ? assists : fighters).push_back(card);
    // Assists alone make no party, as none of them may be a main card.
    if (fighters.empty())
        return {};

    Pairs pairs = EmptyPairs(deck);
    ChooseMainCards(pairs, fighters);
    ChooseSupporters(pairs, fighters);
    ChooseHelpers(pairs, fighters);
    ChooseAccessories(pairs);
    ChooseAssist(pairs.front(), assists);
    return pairs;
}

}  // namespace N7::Deck
