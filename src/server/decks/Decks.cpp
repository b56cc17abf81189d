/*
 * Keeps each player supplied with decks and turns them into the records the game reads.
 * Registration and the listing both go through Decks::Of, which tops the list up from the cards at
 * hand. Decks store only ids, so Describe looks up cards and accessories anew at each reading.
 */
#include "server/decks/Decks.h"

#include "server/Hooks.h"
#include "server/exchange/PointBonus.h"

using namespace N7::Data;
using engine::MakeShared;

namespace server {
namespace {

// Takes the cards that aren't assists in the order of player.cards; the resize cuts them to three
// or pads with 0, an empty place.
Deck FirstDeck(const Player& player, int64_t id) {
    std::vector<int64_t> fighters;
    for (const auto& [cardId, card] : player.cards)
        if (!card.IsAssist())
            fighters.push_back(cardId);
    fighters.resize(Decks::Places);

    Deck deck{.id = id};
    // Deck 2 gets the places 21, 22 and 23, so ids stay unique while a deck has fewer than ten
    // places.
    for (int place = 0; place < Decks::Places; ++place)
        deck.pairs.push_back({.id = id * 10 + place + 1, .card = fighters[place]});
    deck.leader = deck.pairs.front().id;
    return deck;
}

// An empty place is a record, too.
CardDataWithSupport PlaceOf(const Player& player, int64_t cardId) {
    CardDataWithSupport place;
    if (const auto card = player.cards.find(cardId); card != player.cards.end()) {
        static_cast<CardData&>(place) = WithPointBonus(card->second);
        place.user_card_id = cardId;
    }
    return place;
}

void MakeFirstDecks(Call& call) {
    Decks::Of(*call.player);
}

struct DeckList {
    std::vector<DeckData> decks;
    RECORD(DeckList, decks)
};

Reply GetDecks(Call& call) {
    DeckList reply;
    for (const Deck& deck : Decks::Of(*call.player).all)
        reply.decks.push_back(Describe(*call.player, deck));
    return reply;
}

const OnRegister firstDecks{MakeFirstDecks};
const Calls decks{{"GET /my/decks", GetDecks}};

}  // namespace

Decks& Decks::Of(Player& player) {
    Decks& decks = player.Part<Decks>();
    // Without cards no deck is made yet, or it would be stored empty and never filled here. New
    // ids follow the size: after two decks comes 3.
    while (!player.cards.empty() && decks.all.size() < Count)
        decks.all.push_back(FirstDeck(player, std::ssize(decks.all) + 1));
    return decks;
}

// Gives a copy, or an empty pair with id 0 when the deck or its leader isn't found.
Pair Decks::Leading(Player& player) {
    Decks& decks = Of(player);
    if (const Deck* deck = decks.Find(decks.lastFought))
        for (const Pair& pair : deck->pairs)
            if (pair.id == deck->leader)
                return pair;
    return {};
}

// The pointer leads into the vector, so it holds only until decks are added; call Of first, which
// does the adding.
Deck* Decks::Find(int64_t id) {
    for (Deck& deck : all)
        if (deck.id == id)
            return &deck;
    return nullptr;
}

CardDataWithSupport Describe(const Player& player, const Pair& kept) {
    // Nobody stands behind a main card that the tables have lost: such a party could not be saved again.
    const bool isLost = kept.card && !player.cards.contains(kept.card);
    // Only the reply loses supporter, helper and accessories; the stored pair keeps them.
    const Pair pair = isLost ? Pair{.id = kept.id, .assist = kept.assist} : kept;
    CardDataWithSupport place = PlaceOf(player, pair.card);
    place.id = pair.id;
    place.support = MakeShared<CardDataWithSupport>(PlaceOf(player, pair.supporter));
    place.assist = MakeShared<CardDataWithSupport>(PlaceOf(player, pair.assist));
    place.support_2 = MakeShared<CardDataWithSupport>(PlaceOf(player, pair.helper));
    for (const int64_t id : pair.accessories)
        if (const auto accessory = player.accessories.find(id); accessory != player.accessories.end())
            place.accessories.push_back(MakeShared<AccessoryData>(accessory->second));
    return place;
}

DeckData Describe(const Player& player, const Deck& deck) {
    DeckData data{.id = deck.id, .leader_deck_card_id = deck.leader, .name = deck.name};
    for (const Pair& pair : deck.pairs) {
        data.cards.push_back(MakeShared<CardDataWithSupport>(Describe(player, pair)));
        data.cards.back()->is_leader = pair.id == deck.leader;
    }
    return data;
}

}  // namespace server
