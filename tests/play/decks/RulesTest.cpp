/*
 * Holds the deck rules of the client against those of the server, using one collection whose costs
 * and characters sit right at the limits. PairRules decides what an editor offers, PartyChanges
 * what the other pairs lose, and FormAutomatically builds whole parties. Send puts a party to the
 * server and returns its words, so that the same rules can be seen to refuse or accept it. Parties
 * are compared as plain rows of ids, which InOrder makes from the client's pairs.
 */
#include <set>

#include "data/api/Decks.h"
#include "data/player/DeckData.h"
#include "features/decks/editing/PairRules.h"
#include "features/decks/editing/PartyChanges.h"
#include "features/decks/list/AutoFormation.h"
#include "tests/play/decks/Fixture.h"

using namespace collection;
using namespace N7::Data;
using namespace N7::Deck;
using EditType = DeckConstants::EditType;

namespace {

// Violet, Blue and OtherRed are the fighters left free, and every kind of slot is filled
// somewhere.
const Party full = {
    {Red, Green, Assist, 0, RedBell}, {Yellow, Scarlet, OtherAssist, 0, YellowGlass}, {Ultra, 0, 0, Younger}};

class DeckRules : public DeckScreen {
protected:
    // This is the client's copy of the deck, while Saved in the fixture reads the server's.
    static const DeckData& Deck() { return *DataStore::DeckData()->at(1); }
    static DeckCardData Pair(size_t place) {
        DeckCardData pair = PairsOf(Deck()).at(place);
        // PartyChanges is told by setId which pair is being edited. The pair must have a
        // deck_card_id, as it is read unchecked.
        pair.setId = *pair.deck_card_id;
        return pair;
    }
    // Sorting by id makes the comparison independent of the order in which the pairs were
    // collected. Empty slots become 0, as in the rows of a Party.
    static Party InOrder(std::vector<DeckCardData> pairs) {
        std::ranges::sort(pairs, {}, &DeckCardData::deck_card_id);
        Party party;
        for (const DeckCardData& pair : pairs) {
            party.push_back({pair.user_card_id.value_or(0), pair.support_user_card_id.value_or(0),
                             pair.assist_user_card_id.value_or(0), pair.support_user_card_2_id.value_or(0)});
            std::ranges::copy(pair.Accessories(), std::back_inserter(party.back()));
        }
        return party;
    }
    // The ids come in the order of the collection, so the expected lists must be written in that
    // order too.
    static Ids AllThat(const std::function<bool(int64_t)>& holds) {
        Ids ids;
        for (const CardData& card : Cards())
            if (holds(card.id))
                ids.push_back(card.id);
        return ids;
    }
    // The server's words; empty when it took the deck.
    std::string Send(const Party& party, std::optional<std::string> name = {}) {
        std::vector<DeckCardData> pairs = PairsOf(Deck());
        for (size_t i = 0; i < party.size(); ++i) {
            // A slot that is 0 and one beyond the end of a short row are both sent as empty, so
            // {Red} is a complete row.
            const auto id = [&](size_t slot) {
                return slot < party[i].size() && party[i][slot] ? CardId(party[i][slot]) : CardId();
            };
            pairs[i].user_card_id = id(0);
            pairs[i].support_user_card_id = id(1);
            pairs[i].assist_user_card_id = id(2);
            pairs[i].support_user_card_2_id = id(3);
            pairs[i].SetAccessories({id(4), id(5)});
        }
        // Fewer rows send a deck with too few pairs, which one of the refusals needs. More rows
        // than the deck has pairs would write past the end above.
        pairs.resize(party.size());
        // Stays unset until the server has answered, since the empty string already means success.
        std::optional<std::string> answer;
        DeckUpdateEntity::Put(
            DeckUpdateEntity::Request{{pairs, 1, name}}, [&](auto&) { answer = ""; },
            [&](const auto& error) { answer = error.errorMessage; });
        play.Until([&] { return answer.has_value(); });
        return *answer;
    }
};

}  // namespace

TEST_F(DeckRules, ListsOfferMarkAndGreyByEditor) {
    Open(full);
    struct Case {
        EditType type;
        size_t place;
        Ids offered, inUse, greyed;
    };
    const Ids fighters = {Red, Yellow, Violet, Green, Blue, OtherRed, Scarlet, Ultra, Younger};
    const Ids standing = {Red, Yellow, Green, Scarlet, Ultra, Younger};
    // For the main card of the second pair, Yellow and Scarlet are greyed because they stand in
    // it, and OtherRed and Younger because their characters already lead the other pairs as Red
    // and Ultra. The helper's list for Ultra holds only Younger, the other card of her character.
    for (const Case& c :
         std::vector<Case>{{EditType::Main, 1, fighters, standing, {Yellow, OtherRed, Scarlet, Younger}},
                           {EditType::Support, 0, fighters, standing, {Red, Green, OtherRed}},
                           {EditType::Assist, 0, {Assist, OtherAssist}, {Assist}, {}},
                           {EditType::SupportHelper, 2, {Younger}, {Younger}, {}}}) {
        SCOPED_TRACE(static_cast<int>(c.type));
        const PairRules rules{c.type, PairsOf(Deck()), Pair(c.place), c.place == 0};
        const auto offers = [&](int64_t id) { return rules.Offers(*DataStore::GetCardData(id)); };
        EXPECT_EQ(AllThat(offers), c.offered);
        // Use is asked only of cards on offer; the fighters standing in the party would otherwise
        // count in the assist's list too.
        EXPECT_EQ(AllThat([&](int64_t id) { return offers(id) && rules.IsCardInUse(id); }), c.inUse);
        EXPECT_EQ(AllThat([&](int64_t id) { return offers(id) && rules.CheckCharacterCollision(id); }),
                  c.greyed);
    }
}

TEST_F(DeckRules, OtherPairsLoseWhatTheEditedOneTakes) {
    Open(full);
    struct Case {
        const char* what;
        EditType type;
        size_t place;
        int64_t taken;
        CardId previous;
        Ids offered;
        size_t loser;
        Ids left;  // empty: refused
    };
    // A pair that loses its main card keeps its assist if the edited slot held a card before, and
    // loses everything if the slot was empty. The leader may not be left without a main card, so
    // the offered ids are tried in order: with Red taken, OtherRed of the same character and Green
    // and Younger in use, the choice falls on Blue. If none is left, the change is refused.
    for (const Case& c : std::vector<Case>{
             {"a supporter", EditType::Main, 2, Green, Ultra, {}, 0, {Red, 0, Assist, 0, RedBell}},
             {"an assist",
              EditType::Assist,
              0,
              OtherAssist,
              Assist,
              {},
              1,
              {Yellow, Scarlet, 0, 0, YellowGlass}},
             {"a helper", EditType::Support, 0, Younger, Green, {}, 2, {Ultra, 0, 0, 0}},
             {"a main card keeps its assist",
              EditType::Support,
              0,
              Yellow,
              Green,
              {},
              1,
              {0, 0, OtherAssist, 0}},
             {"into an empty slot, all goes", EditType::Support, 2, Yellow, {}, {}, 1, {0, 0, 0, 0}},
             {"the leader gets a free card",
              EditType::Support,
              2,
              Red,
              {},
              {Red, OtherRed, Green, Younger, Blue},
              0,
              {Blue, 0, 0, 0}},
             {"or the one just replaced",
              EditType::Support,
              1,
              Red,
              Scarlet,
              {Younger, Scarlet, Blue},
              0,
              {Scarlet, 0, Assist, 0}},
             {"or refuses", EditType::Support, 2, Red, {}, {Red, OtherRed, Green}, 0, {}}}) {
        SCOPED_TRACE(c.what);
        PartyChanges changes(Deck(), Pair(c.place).setId, c.type, c.offered);
        // Comes before Collect, which hands out the losses noted here. After a refusal Collect
        // must give the party unchanged.
        EXPECT_EQ(changes.CheckOtherDeck(c.taken, c.previous), !c.left.empty());
        Party expected = full;
        if (!c.left.empty())
            expected[c.loser] = c.left;
        // The edited pair is passed in as it was, so only the loser can differ from the full
        // party.
        EXPECT_EQ(InOrder(changes.Collect(Pair(c.place))), expected);
    }

    DeckCardData wearing = Pair(1);
    wearing.SetAccessories({RedBell});
    // A charm moves without CheckOtherDeck: Collect itself takes RedBell from Red's pair, which
    // comes second here because the result is not in party order.
    const auto sent = PartyChanges(Deck(), wearing.setId, EditType::Support, {}).Collect(wearing);
    EXPECT_EQ(sent.at(1).user_card_id, Red);
    EXPECT_FALSE(sent.at(1).accessory_ids);
}

TEST_F(DeckRules, AutomaticFormationFillsSlotsWithinBudgetsAndTheServerTakesIt) {
    Open(full);
    // OtherRed is the third strongest, but neither a second main card of her character nor Red's supporter.
    const Party byFigures = InOrder(FormAutomatically(Deck(), 0));
    // Red, Yellow and Violet lead with strengths of 1000, 900 and 800. Red can carry 10: Green
    // costs 4 and the two charms 1 each, 6 in all, while Blue would cost 11. RedShell adds 20 and
    // so comes before RedBell with 10.
    EXPECT_EQ(byFigures, (Party{{Red, Green, Assist, 0, RedShell, RedBell},
                                {Yellow, OtherRed, 0, 0, YellowGlass},
                                {Violet, Scarlet, 0, 0}}));
    const Party blue = InOrder(FormAutomatically(Deck(), static_cast<int>(Element::Blue)));
    // The chosen element outweighs strength: Blue leads with 600, ahead of Red with 1000.
    EXPECT_EQ(blue.at(0), (Ids{Blue, 0, Assist, 0}));
    EXPECT_EQ(blue.at(1), (Ids{Ultra, Yellow, 0, Younger, BlueDoll}));

    // The list names characters, not cards: 3 and 4 are Yellow's and Green's, whereas card 3 would
    // be Violet. Nobody else may fill the slots, so the third pair stays empty.
    EXPECT_EQ(InOrder(FormAutomatically(Deck(), 0, std::vector{3, 4})),
              (Party{{Yellow, 0, 0, 0, YellowGlass}, {Green, 0, 0, 0}, {0, 0, 0, 0}}));
    // None of the fighters is character 15, and the result is then no pairs at all instead of
    // empty ones.
    EXPECT_TRUE(FormAutomatically(Deck(), 0, std::vector{15}).empty());

    for (int priority = 0; priority <= 5; ++priority) {
        const Party party = InOrder(FormAutomatically(Deck(), priority));
        const std::set characters{CharacterOf(party[0][0]), CharacterOf(party[1][0]),
                                  CharacterOf(party[2][0])};
        EXPECT_EQ(characters.size(), 3) << priority;
        EXPECT_EQ(Send(party), "") << priority;
    }
}

TEST_F(DeckRules, TheServerRefusesWhatBreaksThem) {
    Open(full);
    ExpectErrors("A0120");
    const Ids none = {0};
    // Red can carry 10, so Blue is refused for costing 11, and Scarlet for 10 plus 1 for the
    // charm. The second party has two rows where the deck has three pairs.
    for (const auto& [party, words] : std::vector<std::pair<Party, std::string>>{
             {{{99}, none, none}, "持っていない"},
             {{{Red}, none}, "正しくありません"},
             {{none, {Red}, none}, "リーダー"},
             {{{Red}, {OtherRed}, none}, "同じキャラクター"},
             {{{Red, OtherRed}, none, none}, "サポーターにできません"},
             {{{Red, Green}, {Green}, none}, "同じカード"},
             {{{Red, 0, 0, 0, RedBell, RedBell}, none, none}, "同じお守り"},
             {{{Red, Blue}, none, none}, "コスト"},
             {{{Red, Scarlet, 0, 0, RedBell}, none, none}, "コスト"},
             {{{Green, Violet}, none, none}, "開いていない"},
             {{{Red, 0, 0, OtherRed}, none, none}, "開いていない"},
             {{{Ultra, 0, 0, Green}, none, none}, "ヘルパー"},
             {{{Red, 0, 0, 0, BlueDoll}, none, none}, "属性"},
             {{{Assist}, none, none}, "アシスト"},
             {{{Red, 0, Green}, none, none}, "アシスト"}})
        EXPECT_THAT(Send(party), testing::HasSubstr(words));
    // Eleven characters are one too many; the name of ten sent below is taken.
    EXPECT_THAT(Send(full, "あいうえおかきくけこさ"), testing::HasSubstr("パーティ名"));
    // After all these refusals the server must still hold the first party, with nothing saved in
    // part.
    EXPECT_EQ(Saved(), full);
    // The second pair has outgrown its budget, which must not freeze the party.
    EXPECT_EQ(Send({full[1], full[0], none}, "あいうえおかきくけこ"), "");
    // Writes a pair that was refused above straight into the second deck. Since another party then
    // has it, the first deck may send the same pair and be accepted.
    OnServer([](server::Player& player) { server::Decks::Of(player).all[1].pairs[0].supporter = OtherRed; });
    OnServer([](server::Player& player) { server::Decks::Of(player).all[1].pairs[0].card = Red; });
    EXPECT_EQ(Send({{Red, OtherRed}, none, none}), "") << "another party has had this pair for long";
}
