/*
 * Checks a deck that the game sends and stores it. SaveDeck finds the deck and hands the sent
 * places to Form, which brings them into the deck's order, has CheckPairs judge them all and only
 * then replaces the stored pairs; the name and the leader follow. Each broken rule leaves through
 * Demand as a refusal, so later steps can rely on what earlier ones demanded.
 */
#include <set>

#include "app/text/StringUtil.h"
#include "data/api/Decks.h"
#include "data/master/CardTables.h"
#include "data/rules/DeckConstants.h"
#include "data/rules/LogicUtil.h"
#include "server/Hooks.h"
#include "server/decks/Decks.h"
#include "server/familiarity/Familiarities.h"

// Saving a deck: its pairs, its name, its leader.

using namespace N7::Data;
using N7::Deck::DeckConstants;
using N7::Utils::LogicUtil;

namespace server {
namespace {

constexpr int longestName = 10;

// Either the whole deck, or only its leader.
struct Change {
    struct Body {
        std::optional<std::vector<DeckCardData>> cards;
        std::optional<std::string> name;
        std::optional<int64_t> leader_deck_card_id;
        RECORD(Body, cards, name, leader_deck_card_id)
    };
    Body deck;
    RECORD(Change, deck)
};

struct Saved {
    DeckData deck;
    RECORD(Saved, deck)
};

// Throws when the condition fails, so callers may use a pointer or iterator right after demanding
// it.
void Demand(bool holds, const char* message) {
    if (!holds)
        throw Refusal(400, "A0120", message);
}

template <class Records>
const auto& Owned(const Records& records, int64_t id) {
    // An id of 0 is looked up like any other, so callers must skip empty places first.
    Demand(records.contains(id), "持っていないカードやお守りは編成できません。");
    return records.at(id);
}

// In the deck's own order, however they were sent.
std::vector<Pair> PairsOf(const Deck& deck, const std::vector<DeckCardData>& sent) {
    std::vector<Pair> pairs;
    for (const Pair& place : deck.pairs) {
        const auto pair = std::ranges::find(sent, std::optional(place.id), &DeckCardData::deck_card_id);
        // Equal sizes and a match for every place make the two lists one to one: if three are sent
        // and two share an id, some place finds no match and the deck is refused.
        Demand(pair != sent.end() && sent.size() == deck.pairs.size(), "パーティの内容が正しくありません。");
        pairs.push_back({.id = place.id,
                         .card = pair->user_card_id.value_or(0),
                         .supporter = pair->support_user_card_id.value_or(0),
                         .assist = pair->assist_user_card_id.value_or(0),
                         .helper = pair->support_user_card_2_id.value_or(0),
                         .accessories = pair->Accessories()});
    }
    return pairs;
}

// Costs rise as cards grow. What a deck has already may stay, move and get lighter, whatever it costs by now.
bool WasFormedBefore(const Decks& decks, const Pair& pair) {
    const auto holdsIt = [&](const Pair& old) {
        const auto isWorn = [&](int64_t id) { return std::ranges::count(old.accessories, id) > 0; };
        // If card 7 stood with supporter 8 and accessories 1 and 2, then 7 with 8 and 1 passes,
        // and so does 7 alone, but 7 with supporter 9 doesn't. All must come from one old pair,
        // though it may be in another deck.
        return old.card == pair.card && (!pair.supporter || old.supporter == pair.supporter) &&
               std::ranges::all_of(pair.accessories, isWorn);
    };
    return std::ranges::any_of(decks.all,
                               [&](const Deck& deck) { return std::ranges::any_of(deck.pairs, holdsIt); });
}

// Adds the supporter's cost, less the bonus for the familiarity of the two characters, to the
// costs of the accessories: 12 less 3, plus 4 and 5, makes 18. The main card, assist and helper
// add nothing.
int32_t LoadOf(const Player& player, const Pair& pair, const CardData& main) {
    int32_t load = 0;
    if (pair.supporter) {
        const CardData& supporter = Owned(player.cards, pair.supporter);
        load = supporter.cost - player.Part<Familiarities>().SupportBonus(
                                    main.MasterData()->character_id, supporter.MasterData()->character_id);
    }
    for (const int64_t id : pair.accessories)
        load += Owned(player.accessories, id).cost;
    return load;
}

void CheckSlots(const Pair& pair, const CardData* main) {
    const auto isOpen = [open = LogicUtil::CheckOpenSlotByEvolution(main)](DeckConstants::SlotType slot) {
        return LogicUtil::CheckIsSlotOpen(slot, open);
    };
    // Each open slot counts as 1, so the sum is 0 to 2; only the number of accessories matters,
    // not which slot they take.
    const int accessorySlots = isOpen(DeckConstants::ACC_1) + isOpen(DeckConstants::ACC_2);
    Demand((!pair.supporter || isOpen(DeckConstants::SUPPORTER)) &&
               (!pair.helper || isOpen(DeckConstants::SUPPORT_HELPER)) &&
               std::ssize(pair.accessories) <= accessorySlots,
           "まだ開いていない枠には編成できません。");
}

// Older parties may have a supporter of the main card's own character; they stay as they are.
void CheckPair(const Player& player, const Pair& pair) {
    for (const int64_t id : {pair.card, pair.supporter, pair.helper})
        Demand(!id || !Owned(player.cards, id).IsAssist(),
               "アシストカードはアシストの枠にだけ編成できます。");
    Demand(!pair.assist || Owned(player.cards, pair.assist).IsAssist(), "このカードはアシストにできません。");
    const CardData* main = pair.card ? &Owned(player.cards, pair.card) : nullptr;
    // Comes before the return below, so that a place without a main card has its slots checked,
    // too. The rules after it compare with the main card and need one.
    CheckSlots(pair, main);
    if (!main)
        return;

    const auto isOfSameCharacter = [&](int64_t card) {
        return Owned(player.cards, card).MasterData()->character_id == main->MasterData()->character_id;
    };
    // Looks at the decks as stored, so this must run before Form replaces the pairs; afterwards
    // every pair would find itself. It waives only the rule on the supporter's character and the
    // cost limit, not those for helpers and elements.
    const bool wasFormedBefore = WasFormedBefore(player.Part<Decks>(), pair);
    Demand(!pair.supporter || !isOfSameCharacter(pair.supporter) || wasFormedBefore,
           "同じキャラクターはサポーターにできません。");
    // The reverse of the supporter's rule: a helper must be of the main card's character, and not
    // of rarity UR.
    if (pair.helper) {
        const auto helper = Owned(player.cards, pair.helper).MasterData();
        Demand(isOfSameCharacter(pair.helper) && helper->rarity != static_cast<int>(CardRarity::UR),
               "このカードはヘルパーにできません。");
    }
    for (const int64_t id : pair.accessories)
        Demand(static_cast<int>(Owned(player.accessories, id).MasterData()->element) ==
                   main->MasterData()->element,
               "属性がちがうお守りは身につけられません。");
    Demand(LoadOf(player, pair, *main) <= main->support_point || wasFormedBefore,
           "コストの上限を超えています。");
}

void CheckPairs(const Player& player, const std::vector<Pair>& pairs) {
    // These span all places of the deck, so a card can't be main in one and supporter in another.
    // Other decks aren't looked at and may use the same cards.
    std::set<int64_t> cards, accessories, characters;
    for (const Pair& pair : pairs) {
        CheckPair(player, pair);
        for (const int64_t id : pair.Cards())
            Demand(!id || cards.insert(id).second, "同じカードは1枚しか編成できません。");
        for (const int64_t id : pair.accessories)
            Demand(accessories.insert(id).second, "同じお守りは1つしか編成できません。");
        // Only main cards are compared by character; supporters, assists and helpers may repeat
        // one. CheckPair has already found the card, so at() finds it as well.
        Demand(!pair.card || characters.insert(player.cards.at(pair.card).MasterData()->character_id).second,
               "同じキャラクターがすでにパーティに編成されています。");
    }
}

void Form(Call& call, Deck& deck, const std::vector<DeckCardData>& sent) {
    const std::vector<Pair> pairs = PairsOf(deck, sent);
    // An unchanged deck skips the checks and doesn't count as edited, so one that no longer meets
    // the rules can still be renamed.
    if (pairs == deck.pairs)
        return;
    CheckPairs(*call.player, pairs);
    deck.pairs = pairs;
    Did(call, Deed::EditDeck);
}

void Rename(Deck& deck, const std::optional<std::string>& name) {
    // A missing name passes and clears the stored one, while an empty text is refused.
    Demand(!name || (!name->empty() && N7::Utils::StringUtil::Length(*name) <= longestName),
           "パーティ名は１文字から１０文字で入力してください。");
    deck.name = name;
}

Reply SaveDeck(Call& call) {
    Deck* deck = Decks::Of(*call.player).Find(call.Id());
    Demand(deck, "このパーティはありません。");
    const Change::Body change = call.Read<Change>().deck;
    // A change without cards leaves the name alone, even if it brings one.
    if (change.cards) {
        Form(call, *deck, *change.cards);
        Rename(*deck, change.name);
    }
    // The leader is the id of a place, not of a card. It is checked even when none was sent, since
    // the new pairs may have emptied the place that led until now.
    deck->leader = change.leader_deck_card_id.value_or(deck->leader);
    const auto leader = std::ranges::find(deck->pairs, deck->leader, &Pair::id);
    Demand(leader != deck->pairs.end() && leader->card, "リーダーのいないパーティは編成できません。");
    return Saved{Describe(*call.player, *deck)};
}

const Calls forming{{"PUT /my/decks/{id}", SaveDeck}};

}  // namespace
}  // namespace server
