#include "server/Game.h"

#include <algorithm>

#include "data/master/MasterDataStore.h"
#include "server/Secrets.h"

using N7::Data::MasterDataStore;

namespace server {
namespace {

constexpr int64_t RepeatSeconds = 600;

}  // namespace

int32_t Stamina::Points(int32_t limit, int32_t secondsPerPoint, int64_t now) const {
    if (points >= limit)
        return points;
    return static_cast<int32_t>(std::clamp<int64_t>(points + (now - since) / secondsPerPoint, points, limit));
}

int64_t Stamina::FullAt(int32_t limit, int32_t secondsPerPoint) const {
    return since + int64_t{secondsPerPoint} * std::max(limit - points, 0);
}

void Stamina::Add(int32_t change, int32_t limit, int32_t secondsPerPoint, int64_t now) {
    const int32_t present = Points(limit, secondsPerPoint, now);
    since = present >= limit ? now : since + int64_t{secondsPerPoint} * (present - points);
    points = present + change;
}

bool Pass::Opens(std::string_view given, std::string_view uuid, int64_t now) const {
    return !password.empty() && password == Secrets::Digest(given) && now < expires &&
           (taker.empty() || taker == Secrets::Digest(uuid));
}

void Pass::Take(std::string_view uuid, int64_t now) {
    if (taker.empty())
        expires = std::min(expires, now + RepeatSeconds);
    taker = Secrets::Digest(uuid);
}

N7::Data::MasterUserLevelData Player::Level() const {
    auto level = MasterDataStore::GetUserLevel(1);
    while (level && exp >= level->max_exp) {
        const auto next = MasterDataStore::GetUserLevel(level->level + 1);
        if (!next)
            break;
        level = next;
    }
    return level ? *level : N7::Data::MasterUserLevelData{};
}

Player* Game::FindByUuid(std::string_view uuid) {
    const std::string identity = Secrets::Digest(uuid);
    const auto found =
        std::ranges::find_if(players, [&](const auto& entry) { return entry.second.identity == identity; });
    return found == players.end() ? nullptr : &found->second;
}

Player& Game::Register(std::string_view uuid, int64_t now) {
    std::string code;
    do
        code = Secrets::Make(9, Secrets::digits);
    while (code.front() == '0' || players.contains(code));
    Player& player = players[code];
    player.code = code;
    player.identity = Secrets::Digest(uuid);
    player.accessedAt = now;
    player.stamina = {player.Level().max_stamina, now};
    player.weekdayStamina = {Player::weekdayStaminaLimit, now};
    return player;
}

std::string Game::OpenSession(const Player& player) {
    std::erase_if(sessions, [&](const auto& entry) { return entry.second.player == player.code; });
    std::string id = Secrets::Make(32);
    sessions[id] = {Secrets::Make(32), Secrets::Make(32), player.code, player.identity};
    return id;
}

Player* Game::PlayerOf(const Session& session) {
    const auto found = players.find(session.player);
    return found != players.end() && found->second.identity == session.identity ? &found->second : nullptr;
}

}  // namespace server
