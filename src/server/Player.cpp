/*
 * Reckons a player's stamina, level and passes from stored numbers and a given time. Stamina is
 * stored as points and the moment since which they refill; Points derives the present count, and
 * Add writes it back with a change. Possessions are sorted by whether the tables know them.
 */
#include "server/Player.h"

#include <algorithm>

#include "app/time/TimeUtil.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Strings.h"
#include "server/Secrets.h"

using N7::Data::MasterDataStore;

namespace server {
namespace {

constexpr int64_t RepeatSeconds = 600;

template <class Owned>
void Sort(ItemCategory kind, Owned& known, Owned& unknown) {
    const auto isLacking = [kind](const auto& entry) {
        return MasterDataStore::Lacks(kind, entry.second.master_id);
    };
    // Mostly nothing has moved between the two, and the maps need no rebuilding.
    if (std::ranges::none_of(known, isLacking) && std::ranges::all_of(unknown, isLacking))
        return;
    std::map all(known.begin(), known.end());
    all.insert(unknown.begin(), unknown.end());
    known.clear();
    unknown.clear();
    for (const auto& entry : all)
        (isLacking(entry) ? unknown : known)[entry.first] = entry.second;
}

}  // namespace

int32_t Stamina::Points(int32_t limit, int32_t secondsPerPoint, int64_t now) const {
    if (points >= limit)
        return points;
    // Stays at points when since lies ahead of now, as it may after a spending within the clock
    // tolerance.
    return static_cast<int32_t>(std::clamp<int64_t>(points + (now - since) / secondsPerPoint, points, limit));
}

int64_t Stamina::FullAt(int32_t limit, int32_t secondsPerPoint) const {
    return since + int64_t{secondsPerPoint} * std::max(limit - points, 0);
}

void Stamina::Add(int32_t change, int32_t limit, int32_t secondsPerPoint, int64_t now) {
    const int32_t present = Points(limit, secondsPerPoint, now);
    // Keeps the seconds towards the next point: 10 points since 0, at 180 seconds each, are 12 at
    // 400, and since becomes 360. When full, waiting earns nothing, so refilling starts from now.
    since = present >= limit ? now : since + int64_t{secondsPerPoint} * (present - points);
    points = present + change;
}

// Passwords have small letters only, and many keyboards begin with a large one.
bool Pass::Opens(std::string_view given, std::string_view uuid, int64_t now) const {
    return !password.empty() && password == Secrets::Digest(engine::Lowered(std::string(given))) &&
           now < expires && (taker.empty() || taker == Secrets::Digest(uuid));
}

void Pass::Take(std::string_view uuid, int64_t now) {
    // Only the first take shortens the time, so repeating it cannot prolong the pass. From then on
    // Opens accepts this uuid alone.
    if (taker.empty())
        expires = std::min(expires, now + RepeatSeconds);
    taker = Secrets::Digest(uuid);
}

void Player::MoveTo(const std::string& digest) {
    identity = digest;
    promised.clear();
}

void Player::SettleClock(int64_t now) {
    // After the clock was set back, a since far ahead would stop the refill until then. The
    // tolerance stays, because spending may rightly put it that far ahead.
    for (Stamina* each : {&stamina, &weekdayStamina})
        each->since = std::min(each->since, now + N7::Utils::TimeUtil::ClockTolerance);
    registeredAt = std::min(registeredAt, now);
}

void Player::SortPossessions() {
    Sort(ItemCategory::Card, cards, unknownCards);
    Sort(ItemCategory::Accessory, accessories, unknownAccessories);
}

N7::Data::MasterUserLevelData Player::Level() const {
    auto level = MasterDataStore::GetUserLevel(1);
    // max_exp already belongs to the next level. The last row stays, however much experience there
    // is.
    while (level && exp >= level->max_exp) {
        const auto next = MasterDataStore::GetUserLevel(level->level + 1);
        if (!next)
            break;
        level = next;
    }
    return level ? *level : N7::Data::MasterUserLevelData{};
}

}  // namespace server
