#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "data/master/BraveSystemTables.h"
#include "data/player/CardData.h"
#include "engine/base/Members.h"

// All that the local server knows. What is listed as a member survives it, in the file of the players.

namespace server {

// Refills by itself, one point at a time. What is above the limit stays until it is spent.
struct Stamina {
    int32_t points = 0;  // at the moment `since`, from which the next point counts
    int64_t since = 0;
    RECORD(Stamina, points, since)

    int32_t Points(int32_t limit, int32_t secondsPerPoint, int64_t now) const;
    int64_t FullAt(int32_t limit, int32_t secondsPerPoint) const;
    void Add(int32_t change, int32_t limit, int32_t secondsPerPoint, int64_t now);
};

// A password that moves an account to another device.
struct Pass {
    std::string password;  // its digest
    int64_t expires = 0;
    std::string taker;  // digest of the identity that used it
    RECORD(Pass, password, expires, taker)

    // Whoever used it may do so again for some minutes: the reply may have got lost.
    bool Opens(std::string_view password, std::string_view uuid, int64_t now) const;
    void Take(std::string_view uuid, int64_t now);
};

// Snacks that the player began to eat.
struct Meal {
    int64_t id = 0, item = 0;
    int32_t quantity = 0;
    bool eaten = false;
    RECORD(Meal, id, item, quantity, eaten)
};

struct Player {
    static constexpr int32_t secondsPerStamina = 180;
    static constexpr int32_t secondsPerWeekdayStamina = 1800;
    static constexpr int32_t weekdayStaminaLimit = 5;

    std::string code;      // by which other players find this one
    std::string identity;  // digest of the uuid that opens sessions
    std::string nickname, comment;
    int64_t accessedAt = 0;
    int32_t tutorial = 0;  // the last step that was reached
    int32_t terms = 0;     // the version that was agreed to
    std::string pushToken;
    Pass transfer, link;
    std::string linkId;

    int64_t exp = 0;
    int64_t money = 10000, billingPoint = 300, friendPoint = 500, braveCoin = 0, exchangePoint = 0;
    Stamina stamina, weekdayStamina;
    int32_t titleItem = 0;
    std::map<int64_t, int32_t> snacks{{1, 3}, {2, 1}};      // how many of each
    Meal meal;                                              // the latest one
    engine::OrderedMap<int64_t, N7::Data::CardData> cards;  // see Cards()

    RECORD(Player, code, identity, nickname, comment, accessedAt, tutorial, terms, pushToken, transfer, link,
           linkId, exp, money, billingPoint, friendPoint, braveCoin, exchangePoint, stamina, weekdayStamina,
           titleItem, snacks, meal, cards)

    // The row of the level that the experience has reached.
    N7::Data::MasterUserLevelData Level() const;
    // By id. Everybody begins with a dozen.
    engine::OrderedMap<int64_t, N7::Data::CardData>& Cards();
};

struct Session {
    std::string token;     // comes back with every call
    std::string key;       // enciphers them
    std::string player;    // code
    std::string identity;  // the account's when the session was opened
};

struct Settings {
    bool tutorial = false;                // new players go through the tutorial once they have a name
    int32_t terms = 1;                    // version of the terms of use
    std::string oldestVersion = "2.0.0";  // of the application; older ones must be updated
    bool linking = true;                  // accounts can be linked with the portal site
};

struct Game {
    Settings settings;
    std::map<std::string, Player> players;    // by code
    std::map<std::string, Session> sessions;  // by the secret in the cookie
    RECORD(Game, players)

    Player* FindByUuid(std::string_view uuid);
    Player& Register(std::string_view uuid, int64_t now);
    // Ends the player's earlier session. Gives the new one's place in `sessions`.
    std::string OpenSession(const Player& player);
    // None when the session has ended or the account has moved to another device meanwhile.
    Player* PlayerOf(const Session& session);
};

}  // namespace server
