/*
 * Prepares a player whose cards, charms and first deck are known, and brings the game to the deck
 * screen. Own writes the collection and the party into the server before the login, and Enter logs
 * in, restores the figures and opens the screen; Open does both in that order. Saved reads the
 * deck back from the server in the same form that Own takes, so a test can compare the two
 * directly.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "server/decks/Decks.h"
#include "tests/play/Home.h"
#include "tests/play/decks/Collection.h"

// A pair in one line: main card, supporter, assist, helper, then its charms.
using Ids = std::vector<int64_t>;
using Party = std::vector<Ids>;

// A player with the collection, whose first deck is `party` (its first pair leads), on the deck screen.
class DeckScreen : public testing::Test {
protected:
    // Each row needs at least four ids, with 0 for an empty slot; whatever follows is charms.
    // {Red, Green, Assist, 0, RedBell} wears one charm and {Ultra, 0, 0, Younger} none. Pairs
    // without a row stay as they were, and there must be no more rows than the deck has pairs.
    void Own(const Party& party) {
        N7::Data::MasterDataStore::Init(false);
        OnServer([&](server::Player& player) {
            player.cards.clear();
            for (const auto& card : collection::Cards())
                player.cards[card.id] = card;
            for (const auto& charm : collection::Charms())
                player.accessories[charm.id] = charm;
            auto& pairs = server::Decks::Of(player).all.front().pairs;
            for (size_t i = 0; i < party.size(); ++i) {
                const Ids& ids = party[i];
                pairs[i] = {pairs[i].id, ids[0], ids[1], ids[2], ids[3], {ids.begin() + 4, ids.end()}};
            }
        });
    }
    void Enter() {
        play.OpenHome();
        // The login has given the cards and charms what the tables say.
        OnServer([](server::Player& player) {
            for (const auto& card : collection::Cards())
                if (const auto own = player.cards.find(card.id); own != player.cards.end()) {
                    own->second.hit_point = card.hit_point;
                    own->second.attack = card.attack;
                    own->second.cost = card.cost;
                    own->second.support_point = card.support_point;
                }
            for (const auto& charm : collection::Charms())
                if (const auto own = player.accessories.find(charm.id); own != player.accessories.end()) {
                    own->second.hit_point = charm.hit_point;
                    own->second.attack = charm.attack;
                    own->second.cost = charm.cost;
                }
        });
        // The client still holds the figures it got at login, so it must fetch both lists again
        // before the screen shows them.
        RunOn(N7::Data::Renew(N7::Data::PlayerList::Cards, N7::Data::PlayerList::Accessories));
        play.UntilCalm();
        play.Tap("Doors/Deck");
        play.Until("Party1");
        play.UntilCalm();
    }
    void Open(const Party& party) {
        Own(party);
        Enter();
    }
    // Always the first player of the game. Saved relies on the function having run by the time
    // this returns.
    void OnServer(const std::function<void(server::Player&)>& use) {
        play.server.Change([&](server::Game& game) { use(game.players.begin()->second); });
    }
    Party Saved(size_t deck = 0) {
        Party party;
        OnServer([&](server::Player& player) {
            for (const server::Pair& pair : server::Decks::Of(player).all.at(deck).pairs) {
                party.push_back({pair.card, pair.supporter, pair.assist, pair.helper});
                party.back().insert(party.back().end(), pair.accessories.begin(), pair.accessories.end());
            }
        });
        return party;
    }

    SettledPlay play;
};
