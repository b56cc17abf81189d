#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "server/Dice.h"
#include "server/Player.h"

namespace server {

class Store;

struct Session {
    std::string token;  // comes back with every call
    // Those that later replies brought in its place. One that comes back shows that its reply has arrived.
    std::vector<std::string> laterTokens;
    std::string key;       // enciphers them
    std::string player;    // code
    std::string identity;  // the account's when the session was opened
};

struct Settings {
    bool tutorial = false;                // new players go through the tutorial once they have a name
    int32_t terms = 1;                    // version of the terms of use
    std::string oldestVersion = "2.0.0";  // of the application; older ones must be updated
    bool linking = true;                  // accounts can be linked with the portal site
    bool loginBonuses = true;             // a check-in brings stamps and a fortune
};

// All that the local server knows. Players lie in the store; a call takes out those that it asks for, and may
// change them until it ends. Nothing but the players survives the server.
class Game {
public:
    explicit Game(Store& store) : store(store) {}

    // Null when there is no such player.
    Player* Find(const std::string& code);
    Player* FindByUuid(std::string_view uuid);
    std::vector<Player*> FindByLinkId(const std::string& linkId);
    // Those who logged in last, the latest first.
    std::vector<Player*> FindRecent(int count);
    void FindAll();

    // A new player, with what everybody begins with.
    Player& Register(std::string_view uuid, int64_t now);
    // Ends the player's earlier session. Gives the new one's place in `sessions`.
    std::string OpenSession(const Player& player);
    // None when the session has ended or the account has moved to another device meanwhile.
    Player* PlayerOf(const Session& session);
    // A new token for the player's session, which takes the earlier ones, too.
    std::string RenewToken(const Player& player);

    // One call's time with the players. What it has not committed is forgotten when it ends.
    class Round {
    public:
        Round(Game& game, int64_t now);
        ~Round();
        Round(const Round&) = delete;
        // Writes all that has changed, or throws and writes nothing.
        void Commit();

    private:
        Game& game;
    };

    Settings settings;
    int64_t now = 0;     // seconds since 1970
    std::string tables;  // Resources::TablesVersion
    Dice dice;
    std::map<std::string, Player> players;    // those that are taken out, by code
    std::map<std::string, Session> sessions;  // by the secret in the cookie

    bool wasDamaged = false;             // the store, when this server started
    std::set<std::string> toldOfDamage;  // identities

private:
    std::vector<Player*> FindEach(const std::vector<std::string>& codes);

    Store& store;
    std::map<std::string, std::string> stored;  // the taken-out players as the store has them
};

}  // namespace server
