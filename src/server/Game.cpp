#include "server/Game.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/LogicUtil.h"
#include "server/Secrets.h"

using N7::Data::MasterDataStore;
using N7::Utils::LogicUtil;

namespace server {
namespace {

constexpr int64_t RepeatSeconds = 600;

struct FirstCard {
    int64_t masterId;
    int32_t level, potential = 0;
};
constexpr FirstCard firstCards[] = {{100010, 8},     {100020, 5}, {100040, 4}, {100050, 15},
                                    {100021, 12, 1}, {100180, 3}, {200030, 6}, {200060, 1},
                                    {200061, 10, 2}, {300010, 1}, {300080, 1}, {400020, 1}};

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

engine::OrderedMap<int64_t, N7::Data::CardData>& Player::Cards() {
    if (cards.empty())
        for (const FirstCard& first : firstCards) {
            const auto id = static_cast<int64_t>(cards.size()) + 1;
            N7::Data::CardData card(id, first.masterId, first.level);
            card.potential = first.potential;
            card.UpdateParams();
            const auto master = card.MasterData();
            const int complete = first.level < master->max_level ? first.level - 1 : first.level;
            if (const auto level = LogicUtil::GetExpFromLevel(master->level_category, complete))
                card.exp = level->max_exp;
            cards[id] = card;
        }
    return cards;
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
