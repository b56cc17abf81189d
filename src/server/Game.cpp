/*
 * Holds the players in use during one round, and the sessions, which outlast it. Find reads a
 * player from the store once and keeps him in players, with his stored text beside him; later
 * finds in the round return the same object, so changes are shared. Round sets the clock, Commit
 * writes every player taken out, and the end of the round empties both maps, so pointers from Find
 * must not be kept beyond it.
 */
#include "server/Game.h"

#include "server/Secrets.h"
#include "server/account/Beginning.h"
#include "server/store/Store.h"

namespace server {

Player* Game::Find(const std::string& code) {
    if (const auto found = players.find(code); found != players.end())
        return &found->second;
    Player player;
    std::string text;
    if (!store.Read(code, player, text))
        return nullptr;
    stored[code] = std::move(text);
    player.SortPossessions();
    return &(players[code] = std::move(player));
}

Player* Game::FindByUuid(std::string_view uuid) {
    const std::string identity = Secrets::Digest(uuid);
    // Called only to load the candidates into players, where the loop below looks for them.
    FindEach(store.CodesByIdentity(identity));
    // Among those taken out: this round may have given or taken the identity.
    for (auto& [code, player] : players)
        if (player.IsOpenedBy(identity))
            return &player;
    return nullptr;
}

std::vector<Player*> Game::FindByLinkId(const std::string& linkId) {
    return linkId.empty() ? std::vector<Player*>() : FindEach(store.CodesByLinkId(linkId));
}

std::vector<Player*> Game::FindRecent(int count) {
    return FindEach(store.RecentCodes(count));
}

void Game::FindAll() {
    FindRecent(std::numeric_limits<int>::max());
}

std::vector<Player*> Game::FindEach(const std::vector<std::string>& codes) {
    // A code that the store cannot read leaves a null in the list.
    std::vector<Player*> found;
    for (const std::string& code : codes)
        found.push_back(Find(code));
    return found;
}

Player& Game::Register(std::string_view uuid, int64_t now) {
    std::string code;
    do
        code = std::to_string(dice.Between(100'000'000, 999'999'999));
    while (Find(code));
    Player& player = players[code];
    player.code = code;
    player.identity = Secrets::Digest(uuid);
    player.registeredAt = player.accessedAt = now;
    player.stamina = {player.MaxStamina(), now};
    player.weekdayStamina = {Player::weekdayStaminaLimit, now};
    Call call{.game = *this, .player = &player, .now = now};
    GiveFirstPossessions(call);
    return player;
}

std::string Game::OpenSession(const Player& player) {
    // A player has one session at a time: opening a new one ends the old.
    std::erase_if(sessions, [&](const auto& entry) { return entry.second.player == player.code; });
    std::string id = Secrets::Make(32);
    sessions[id] = {.token = Secrets::Make(32),
                    .key = Secrets::Make(32),
                    .player = player.code,
                    .identity = player.identity};
    return id;
}

std::string Game::RenewToken(const Player& player) {
    constexpr size_t most = 10;
    const std::string token = Secrets::Make(32);
    for (auto& [id, session] : sessions)
        if (session.player == player.code) {
            // The oldest token stands first, so with ten kept the eleventh pushes out the first.
            // The session's original token is left as it is.
            if (session.laterTokens.size() == most)
                session.laterTokens.erase(session.laterTokens.begin());
            session.laterTokens.push_back(token);
        }
    return token;
}

Player* Game::PlayerOf(const Session& session) {
    Player* player = Find(session.player);
    // A session keeps the identity it was opened with, so it stops working once the player has
    // another one.
    if (!player || player->identity != session.identity)
        return nullptr;
    CatchUpFirstCards(*player);
    player->SettleClock(now);
    return player;
}

Game::Round::Round(Game& game, int64_t now) : game(game) {
    game.now = now;
}

// Changes that were not committed are dropped here along with the players.
Game::Round::~Round() {
    game.players.clear();
    game.stored.clear();
}

void Game::Round::Commit() {
    Store::Writing writing(game.store);
    // A player registered in this round was never read, so stored[code] makes an empty text for
    // him.
    for (const auto& [code, player] : game.players)
        writing.Write(player, game.stored[code]);
    writing.Commit();
}

}  // namespace server
